import {
  brands,
  categories,
  customers,
  dictionary,
  employees,
  goodSources,
  goodTags,
  warehouses,
} from '@/layout-components/filtering/filter/common-sections'
import { type FilterSection, toSelect } from '@/layout-components/filtering/filter/filter-table'
import { DeliverType } from '@/models/logistics'
import { type PurchaseReturnQuery, RefundType } from '@/models/purchase-return'

/** All filters of the returns to providers, in the order of the page. */
export const returnSections: FilterSection<keyof PurchaseReturnQuery['select']>[] = [
  { name: 'returnTimeRange', label: '退货时间', range: 'date' },
  employees('buyer', '买手'),
  { ...customers('from', '商品来源方'), queryKey: 'provider' },
  { ...goodTags('tags'), queryKey: 'tagList' },
  { ...warehouses('warehouseId', '存放仓库'), queryKey: 'warehouse' },
  brands('brand'),
  ...categories('category', '一级品类'),
  { ...goodSources('resource'), queryKey: 'source' },
  dictionary('newOrOld', '商品成色', 'OldProductNewOrOld'),
  { name: 'receiptStatus', label: '收款状态', options: RefundType },
  { name: 'shipmentStatus', label: '发货状态', options: DeliverType },
]

/** The query for a filter. The server expects a range of amounts, too, which the filter doesn't offer. */
export const toReturnQuery = (filter: object): PurchaseReturnQuery => ({
  keywords: '',
  select: toSelect(returnSections, { returnAmount: {}, ...filter }),
})
