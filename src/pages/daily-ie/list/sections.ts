import { employees, shops, vouchers } from '@/layout-components/filtering/filter/common-sections'
import { type FilterSection, toSelect } from '@/layout-components/filtering/filter/filter-table'
import { periods } from '@/layout-components/filtering/filter/ranges'
import type { FilterValues } from '@/layout-components/filtering/filter/section'
import type { QuickChip } from '@/layout-components/filtering/quick-filter-bar/chips'
import {
  type DailyExpenseQuery,
  type DailyKindId,
  DailyKind,
  PayStatus,
  ReceiveStatus,
  dailyKinds,
} from '@/models/finance'
import type { Days } from '@/models/order/list'
import { getCategories } from '../categories'

const categories = <Name extends string>(name: Name, kind: DailyKindId): FilterSection<Name> => ({
  name,
  label: `${dailyKinds[kind].name}分类`,
  load: async () => (await getCategories(kind)).data?.list ?? [],
})

/** In the query, both ends of the days stand by themselves. */
type DailySelect = DailyExpenseQuery['select'] & { time: Days }

/** All filters of the daily book, in the order of the page. */
export const dailySections: FilterSection<keyof DailySelect>[] = [
  { ...shops('shopId'), several: false, asList: true },
  { name: 'time', label: '日期范围', range: 'date' },
  { ...categories('typeList', DailyKind.EXPENSE), toQuery: (id, { inType }) => [id, inType].filter(Boolean) },
  { ...categories('inType', DailyKind.INCOME), queryKey: false },
  { name: 'payStatus', label: '付款状态', options: PayStatus, asList: true },
  { name: 'receiptStatus', label: '收款情况', options: ReceiveStatus, asList: true },
  vouchers('receiptVoucher', '财务凭证'),
  employees('creator', '创建人'),
]

const Period = { ALL: 1, MONTH: 2, YEAR: 3 }
export const dailyChips: QuickChip[] = [
  {
    name: 'period',
    options: [
      { id: Period.ALL, name: '全部' },
      { id: Period.MONTH, name: '本月' },
      { id: Period.YEAR, name: '本年' },
    ],
    toggles: true,
    kept: true,
    replaces: 'time',
  },
  {
    name: 'type',
    options: [DailyKind.INCOME, DailyKind.EXPENSE].map((id) => ({ id, name: dailyKinds[id].name })),
    toggles: true,
  },
]

/** The criteria of the filter page, and the chips. A period and a range of days exclude each other. */
export interface DailyFilter extends FilterValues {
  period?: number
  type?: number
}
export const firstFilter: DailyFilter = { period: Period.MONTH }
export function toDailySelect({ period, ...filter }: DailyFilter) {
  const { month, year } = periods()
  const { time, ...select } = toSelect<DailySelect>(
    dailySections,
    period ? { ...filter, time: { [Period.MONTH]: month, [Period.YEAR]: year }[period] } : filter,
  )
  return { ...select, ...time }
}
