import type { ReceivablesInfo, VnxBusType } from '@/models/collection'
import { orderService } from '@/services/order'
import type { ApiResponse } from '@/utils/request/types'

const details: Record<VnxBusType, (order: { id: string }) => Promise<ApiResponse<{ receivablesInfo?: ReceivablesInfo }>>> = {
  order: orderService.getOrderDetail, bookedorder: orderService.getReserveDetail, depositmatch: orderService.getFindGoodDetail,
}
/** The order as the server has it now, with what was collected for it. */
export const orderOf = (kind: VnxBusType, id: string) => details[kind]({ id })
