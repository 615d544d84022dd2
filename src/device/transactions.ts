// The app's values lie in IndexedDB, because dictionaries and chat members are too large for localStorage, which also
// blocks the page while it reads.

let opened: Promise<IDBDatabase> | undefined
let hasOpened = false
let isLost = false
let tellLost = () => {}
/** Resolves once the phone has taken the database away, as iPhones do to apps in the background. */
export const databaseLost = new Promise<void>((resolve) => (tellLost = resolve))
export const isDatabaseLost = () => isLost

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

const running = new Set<IDBTransaction>()
/**
 * Breaks off what a page hasn't ended when it is left. WebKit would freeze it together with the page, to which the user
 * may go back: no page of the app could begin a transaction then, and the app would hang at its start.
 */
function breakOff({ persisted }: PageTransitionEvent) {
  if (!persisted) return
  const left = [...running]
  running.clear()
  for (const transaction of left) {
    try {
      transaction.abort()
    } catch {
      // It was ending already.
    }
  }
}
globalThis.addEventListener?.('pagehide', breakOff)

/** Resolves once all that `act` asks of the values is done. It is called again if the page was left meanwhile. */
export async function transact(mode: IDBTransactionMode, act: (values: IDBObjectStore) => void): Promise<void> {
  const transaction = await begin(mode)
  running.add(transaction)
  act(transaction.objectStore('values'))
  return new Promise((resolve, reject) => {
    transaction.oncomplete = () => {
      running.delete(transaction)
      resolve()
    }
    transaction.onabort = () => {
      if (running.delete(transaction)) reject(transaction.error)
      else resolve(transact(mode, act)) // the user has come back to the page
    }
  })
}
