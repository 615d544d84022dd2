import { currentDay } from '@/hooks/current-day'
import { type SourceItem, getDicName } from '@/models/source-item'
import { dayOf, lastOfMonth, readTime, toDay } from '@/utils/day'

/** A range; either end may be open. */
export type Range = [from: string | undefined, to: string | undefined]

const startOfToday = () => readTime(currentDay())!

const month = (now: Date, shift: number): [string, string] => {
  const first = new Date(now.getFullYear(), now.getMonth() + shift, 1)
  const [year, number] = [first.getFullYear(), first.getMonth() + 1]
  return [toDay(year, number, 1), toDay(year, number, lastOfMonth(year, number))]
}

export const lastOfNextMonth = (now = startOfToday()) => month(now, 1)[1]

/** The periods around a day, such as its week and its month, as ranges of days. Weeks begin on Sunday. */
export function periods(now = startOfToday()) {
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
const periodNames: Record<string, keyof ReturnType<typeof periods>> = {
  今天: 'day',
  今日: 'day',
  本周: 'week',
  本月: 'month',
  上月: 'lastMonth',
  本年: 'year',
}
/** The days of an option such as "本月"; undefined for "全部". */
export const daysOf = (options: SourceItem<number>[], id?: number): Range | undefined =>
  periods()[periodNames[getDicName(options, id)]!]

/** The periods that a range of dates offers below its fields. */
export const dateChoices = (now = startOfToday()): { name: string; range: Range }[] =>
  ['今天', '本周', '本月', '上月'].map((name) => ({ name, range: periods(now)[periodNames[name]!] }))
/** The same for a range of numbers of days. */
export const dayChoices = ['7', '15', '30'].map((days) => ({ name: `${days}天`, range: [days, days] as Range }))
