import { showTipConfirm } from '@/utils/dialogs'
import type { ApiResponse } from '@/utils/request/types'
import { hideToast } from '@/utils/toast'

/**
 * Makes a change that must not happen twice to a record that exists, such as cancelling an order. A request without an
 * answer may have arrived all the same: before the next one the record is read to see whether it is done already. A new
 * record is made by `createOnce`.
 */
export function useChangeOnce<Row, Details>(
  load: () => Promise<ApiResponse<Row>>,
  isDone: (row: Row) => boolean,
  change: (details: Details) => Promise<ApiResponse>,
) {
  let unanswered: string | undefined

  return async function send(details: Details): Promise<ApiResponse> {
    const text = JSON.stringify(details)
    const { data } = unanswered ? await load() : {}
    if (data === null) return { code: 0, msg: '', data } // nobody knows whether it is done
    if (data && isDone(data)) {
      hideToast()
      if (text !== unanswered) await showTipConfirm('上次提交已经生效，之后修改的内容没有保存，请在详情中核对')
      return { code: 200, msg: '', data: null }
    }
    unanswered = text
    const answer = await change(details)
    unanswered = undefined
    return answer
  }
}
