import type { ApiResponse } from '@/utils/request/types'
import { showTipConfirm } from '@/utils/dialogs'
import { hideToast } from '@/utils/toast'

/**
 * Makes a change that must not happen twice to a record that exists, such as receiving a parcel. The record is read
 * first: an earlier attempt without an answer, or a colleague, may have done it already.
 */
export function changeOnce<Record, Details>(
  load: () => Promise<ApiResponse<Record>>,
  isDone: (record: Record) => boolean,
  change: (details: Details) => Promise<ApiResponse>,
) {
  let unanswered: string | undefined

  return async function send(details: Details): Promise<ApiResponse> {
    const text = JSON.stringify(details)
    const { data, ...answer } = await load()
    if (answer.code !== 200 || !data) return { ...answer, code: 0, data: null }
    if (isDone(data)) {
      hideToast()
      if (text !== unanswered) await showTipConfirm('已经处理过，本次填写的内容没有保存，请在详情中核对')
      return { code: 200, msg: '', data: null }
    }
    unanswered = text
    const answered = await change(details)
    unanswered = undefined
    return answered
  }
}

/** Former name. */
export const useChangeOnce = changeOnce
