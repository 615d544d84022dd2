import type { Page } from './page'

const DURATION = 260

/** Moves a page in or out, in the way of its route. */
export async function animate({ el, route: { motion = 'push' } }: Page, way: 'in' | 'out') {
  if (motion === 'none' || !el || matchMedia('(prefers-reduced-motion: reduce)').matches) return
  const away =
    motion === 'fade-in'
      ? { opacity: 0 }
      : motion === 'slide-in-bottom'
        ? { transform: 'translateY(100%)' }
        : { transform: 'translateX(100%)' }
  const here = motion === 'fade-in' ? { opacity: 1 } : { transform: el.style.transform || 'none' }
  const animation = el.animate(way === 'in' ? [away, here] : [here, away], {
    duration: DURATION,
    easing: 'cubic-bezier(0.32, 0.72, 0, 1)',
    fill: 'both',
  })
  // In the background there are no frames, so `finished` alone might never resolve.
  await Promise.race([animation.finished, new Promise((done) => setTimeout(done, DURATION + 100))])
  if (way === 'in') animation.cancel()
}
