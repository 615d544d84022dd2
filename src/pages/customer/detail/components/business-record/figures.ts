import { ConsumeStatType, sources } from '@/models/customer/business'
import type { PermissionCode } from '@/models/rights'
import { openPage, type PagePath } from '@/shell'

interface Customer {
  id: string
  name: string
}
/** One kind of business that a customer does with the shop, and the list behind it. */
export interface BusinessFigure {
  type: number
  name: string
  permission?: PermissionCode
  open?: (customer: Customer) => unknown
}

/** Opens a list on one customer: `shown` stands in its filter, `sent` is what the server takes of it. */
const list =
  (page: PagePath, key: string, shown: object = {}, sent = shown) =>
  ({ id, name }: Customer) =>
    openPage(page, {
      defaultQuery: { [key]: [{ customerId: id, name }], ...shown },
      defaultFormatedQuery: { [key]: [id], ...sent },
    })

export const bought: BusinessFigure[] = [
  {
    type: ConsumeStatType.book,
    name: '预订',
    permission: 'sale_booked',
    open: list('pages/reserve/list', 'customerId'),
  },
  // All days: by itself that list shows this month.
  {
    type: ConsumeStatType.order,
    name: '订单',
    permission: 'sale_order',
    open: list('pages/sell/list/list', 'customerId', { sellTimeRange: [] }, { sellTimeRange: {} }),
  },
  {
    type: ConsumeStatType.find,
    name: '找货',
    permission: 'sale_match',
    open: list('pages/find-goods/list/list', 'customerId'),
  },
  { type: ConsumeStatType.appraisal, name: '鉴定' },
  { type: ConsumeStatType.maintain, name: '养护' },
  {
    type: ConsumeStatType.outSystem,
    name: '系统外消费',
    open: ({ id }) => openPage('pages/customer/out-system/list', { customerId: id }),
  },
]
export const brought: BusinessFigure[] = [
  {
    type: ConsumeStatType.recycle,
    name: '回收',
    permission: 'products_manage',
    open: list('pages/good/list/list', 'provider', { source: sources.recycled }),
  },
  {
    type: ConsumeStatType.consign,
    name: '寄卖',
    permission: 'products_manage',
    open: list('pages/good/list/list', 'provider', { source: sources.consigned }),
  },
]
