import { showTipConfirm } from '@/utils/dialogs'
import type { ApiResponse } from '@/utils/request/types'
import { hideToast } from '@/utils/toast'

/**
 * Does to a record what must happen once, such as cancelling an order. An attempt without an answer may have arrived
 * all the same: the next one looks first whether the record says so. For what no record tells there is `useAdding`.
 */
export function useOnce<Row, Details>(
  load: () => Promise<ApiResponse<Row>>,
  isDone: (row: Row) => boolean,
  change: (details: Details) => Promise<ApiResponse>,
) {
  let unanswered: string | undefined

  return async function send(details: Details): Promise<ApiResponse> {
    const text = JSON.stringify(details)
    const { data } = unanswered ? await load() : {}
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
