import { serverNow } from './clock'
import { dayOf, timeOf, today } from './today'

export { dayOf, timeOf, today } from './today'

// Days are texts such as "2024-03-05", times such as "2024-03-05 09:30:00", both as the clocks in the shops show them.
// Servers write them so, without a zone, and the phone may be on a journey.

/** The shops are in China, which has one time zone and no summer time. */
const ZONE = '+08:00'
const DAY = 86_400_000

const twoDigits = (part: number | string) => String(part).padStart(2, '0')

export const toDay = (year: number, month: number, day: number) =>
  [String(year).padStart(4, '0'), twoDigits(month), twoDigits(day)].join('-')
export const parts = (day: string) => day.split('-').map(Number) as [year: number, month: number, day: number]

/**
 * The moment, in ms, of a time as servers write it, such as "2024/1/5 9:00:00" or "2024-01-05T09:00:00"; a day alone
 * means midnight. Undefined for any other text.
 */
export function readTime(text: string) {
  const [, year, month, day, hour, minute, second, zone = ZONE] =
    /^(\d{4})[-/](\d\d?)[-/](\d\d?)(?:[T ](\d\d?):(\d\d)(?::(\d\d)(?:\.\d+)?)?(Z|[+-]\d\d:\d\d)?)?$/.exec(text) ?? []
  const date = [year, month, day].map((part = '') => twoDigits(part)).join('-')
  const time = [hour, minute, second].map((part = '') => twoDigits(part)).join(':')
  const moment = Date.parse(`${date}T${time}${zone}`)
  return Number.isNaN(moment) ? undefined : moment
}
/** The day of a time as servers write it. */
export function dayIn(text = '') {
  const moment = readTime(text)
  return moment === undefined ? undefined : dayOf(moment)
}

/** The same as `timeOf` by the phone's own clock. Only the chat shows it: all else happens in the shops. */
export const phoneTimeOf = (moment: number) => timeOf(moment, -new Date(moment).getTimezoneOffset() * 60_000)
export const phoneDayOf = (moment: number) => phoneTimeOf(moment).slice(0, 10)

/** The day that comes this many days after another; before it, if they are less than 0. */
export const addDays = (day: string, days: number) => dayOf(readTime(day)! + days * DAY)
/** The day before a moment. Used to search for records that may have been created just before midnight. */
export const yesterday = (moment = serverNow()) => dayOf(moment - DAY)
/** The date in this many days. */
export const inDays = (days: number) => addDays(today(), days)
export const firstOfYear = () => `${today().slice(0, 4)}-01-01`
export const lastOfYear = () => `${today().slice(0, 4)}-12-31`
/** The last day of a month; January is 1. */
export const lastOfMonth = (year: number, month: number) => new Date(year, month, 0).getDate()
/** 0 for a Sunday. */
export function weekdayOf(day: string) {
  const [year, month, date] = parts(day)
  return new Date(year, month - 1, date).getDay()
}
/** The date this many months after today or another day. If that month is shorter, it is the month's last day. */
export function inMonths(months: number, from = today()) {
  const [year, month, day] = parts(from)
  const first = new Date(year, month - 1 + months)
  const then = [first.getFullYear(), first.getMonth() + 1] as const
  return toDay(...then, Math.min(day, lastOfMonth(...then)))
}
