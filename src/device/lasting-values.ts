import { lateChanges } from './late-changes'
import { SESSION, SessionOver, goOnIn, ownSession, runOwn, storeFor, storeOwn } from './own-session'
import type { Values } from './places'
import { isDatabaseLost } from './transactions'

/**
 * All values, as this page has read and changed them. They answer once the database is lost: until the app can load again,
 * the user goes on with what he has entered.
 */
let copy: Map<string, string | undefined> | undefined
/** Called once the app has started. Before that nobody has entered anything. */
export async function copyValues() {
  let keys!: IDBRequest<IDBValidKey[]>
  const texts = await runOwn<string[]>('readonly', (values) => {
    keys = values.getAllKeys()
    return values.getAll()
  })
  copy = new Map(keys.result.map((key, at) => [String(key), texts[at]]))
}
async function orCopied<Result>(answering: Promise<Result>, ofCopy: (values: NonNullable<typeof copy>) => Result) {
  try {
    return await answering
  } catch (error) {
    if (!isDatabaseLost() || !copy || error instanceof SessionOver) throw error
    return ofCopy(copy)
  }
}

async function change(key: string, text?: string) {
  try {
    await storeOwn(key, text)
  } catch (error) {
    if (!isDatabaseLost() || error instanceof SessionOver) throw error
    lateChanges.add([ownSession() ?? '', key, text ?? null])
  }
  copy?.set(key, text)
  if (key === SESSION) goOnIn(text)
}

/** Catches up on what a page without a database has changed. Whatever is asked afterwards comes after it. */
async function makeLateChanges() {
  const changes = lateChanges.list()
  if (!changes.length) return
  const results = await Promise.allSettled(changes.map((change) => storeFor(...change)))
  if (results.every((result) => result.status === 'fulfilled' || result.reason instanceof SessionOver))
    lateChanges.forget(changes)
}
void makeLateChanges()

/** The app's values. They can be read and changed also once the phone has taken the database away. */
export const lastingValues: Values = {
  read: (key) =>
    orCopied<string | undefined>(
      runOwn('readonly', (values) => values.get(key)),
      (values) => values.get(key),
    ),
  write: change,
  remove: change,
  update: (key, next) =>
    orCopied<unknown>(
      runOwn('readwrite', (values) => {
        const stored: IDBRequest<string | undefined> = values.get(key)
        stored.onsuccess = () => {
          const text = next(stored.result)
          values.put(text, key)
          copy?.set(key, text)
        }
        return stored
      }),
      (values) => change(key, next(values.get(key))),
    ),
}

/** Lets the page notice at once when its session ends in another tab, and when the phone has taken its database away. */
export function followSession() {
  const look = () => {
    void makeLateChanges()
    lastingValues.read(SESSION).catch(console.info)
  }
  addEventListener('storage', look)
  document.addEventListener('visibilitychange', () => document.visibilityState === 'visible' && look())
}
