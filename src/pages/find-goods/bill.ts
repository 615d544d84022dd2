import { type Lock, useSave } from '@/hooks/save'
import { obstacleToBilling } from '@/models/good/scanned-good'
import { SourcingState } from '@/models/sourcing'
import { refresh } from '@/services/changes'
import { goodService } from '@/services/good'
import { orderService } from '@/services/order'
import { openPage } from '@/shell'
import { quietly } from '@/utils/request/request'
import { showToast } from '@/utils/toast'

/** What keeps an item from being sold; nothing if the user may not see the item, since he may sell it all the same. */
async function obstacleOf(id: string) {
  const answer = await quietly(() => goodService.getGoodBaseDetail({ id })).catch(console.error)
  return answer?.data ? obstacleToBilling(answer.data) : undefined
}

/**
 * Opens the form that sells what was found for a sourcing order. A new item may still have to be put on the shelf: the
 * user is told so before he fills in the form.
 */
export const useBilling = (lock: Lock) =>
  useSave(
    {
      async send(id: string) {
        const { data: order, ...answer } = await orderService.getFindGoodDetail({ id })
        const found = order?.details?.[0]?.products[0]
        const reason =
          order?.orderStatus === SourcingState.BILLED ? '该单已开单' : found && (await obstacleOf(found.productInfo.id))
        return { ...answer, data: reason ?? null }
      },
      stays: true,
      done(message, id) {
        if (!message) return openPage('pages/sell/edit/edit', { matchId: id })
        showToast({ message })
        refresh('sourcing') // a colleague may have billed it
      },
    },
    lock,
  )
