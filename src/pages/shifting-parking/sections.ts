/*
 * Turns what the user picks in the transfer list into the request for the server. The section
 * table says for each criterion of the filter page how it is offered and under which key it is
 * sent, and `toSelect` reads that table to build the `select` part. The quick chips go another
 * way: own transfers and target warehouses stand beside `select`, while a period is first changed
 * into days and then passes through the table as `operateTimeRange`.
 */
import {
  brands,
  categories,
  customers,
  dictionary,
  employees,
  goodSources,
  goodTags,
  shops,
  warehouses,
} from '@/layout-components/filtering/filter/common-sections'
import { type FilterSection, toSelect } from '@/layout-components/filtering/filter/filter-table'
import { type Range, periods } from '@/layout-components/filtering/filter/ranges'
import type { QuickChip } from '@/layout-components/filtering/quick-filter-bar/chips'
import type { TransferListQuery } from '@/models/transfer'

const anyWarehouse = 'pages/picker-pages/shifting-parking'
const [category, childCategory] = categories('category', '一级品类')

/** All filters of the transfers, in the order of the page. */
export const transferSections: FilterSection<keyof TransferListQuery['select']>[] = [
  { name: 'operateTimeRange', label: '移库时间', range: 'date' },
  { ...shops('shopId'), queryKey: 'shopIds' },
  { ...warehouses('oldWareHouseId', '起始仓', anyWarehouse), queryKey: 'oldWareHouseIds' },
  { ...warehouses('wareHouseId', '目标仓', anyWarehouse), queryKey: 'targetWareHouseIds' },
  { ...employees('operator', '操作人'), queryKey: 'operators' },
  { ...customers('provider', '商品来源方'), queryKey: 'providers' },
  goodTags('tagList'),
  { ...brands('brand'), queryKey: 'brands' },
  { ...category, queryKey: 'categorys' },
  childCategory,
  { ...goodSources('source'), queryKey: 'sources' },
  { ...dictionary('newOrOld', '商品成色', 'OldProductNewOrOld'), queryKey: 'newOrOlds' },
  {
    name: 'trackStatus',
    label: '物流状态',
    options: [
      { id: 2, name: '已签收' },
      { id: 1, name: '运输中' },
      { id: 3, name: '物流异常' },
    ],
    several: true,
    toQuery: (states) => states, // the server needs this key also when it is empty
  },
]

/**
 * The ids of the period chip are places, counted from 1, in the `[day, month]` pair of
 * `toTransferQuery`: a new or moved option needs the same change there.
 */
export const transferChips: QuickChip[] = [
  { name: 'wareHouseIds', label: '目标仓库' },
  {
    name: 'period',
    options: [
      { id: 1, name: '今日移库' },
      { id: 2, name: '本月移库' },
    ],
    toggles: true,
    replaces: 'operateTimeRange',
  },
  { name: 'iQueryOwn', options: [{ id: 1, name: '自己移库' }], toggles: true },
]

/** The filter of the list: the chips, among them a period with its days, and the criteria of the filter page. */
export interface TransferFilter {
  period?: number
  iQueryOwn?: 1
  wareHouseIds?: string[]
  operateTimeRange?: Range
}
export function toTransferQuery({
  period,
  iQueryOwn,
  wareHouseIds = [],
  ...filter
}: TransferFilter): TransferListQuery {
  const { day, month } = periods()
  // A period wins over days of the filter's own: 2 takes `[day, month][1]`, the month, and without
  // a period the chosen days stay.
  const operateTimeRange = period ? [day, month][period - 1] : filter.operateTimeRange
  return {
    iQueryOwn,
    wareHouseIds,
    select: toSelect(transferSections, { ...filter, operateTimeRange }),
  }
}
