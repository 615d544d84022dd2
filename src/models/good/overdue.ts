import type { SourceItem } from '../source-item'

/** The date from which the days in stock count. */
export const OverdueStandard: SourceItem<number>[] = [
  { id: 2, name: '到货时间' },
  { id: 3, name: '入库时间' },
  { id: 4, name: '上架时间' },
]

/** The number of days after which goods of one source are overdue; `overdueType` is the source. */
interface OverdueRule {
  id: string
  overdueType: string
  overdueDay?: number
}
export interface OverdueSetting {
  overDueStandard?: number
  list?: OverdueRule[]
}
