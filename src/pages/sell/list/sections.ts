/*
 * Lists the filters that the sales can be narrowed by and turns the chosen values into the select
 * of the request. Most entries come from shared builders that take the field's name and label; the
 * rest are written out with their options, picker page or range. Each name must be a key of
 * SaleOrderSelect, which the type enforces. The active statuses are both exported and used as the
 * reset value of the status filter, so the two can't drift apart.
 */
import {
  brands,
  categories,
  customers,
  dealAmounts,
  dictionary,
  employees,
  goodSources,
  goodTags,
  goodTime,
  saleChannels,
  shops,
  vouchers,
  warehouses,
} from '@/layout-components/filtering/filter/common-sections'
import type { FilterSection } from '@/layout-components/filtering/filter/filter-table'
import { type OrderFilter, toOrderSelect } from '@/layout-components/filtering/order-filter'
import { CustomerType } from '@/models/customer/record'
import { ReceiveStatus } from '@/models/finance'
import { OverdueStatus } from '@/models/good/states'
import type { SaleOrderSelect } from '@/models/order/list'
import { OrderStatus } from '@/models/order/states'

/** The statuses of all orders that are not cancelled or fully returned. */
export const activeStatuses = [1, 2, 3, 4]

/** All filters of the sales, in the order of the page. */
export const saleSections: FilterSection<keyof SaleOrderSelect>[] = [
  shops('shopId'),
  { ...goodTime('stockInDate', '入库时间'), group: '商品时间' },
  { ...goodTime('arrivalDate', '到货时间'), group: '商品时间' },
  { name: 'sellTimeRange', label: '销售时间', range: 'date', group: '销售时间' },
  { ...goodTime('onSaleDate', '上架时间'), group: '销售时间' },
  dealAmounts('realAmount', '订单金额', '订单实收金额'),
  customers('customerId', '销售客户', { title: '客户', type: 2 }),
  { name: 'orderStatus', label: '订单状态', options: OrderStatus, several: true, reset: activeStatuses },
  {
    name: 'shipmentStatus',
    label: '发货状态',
    options: [
      { id: 2, name: '未发货' },
      { id: 1, name: '已发货' },
    ],
    asList: true,
  },
  { name: 'receivablesStatus', label: '收款状态', options: ReceiveStatus, asList: true },
  employees('mainSellerId', '主销售员'),
  employees('subSellerId', '辅销售员'),
  saleChannels('saleChannel2Id'),
  warehouses('wareHouseList', '存放仓库', 'pages/picker-pages/sell-warehouse'),
  goodTags('tagList'),
  brands('brand'),
  ...categories('category', '品类', 'parentCategoryId'),
  goodSources('source'),
  customers('provider', '商品来源方', { title: '客户' }),
  employees('buyerCode', '买手'),
  employees('identifierCode', '鉴定师'),
  { name: 'overdue', label: '超期状态', options: OverdueStatus },
  { name: 'customerType', label: '客户类型', options: CustomerType, toQuery: (type?: number) => type && [type].flat() },
  vouchers('receiptVoucher', '收款凭证'),
  { name: 'accountList', label: '收款账户', page: 'pages/picker-pages/settle-account', params: { title: '收款账户' } },
  dictionary('newOrOld', '商品成色', 'OldProductNewOrOld'),
]

/**
 * Ties the shared conversion to the table above, so a new filter is added there and not here. An
 * entry may bring its own toQuery: that of customerType makes [2] out of both 2 and [2], and
 * leaves an unset type undefined.
 */
export const toSaleSelect = (filter: OrderFilter) => toOrderSelect<SaleOrderSelect>(saleSections, filter)
