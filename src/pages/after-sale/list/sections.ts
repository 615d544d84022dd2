import {
  brands,
  categories,
  customers,
  dealAmounts,
  employees,
  goodSources,
  goodTags,
  saleChannels,
  shops,
  warehouses,
} from '@/layout-components/filtering/filter/common-sections'
import type { FilterSection } from '@/layout-components/filtering/filter/filter-table'
import { type AfterSalesQuery, ReceiveGoodStatus } from '@/models/after-sale'
import { CustomerType } from '@/models/customer/record'
import { PayStatus } from '@/models/finance'

/** All filters of returns, exchanges and refunds, in the order of the page. */
export const caseSections: FilterSection<keyof AfterSalesQuery['select']>[] = [
  shops('shopId', '门店'),
  { name: 'afterSellTimeRange', label: '售后时间', range: 'date' },
  dealAmounts('realAmount', '退款金额', '退款范围'),
  customers('customerId', '销售客户', { title: '客户' }),
  { name: 'shippingStatus', label: '收货状态', options: ReceiveGoodStatus, asList: true },
  { name: 'payStatus', label: '付款状态', options: PayStatus, asList: true },
  { ...employees('sellerId', '销售员'), label: '主销售员' },
  employees('sponsor', '售后发起人'),
  saleChannels('saleChannel'),
  { ...warehouses('warehouseId', '仓库'), label: '存放仓库' },
  goodTags('tags'),
  brands('brand'),
  ...categories('category', '品类'),
  goodSources('resource'),
  customers('from', '商品来源方'),
  { name: 'customerType', label: '销售客户类型', options: CustomerType, asList: true },
]
