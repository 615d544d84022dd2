import { serverNow } from './clock'

// Days are texts such as "2024-03-05", times such as "2024-03-05 09:30:00", both of the phone's own place.

const two = (part: number) => String(part).padStart(2, '0')

export const toDay = (year: number, month: number, day: number) =>
  [String(year).padStart(4, '0'), two(month), two(day)].join('-')
export const parts = (day: string) => day.split('-').map(Number) as [year: number, month: number, day: number]

export const dayOf = (date: Date) => toDay(date.getFullYear(), date.getMonth() + 1, date.getDate())
export const timeOf = (date: Date) =>
  `${dayOf(date)} ${[date.getHours(), date.getMinutes(), date.getSeconds()].map(two).join(':')}`

/** A time as a server writes it, such as "2024/1/5 9:00:00" or "2024-01-05T09:00:00"; a day begins at midnight. Nothing for what is no time. */
export function readTime(text: string) {
  const time = new Date(text.includes('T') ? text : text.replaceAll('-', '/'))
  return Number.isNaN(time.getTime()) ? undefined : time
}

const now = () => new Date(serverNow())
export const today = () => dayOf(now())
/** Where something may have begun before midnight. */
export const yesterday = (moment = serverNow()) => dayOf(new Date(moment - 86_400_000))
/** The day so many days from today. */
export const inDays = (days: number) => dayOf(new Date(serverNow() + days * 86_400_000))
export const firstOfYear = () => toDay(now().getFullYear(), 1, 1)
export const lastOfYear = () => toDay(now().getFullYear(), 12, 31)
/** How many days a month has; the first month is 1. */
export const lastOfMonth = (year: number, month: number) => new Date(year, month, 0).getDate()
/** The day so many months from today, or from another day; a shorter month ends before it. */
export function inMonths(months: number, from = today()) {
  const [year, month, day] = parts(from)
  const first = new Date(year, month - 1 + months)
  const then = [first.getFullYear(), first.getMonth() + 1] as const
  return toDay(...then, Math.min(day, lastOfMonth(...then)))
}
