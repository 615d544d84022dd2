/*
 * Wraps the sending of collection lines, so that a repeated attempt first loads the order and
 * matches the entered lines with those it already has.
 */
import { type CollectionLine, type VnxBusType, toCollection, withNumbers } from '@/models/collection'
import type { ApiResponse } from '@/utils/request/types'
import { showToast } from '@/utils/toast'
import { orderOf } from './order-of'

/** Saves the collection of an order that exists. What an attempt without an answer has added isn't added again. */
export function useLineSaving() {
  let unanswered = false

  return async function save<
    Line extends Pick<CollectionLine, 'accountId' | 'amount' | 'colType'> & { colSetAccId?: number },
  >(
    kind: VnxBusType,
    id: string,
    entered: Line[],
    send: (lines: Line[]) => Promise<ApiResponse>,
  ): Promise<ApiResponse> {
    let lines = entered
    if (unanswered) {
      const { data, ...answer } = await orderOf(kind, id)
      if (!data) return { ...answer, code: answer.code === 200 ? 0 : answer.code, data: null }
      const found = withNumbers(entered, toCollection(data.receivablesInfo).accounts)
      // Lines of the order that match none entered: someone else may have added them, so nothing
      // is sent.
      if (found.left.length) {
        showToast({ message: '收款明细已有变更，请重新打开订单后修改' })
        return { code: 0, msg: '', data: null }
      }
      lines = found.lines
    }
    // Stays true if `send` throws, since the lines may have been saved all the same.
    unanswered = true
    const answer = await send(lines)
    unanswered = false
    return answer
  }
}
