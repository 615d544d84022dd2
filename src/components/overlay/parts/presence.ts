import { inject, nextTick, onBeforeUnmount, ref, watch } from 'vue'
import { ignoreSecondTap } from '@/shell/double-tap'
import { pageKey } from '@/shell/page'
import type { Origin } from '@/shell/page'

/** The back key closes an open layer instead of its page. A dialog page is itself the layer, and closes as a whole. */
function closeOnBack(visible: () => boolean | undefined, close: () => void) {
  const page = inject(pageKey, undefined)
  if (!page || page.route.transparent) return
  const hook = (origin: Origin) => origin === 'backbutton' && (close(), true)
  watch(visible, (now) => void (now ? page.hooks.back.add(hook) : page.hooks.back.delete(hook)), { immediate: true })
  onBeforeUnmount(() => page.hooks.back.delete(hook))
}

/**
 * Keeps a layer in the document until its closing animation has ended. `open` is for the styles, so that a layer that
 * is opened again while closing turns round where it is.
 */
export function usePresence(visible: () => boolean | undefined, duration: () => number, close?: () => void) {
  if (close) closeOnBack(visible, close)
  const present = ref(!!visible())
  const open = ref(false)
  let timer: ReturnType<typeof setTimeout>

  async function enter() {
    ignoreSecondTap()
    present.value = true
    await nextTick()
    void document.body.offsetWidth // applies the styles from which the animation starts
    open.value = !!visible()
  }
  function leave() {
    ignoreSecondTap()
    open.value = false
    timer = setTimeout(() => (present.value = false), duration())
  }
  if (present.value) void enter()
  watch(visible, (now) => {
    clearTimeout(timer)
    if (now) void enter()
    else leave()
  })
  onBeforeUnmount(() => clearTimeout(timer))

  return { present, open }
}
