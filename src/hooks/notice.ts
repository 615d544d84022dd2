import { ref } from 'vue'
import { confirm } from '@/utils/dialogs'

/** Tells what a form has changed by itself. As long as the user reads it, nothing may be saved. */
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
