const two = (part: number) => String(part).padStart(2, '0')

/** "2025-03-01", in local time. */
export const day = (time: Date | number = new Date()) => {
  const date = new Date(time)
  return `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`
}
/** "2025-03-01 09:30:00", as the server writes a time. */
export const stamp = (time: Date | number = new Date()) => {
  const date = new Date(time)
  return `${day(date)} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`
}
/** A time of an earlier day; never one that is still to come. */
export function daysAgo(days: number, hour = 0, minute = 0) {
  const date = new Date()
  date.setDate(date.getDate() - days)
  date.setHours(hour, minute, 0, 0)
  return stamp(Math.min(date.getTime(), Date.now()))
}
export const dayBefore = (text: string) => day(new Date(`${text}T12:00:00`).getTime() - 86_400_000)
