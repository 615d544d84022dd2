import type { CollectingOrder, VnxBusType } from '@/models/collection'
import { orderService } from '@/services/order'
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
