import type { CollectingOrder, VnxBusType } from '@/models/collection'
import { isKept } from '@/models/order/states'
import { ReservationState } from '@/models/reservation'
import { orderService } from '@/services/order'
import { quietly } from '@/utils/request/request'
import type { ApiResponse } from '@/utils/request/types'

const operations = {
  order: 'getOrderDetail',
  bookedorder: 'getReserveDetail',
  depositmatch: 'getFindGoodDetail',
} as const

/** The present order, with its collection. */
export const orderOf = (
  kind: VnxBusType,
  id: string,
): Promise<ApiResponse<Pick<CollectingOrder, 'customer' | 'receivablesInfo'>>> => orderService[operations[kind]]({ id })

/**
 * Whether all goods of a reservation were sold and have come back: then nobody pays its deposit any more. Sales that the
 * user may not see count as kept.
 */
export async function hasAllComeBack(id: string): Promise<ApiResponse<boolean>> {
  const { data: reservation, ...answer } = await orderService.getReserveDetail({ id })
  if (reservation?.orderStatus !== ReservationState.BILLED) return { ...answer, data: false }
  const sales = await Promise.all(
    reservation.details.flatMap(({ id }) =>
      id ? quietly(() => orderService.getOrderDetail({ id })).catch(console.error) : [],
    ),
  )
  return { ...answer, data: sales.every((sale) => sale?.data && !isKept(sale.data)) }
}
