import type { SourceItem } from '@/models/source-item'
import { lastOfMonth, parts, toDay, weekdayOf } from '@/utils/day'

const range = (from: number, to: number) =>
  Array.from({ length: Math.max(0, to - from + 1) }, (_, index) => from + index)
const option = (value: number, children?: SourceItem[]): SourceItem => ({
  id: String(value),
  name: String(value),
  children,
})

/** Years, their months and their days between two days, both included. */
export function dayTree(from: string, to: string): SourceItem[] {
  const [firstYear, firstMonth, firstDay] = parts(from)
  const [lastYear, lastMonth, lastDay] = parts(to)
  /** The days of a month by its length, shared by all months to save memory. */
  const lists: Record<string, SourceItem[]> = {}
  const days = (first: number, last: number) =>
    (lists[`${first}-${last}`] ??= range(first, last).map((day) => option(day)))
  return range(firstYear, lastYear).map((year) => {
    const months = range(year === firstYear ? firstMonth : 1, year === lastYear ? lastMonth : 12)
    return option(
      year,
      months.map((month) => {
        const first = year === firstYear && month === firstMonth ? firstDay : 1
        const last = year === lastYear && month === lastMonth ? lastDay : lastOfMonth(year, month)
        return option(month, days(first, last))
      }),
    )
  })
}

interface Month {
  year: number
  month: number
  /** Whole weeks from Sunday on; blank cells have no day. */
  cells: { day?: string; number?: number; disabled: boolean }[]
}

/** The months between two days, with what may be chosen in them. */
export function monthList(from: string, to: string): Month[] {
  const [firstYear, firstMonth] = parts(from)
  const [lastYear, lastMonth] = parts(to)
  return range(firstYear * 12 + firstMonth - 1, lastYear * 12 + lastMonth - 1).map((index) => {
    const [year, month] = [Math.floor(index / 12), (index % 12) + 1]
    const days = range(1, lastOfMonth(year, month)).map((number) => {
      const day = toDay(year, month, number)
      return { day, number, disabled: day < from || day > to }
    })
    const blanks = (count: number) => range(1, count).map(() => ({ disabled: true }))
    const before = weekdayOf(toDay(year, month, 1))
    return { year, month, cells: [...blanks(before), ...days, ...blanks((7 - ((before + days.length) % 7)) % 7)] }
  })
}
