import type { SourceItem } from '../source-item'

/** The date from which the days in stock count. */
export const OverdueStandard: SourceItem<number>[] = [
  { id: 2, name: '到货时间' },
  { id: 3, name: '入库时间' },
  { id: 4, name: '上架时间' },
]

/** After how many days goods of one source have stayed too long; `overdueType` is the source. */
interface OverdueRule {
  id: string
  overdueType: string
  overdueDay?: number
}
export interface OverdueSetting {
  overDueStandard?: number
  list?: OverdueRule[]
}
