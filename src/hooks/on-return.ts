import { onBeforeUnmount, onMounted } from 'vue'
import { onShow, usePage } from '@/shell'

/** Calls `look` whenever the user comes back to the page from another app. */
export function onWake(look: () => void) {
  const page = usePage()
  const back = () => void (document.visibilityState === 'visible' && page.shown && look())
  onMounted(() => document.addEventListener('visibilitychange', back))
  onBeforeUnmount(() => document.removeEventListener('visibilitychange', back))
}
/** The same also for other pages, and when the page is first shown. */
export function onReturn(look: () => void) {
  onShow(look)
  onWake(look)
}
