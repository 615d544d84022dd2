import { StorageTypes } from '@/configs/storage-keys'
import { restartApp } from './app'
import { inContainer } from './container'
import { lateChanges } from './late-changes'
import type { Values } from './places'
import { spareRoom } from './spare-room'

// The app's values lie in IndexedDB, because dictionaries and chat members are too large for localStorage, which also
// blocks the page while it reads.
//
// All tabs of a browser share them, and they belong to whoever signed in last. So each transaction begins with a look at
// the stored session. If it isn't the page's own any more, nothing is read or written, and the page starts anew.

const SESSION = StorageTypes.VNX_USER_INFO
/** Names all sessions from before they had names. */
const UNNAMED = 'unnamed'
/** Tells a stored session from others, also from the user's last one. Empty if nobody is signed in. */
const nameOf = (stored?: string | null) => (stored ? (/"signIn":"(.+?)"/.exec(stored)?.[1] ?? UNNAMED) : '')

class SessionOver extends Error {}

/** Browsers may forbid their small stores. */
function tryTo<Result>(use: () => Result) {
  try {
    return use()
  } catch {
    return undefined
  }
}
const before = globalThis.history?.state
/**
 * The name of the session that this page belongs to; undefined until the first transaction has found it. A reload, and a
 * step back from another site, bring back pages from before, which still belong to their session.
 */
let own: string | undefined = before?.stack && (before.session ?? UNNAMED)
export const ownSession = () => own
const isOwn = (name: string) => name === (own ??= name)

let opened: Promise<IDBDatabase> | undefined
let hasOpened = false
let isLost = false
let tellLost = () => {}
/** Resolves once the phone has taken the database away, as iPhones do to apps in the background. */
export const databaseLost = new Promise<void>((resolve) => (tellLost = resolve))

const open = () =>
  (opened ??= new Promise((resolve, reject) => {
    const request = indexedDB.open('app', 1)
    request.onupgradeneeded = () => request.result.createObjectStore('values')
    request.onsuccess = () => {
      hasOpened = true
      resolve(request.result)
    }
    request.onerror = () => reject(request.error)
  }))

async function begin(mode: IDBTransactionMode) {
  if (isLost) throw new Error('the database is lost until the page loads again')
  try {
    return (await open()).transaction('values', mode)
  } catch {
    opened = undefined // phones close the connection of an app that stays in the background
  }
  try {
    return (await open()).transaction('values', mode)
  } catch (error) {
    opened = undefined
    isLost = hasOpened
    if (isLost) tellLost()
    throw error
  }
}

type Action<Result> = (values: IDBObjectStore) => IDBRequest<Result>
const put =
  (key: string, text?: string | null): Action<unknown> =>
  (values) =>
    (text == null ? values.delete(key) : values.put(text, key)) as IDBRequest

const running = new Set<IDBTransaction>()
/**
 * Breaks off what a page hasn't ended when it is left. WebKit would freeze it together with the page, to which the user
 * may go back: no page of the app could begin a transaction then, and the app would hang at its start.
 */
function breakOff({ persisted }: PageTransitionEvent) {
  if (!persisted) return
  const left = [...running]
  running.clear()
  for (const transaction of left) tryTo(() => transaction.abort()) // one may be ending already
}
globalThis.addEventListener?.('pagehide', breakOff)

/** Does nothing, and rejects with `SessionOver`, if the name of the stored session isn't the right one. */
async function run<Result>(mode: IDBTransactionMode, action: Action<Result>, isRight: (name: string) => boolean) {
  const transaction = await begin(mode)
  running.add(transaction)
  const values = transaction.objectStore('values')
  return new Promise<Result>((resolve, reject) => {
    let request: IDBRequest<Result> | undefined
    const stored: IDBRequest<string | undefined> = values.get(SESSION)
    stored.onsuccess = () => {
      // The installed app has no tabs, and its phone may clear the database for want of space.
      if (isRight(nameOf(stored.result)) || inContainer()) request = action(values)
      else reject(new SessionOver('somebody has signed in or out in another tab'))
    }
    transaction.oncomplete = () => {
      running.delete(transaction)
      if (request) resolve(request.result)
    }
    transaction.onabort = () => {
      if (running.delete(transaction)) reject(transaction.error ?? request?.error)
      else resolve(run(mode, action, isRight)) // the user has come back to the page
    }
  })
}

/** Whether another tab has ended the session, as far as a page can tell that has lost its database. */
function isOverElsewhere() {
  const last = tryTo(() => localStorage.getItem(SESSION))
  return last != null && own !== undefined && last !== own
}
/** Runs a transaction for this page, which starts anew if its session is over. */
async function runOwn<Result>(mode: IDBTransactionMode, action: Action<Result>, isRight = isOwn) {
  try {
    return await run(mode, action, isRight)
  } catch (error) {
    const isOver = error instanceof SessionOver || (isLost && isOverElsewhere())
    if (isOver) restartApp()
    throw isOver ? new SessionOver() : error
  }
}
/**
 * All values, as this page has read and changed them. They answer once the database is lost: until the app can load again,
 * the user goes on with what he has entered.
 */
let copy: Map<string, string | undefined> | undefined
/** Called once the app has started. Before that nobody has entered anything. */
export async function copyDatabase() {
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
    if (!isLost || !copy || error instanceof SessionOver) throw error
    return ofCopy(copy)
  }
}

async function change(key: string, text?: string) {
  const isOtherSession = key === SESSION && nameOf(text) !== own
  // Whoever signs in takes the phone over, also from a session that this page hasn't heard of.
  const isRight = isOtherSession && text ? () => true : isOwn
  const make = () => runOwn('readwrite', put(key, text), isRight)
  try {
    await make().catch(async (error) => {
      if (!isOtherSession || isLost || error instanceof SessionOver) throw error
      await spareRoom.giveUp()
      await make()
    })
  } catch (error) {
    if (!isLost || error instanceof SessionOver) throw error
    lateChanges.add([own ?? '', key, text ?? null])
  }
  copy?.set(key, text)
  if (key !== SESSION) return
  if (text) tryTo(spareRoom.keep)
  if (nameOf(text) === own) return
  own = nameOf(text)
  tryTo(() => localStorage.setItem(SESSION, own!)) // other tabs hear of it, also without a database
}

/** Catches up on what a page without a database has changed. Whatever is asked afterwards comes after it. */
async function makeLateChanges() {
  const changes = lateChanges.list()
  if (!changes.length) return
  const results = await Promise.allSettled(
    changes.map(([session, key, text]) => run('readwrite', put(key, text), (name) => name === session)),
  )
  if (results.every((result) => result.status === 'fulfilled' || result.reason instanceof SessionOver))
    lateChanges.forget(changes)
}
void makeLateChanges()

export const database: Values = {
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
    database.read(SESSION).catch(console.info)
  }
  addEventListener('storage', look)
  document.addEventListener('visibilitychange', () => document.visibilityState === 'visible' && look())
}
