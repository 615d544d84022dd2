import { ref } from 'vue'
import { confirm } from '@/utils/dialogs'

/** Tells the user what a form has changed by itself. Nothing can be saved while the notice is open. */
export function useNotice() {
  const noticeOpen = ref(false)
  async function showNotice(messages: string[]) {
    if (!messages.length) return
    noticeOpen.value = true
    await confirm({ title: '', message: messages.join('\n'), showCancel: false })
    noticeOpen.value = false
  }
  return { noticeOpen, showNotice }
}
