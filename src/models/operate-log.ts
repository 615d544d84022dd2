import type { SourceItem } from './source-item'

/** The parts of the app whose changes are written down. */
export const Modules: SourceItem<number>[] = [
  { id: 1, name: '商品' },
  { id: 2, name: '销售' },
  { id: 3, name: '客户' },
  { id: 5, name: '其他' },
]

export interface OperateLogEntry {
  title: string
  operateTime: string
  contents?: { label: string; content?: string }[]
}

/** A change of a record, in the record's own history. */
export interface ChangeRecord {
  operateTitle: string
  operateTime: string
  contents: { label: string; content: string }[]
}
/** All changes at once. */
export interface ChangeHistory {
  list?: ChangeRecord[]
}
export const changeEntry = ({ operateTitle, operateTime, contents }: ChangeRecord) => ({
  title: operateTitle,
  time: operateTime,
  dataList: contents,
})

export interface OperateLogQuery {
  keyWords: string
  module: number
  /** Days such as "2025-03-01", both included; empty for all. */
  operateTime: { startTime?: string; endTime?: string }
  /** User ids. */
  operator: string[]
  type: { parentTypeId: string[]; children: string[] }
}

/** The user's filter for the log; what is left out doesn't limit it. */
export interface OperateLogFilter {
  module?: number
  types: string[]
  operators: string[]
  days: [from: string, to: string]
}

/** The query for a filter. Without a chosen module the log shows the goods. */
export const toOperateLogQuery = (
  keyWords: string,
  { module = 1, types, operators, days: [from, to] }: OperateLogFilter,
): OperateLogQuery => ({
  keyWords: keyWords.trim(),
  module,
  operateTime: { ...(from && { startTime: from }), ...(to && { endTime: to }) },
  operator: operators,
  type: { parentTypeId: [], children: types },
})
