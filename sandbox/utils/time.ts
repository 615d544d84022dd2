import { addDays, dayOf, readTime, timeOf } from '@/utils/day'

export const day = (moment = Date.now()) => dayOf(moment)
/** A time as the server writes it. */
export const stamp = (moment = Date.now()) => timeOf(moment)
/** The moment, in ms, of a time that was written so. */
export const momentOf = (time: string) => readTime(time) ?? NaN
/** The time on an earlier day; never a time in the future. */
export const daysAgo = (days: number, hour = 0, minute = 0) =>
  stamp(Math.min(momentOf(addDays(day(), -days)) + (hour * 60 + minute) * 60_000, Date.now()))
/** The time of an entry on the day that the user has chosen for it. */
export const enteredAt = ({ day, time }: { day: string; time: string }) => `${day}${time.slice(10)}`
export const dayBefore = (text: string) => addDays(text, -1)
