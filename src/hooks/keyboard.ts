import { computed, inject, readonly, watch } from 'vue'
import { keyboardHeight } from '@/shell'
import { moveWindowBack } from '@/shell/keyboard'
import { pageKey } from '@/shell/page'

/** Pixels of the window that the keyboard covers, 0 while it is closed. */
export const kbHeight = () => readonly(keyboardHeight)

/** How far a layer over the page has to keep above the keyboard. Pages that make room for it themselves need no lift. */
export function useLift(avoids = () => true) {
  const page = inject(pageKey, undefined)
  const keyboard = kbHeight()
  const lift = computed(() => (avoids() && page?.route.keyboard !== 'resize' ? keyboard.value : 0))
  watch(lift, (height) => height && moveWindowBack(), { flush: 'post' })
  return lift
}
