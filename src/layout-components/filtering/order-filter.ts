import { computed, shallowRef } from 'vue'
import { type SourceItem, getDicName } from '@/models/source-item'
import { usePage } from '@/shell'
import { type FilterSection, toSelect } from './filter/filter-table'
import { daysOf } from './filter/ranges'
import type { FilterValues } from './filter/section'
import { type QuickChip, isFilled } from './quick-filter-bar/chips'

/** What a list of orders is filtered by: the period that its chip names, or days of the user's own. */
export interface OrderFilter extends FilterValues {
  period?: number
}

export const OrderPeriod: SourceItem<number>[] = [
  { id: 1, name: '本月' },
  { id: 2, name: '上月' },
  { id: 6, name: '今日' },
  { id: 3, name: '本周' },
  { id: 4, name: '本年' },
  { id: 5, name: '全部' },
]
const ALL = 5

export const toOrderSelect = <Select = FilterValues>(sections: FilterSection[], { period, ...filter }: OrderFilter) =>
  toSelect<Select>(sections, period ? { ...filter, sellTimeRange: daysOf(OrderPeriod, period) ?? [] } : filter)

export const periodChip = ({ period }: OrderFilter, reset: number, options = OrderPeriod): QuickChip => ({
  name: 'period',
  label: period ? `${getDicName(options, period)}订单` : '销售时间',
  options,
  kept: true,
  reset,
  replaces: 'sellTimeRange',
})

/** What a list of orders may be opened with: a filter, and how the server takes it. */
export interface OrderListQuery {
  defaultQuery?: object
  defaultFormatedQuery?: object
}

/** The filter of a list that other pages open with one of theirs: as its filter page keeps it, and as the server takes it. */
export function useOrderFilter<Filter extends OrderFilter>(first: Filter, toQuery: (filter: Filter) => object) {
  const { query } = usePage<OrderListQuery>()
  const opened = { ...first, ...query.defaultQuery }
  if (first.period && opened.sellTimeRange) opened.period = isFilled(opened.sellTimeRange) ? undefined : ALL
  const sent = query.defaultFormatedQuery

  const filter = shallowRef(opened)
  const own = computed(() => toQuery(filter.value))
  const before = JSON.stringify(own.value)
  return { filter, select: computed(() => ({ ...own.value, ...(JSON.stringify(own.value) === before && sent) })) }
}

/** Paid by a code; the page with all filters doesn't know it. */
export const onlineChip: QuickChip = { name: 'recBillOnline', options: [{ id: 1, name: '在线收款' }], toggles: true }
