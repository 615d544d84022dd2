import type { Gift } from '@/models/order/record'
import { orderService } from '@/services/order'
import { confirm } from '@/utils/dialogs'
import { type ApiResponse, notSent } from '@/utils/request/types'

/** Changes the stock of a gift. If the stock has changed since the page showed it, the user decides. */
export async function changeStock({ gift, count }: { gift: Gift; count: number }): Promise<ApiResponse<unknown>> {
  const { id } = gift
  const { code, data: current } = await orderService.getGiftInfo({ id })
  if (code !== 200 || !current) return notSent
  if (![gift.count, count].includes(current.count)) {
    const message = `「${gift.name}」的库存刚刚从 ${gift.count} 件变为 ${current.count} 件，仍要改为 ${count} 件吗？`
    if ((await confirm({ title: '库存已有更新', message, confirmText: '仍要修改' })) !== 'confirm') return notSent
  }
  return orderService.updateStock({ id, count })
}
