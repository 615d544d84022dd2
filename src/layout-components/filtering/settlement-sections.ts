import {
  brands,
  categories,
  customers,
  employees,
  goodTags,
} from '@/layout-components/filtering/filter/common-sections'
import { type FilterSection, toSelect } from '@/layout-components/filtering/filter/filter-table'
import { PayStatus, ReceiptVoucher } from '@/models/finance'
import type { SettleGoodsSelect, SettlementQuery } from '@/models/settlement'

type SettlementSelect = SettlementQuery['select']
type SettlementSection = FilterSection<keyof SettlementSelect>

const soldDays: FilterSection<'soldDaysRange'> = { name: 'soldDaysRange', label: '已售天数', range: 'day' }
const buyers = employees('buyer', '买手')
const owners = customers('sourceCustomer', '商品来源方')
const goods: SettlementSection[] = [
  goodTags('tagList'),
  brands('brand'),
  { ...categories('category', '一级品类')[0], toQuery: undefined },
]

/** The filters of both tabs, in the order of the page: goods to settle, and settlements. */
export const pendingSections: SettlementSection[] = [soldDays, employees('sellers', '销售员'), buyers, owners, ...goods]
export const settledSections: SettlementSection[] = [
  { name: 'sellTimeRange', label: '结款时间', range: 'date' },
  buyers,
  owners,
  { name: 'paymentStatus', label: '结款单财务状态', options: PayStatus },
  { name: 'receiptVoucher', label: '结款单付款凭证', options: ReceiptVoucher },
  ...goods,
]

/** The query for a filter. The server expects the keys of both tabs. */
export const toSettleSelect = (filter: object) =>
  toSelect<SettlementSelect>([...pendingSections, ...settledSections], filter)

/** The filters for choosing the goods of a settlement. */
export const choiceSections: FilterSection<keyof SettleGoodsSelect>[] = [
  soldDays,
  employees('sellers', '销售员'),
  employees('buyers', '买手'),
  goodTags('tagList'),
  brands('brands'),
  ...categories('categorys', '一级品类', 'parentCategoryId'),
]
