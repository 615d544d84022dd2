import { type OrderWithMoney, loadOrderToPay, loadOrderWithMoney } from '@/hooks/order-with-money'
import { creditFor } from '@/models/after-sale'
import { type CollectingOrder, type VnxBusType, openIn } from '@/models/collection'
import { OrderState, isKept, isStillSold } from '@/models/order/states'
import { ReservationState } from '@/models/reservation'
import { SourcingState } from '@/models/sourcing'
import { orderService } from '@/services/order'
import { add, compare } from '@/utils/money'
import { quietly } from '@/utils/request/request'
import type { ApiResponse } from '@/utils/request/types'

type PresentOrder = Pick<CollectingOrder, 'customer' | 'receivablesInfo'> &
  Partial<Pick<OrderWithMoney, 'credit' | 'products'>> & { orderStatus?: number }
type LeftDeposit = PresentOrder & { details?: { id?: string }[] }

/** Adds to a reservation or a sourcing order what counts for its deposit: what was paid too much for its sales. */
async function withCredit(answering: Promise<ApiResponse<LeftDeposit>>): Promise<ApiResponse<PresentOrder>> {
  const { data, ...answer } = await answering
  const open = openIn(data?.receivablesInfo)
  if (!data || compare(open, 0) <= 0) return { ...answer, data }
  const sales = await Promise.all(
    (data.details ?? []).flatMap(({ id }) => (id ? quietly(() => loadOrderWithMoney(id)).catch(console.error) : [])),
  )
  const tooMuch = sales
    .flatMap((sale) => (sale?.data && isKept(sale.data) ? sale.data : []))
    .map(({ receivablesInfo, exchanges }) => add(openIn(receivablesInfo), ...exchanges.map((one) => one.open)))
    .filter((amount) => compare(amount, 0) < 0)
  return { ...answer, data: { ...data, credit: creditFor(open, add(...tooMuch)) } }
}
const loaders = {
  order: loadOrderToPay,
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

/** The sales of a reservation or a sourcing order whose goods were all sold. */
const salesOf = {
  async bookedorder(id: string) {
    const { data, ...answer } = await orderService.getReserveDetail({ id })
    const isBilled = data?.orderStatus === ReservationState.BILLED
    return { ...answer, data: isBilled ? data.details.flatMap(({ id }) => id ?? []) : [] }
  },
  async depositmatch(id: string) {
    const { data, ...answer } = await orderService.getFindGoodDetail({ id })
    const isBilled = data?.orderStatus === SourcingState.BILLED
    return { ...answer, data: isBilled && data.orderNo ? [data.orderNo] : [] }
  },
}
/**
 * Whether all goods of a reservation or a sourcing order were sold and have come back: then nobody pays its deposit any
 * more. Sales that the user may not see count as kept.
 */
export async function hasAllComeBack(kind: keyof typeof salesOf, id: string): Promise<ApiResponse<boolean>> {
  const { data: ids, ...answer } = await salesOf[kind](id)
  const sales = await Promise.all(
    ids.map((id) => quietly(() => orderService.getOrderDetail({ id })).catch(console.error)),
  )
  return { ...answer, data: sales.length > 0 && sales.every((sale) => sale?.data && !isKept(sale.data)) }
}
