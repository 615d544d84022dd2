import { type CollectionLine, haveArrived, isSaved } from '@/models/collection'
import { gatheringService } from '@/services/gathering'
import { showTipConfirm } from '@/utils/dialogs'
import { hideToast } from '@/utils/toast'
import { orderOf } from '../order-of'

type Change = Parameters<typeof gatheringService.modifyReceivablesInfo>[0]

/** Changes the collection of an order. An attempt without an answer may have arrived all the same: before the next one the order is asked, so that no amount is booked twice. */
export function useChange(known: readonly CollectionLine[]) {
  let unanswered: CollectionLine[] = []

  return async function change(given: Change) {
    if (unanswered.length) {
      const { code, data } = await orderOf(given.vnxBusType, given.orderCode)
      if (code !== 200) return { code, msg: '', data: null }
      if (haveArrived(unanswered, data?.receivablesInfo?.accounts ?? [], known)) {
        hideToast()
        await showTipConfirm('上次提交的收款已经保存，请核对收款明细')
        return { code: 200, msg: '', data: null }
      }
    }
    unanswered = given.accounts.filter((line) => !isSaved(line))
    const answer = await gatheringService.modifyReceivablesInfo(given)
    unanswered = []
    return answer
  }
}
