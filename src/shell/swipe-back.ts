import type { Stack } from './stack'

const EDGE = 24
const DURATION = 200

/** Closes a page by a swipe from the left edge; the page follows the finger. */
export function watchSwipes(root: HTMLElement, shell: Stack) {
  let start: { x: number; y: number; at: number } | undefined
  /** The touched element may leave the page, such as a row that loads. Then only the element itself hears the finger. */
  let touched: AbortController | undefined
  const state = shell.state

  const mayStart = () => {
    const page = shell.top()
    return !!page && !state.busy && state.stack.length > 1 && page.route.swipeBack !== false && !page.route.transparent
  }
  root.addEventListener(
    'touchstart',
    ({ touches: [finger, second], target }) => {
      if (state.swiped) return // a second finger changes nothing
      const x = finger!.clientX - root.getBoundingClientRect().left
      start =
        !second && x <= EDGE && mayStart()
          ? { x: finger!.clientX, y: finger!.clientY, at: performance.now() }
          : undefined
      if (!start) return
      touched = new AbortController()
      follow(target as HTMLElement, touched.signal)
    },
    { passive: true },
  )

  function move(event: TouchEvent) {
    if (!start) return
    const finger = event.touches[0]!
    const across = finger.clientX - start.x
    if (!state.swiped) {
      if (Math.abs(finger.clientY - start.y) > Math.max(10, across)) return void (start = undefined)
      if (across < 10) return
      state.swiped = shell.top()
    }
    if (event.cancelable) event.preventDefault()
    state.swiped!.el!.style.transform = `translateX(${Math.max(0, across)}px)`
  }

  async function end(event: TouchEvent) {
    touched?.abort()
    const page = state.swiped
    const from = start
    start = undefined
    if (!page || !from) return
    const across = event.changedTouches[0]!.clientX - from.x
    const quick = across > 40 && performance.now() - from.at < 250
    const closes = event.type === 'touchend' && (quick || across > root.clientWidth / 3)
    // The page may refuse, as with the back key, and a dialog may have opened above it meanwhile.
    if (closes && shell.top() === page && !shell.refuses('backbutton')) await shell.close(page)
    if (state.stack.includes(page)) await springBack(page.el!)
    state.swiped = undefined
  }
  function follow(element: HTMLElement, signal?: AbortSignal) {
    element.addEventListener('touchmove', move, { passive: false, signal })
    element.addEventListener('touchend', end, { signal })
    element.addEventListener('touchcancel', end, { signal })
  }
  follow(root)
}

async function springBack(el: HTMLElement) {
  const from = el.style.transform
  el.style.transform = ''
  await el.animate([{ transform: from }, { transform: 'none' }], { duration: DURATION, easing: 'ease-out' }).finished
}
