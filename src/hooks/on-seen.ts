import { onBeforeUnmount, onMounted } from 'vue'
import { onShow, usePage } from '@/shell'

/** Calls `look` whenever the user comes back to the page from another app. */
export function onWake(look: () => void) {
  const page = usePage()
  const back = () => void (document.visibilityState === 'visible' && page.shown && look())
  onMounted(() => document.addEventListener('visibilitychange', back))
  onBeforeUnmount(() => document.removeEventListener('visibilitychange', back))
}
/** Calls `look` whenever the user gets to see the page: at first, and when he comes back from another page or app. */
export function onSeen(look: () => void) {
  onShow(look)
  onWake(look)
}
