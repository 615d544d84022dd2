import type { Price } from '@/models/good/record'
import { isHidden } from '@/models/rights'
import { type ConfirmOptions, confirm, showTipConfirm } from '@/utils/dialogs'
import { compare } from '@/utils/money'
import type { ApiResponse } from '@/utils/request/types'
import { hideToast, showToast } from '@/utils/toast'

interface CreateOnceOptions<Form, Answer> {
  send: (form: Form) => Promise<ApiResponse<Answer>>
  /** Looks on the server for what was sent: what it finds stands for the answer that got lost. */
  find: (sent: Form) => Promise<Answer | undefined>
  /** Asks whether it is the same: "确认" keeps it, "取消" sends once more. */
  question: (found: Answer) => ConfirmOptions
}

/** The question about a record that is known by its name, such as a tag. */
export const sameName = (what: string) => (): ConfirmOptions => ({
  title: `${what}可能已保存`,
  message: `上次提交没有收到结果，已有同名的${what}，是同一个吗？`,
  cancelText: '不是，继续保存',
  confirmText: '是同一个',
})

interface Named {
  id?: string
}
const idsOf = (records: readonly Named[]) =>
  records
    .map(({ id }) => id)
    .sort()
    .join()
/** Whether two documents are about the same records: so `find` knows what was sent. */
export const areSame = (some: readonly Named[], others: readonly Named[]) => idsOf(some) === idsOf(others)
/** Whether a document has the amount that was sent; one that the user may not see counts as the same. */
export const hasAmount = (shown: Price, sent: string | number) => isHidden(shown) || compare(shown, sent) === 0

/**
 * Creates a record that must not exist twice. A request without an answer may have arrived all the same: before the
 * next one the server is searched for what it would have made.
 */
export function useCreateOnce<Form extends object, Answer>({ send, find, question }: CreateOnceOptions<Form, Answer>) {
  let unanswered: Form | undefined
  return async function add(form: Form): Promise<ApiResponse<Answer>> {
    const found = unanswered && (await find(unanswered))
    if (found) {
      hideToast()
      const answer = await confirm({ ...question(found), tellDismissal: true })
      if (answer === 'confirm' && JSON.stringify(form) !== JSON.stringify(unanswered))
        await showTipConfirm('上次提交已经生效，之后修改的内容没有保存，请核对')
      if (answer !== 'cancel') return { code: answer === 'confirm' ? 200 : 0, msg: '', data: found }
      showToast({ type: 'loading', message: '加载中' })
    }
    unanswered = form
    const answer = await send(form)
    unanswered = undefined
    return answer
  }
}
