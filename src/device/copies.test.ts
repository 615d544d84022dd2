/*
 * Runs the app's storage as if inside the phone container, with a fake IndexedDB and a Map in
 * place of the phone's files. Values are written through `storage`, then the database is emptied
 * or made to fail, and what can still be read has to come from the Map.
 */
import 'fake-indexeddb/auto'
import { expect, test, vi } from 'vitest'
import { unfinishedGoodKey } from '@/configs/storage-keys'
import { storage } from './storage'

/**
 * Vitest moves `vi.mock` above the imports, so a Map that its factory uses has to be hoisted too.
 */
const files = vi.hoisted(() => new Map<string, string>())
vi.mock('./container', () => ({ inContainer: () => true }))
vi.mock('@capacitor/filesystem', () => ({
  Directory: {},
  Encoding: {},
  Filesystem: {
    writeFile: async ({ path, data }: Record<string, string>) => void files.set(path!, data!),
    async readFile({ path }: { path: string }) {
      if (!files.has(path)) throw new Error('no such file')
      return { data: files.get(path) }
    },
    async deleteFile({ path }: { path: string }) {
      if (!files.delete(path)) throw new Error('no such file')
    },
  },
}))

const clearDatabase = () =>
  new Promise(
    (done) =>
      (indexedDB.open('app', 1).onsuccess = ({ target }) => {
        // No upgrade handler here: the `values` store exists because the writes before have opened
        // the database.
        const values = (target as IDBOpenDBRequest).result.transaction('values', 'readwrite').objectStore('values')
        values.clear().onsuccess = done
      }),
  )

test('drafts and unanswered requests outlive the database, until they are deleted', async () => {
  const [draft, attempts, other] = [unfinishedGoodKey('7', 1), 'VNX_ATTEMPTS', 'VNX_DIC']
  for (const key of [draft, attempts, other]) await storage.setStorage(key, `中文 of ${key}`)
  await clearDatabase()
  expect(await storage.getStorage(draft)).toBe(`中文 of ${draft}`)
  expect(await storage.getStorage(attempts)).toBe(`中文 of ${attempts}`)
  expect(await storage.getStorage(other)).toBeUndefined()

  await storage.removeStorage(draft)
  // Now the file is gone too and `deleteFile` throws, yet the removal has to resolve.
  await storage.removeStorage(draft)
  expect(await storage.getStorage(draft)).toBeUndefined()
})

test('a draft is kept also if the database fails', async () => {
  vi.spyOn(console, 'error').mockReturnValueOnce()
  const fail = () => {
    throw new DOMException('lost', 'UnknownError')
  }
  const spies = [vi.spyOn(IDBDatabase.prototype, 'transaction'), vi.spyOn(indexedDB, 'open')]
  // Both have to fail, because a failed transaction makes the database open anew.
  for (const spy of spies) spy.mockImplementation(fail)
  const draft = unfinishedGoodKey('7', 2)
  await storage.setStorage(draft, '包').catch(() => {})
  expect(await storage.getStorage(draft)).toBe('包')
  for (const spy of spies) spy.mockRestore()
})
