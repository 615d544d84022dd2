import { onMounted } from 'vue'

const whenIdle = window.requestIdleCallback ?? ((draw: () => void) => setTimeout(draw, 100))

/** For what can wait until the rest has been seen, and the server's answers were heard: so these come sooner. */
export const afterPaint = (draw: () => void) => onMounted(() => requestAnimationFrame(() => whenIdle(draw, { timeout: 500 })))
