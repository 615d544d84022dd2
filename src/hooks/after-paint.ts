import { onMounted, ref } from 'vue'

const whenIdle = window.requestIdleCallback ?? ((draw: () => void) => setTimeout(draw, 100))

/** Resolves when the next frame has been drawn. A document in the background gets none, but goes on. */
export const nextPaint = () =>
  Promise.race([
    new Promise<void>((done) => requestAnimationFrame(() => setTimeout(done))),
    new Promise<void>((done) => setTimeout(done, 100)),
  ])

/** For what can wait until the rest has been seen, and the server's answers were heard: so these come sooner. */
export const afterPaint = (draw: () => void) =>
  onMounted(() => requestAnimationFrame(() => whenIdle(draw, { timeout: 500 })))

/** True once the page has been painted. */
export function usePainted() {
  const painted = ref(false)
  afterPaint(() => (painted.value = true))
  return painted
}
