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
