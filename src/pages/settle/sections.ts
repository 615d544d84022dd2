import {
  brands,
  categories,
  customers,
  employees,
  goodTags,
} from '@/layout-components/filtering/filter/common-sections'
import { type FilterSection, toSelect } from '@/layout-components/filtering/filter/filter-table'
import { PayStatus, ReceiptVoucher } from '@/models/finance'

const soldDays: FilterSection = { name: 'soldDaysRange', label: '已售天数', range: 'day' }
const buyers = employees('buyer', '买手')
const owners = customers('sourceCustomer', '商品来源方')
const goods: FilterSection[] = [
  goodTags('tagList'),
  brands('brand'),
  { ...categories('一级品类')[0]!, toQuery: undefined },
]

/** All filters of the list, in the order of its page: of what waits, and of what was settled. */
export const pendingSections: FilterSection[] = [soldDays, employees('sellers', '销售员'), buyers, owners, ...goods]
export const settledSections: FilterSection[] = [
  { name: 'sellTimeRange', label: '结款时间', range: 'date' },
  buyers,
  owners,
  { name: 'paymentStatus', label: '结款单财务状态', options: PayStatus },
  { name: 'receiptVoucher', label: '结款单付款凭证', options: ReceiptVoucher },
  ...goods,
]

/** Whatever tab is asked for, the server wants all of them. */
export const toSettleSelect = (filter: object) => toSelect([...pendingSections, ...settledSections], filter)

/** Where goods are chosen for a settlement. */
export const choiceSections: FilterSection[] = [
  soldDays,
  employees('sellers', '销售员'),
  employees('buyers', '买手'),
  goodTags('tagList'),
  brands('brands'),
  ...categories('一级品类', { name: 'categorys', parentKey: 'parentCategoryId' }),
]
