// IndexedDB: dictionaries and chat members outgrow localStorage, which would also stop the page while it reads them.
let opened: Promise<IDBDatabase> | undefined

const open = () =>
  (opened ??= new Promise((resolve, reject) => {
    const request = indexedDB.open('app', 1)
    request.onupgradeneeded = () => request.result.createObjectStore('values')
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  }))

async function begin(mode: IDBTransactionMode) {
  try {
    return (await open()).transaction('values', mode)
  } catch {
    opened = undefined // phones cut the connection of an app that stays in the background
    return (await open()).transaction('values', mode)
  }
}

async function run<T>(mode: IDBTransactionMode, action: (values: IDBObjectStore) => IDBRequest<T>): Promise<T> {
  const transaction = await begin(mode)
  const request = action(transaction.objectStore('values'))
  return new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve(request.result)
    transaction.onabort = () => reject(transaction.error ?? request.error)
  })
}

/** What was read before anybody asked. */
const ahead = new Map<string, Promise<string | undefined>>()
const read = (key: string) => run<string | undefined>('readonly', (values) => values.get(key))

/**
 * What the app keeps on the device. Values are kept as JSON and come back with their types; a missing
 * key reads as nothing. Everything runs in the order of the calls, also where nobody waits for it.
 */
export const storage = {
  async getStorage<T = unknown>(key: string): Promise<T | undefined> {
    const early = ahead.get(key)
    ahead.delete(key)
    const text = await (early ?? read(key))
    return text === undefined ? undefined : JSON.parse(text)
  },
  async setStorage(key: string, value: unknown): Promise<void> {
    const text = JSON.stringify(value)
    ahead.delete(key)
    await run('readwrite', (values) => values.put(text, key))
  },
  async removeStorage(key: string): Promise<void> {
    ahead.delete(key)
    await run('readwrite', (values) => values.delete(key))
  },
  /** Begins to read values that the start of the app is about to ask for. */
  readAhead(keys: string[]) {
    for (const key of keys) {
      const text = read(key)
      text.catch(() => ahead.delete(key)) // who asks, tries again
      ahead.set(key, text)
    }
  },
}
