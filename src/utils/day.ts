import { serverNow } from './clock'

// Days are texts such as "2024-03-05", times such as "2024-03-05 09:30:00", both in the phone's time zone.

const twoDigits = (part: number) => String(part).padStart(2, '0')

export const toDay = (year: number, month: number, day: number) =>
  [String(year).padStart(4, '0'), twoDigits(month), twoDigits(day)].join('-')
export const parts = (day: string) => day.split('-').map(Number) as [year: number, month: number, day: number]

export const dayOf = (date: Date) => toDay(date.getFullYear(), date.getMonth() + 1, date.getDate())
export const timeOf = (date: Date) =>
  `${dayOf(date)} ${[date.getHours(), date.getMinutes(), date.getSeconds()].map(twoDigits).join(':')}`

/**
 * Reads a time as servers write it, such as "2024/1/5 9:00:00" or "2024-01-05T09:00:00"; a day alone means midnight.
 * Undefined for any other text.
 */
export function readTime(text: string) {
  const time = new Date(text.includes('T') ? text : text.replaceAll('-', '/'))
  return Number.isNaN(time.getTime()) ? undefined : time
}
/** The day of a time as servers write it. */
export function dayIn(text = '') {
  const time = readTime(text)
  return time && dayOf(time)
}

const now = () => new Date(serverNow())
export const today = () => dayOf(now())
/** The day before a moment. Used to search for records that may have been created just before midnight. */
export const yesterday = (moment = serverNow()) => dayOf(new Date(moment - 86_400_000))
/** The date in this many days. */
export const inDays = (days: number) => dayOf(new Date(serverNow() + days * 86_400_000))
export const firstOfYear = () => toDay(now().getFullYear(), 1, 1)
export const lastOfYear = () => toDay(now().getFullYear(), 12, 31)
/** The last day of a month; January is 1. */
export const lastOfMonth = (year: number, month: number) => new Date(year, month, 0).getDate()
/** The date this many months after today or another day. If that month is shorter, it is the month's last day. */
export function inMonths(months: number, from = today()) {
  const [year, month, day] = parts(from)
  const first = new Date(year, month - 1 + months)
  const then = [first.getFullYear(), first.getMonth() + 1] as const
  return toDay(...then, Math.min(day, lastOfMonth(...then)))
}
