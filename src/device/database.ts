import { StorageTypes } from '@/configs/storage-keys'
import { restartApp } from './app'
import { inContainer } from './container'
import { lateChanges } from './late-changes'
import type { Values } from './places'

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
/** A reload brings back the pages of a tab, so it still belongs to their session. */
const nameBeforeReload = () => tryTo(() => sessionStorage.getItem(SESSION)) ?? UNNAMED
/** The session that this page belongs to. The first transaction finds out its name. */
let own: { name?: string } = { name: globalThis.history?.state?.stack && nameBeforeReload() }
const markTab = () => tryTo(() => sessionStorage.setItem(SESSION, own.name!))

let opened: Promise<IDBDatabase> | undefined
let hasOpened = false
let isLost = false
let tellLost = () => {}
/** Resolves once the phone has taken the database away, as iPhones do to apps in the background. */
export const databaseLost = new Promise<void>((resolve) => (tellLost = resolve))
/** Starts the app again with the same pages. Only that brings back a lost database. */
export function reloadPages() {
  markTab() // may have been lost, too
  location.reload()
}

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

/** Rejects with `SessionOver`, and does nothing, if the stored session is another one. */
async function run<Result>(session: typeof own, mode: IDBTransactionMode, action: Action<Result>) {
  const transaction = await begin(mode)
  const values = transaction.objectStore('values')
  return new Promise<Result>((resolve, reject) => {
    let request: IDBRequest<Result> | undefined
    const stored: IDBRequest<string | undefined> = values.get(SESSION)
    stored.onsuccess = () => {
      const name = nameOf(stored.result)
      if (session.name === undefined) {
        session.name = name
        markTab()
      }
      // The installed app has no tabs, and its phone may clear the database for want of space.
      if (session.name === name || inContainer()) request = action(values)
      else reject(new SessionOver('somebody has signed in or out in another tab'))
    }
    transaction.oncomplete = () => request && resolve(request.result)
    transaction.onabort = () => reject(transaction.error ?? request?.error)
  })
}

/** Whether another tab without a database has ended the session. */
function isOverLately({ name }: typeof own) {
  const last = lateChanges.list().findLast(([, key]) => key === SESSION)
  return !!last && nameOf(last[2]) !== name
}
async function runOwn<Result>(mode: IDBTransactionMode, action: Action<Result>) {
  const session = own
  try {
    return await run(session, mode, action)
  } catch (error) {
    const isOver = error instanceof SessionOver || (isLost && isOverLately(session))
    if (isOver) restartApp()
    throw isOver ? new SessionOver() : error
  }
}

async function change(key: string, text?: string) {
  const session = own
  const changing = runOwn('readwrite', put(key, text))
  const isNewSession = key === SESSION && nameOf(text) !== session.name
  if (isNewSession) {
    own = { name: nameOf(text) }
    markTab()
  }
  try {
    await changing
  } catch (error) {
    if (!isLost || error instanceof SessionOver) {
      if (isNewSession) own = session
      throw error
    }
    lateChanges.add([session.name ?? '', key, text ?? null])
  }
  if (isNewSession) tryTo(() => localStorage.setItem(SESSION, own.name!)) // other tabs hear of it
}

/** Catches up on what a page without a database has changed. Whatever is asked afterwards comes after it. */
async function makeLateChanges() {
  const changes = lateChanges.list()
  if (!changes.length) return
  const results = await Promise.allSettled(
    changes.map(([name, key, text]) => run({ name }, 'readwrite', put(key, text))),
  )
  if (results.every((result) => result.status === 'fulfilled' || result.reason instanceof SessionOver))
    lateChanges.forget(changes)
}
void makeLateChanges()

export const database: Values = {
  read: (key) => runOwn('readonly', (values) => values.get(key)),
  write: change,
  remove: change,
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
