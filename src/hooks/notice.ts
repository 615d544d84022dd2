import { ref } from 'vue'
import { confirm } from '@/utils/dialogs'

/** Tells what a form has changed by itself. As long as the user reads it, nothing may be saved. */
export function useNotice() {
  const telling = ref(false)
  async function tell(messages: string[]) {
    if (!messages.length) return
    telling.value = true
    await confirm({ title: '', message: messages.join('\n'), showCancel: false })
    telling.value = false
  }
  return { telling, tell }
}
