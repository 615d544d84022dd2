import { type Lock, useSave } from '@/hooks/save'
import { closePage, usePage } from '@/shell'
import { confirm } from '@/utils/dialogs'
import type { Draft } from './draft'
import type { StockForm } from './form'

/** Returns the function that closes the form of a new item. If that isn't saved yet, the user can keep it as a draft. */
export function useLeaveGuard({ pictures }: StockForm, draft: Draft, lock: Lock) {
  const page = usePage()
  const close = () => closePage(page)
  /** The server keeps one draft, which may be that of another item. */
  async function mayReplace() {
    const { data } = await draft.load()
    if (!data || draft.taken.includes(data)) return true
    const message = '之前保存的草稿会被替换，是否继续？'
    return (await confirm({ title: '提示', message })) === 'confirm'
  }
  const { save } = useSave(
    {
      check: mayReplace,
      async send(text: string) {
        const saved = await draft.save(text)
        if (saved.code === 200) draft.forget()
        return saved
      },
      successText: '保存成功',
    },
    lock,
  )

  return async function leave() {
    if (lock.value) return
    if (!pictures.value) return close()
    if (!pictures.value.areReady()) return
    const text = draft.read()
    if (!text) return close()
    const answer = await confirm({ title: '提示', message: '是否保存为草稿？', tellDismissal: true })
    if (answer === 'confirm') return save(text)
    if (answer !== 'cancel') return
    draft.forget()
    await close()
  }
}
