import { dayOf, timeOf } from '@/utils/day'

export const day = (time: Date | number = new Date()) => dayOf(new Date(time))
/** A time as the server writes it. */
export const stamp = (time: Date | number = new Date()) => timeOf(new Date(time))
/** The time on an earlier day; never a time in the future. */
export function daysAgo(days: number, hour = 0, minute = 0) {
  const date = new Date()
  date.setDate(date.getDate() - days)
  date.setHours(hour, minute, 0, 0)
  return stamp(Math.min(date.getTime(), Date.now()))
}
export const dayBefore = (text: string) => day(new Date(`${text}T12:00:00`).getTime() - 86_400_000)
