import { onBeforeUnmount, onMounted } from 'vue'
import { onShow, usePage } from '@/shell'

/** Runs whenever the user comes to look at the page: it is shown, or the app comes to the front again with it on top. */
export function onReturn(look: () => void) {
  const page = usePage()
  const back = () => void (document.visibilityState === 'visible' && page.shown && look())
  onShow(look)
  onMounted(() => document.addEventListener('visibilitychange', back))
  onBeforeUnmount(() => document.removeEventListener('visibilitychange', back))
}
