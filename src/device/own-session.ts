import { StorageTypes } from '@/configs/storage-keys'
import { restartApp } from './app'
import { inContainer } from './container'
import { spareRoom } from './spare-room'
import { isDatabaseLost, transact } from './transactions'

// All tabs of a browser share the app's values, and they belong to whoever signed in last. So each transaction begins
// with a look at the stored session. If it isn't the page's own any more, nothing is read or written, and the page starts
// anew.

export const SESSION = StorageTypes.VNX_USER_INFO
/** Names all sessions from before they had names. */
const UNNAMED = 'unnamed'
/** Tells a stored session from others, also from the user's last one. Empty if nobody is signed in. */
const nameOf = (stored?: string | null) => (stored ? (/"signIn":"(.+?)"/.exec(stored)?.[1] ?? UNNAMED) : '')

/** Somebody has signed in or out in another tab. */
export class SessionOver extends Error {}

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

/** Whether another tab has ended the session, as far as a page can tell that has lost its database. */
function isOverElsewhere() {
  const last = tryTo(() => localStorage.getItem(SESSION))
  return last != null && own !== undefined && last !== own
}

type Action<Result> = (values: IDBObjectStore) => IDBRequest<Result>

/** Does nothing, and rejects with `SessionOver`, if the name of the stored session isn't the right one. */
async function run<Result>(mode: IDBTransactionMode, action: Action<Result>, isRight: (name: string) => boolean) {
  let request: IDBRequest<Result> | undefined
  await transact(mode, (values) => {
    request = undefined
    const stored: IDBRequest<string | undefined> = values.get(SESSION)
    stored.onsuccess = () => {
      // The installed app has no tabs, and its phone may clear the database for want of space.
      if (isRight(nameOf(stored.result)) || inContainer()) request = action(values)
    }
  })
  if (!request) throw new SessionOver()
  return request.result
}

/** Runs a transaction for this page, which starts anew if its session is over. */
export async function runOwn<Result>(mode: IDBTransactionMode, action: Action<Result>, isRight = isOwn) {
  try {
    return await run(mode, action, isRight)
  } catch (error) {
    const isOver = error instanceof SessionOver || (isDatabaseLost() && isOverElsewhere())
    if (isOver) restartApp()
    throw isOver ? new SessionOver() : error
  }
}

const put =
  (key: string, text?: string | null): Action<unknown> =>
  (values) =>
    (text == null ? values.delete(key) : values.put(text, key)) as IDBRequest

/** Stores a text for this page; without one, the key is removed. */
export async function storeOwn(key: string, text?: string) {
  const isOtherSession = key === SESSION && nameOf(text) !== own
  // Whoever signs in takes the phone over, also from a session that this page hasn't heard of.
  const isRight = isOtherSession && text ? () => true : isOwn
  const store = () => runOwn('readwrite', put(key, text), isRight)
  await store().catch(async (error) => {
    if (!isOtherSession || isDatabaseLost() || error instanceof SessionOver) throw error
    await spareRoom.giveUp()
    await store()
  })
}
/** Stores it only if the phone still belongs to the named session. */
export const storeFor = (session: string, key: string, text: string | null) =>
  run('readwrite', put(key, text), (name) => name === session)

/** Lets the page go on in the session that it has stored, or in none. */
export function goOnIn(stored?: string) {
  if (stored) tryTo(spareRoom.keep)
  if (nameOf(stored) === own) return
  own = nameOf(stored)
  tryTo(() => localStorage.setItem(SESSION, own!)) // other tabs hear of it, also without a database
}
