import { onBeforeUnmount, onMounted } from 'vue'
import { onShow, usePage } from '@/shell'

/** Calls `look` whenever the user comes back to the page, from another page or from another app. */
export function onReturn(look: () => void) {
  const page = usePage()
  const back = () => void (document.visibilityState === 'visible' && page.shown && look())
  onShow(look)
  onMounted(() => document.addEventListener('visibilitychange', back))
  onBeforeUnmount(() => document.removeEventListener('visibilitychange', back))
}
