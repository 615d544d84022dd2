import { dayOf, lastOfMonth, toDay } from '@/utils/day'

/** Either end may be open. */
export type Range = [from: string | undefined, to: string | undefined]

const month = (now: Date, shift: number): [string, string] => {
  const first = new Date(now.getFullYear(), now.getMonth() + shift, 1)
  const [year, number] = [first.getFullYear(), first.getMonth() + 1]
  return [toDay(year, number, 1), toDay(year, number, lastOfMonth(year, number))]
}

export const lastOfNextMonth = (now = new Date()) => month(now, 1)[1]

/** The days around a day; weeks begin on Sunday. */
export function periods(now = new Date()) {
  const inWeek = (day: number) => dayOf(new Date(now.getFullYear(), now.getMonth(), now.getDate() - now.getDay() + day))
  const year = now.getFullYear()
  return {
    day: [dayOf(now), dayOf(now)],
    week: [inWeek(0), inWeek(6)],
    month: month(now, 0),
    lastMonth: month(now, -1),
    year: [toDay(year, 1, 1), toDay(year, 12, 31)],
  } satisfies Record<string, Range>
}
export function dateChoices(now: Date): { name: string; range: Range }[] {
  const { day, week, month, lastMonth } = periods(now)
  return [
    { name: '今天', range: day },
    { name: '本周', range: week },
    { name: '本月', range: month },
    { name: '上月', range: lastMonth },
  ]
}
export const dayChoices = ['7', '15', '30'].map((days) => ({ name: `${days}天`, range: [days, days] as Range }))
