// What an app that was closed has left goes on in the next one. Of what belongs to another open tab, the user has two.

import { newId } from './new-id'

const locks = globalThis.navigator?.locks as LockManager | undefined
/** Names the tab of the browser until it closes or loads again. */
export const ownTab = newId()
/** Holds the tab's name as long as it is open, so that the others know of it. */
const stayOpen = () =>
  locks
    ?.request(ownTab, () => new Promise((leave) => globalThis.addEventListener?.('pagehide', leave, { once: true })))
    .catch(console.error)
void stayOpen()
// Browsers keep a page that was left, and may show it again.
globalThis.addEventListener?.('pageshow', ({ persisted }) => persisted && void stayOpen())

/** The other tabs in which the app is open. The installed app has none. */
export async function heldNames() {
  const { held = [] } = (await locks?.query().catch(console.error)) ?? {}
  return held.map(({ name }) => name).filter((name) => name !== ownTab)
}
