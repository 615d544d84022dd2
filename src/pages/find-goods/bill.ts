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
        if (order?.orderStatus === SourcingState.BILLED) {
          refresh('sourcing') // by a colleague
          return { ...answer, data: '该单已开单' }
        }
        const found = order?.details?.[0]?.products[0]
        return { ...answer, data: (found && (await obstacleOf(found.productInfo.id))) ?? null }
      },
      stays: true,
      done: (message, id) => (message ? showToast({ message }) : openPage('pages/sell/edit/edit', { matchId: id })),
    },
    lock,
  )
