/**
 * In pixels: how near to the end of the page a finger has to be for the page to scroll; and how much slower than the
 * finger's distance it scrolls.
 */
const END = 60
const SLOWER = 6

/** The part of the page that scrolls and contains the element. */
export function scrollerOf(element: HTMLElement) {
  let up = element.parentElement
  while (up && !(up.scrollHeight > up.clientHeight && /auto|scroll/.test(getComputedStyle(up).overflowY)))
    up = up.parentElement
  return up
}

/** One step towards the end that a finger at this height is near, as long as the list goes on there. */
export function scrollNear(scroller: HTMLElement, list: HTMLElement, y: number) {
  const view = scroller.getBoundingClientRect()
  const { top, bottom } = list.getBoundingClientRect()
  const down = Math.min(y - view.bottom + END, bottom - view.bottom)
  const up = Math.min(view.top + END - y, view.top - top)
  // Whole pixels: older browsers drop fractions, and would never reach the end.
  scroller.scrollTop += Math.ceil(Math.max(0, down) / SLOWER) - Math.ceil(Math.max(0, up) / SLOWER)
}
