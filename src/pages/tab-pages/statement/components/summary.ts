import { HIDDEN, isHidden } from '@/models/hidden'
import { inYuan } from '@/utils/price'

/** A column of a report's table. */
export interface SummaryColumn<Row> {
  title: string
  dataIndex: keyof Row & string
  /** In rpx; a column without it shares the remaining width. */
  width?: number
  sort?: boolean
  format?: (value: unknown) => string
  showYang?: boolean
  showPercent?: boolean
}

export const ASCENDING = 1
export const DESCENDING = 2
export interface SummarySort<Row> {
  key: keyof Row & string
  sort: typeof ASCENDING | typeof DESCENDING
}

/** The columns of a table, and the one that it is sorted by at first. */
export interface SummaryTable<Row> {
  columns: SummaryColumn<Row>[]
  defaultSort: SummarySort<Row>
}

/** Sorts the rows and their children by one column. Rows with equal figures keep their order. */
export function sorted<Row extends { children?: Row[] }>(rows: Row[], { key, sort }: SummarySort<Row>): Row[] {
  const figure = (row: Row) => Number(row[key]) || 0
  const direction = sort === ASCENDING ? 1 : -1
  return rows
    .toSorted((one, other) => direction * (figure(one) - figure(other)))
    .map((row) => (row.children ? { ...row, children: sorted(row.children, { key, sort }) } : row))
}

/** A figure with its sign, which only a number has. */
export const inPercent = (rate: unknown) => (isHidden(rate) ? HIDDEN : `${rate ?? '-'}%`)

export function cellText<Row>(row: Row, { dataIndex, format, showYang, showPercent }: SummaryColumn<Row>) {
  const value = row[dataIndex] ?? ''
  if (value === '') return '-'
  const text = showPercent ? inPercent(value) : format ? format(value) : value
  return showYang ? inYuan(text) : String(text)
}
