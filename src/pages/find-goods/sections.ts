import {
  brands,
  categories,
  customers,
  dictionary,
  employees,
  shops,
  vouchers,
} from '@/layout-components/filtering/filter/common-sections'
import { type FilterSection, toSelect } from '@/layout-components/filtering/filter/filter-table'
import type { FilterValues } from '@/layout-components/filtering/filter/section'
import { ProceedsType } from '@/models/finance'
import { FindePeriodType, type MatchQuery } from '@/models/sourcing'

/** All filters of the orders to find goods for a customer, in the order of the page. */
export const sourcingSections: FilterSection<keyof MatchQuery['select']>[] = [
  shops('shopId'),
  { name: 'sellTimeRange', label: '创建时间', range: 'date' },
  { name: 'budgetAmount', label: '预算范围', range: 'price', errorName: false },
  customers('customerId', '销售客户', { title: '销售客户（原客户）' }),
  { name: 'payment', label: '找货周期状态', options: FindePeriodType, asList: true, queryKey: 'cycleRange' },
  { name: 'receiptStatus', label: '定金收款状态', options: ProceedsType, asList: true },
  { ...employees('sellerId', '主销售员'), label: '销售员' },
  brands('brand'),
  ...categories('category', '一级品类'),
  dictionary('newOrold', '商品成色', 'OldProductNewOrOld'),
  vouchers('receiptVoucher', '收款凭证'),
]

/** The sort order of the list: by time or by budget. */
interface Sorts {
  timeSort?: number
  budgetSort?: number
}
export interface SourcingFilter extends FilterValues, Sorts {}
/**
 * The query for a filter. The server reads the condition under either name, and expects the keys that only other orders
 * are filtered by, too.
 */
export function toSourcingSelect({ timeSort: _, budgetSort: __, ...filter }: SourcingFilter) {
  const select = toSelect<MatchQuery['select']>(sourcingSections, {
    tagList: { lookList: [], lookNotList: [] },
    saleChannel2Id: [],
    customerType: [],
    ...filter,
  })
  return { ...select, newOrOld: select.newOrold }
}
