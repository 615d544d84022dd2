import { customers, employees, goodTags, shops, warehouses } from '@/layout-components/filtering/filter/common-sections'
import type { FilterSection } from '@/layout-components/filtering/filter/filter-table'
import { type LogisticsListQuery, type LogisticsSide, LogistisType, statesOf } from '@/models/logistics'

/** All filters of the parcels that the shop sends, or receives. */
export const logisticsSections = (side: LogisticsSide): FilterSection<keyof LogisticsListQuery['select']>[] => [
  { name: 'businessTimeRange', label: '业务时间', range: 'date' },
  shops('shopId'),
  warehouses('wareHouseId', '仓库'),
  { ...goodTags('tagId'), queryKey: 'tagList' },
  employees('operator', '操作人'),
  customers('customerId', '相关客户', { title: '客户' }),
  { name: 'deliveryStatus', label: '物流状态', options: LogistisType, several: true },
  // Sent by the list itself, not with the filter.
  {
    name: 'shippingStatus',
    label: side === 1 ? '发货状态' : '收货状态',
    options: statesOf(side),
    queryKey: false,
  },
]
