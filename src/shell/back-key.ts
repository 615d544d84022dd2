/** Puts one guard entry under the app in the browser's history. The back key lands on it; the app
 *  decides and steps forward again. History never grows and never needs a jump by several entries. */
export function guardHistory(press: () => boolean, opened: (address: string) => void) {
  interface Entry { shell: 'guard' | 'app'; stack?: string[] }
  const entry = () => history.state as Entry | null
  const first = entry()
  let wanted = first?.shell === 'app' && first.stack?.length ? first.stack : undefined
  const start = location.hash.slice(1)
  if (first?.shell !== 'app') {
    history.replaceState({ shell: 'guard' }, '')
    history.pushState({ shell: 'app' }, '')
  }
  function write() {
    // While the step forward is under way, the current entry is still the guard.
    if (!wanted || entry()?.shell !== 'app') return
    try {
      history.replaceState({ shell: 'app', stack: wanted }, '', `#/${wanted.at(-1) ?? ''}`)
    } catch (error) {
      console.warn(error) // browsers limit the calls per time; the next change writes again
    }
  }
  addEventListener('popstate', () => {
    const now = entry()
    if (!now) {
      // The address was edited by hand.
      const address = location.hash.slice(1)
      history.replaceState({ shell: 'app' }, '')
      opened(address)
    } else if (now.shell === 'app') write()
    else if (press()) history.go(1)
    else history.back()
  })
  return {
    /** The pages that were open before a reload, or the one that the address names. */
    saved: wanted ?? (start.length > 1 ? [start] : []),
    write(stack: string[]) {
      wanted = stack
      write()
    },
  }
}
