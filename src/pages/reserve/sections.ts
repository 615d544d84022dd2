import {
  brands,
  categories,
  customers,
  employees,
  goodSources,
  goodTags,
  goodTime,
  saleChannels,
  shops,
  vouchers,
} from '@/layout-components/filtering/filter/common-sections'
import { type OrderFilter, toOrderSelect } from '@/layout-components/filtering/order-filter'
import type { FilterSection } from '@/layout-components/filtering/filter/filter-table'
import { CustomerType } from '@/models/customer/record'
import { ReceiveStatus } from '@/models/finance'
import type { ReserveQuery } from '@/models/reservation'

/** All filters of the reservations, in the order of the page. */
export const reserveSections: FilterSection<keyof ReserveQuery['select']>[] = [
  shops('shopId'),
  { name: 'sellTimeRange', label: '预订时间', range: 'date' },
  { ...goodTime('stockInDate', '入库时间'), group: '时间范围' },
  { ...goodTime('arrivalDate', '到货时间'), group: '时间范围' },
  { name: 'realAmount', label: '预计成交价', range: 'price', errorName: '订单实收金额', queryKey: 'estimateAmount' },
  customers('customerId', '销售客户'),
  { name: 'receivablesStatus', label: '定金收款状态', options: ReceiveStatus, asList: true, queryKey: 'receiptStatus' },
  employees('mainSellerId', '主销售员'),
  { ...employees('subSellerId', '辅助销售员'), label: '辅销售员' },
  saleChannels('saleChannel2Id'),
  goodTags('tagList'),
  brands('brand'),
  ...categories('category', '一级品类'),
  {
    ...goodSources('resource'),
    queryKey: 'source',
    toQuery: (ids: unknown[] = []) => ids.map(Number),
  },
  vouchers('receiptVoucher', '收款凭证'),
  { name: 'customerType', label: '销售客户类型', options: CustomerType, asList: true },
]

/** The query for a filter. The server expects two lists that the filter doesn't offer. */
export const toReserveSelect = (filter: OrderFilter) =>
  toOrderSelect<ReserveQuery['select']>(reserveSections, { newOrOld: [], shipmentStatus: [], ...filter })
