import { ref } from 'vue'
import { preparePages } from '@/shell'
import { confirm } from '@/utils/dialogs'

/** Tells the user what a form has changed by itself. Nothing can be saved while the notice is open. */
export function useNotice() {
  const noticeOpen = ref(false)
  // A tap that leaves a field may bring up the notice: it has to be there before the row that was tapped opens its page.
  void preparePages(['pages/modal/confirm'])
  async function showNotice(messages: string[]) {
    if (!messages.length) return
    noticeOpen.value = true
    await confirm({ title: '', message: messages.join('\n'), showCancel: false })
    noticeOpen.value = false
  }
  return { noticeOpen, showNotice }
}
