import { dayOf, lastOfMonth, toDay } from '@/utils/day'

/** Either end may be open. */
export type Range = [from: string | undefined, to: string | undefined]

const month = (now: Date, shift: number): [string, string] => {
  const first = new Date(now.getFullYear(), now.getMonth() + shift, 1)
  const [year, number] = [first.getFullYear(), first.getMonth() + 1]
  return [toDay(year, number, 1), toDay(year, number, lastOfMonth(year, number))]
}

export const lastOfNextMonth = (now = new Date()) => month(now, 1)[1]

/** Weeks begin on Sunday. */
export function dateChoices(now: Date): { name: string; range: Range }[] {
  const inWeek = (day: number) => dayOf(new Date(now.getFullYear(), now.getMonth(), now.getDate() - now.getDay() + day))
  return [
    { name: '今天', range: [dayOf(now), dayOf(now)] },
    { name: '本周', range: [inWeek(0), inWeek(6)] },
    { name: '本月', range: month(now, 0) },
    { name: '上月', range: month(now, -1) },
  ]
}
export const dayChoices = ['7', '15', '30'].map((days) => ({ name: `${days}天`, range: [days, days] as Range }))
