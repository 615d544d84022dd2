import { computed, shallowRef } from 'vue'
import { type SourceItem, getDicName } from '@/models/source-item'
import { usePage } from '@/shell'
import { type FilterSection, toSelect } from './filter/filter-table'
import { daysOf } from './filter/ranges'
import type { FilterValues } from './filter/section'
import { type QuickChip, isFilled } from './quick-filter-bar/chips'

/** The filter of a list of orders. Its days are the period of a chip, or a range that the user has entered. */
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

export const toOrderSelect = <Select>(
  sections: FilterSection<keyof Select & string>[],
  { period, ...filter }: OrderFilter,
) => toSelect<Select>(sections, period ? { ...filter, sellTimeRange: daysOf(OrderPeriod, period) ?? [] } : filter)

export const periodChip = ({ period }: OrderFilter, reset: number, options = OrderPeriod): QuickChip => ({
  name: 'period',
  label: period ? `${getDicName(options, period)}订单` : '销售时间',
  options,
  kept: true,
  reset,
  replaces: 'sellTimeRange',
})

/** What a list of orders can be opened with. */
export interface OrderListQuery {
  /** The filter that the page shows. */
  defaultQuery?: object
  /** The same filter for the server, which may contain more. It applies until the user changes the filter. */
  defaultFormatedQuery?: object
}

/** The filter of a list of orders, which other pages can open with a filter of theirs. */
export function useOrderFilter<Filter extends OrderFilter>(first: Filter, toQuery: (filter: Filter) => object) {
  const { query } = usePage<OrderListQuery>()
  const opened = { ...first, ...query.defaultQuery }
  if (first.period && opened.sellTimeRange) opened.period = isFilled(opened.sellTimeRange) ? undefined : ALL

  const filter = shallowRef(opened)
  const select = computed(() => toQuery(filter.value))
  const firstSelect = JSON.stringify(select.value)
  const isUnchanged = () => JSON.stringify(select.value) === firstSelect
  return {
    filter,
    select: computed(() => ({ ...select.value, ...(isUnchanged() && query.defaultFormatedQuery) })),
  }
}

/** Orders paid by a payment code. Only the chip offers this filter, not the filter page. */
export const onlineChip: QuickChip = { name: 'recBillOnline', options: [{ id: 1, name: '在线收款' }], toggles: true }
