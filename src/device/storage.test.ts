/*
 * Checks the storage against an in-memory IndexedDB: types, missing keys, the order of calls,
 * reading ahead and lost connections. The tests share one database and one module, so values and
 * the state of the connection last from one test to the next.
 */
import 'fake-indexeddb/auto'
import { reactive } from 'vue'
import { expect, test, vi } from 'vitest'
import { storage } from './storage'

// A check for truth instead of for `undefined` would lose the first four.
test.for([[0], [false], [''], [null], ['中文'], [[]], [{ list: [1, 'a', null] }]])(
  '%j keeps its type',
  async ([value]) => {
    await storage.setStorage('key', value)
    expect(await storage.getStorage('key')).toStrictEqual(value)
  },
)

test('a missing key reads as nothing and may be removed', async () => {
  await storage.removeStorage('missing')
  expect(await storage.getStorage('missing')).toBeUndefined()
})

// The value becomes JSON before the first `await`, so the later change to `b` isn't stored.
test('a read sees the write before it, and what the value was at that time', async () => {
  const state = reactive({ name: 'a' })
  void storage.setStorage('state', state)
  state.name = 'b'
  expect(await storage.getStorage('state')).toEqual({ name: 'a' })
})

// Both changes drop the early read at once; otherwise the old 1 would be answered.
test('what was read ahead counts until the value changes', async () => {
  await storage.setStorage('early', 1)
  await storage.setStorage('gone', 1)
  storage.readAhead(['early', 'gone'])
  void storage.setStorage('early', 2)
  void storage.removeStorage('gone')
  expect(await storage.getStorage('early')).toBe(2)
  expect(await storage.getStorage('gone')).toBeUndefined()
})

// An object can't be spread into a list, so the first change logs the error and starts from `[]`,
// giving `['a']`; the second adds `b`.
test('a shared value that an older build has stored in another form is stored anew', async () => {
  vi.spyOn(console, 'error').mockReturnValueOnce()
  await storage.setStorage('drafts', { draft: '手提包' })
  for (const name of ['a', 'b']) await storage.updateStorage<string[]>('drafts', (list = []) => [...list, name])
  expect(await storage.getStorage('drafts')).toEqual(['a', 'b'])
})

test('a lost connection is opened again; a storage that stays shut rejects', async () => {
  await storage.setStorage('key', 1)
  const open = vi.spyOn(indexedDB, 'open')
  const lost = vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementationOnce(() => {
    throw new DOMException('The database connection is closing', 'InvalidStateError')
  })
  expect(await storage.getStorage('key')).toBe(1)
  expect(open).toHaveBeenCalledOnce()

  // Now the second attempt fails too, and the error reaches the caller. The database counts as
  // lost from here on, so this test has to stay the last.
  lost.mockImplementation(() => {
    throw new DOMException('denied', 'UnknownError')
  })
  await expect(storage.getStorage('key')).rejects.toThrow('denied')
  lost.mockRestore()
})
