import type { SourceItem } from '../source-item'

export const OrderDeliveryType: SourceItem<number>[] = [
  { id: 1, name: '自提' },
  { id: 2, name: '顺丰' },
  { id: 3, name: '其他' },
]

/** The statuses for filters. The state of an order itself is an `OrderState`. */
export const OrderStatus: SourceItem<number>[] = [
  { id: 1, name: '已售' },
  { id: 2, name: '换货' },
  { id: 3, name: '部分退货' },
  { id: 4, name: '部分退款' },
  { id: 5, name: '全部退货' },
  { id: 6, name: '已取消' },
]

export const OrderState = { SOLD: 1, WITH_AFTER_SALE: 2, CANCELLED: 3 } as const
export const isCancelled = ({ orderStatus }: { orderStatus: number }) => orderStatus === OrderState.CANCELLED
export const hasAfterSale = ({ orderStatus }: { orderStatus: number }) => orderStatus === OrderState.WITH_AFTER_SALE
export const shipmentStatuses: SourceItem<number>[] = [
  { id: 2, name: '未发货' },
  { id: 1, name: '已发货' },
]
export const isShipped = ({ shipmentStatus }: { shipmentStatus: number }) => shipmentStatus === 1

/** The state of a sold item. */
export const SellStatus = { RETURNED: 1, EXCHANGED: 2, SOLD: 3, REFUNDED: 4 } as const
/** Whether the customer still has the item. */
export const isStillSold = ({ sellStatus }: { sellStatus?: number }) =>
  sellStatus !== SellStatus.RETURNED && sellStatus !== SellStatus.EXCHANGED
/** Whether the customer still has something of an order, or will get it. */
export const isKept = (order: { orderStatus: number; products: readonly { sellStatus?: number }[] }) =>
  !isCancelled(order) && order.products.some(isStillSold)
