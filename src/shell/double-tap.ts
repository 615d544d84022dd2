import { ref } from 'vue'

/** In ms. A little longer than layers and pages need to appear: nobody chooses from one that is still moving. */
const DOUBLE_TAP = 350
/** In ms: how long a finger goes on to where something stood that has just been replaced. */
const REACTION = 250
let lastTap = -Infinity
let end = -Infinity
let timer: ReturnType<typeof setTimeout>

/** The shell covers everything meanwhile, so that no tap arrives. */
export const ignoresTaps = ref(false)

function ignoreUntil(time: number) {
  const now = performance.now()
  if (time <= Math.max(end, now)) return
  end = time
  ignoresTaps.value = true
  clearTimeout(timer)
  timer = setTimeout(() => (ignoresTaps.value = false), time - now)
}

export const watchTaps = (root: HTMLElement) =>
  // A native listener: with one of Vue's, elements that were created in the same millisecond would ignore the click.
  root.addEventListener('click', ({ timeStamp }) => (lastTap = timeStamp), true)

/**
 * To be called when a tap brings something else under the finger, such as a new page or what lay below a drawer: the
 * second tap of a double tap isn't meant for it.
 */
export const ignoreSecondTap = () => ignoreUntil(lastTap + DOUBLE_TAP)

/** To be called when a late answer replaces rows: the user may be about to tap one of those that he still sees. */
export const ignoreTapUnderWay = () => ignoreUntil(Math.max(lastTap + DOUBLE_TAP, performance.now() + REACTION))
