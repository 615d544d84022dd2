/** Pixels from its ends within which a finger scrolls a page, and how much slower than the finger is near. */
const END = 60
const SLOWER = 6

/** The part of the page that scrolls an element. */
export function scrollerOf(element: HTMLElement) {
  let up = element.parentElement
  while (up && !(up.scrollHeight > up.clientHeight && /auto|scroll/.test(getComputedStyle(up).overflowY))) up = up.parentElement
  return up
}

/** One step towards the end that a finger at this height is near. */
export function scrollNear(scroller: HTMLElement, y: number) {
  const { top, bottom } = scroller.getBoundingClientRect()
  scroller.scrollTop += (Math.max(0, y - bottom + END) - Math.max(0, top + END - y)) / SLOWER
}
