// What an app that was closed has left goes on in the next one. Of what belongs to another open tab, the user has two.

import { newId } from './new-id'

const locks = globalThis.navigator?.locks as LockManager | undefined
/** Names the tab of the browser until it closes or loads again. */
export const ownTab = newId()
/** What this tab holds, also where the browser has no locks. */
const own = new Set<string>()
/** Holds a name as long as something lasts, so that all tabs know of it, unless this one is closed. */
export function holdWhile(name: string, lasting: Promise<unknown>) {
  own.add(name)
  const end = lasting.catch(() => {}).finally(() => own.delete(name))
  locks?.request(name, () => end).catch(console.error)
}
const stayOpen = () =>
  holdWhile(ownTab, new Promise((leave) => globalThis.addEventListener?.('pagehide', leave, { once: true })))
stayOpen()
// Browsers keep a page that was left, and may show it again.
globalThis.addEventListener?.('pageshow', ({ persisted }) => persisted && stayOpen())

/** The names that are held, among them those of the other tabs in which the app is open. The installed app has none. */
export async function heldNames() {
  const { held = [] } = (await locks?.query().catch(console.error)) ?? {}
  return [...own, ...held.map(({ name }) => name)].filter((name) => name !== ownTab)
}
