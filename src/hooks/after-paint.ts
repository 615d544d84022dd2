import { onMounted, ref } from 'vue'

const whenIdle = window.requestIdleCallback ?? ((draw: () => void) => setTimeout(draw, 100))

/**
 * Resolves when the next frame has been drawn. In the background no frames are drawn, so it then resolves after a short
 * time.
 */
export const nextPaint = () =>
  Promise.race([
    new Promise<void>((done) => requestAnimationFrame(() => setTimeout(done))),
    new Promise<void>((done) => setTimeout(done, 100)),
  ])

/** Runs what can wait until the page is drawn and its first answers have been handled. */
export const afterPaint = (draw: () => void) =>
  onMounted(() => requestAnimationFrame(() => whenIdle(draw, { timeout: 500 })))

/** True once the page has been painted. */
export function usePainted() {
  const painted = ref(false)
  afterPaint(() => (painted.value = true))
  return painted
}
