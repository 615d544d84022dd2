import { onBeforeUnmount, onMounted } from 'vue'
import { onShow, usePage } from '@/shell'

/** Calls `look` whenever the user comes back to the page: when it is shown again, and when the app is. */
export function onReturn(look: () => void) {
  const page = usePage()
  const back = () => void (document.visibilityState === 'visible' && page.shown && look())
  onShow(look)
  onMounted(() => document.addEventListener('visibilitychange', back))
  onBeforeUnmount(() => document.removeEventListener('visibilitychange', back))
}
