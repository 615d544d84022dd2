import { showsWeb } from './address'

let forget = () => {}
/** To be called when a frame is gone: the browser keeps its steps, on which the back key would do nothing. */
export const forgetFrameSteps = () => forget()

/** Puts one guard entry under the app in the browser's history. The back key lands on it; the app
 *  decides and steps forward again. History never grows and never needs a jump by several entries. */
export function guardHistory(press: () => boolean, opened: (address: string) => void) {
  /** The app's own entry knows its place; what lies beyond it are steps of frames that are gone. */
  interface Entry {
    shell: 'guard' | 'app' | 'beyond'
    place?: number
    stack?: string[]
  }
  const entry = () => history.state as Entry | null
  const first = entry()
  let wanted = first?.shell === 'app' && first.stack?.length ? first.stack : undefined
  const start = location.hash.slice(1)
  if (first?.shell !== 'app') {
    history.replaceState({ shell: 'guard' }, '')
    history.pushState({ shell: 'app' }, '')
  }
  let place = (first?.shell === 'app' && first.place) || history.length - 1
  const stepBack = () => history.go(place - history.length + 1)
  let stale = false
  function tidy() {
    if (!stale || entry()?.shell !== 'app') return
    stale = false
    // A new entry is the last one, wherever the frame stood: so the way back is known.
    history.pushState({ shell: 'beyond' }, '')
    stepBack()
  }
  forget = () => {
    stale = history.length - 1 > place
    tidy()
  }
  function write() {
    // While the step forward is under way, the current entry is still the guard.
    if (!wanted || entry()?.shell !== 'app') return
    try {
      history.replaceState({ shell: 'app', place, stack: wanted }, '', `#/${wanted.at(-1) ?? ''}`)
    } catch (error) {
      console.warn(error) // browsers limit the calls per time; the next change writes again
    }
  }
  addEventListener('popstate', () => {
    const now = entry()
    if (!now) {
      // The address was edited by hand.
      const address = location.hash.slice(1)
      place = history.length - 1
      history.replaceState({ shell: 'app', place }, '')
      if (showsWeb(address)) write()
      else opened(address)
    } else if (now.shell === 'app') {
      if (now.place !== undefined && now.place < place) {
        // Back from an address that was edited by hand: the older entry goes on as the app's own.
        place = now.place
        if (!press()) return history.back()
      }
      write()
      tidy()
    } else if (now.shell === 'beyond') stepBack()
    else if (press()) history.go(1)
    else history.back()
  })
  return {
    /** The pages that were open before a reload, or the one that the address names. */
    saved: wanted ?? (start.length > 1 && !showsWeb(start) ? [start] : []),
    write(stack: string[]) {
      wanted = stack
      write()
    },
  }
}
