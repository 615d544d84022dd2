import { showTipConfirm } from '@/utils/dialogs'
import type { ApiResponse } from '@/utils/request/types'
import { hideToast } from '@/utils/toast'

/** Brings an order into another state, for good. An attempt without an answer may have arrived all the same: the next one looks at the order first. */
export function useOrderChange<Order, Details>(load: () => Promise<ApiResponse<Order>>, isDone: (order: Order) => boolean, change: (details: Details) => Promise<ApiResponse>) {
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
