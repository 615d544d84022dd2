import { currentDay } from '@/hooks/current-day'
import { type SourceItem, getDicName } from '@/models/source-item'
import { addDays, inMonths, lastOfMonth, parts, toDay, weekdayOf } from '@/utils/day'

/** A range; either end may be open. */
export type Range = [from: string | undefined, to: string | undefined]

const month = (today: string, shift: number): [string, string] => {
  const [year, number] = parts(inMonths(shift, today))
  return [toDay(year, number, 1), toDay(year, number, lastOfMonth(year, number))]
}

export const lastOfNextMonth = (today = currentDay()) => month(today, 1)[1]

/** The periods around a day, such as its week and its month, as ranges of days. Weeks begin on Sunday. */
export function periods(today = currentDay()) {
  const sunday = addDays(today, -weekdayOf(today))
  const [year] = parts(today)
  return {
    day: [today, today],
    week: [sunday, addDays(sunday, 6)],
    month: month(today, 0),
    lastMonth: month(today, -1),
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

interface Choice {
  name: string
  range: Range
}
/** The periods that a range of dates offers below its fields. */
export const dateChoices = (today = currentDay()): Choice[] =>
  ['今天', '本周', '本月', '上月'].map((name) => ({ name, range: periods(today)[periodNames[name]!] }))
const dayChoices = (): Choice[] => ['7', '15', '30'].map((days) => ({ name: `${days}天`, range: [days, days] }))

interface RangeForm {
  /** The hints in the fields of both ends. */
  hints: readonly [from: string, to: string]
  /** The keys of both ends in the server's query. */
  keys: readonly [from: string, to: string]
  /** Numbers are entered, with decimals or without. Otherwise, days are picked. */
  keypad?: 'decimal' | 'numeric'
  /** The ranges that are offered below the fields. */
  choices?: () => Choice[]
}
/** The kinds of ranges, each with all that is special about it. */
const forms = {
  date: { hints: ['起始时间', '截止时间'], keys: ['startTime', 'endTime'], choices: dateChoices },
  price: { hints: ['最小金额', '最大金额'], keys: ['lowValue', 'highValue'], keypad: 'decimal' },
  day: { hints: ['最小天数', '最大天数'], keys: ['minValue', 'maxValue'], keypad: 'numeric', choices: dayChoices },
} satisfies Record<string, RangeForm>
export type RangeKind = keyof typeof forms
export const rangeForms: Record<RangeKind, RangeForm> = forms
