import type { CollectingOrder, VnxBusType } from '@/models/collection'
import { OrderState, isKept, isStillSold } from '@/models/order/states'
import { ReservationState } from '@/models/reservation'
import { SourcingState } from '@/models/sourcing'
import { type OrderWithMoney, loadOrderWithMoney, withCredit } from '@/saving/order-with-money'
import { orderService } from '@/services/order'
import { quietly } from '@/utils/request/request'
import type { ApiResponse } from '@/utils/request/types'

type PresentOrder = Pick<CollectingOrder, 'customer' | 'receivablesInfo'> &
  Partial<Pick<OrderWithMoney, 'credit' | 'products'>> & {
    orderStatus?: number
    /** The goods of a reservation, with the sales that have billed them. */
    details?: { id?: string }[]
    /** The sale that has billed what was found for a sourcing order. */
    orderNo?: string
  }

const loaders = {
  order: loadOrderWithMoney,
  bookedorder: (id: string) => withCredit(orderService.getReserveDetail({ id })),
  depositmatch: (id: string) => withCredit(orderService.getFindGoodDetail({ id })),
}

/** The present order, with its collection. */
export const orderOf = (kind: VnxBusType, id: string): Promise<ApiResponse<PresentOrder>> => loaders[kind](id)

const cancelledStates = {
  order: OrderState.CANCELLED,
  bookedorder: ReservationState.CANCELLED,
  depositmatch: SourcingState.CANCELLED,
}
/** Why nothing more is collected for an order: it was cancelled, or all its goods have come back. */
export const whyClosed = (kind: VnxBusType, { orderStatus, products }: PresentOrder) =>
  orderStatus === cancelledStates[kind] ||
  (!!products?.length && !products.some(isStillSold) && '商品已全部退货，不可收款')

const billedStates: Partial<Record<VnxBusType, number>> = {
  bookedorder: ReservationState.BILLED,
  depositmatch: SourcingState.BILLED,
}
/** The sales of a reservation or a sourcing order whose goods were all sold. */
export const salesOf = (kind: VnxBusType, { orderStatus, details = [], orderNo }: PresentOrder) =>
  orderStatus === billedStates[kind] ? [...details.map(({ id }) => id), orderNo].flatMap((id) => id || []) : []
/**
 * Whether all goods of these sales have come back: then nobody pays the deposit for them any more. Sales that the user may
 * not see count as kept.
 */
export async function haveAllComeBack(ids: string[]): Promise<ApiResponse<boolean>> {
  const sales = await Promise.all(
    ids.map((id) => quietly(() => orderService.getOrderDetail({ id })).catch(console.error)),
  )
  return { code: 200, msg: '', data: sales.every((sale) => sale?.data && !isKept(sale.data)) }
}
