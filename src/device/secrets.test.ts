/*
 * Runs the storage as in the installed app: the container check answers true, a map takes the part
 * of the secure store, and IndexedDB lives in memory. A session is stored before each test, which
 * puts its text into the map and a mark into the database. The tests then look into both places
 * directly.
 */
import 'fake-indexeddb/auto'
import { beforeEach, expect, test, vi } from 'vitest'
import { storage } from './storage'

const phone = vi.hoisted(() => new Map<string, string>())
vi.mock('./container', () => ({ inContainer: () => true }))
vi.mock('@aparajita/capacitor-secure-storage', () => {
  // Answers after up to 10 ms at random, so steps that don't wait for each other would end in the
  // wrong order.
  const later = () => new Promise((done) => setTimeout(done, Math.random() * 10))
  return {
    KeychainAccess: {},
    SecureStorage: {
      setDefaultKeychainAccess: async () => {},
      getItem: async (key: string) => (await later(), phone.get(key) ?? null),
      setItem: async (key: string, text: string) => (await later(), void phone.set(key, text)),
      removeItem: async (key: string) => (await later(), void phone.delete(key)),
    },
  }
})

const session = { token: 'a-token', reToken: 'b-token' }
const database = () =>
  new Promise<IDBDatabase>(
    (resolve) => (indexedDB.open('app', 1).onsuccess = ({ target }) => resolve((target as IDBOpenDBRequest).result)),
  )
/**
 * The transaction ends by itself when nothing is asked of it, so use the result at once.
 */
const everything = async () => {
  const values = (await database()).transaction('values', 'readwrite').objectStore('values')
  return {
    clear: () => values.clear(),
    texts: () =>
      new Promise((resolve) => (values.getAll().onsuccess = ({ target }) => resolve((target as IDBRequest).result))),
  }
}
beforeEach(() => storage.setStorage('VNX_USER_INFO', session))

test('the installed app keeps a session in the secure store alone', async () => {
  expect(await storage.getStorage('VNX_USER_INFO')).toEqual(session)
  // The word is in a key and in both values of the session, so a leak of either token would show.
  expect(JSON.stringify(await (await everything()).texts())).not.toContain('token')
  await storage.removeStorage('VNX_USER_INFO')
  expect([await storage.getStorage('VNX_USER_INFO'), phone.size]).toEqual([undefined, 0])
})

test('calls take effect in their order, also where nobody waits', async () => {
  void storage.removeStorage('VNX_USER_INFO')
  void storage.setStorage('VNX_USER_INFO', { token: 'new' })
  storage.readAhead(['VNX_USER_INFO'])
  expect(await storage.getStorage('VNX_USER_INFO')).toEqual({ token: 'new' })
})

// Clearing the database removes the mark but leaves the secret in the map, where the read must not
// look.
test('an app that is installed anew begins without the session of the last one', async () => {
  ;(await everything()).clear()
  expect(await storage.getStorage('VNX_USER_INFO')).toBeUndefined()
})

test('signing out removes the secret also if the database fails', async () => {
  const fail = () => {
    throw new DOMException('lost', 'UnknownError')
  }
  // After a failed transaction the database is opened anew, so opening has to fail too.
  const spies = [vi.spyOn(IDBDatabase.prototype, 'transaction'), vi.spyOn(indexedDB, 'open')]
  for (const spy of spies) spy.mockImplementation(fail)
  await expect(storage.removeStorage('VNX_USER_INFO')).rejects.toThrow()
  // The map is empty by the time the call rejects, so the rejection has waited for the slower
  // secure store.
  expect(phone.size).toBe(0)
  for (const spy of spies) spy.mockRestore()
})
