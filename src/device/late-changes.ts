/** The session that has made a change, the key, and its text; null if it was removed. */
type LateChange = [session: string, key: string, text: string | null]

const KEY = 'late-changes'
const read = (): LateChange[] => JSON.parse(localStorage.getItem(KEY) ?? '[]')

/**
 * What a lost database doesn't take waits in localStorage until the app starts again. Otherwise a sign-out would be
 * undone, and a draft forgotten.
 */
export const lateChanges = {
  /** Throws if there is no room. */
  add(change: LateChange) {
    const others = read().filter(([session, key]) => session !== change[0] || key !== change[1])
    localStorage.setItem(KEY, JSON.stringify([...others, change]))
  },
  list(): LateChange[] {
    try {
      return read()
    } catch {
      return [] // the browser forbids it
    }
  },
  /** Forgets what the database has taken, unless another tab has added to it. */
  forget(taken: LateChange[]) {
    if (JSON.stringify(read()) === JSON.stringify(taken)) localStorage.removeItem(KEY)
  },
}
