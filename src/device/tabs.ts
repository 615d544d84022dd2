// What an app that was closed has left goes on in the next one. Of what belongs to another open tab, the user has two.

const locks = globalThis.navigator?.locks as LockManager | undefined
/** Names the tab of the browser until it closes or loads again. */
export const ownTab = crypto.randomUUID()
// The tab never gives the lock back, so the browser tells the others when it has closed.
locks?.request(ownTab, () => new Promise(() => {})).catch(console.error)

/** The other tabs in which the app is open. The installed app has none. */
export async function otherTabs(): Promise<(string | undefined)[]> {
  const held = (await locks?.query().catch(console.error))?.held ?? []
  return held.map(({ name }) => name).filter((name) => name !== ownTab)
}

/** In ms: phones stop tabs that nobody sees, in the middle of whatever they do. */
const PATIENCE = 20_000
/** Does something that only one tab may do at a time. The others wait, but not forever. */
export async function inTurn<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  if (!locks) return work()
  const patience = new AbortController()
  const timer = setTimeout(() => patience.abort(), PATIENCE)
  const begin = () => (clearTimeout(timer), work())
  return locks.request(name, { signal: patience.signal }, begin).catch((error) => {
    if (patience.signal.aborted) return work()
    throw error
  })
}

export const isSeen = () => globalThis.document?.visibilityState !== 'hidden'
/** Runs once the user sees the tab again. */
export const onceSeen = (run: () => void) => document.addEventListener('visibilitychange', run, { once: true })
