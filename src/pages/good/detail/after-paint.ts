import { onMounted } from 'vue'

/** For what can wait until the rest has been seen: so that comes sooner. */
export const afterPaint = (draw: () => void) => onMounted(() => requestAnimationFrame(() => setTimeout(draw)))
