import { ref } from 'vue'

/** In ms. A little longer than layers and pages need to appear: nobody chooses from one that is still moving. */
const DOUBLE_TAP = 400
let lastTap = -Infinity

/** The shell covers everything meanwhile, so that no tap arrives. */
export const ignoresTaps = ref(false)

export const watchTaps = (root: HTMLElement) =>
  // A native listener: with one of Vue's, elements that were created in the same millisecond would ignore the click.
  root.addEventListener('click', ({ timeStamp }) => (lastTap = timeStamp), true)

/**
 * To be called when something else comes under the finger, such as a new page or what lay below a drawer: the second tap
 * of a double tap isn't meant for it.
 */
export function ignoreSecondTap() {
  const left = lastTap + DOUBLE_TAP - performance.now()
  if (left <= 0 || ignoresTaps.value) return
  ignoresTaps.value = true
  setTimeout(() => (ignoresTaps.value = false), left)
}
