import { seesGoodTimes } from '@/hooks/permission'
import {
  brands,
  categories,
  customers,
  employees,
  goodSources,
  goodTags,
  saleChannels,
  shops,
  vouchers,
} from '@/layout-components/filtering/filter/common-sections'
import { type OrderFilter, toOrderSelect } from '@/layout-components/filtering/order-filter'
import type { FilterSection } from '@/layout-components/filtering/filter/filter-table'
import { CustomerType } from '@/models/customer/record'
import { ReceiveStatus } from '@/models/finance'

/** All filters of the reservations, in the order of the page. */
export const reserveSections: FilterSection[] = [
  shops('shopId'),
  { name: 'sellTimeRange', label: '预订时间', range: 'date' },
  {
    name: 'goodTime',
    label: '时间范围',
    range: 'date',
    shown: seesGoodTimes,
    kinds: [
      { id: 'stockInDate', name: '入库时间' },
      { id: 'arrivalDate', name: '到货时间' },
    ],
  },
  { name: 'realAmount', label: '预计成交价', range: 'price', errorName: '订单实收金额', queryKey: 'estimateAmount' },
  customers('customerId', '销售客户'),
  { name: 'receivablesStatus', label: '定金收款状态', options: ReceiveStatus, asList: true, queryKey: 'receiptStatus' },
  employees('mainSellerId', '主销售员'),
  { ...employees('subSellerId', '辅助销售员'), label: '辅销售员' },
  saleChannels('saleChannel2Id'),
  goodTags('tagList'),
  brands('brand'),
  ...categories('一级品类'),
  {
    ...goodSources('resource'),
    queryKey: 'source',
    toQuery: (ids: unknown[] = []) => ids.map(Number),
  },
  vouchers('receiptVoucher', '收款凭证'),
  { name: 'customerType', label: '销售客户类型', options: CustomerType, asList: true },
]

/** The query for a filter. The server expects two lists that the filter doesn't offer. */
export const toReserveSelect = (filter: OrderFilter) => ({
  newOrOld: [],
  shipmentStatus: [],
  ...toOrderSelect(reserveSections, filter),
})
