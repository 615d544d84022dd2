import { ConsumeStatType, sources } from '@/models/customer/business'
import type { Named } from '@/models/named'
import type { PermissionCode } from '@/models/rights'
import { openPage, type PagePath } from '@/shell'

/** One kind of business that a customer does with the shop, and the list behind it. */
export interface BusinessFigure {
  type: number
  name: string
  permission?: PermissionCode
  open?: (customer: Named) => unknown
}

/**
 * Opens a list with only one customer's records. `key` is the filter's name for customers, `shown` the customer as the
 * filter shows him, `sent` as the server takes him.
 */
const openList =
  (page: PagePath, key: string, shown: object = {}, sent = shown) =>
  ({ id, name }: Named) =>
    openPage(page, {
      defaultQuery: { [key]: [{ customerId: id, name }], ...shown },
      defaultFormatedQuery: { [key]: [id], ...sent },
    })

export const bought: BusinessFigure[] = [
  {
    type: ConsumeStatType.book,
    name: '预订',
    permission: 'sale_booked',
    open: openList('pages/reserve/list', 'customerId'),
  },
  // The period is set to all days, because the list would otherwise begin with this month.
  {
    type: ConsumeStatType.order,
    name: '订单',
    permission: 'sale_order',
    open: openList('pages/sell/list/list', 'customerId', { sellTimeRange: [] }, { sellTimeRange: {} }),
  },
  {
    type: ConsumeStatType.find,
    name: '找货',
    permission: 'sale_match',
    open: openList('pages/find-goods/list/list', 'customerId'),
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
    open: openList('pages/good/list/list', 'provider', { source: sources.recycled }),
  },
  {
    type: ConsumeStatType.consign,
    name: '寄卖',
    permission: 'products_manage',
    open: openList('pages/good/list/list', 'provider', { source: sources.consigned }),
  },
]
