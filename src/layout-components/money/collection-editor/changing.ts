/*
 * Sends a changed collection, and after an attempt that threw first compares it with the order as
 * it now is.
 */
import { withNumbers } from '@/models/collection'
import { gatheringService } from '@/services/gathering'
import { showToast } from '@/utils/toast'
import { orderOf } from '../order-of'

/** Changes the collection of an order. What an attempt without an answer has added isn't added again. */
export function useChange() {
  let unanswered = false

  return async function change(given: Parameters<typeof gatheringService.modifyReceivablesInfo>[0]) {
    let { accounts } = given
    if (unanswered) {
      const { data, ...answer } = await orderOf(given.vnxBusType, given.orderCode)
      // Nothing was sent, so a 200 without data mustn't pass for success.
      if (!data) return { ...answer, code: answer.code === 200 ? 0 : answer.code, data: null }
      const { lines, left } = withNumbers(accounts, data.receivablesInfo?.accounts ?? [])
      if (left.length) {
        showToast({ message: '收款明细已有变更，请重新打开订单后修改' })
        return { code: 0, msg: '', data: null }
      }
      accounts = lines
    }
    // Set before sending: if the call throws, the next line is never reached and the flag stays. A
    // refusal is an answer too and clears it.
    unanswered = true
    const answer = await gatheringService.modifyReceivablesInfo({ ...given, accounts })
    unanswered = false
    return answer
  }
}
