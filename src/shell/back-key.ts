import { idsOf, parseUrl, toUrl } from './address'

let forget = () => {}
/**
 * To be called when an embedded web page has closed: its steps stay in the browser's history, where the back key would
 * do nothing.
 */
export const forgetFrameSteps = () => forget()

/**
 * What the browser shows and remembers of a page, for whoever uses it next: its ids, but no record with costs or customers.
 */
function publicAddress(url = '') {
  const { path, query } = parseUrl(url)
  return `#/${toUrl(path, idsOf(query))}`
}

/**
 * Keeps one entry ("guard") below the app's own in the browser's history. The back key leads there; the app then
 * decides what to do and steps forward again. So the history never grows. `press` learns whether the browser has already
 * shown the step, as Safari does when the user swipes.
 */
export function guardHistory(
  press: (seen: boolean) => boolean,
  opened: (address: string) => void,
  openedAgain: () => void,
  session?: () => string | undefined,
) {
  /**
   * The state of an entry in the history. `place` is the index of the app's own entry; "beyond" marks what closed web
   * pages have left behind it. `tapped`: it was made at a tap.
   */
  interface Entry {
    shell: 'guard' | 'app' | 'beyond'
    place?: number
    tapped?: boolean
    stack?: string[]
    /** The session in which these pages were open: nobody else gets them back. */
    session?: string
  }
  const first = history.state as Entry | null
  /** The current entry. After steps inside an embedded page WebKit's `history.state` may be that of another one. */
  let entry = first
  function put(how: 'pushState' | 'replaceState', state: Entry, url?: string) {
    history[how](state, '', url)
    entry = state
  }
  let wanted = first?.shell === 'app' && first.stack?.length ? first.stack : undefined
  const start = location.hash.slice(1)
  if (first?.shell !== 'app') {
    put('replaceState', { shell: 'guard' })
    put('pushState', { shell: 'app' })
  }
  let place = (first?.shell === 'app' && first.place) || history.length - 1
  let returning = false
  /** Goes to the app's own entry. */
  function go(steps: number) {
    returning = true
    history.go(steps)
  }
  const stepBack = () => go(place - history.length + 1)
  let stale = false
  function tidy() {
    if (!stale || entry?.shell !== 'app') return
    stale = false
    // Adding an entry deletes all later ones, so the number of steps back is known.
    put('pushState', { shell: 'beyond' })
    stepBack()
  }
  forget = () => {
    stale = history.length - 1 > place
    tidy()
  }
  function write() {
    // During the step forward the current entry is still the guard.
    if (!wanted || entry?.shell !== 'app') return
    try {
      put('replaceState', { ...entry, place, stack: wanted, session: session?.() }, publicAddress(wanted.at(-1)))
    } catch (error) {
      console.warn(error) // browsers limit the calls per time; the next change writes it again
    }
  }
  /**
   * From an entry that was made without a tap, the back button of an iPhone's browser leaves the app at once. So the next
   * tap makes a new one, and the old one becomes a guard.
   */
  function renew({ isTrusted }: Event) {
    if (!isTrusted || entry?.shell !== 'app' || entry.tapped) return
    put('replaceState', { shell: 'guard' })
    put('pushState', { shell: 'app', tapped: true })
    place = history.length - 1
    write()
  }
  addEventListener('click', renew, true)
  addEventListener('popstate', ({ state, hasUAVisualTransition: seen }) => {
    // Such steps also let WebKit forget the state of the app's own entry.
    const hasReturned = returning
    const now: Entry | null = state ?? (hasReturned ? { shell: 'app', tapped: true } : null)
    returning = false
    entry = now ?? { shell: 'app' }
    if (!now) {
      // The user has edited the address.
      const address = location.hash.slice(1)
      place = history.length - 1
      history.replaceState({ shell: 'app', place }, '')
      write() // the pages stay if the new address doesn't open
      opened(address)
    } else if (now.shell === 'app') {
      if (now.place !== undefined && now.place < place) {
        // The user goes back from an address that he has edited: the older entry becomes the app's own.
        place = now.place
        if (!press(seen)) return history.back()
      } else if (!hasReturned) openedAgain() // a link to the address that is open
      write()
      tidy()
    } else if (now.shell === 'beyond') stepBack()
    else if (press(seen)) go(1)
    else history.back()
  })
  return {
    /** The pages that were open before a reload. Only the app writes them. */
    saved: wanted,
    /** The address that was typed or followed. */
    typed: start,
    write(stack: string[]) {
      wanted = stack
      write()
    },
  }
}
