import { dayOf, timeOf } from '@/utils/day'

export const day = (time: Date | number = new Date()) => dayOf(new Date(time))
/** As the server writes a time. */
export const stamp = (time: Date | number = new Date()) => timeOf(new Date(time))
/** A time of an earlier day; never one that is still to come. */
export function daysAgo(days: number, hour = 0, minute = 0) {
  const date = new Date()
  date.setDate(date.getDate() - days)
  date.setHours(hour, minute, 0, 0)
  return stamp(Math.min(date.getTime(), Date.now()))
}
export const dayBefore = (text: string) => day(new Date(`${text}T12:00:00`).getTime() - 86_400_000)
