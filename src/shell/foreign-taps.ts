/** In ms. Who taps sooner after a tap, or after something has appeared, hasn't looked at what lies under his finger now. */
const PAUSE = 500
const buttons = 'a, button, input, textarea, label, [tabindex]'
const signs = ['focus', 'pageshow', 'visibilitychange']

let isHolding = false
/** When the user last tapped, or something appeared. */
let last = 0
const appear = () => void (last = performance.now())
/** Looks at a page that loads; none while the module is only read, as in tests without a browser. */
let changes: MutationObserver | undefined
function watchChanges() {
  changes ??= new MutationObserver(() => {
    appear()
    requestAnimationFrame(() => setTimeout(appear)) // a slow phone needs a while to draw it
  })
  changes.observe(document.body, { childList: true, subtree: true })
}

/**
 * To be called when a foreign page may make way for the app, or has opened one of its pages that still has to load
 * (`isLoading`): it may have let the user tap as fast as he can, or wait for a button to appear. Until he has looked, his
 * taps aren't meant for the app. That ends with the first tap on a button: others may still fall on a page that loads.
 */
export function ignoreForeignTaps(isLoading = false) {
  appear() // also if it holds already: taps in a frame don't end it
  if (isLoading) watchChanges()
  if (isHolding) return
  isHolding = true
  function hold(event: MouseEvent) {
    if (event.timeStamp - last > PAUSE) {
      if ((event.target as Element).closest(buttons)) end()
      return
    }
    last = event.timeStamp
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  function end() {
    isHolding = false
    changes?.disconnect()
    removeEventListener('click', hold, true)
    for (const sign of signs) removeEventListener(sign, appear)
  }
  addEventListener('click', hold, true)
  for (const sign of signs) addEventListener(sign, appear)
}
