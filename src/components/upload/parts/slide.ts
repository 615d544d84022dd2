import { nextTick } from 'vue'
import { ignoreSecondTap } from '@/shell/double-tap'

/** Changes the order of an element's children and lets them slide to their new places. */
export async function slide(parent: HTMLElement | undefined, change: () => void) {
  const before = [...(parent?.children ?? [])].map((el) => ({ el, from: el.getBoundingClientRect() }))
  change()
  ignoreSecondTap()
  await nextTick()
  if (matchMedia('(prefers-reduced-motion: reduce)').matches) return
  for (const { el, from } of before) {
    const to = el.getBoundingClientRect()
    if (!el.isConnected || (from.x === to.x && from.y === to.y)) continue
    el.animate([{ transform: `translate(${from.x - to.x}px, ${from.y - to.y}px)` }, { transform: 'none' }], {
      duration: 200,
      easing: 'ease-out',
    })
  }
}
