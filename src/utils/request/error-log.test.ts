/*
 * Writes failures through `addRequestError` and reads the stored log back, to check its limit, its
 * change of day, its recovery from a failed write and the hiding of secrets. The log is removed
 * before each test.
 */
import 'fake-indexeddb/auto'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { storage } from '@/device/storage'
import { readTime } from '@/utils/day'
import { type RequestErrorLog, addRequestError } from './error-log'

const entry = (data: string) => ({ data, statusCode: 500, url: '/api/Shop/GetShopList' })
const list = async () => (await storage.getStorage<RequestErrorLog>('VNX_ERROR_STORE'))!.list

beforeEach(() => storage.removeStorage('VNX_ERROR_STORE'))
afterEach(() => vi.useRealTimers())

test('keeps the newest 50 of those that fail at the same time, and those of today only', async () => {
  vi.useFakeTimers({ now: readTime('2025-03-01 00:30:00'), toFake: ['Date'] })
  await Promise.all(Array.from({ length: 51 }, (_, index) => addRequestError(entry(`${index}`))))
  // Of the entries 0 to 50 each goes in front, so 50 comes first, 1 last, and 0 has fallen out.
  expect((await list()).map(({ data }) => Number(data))).toEqual(Array.from({ length: 50 }, (_, index) => 50 - index))
  expect((await list())[0]!.time).toBe('2025-03-01 00:30:00')
  vi.setSystemTime(readTime('2025-03-02 00:01:00')!)
  await addRequestError(entry('next day'))
  expect(await storage.getStorage('VNX_ERROR_STORE')).toMatchObject({
    date: '2025-03-02',
    list: [{ data: 'next day' }],
  })
})

test('a storage that fails loses the entry, not the next one', async () => {
  vi.spyOn(console, 'error').mockImplementationOnce(() => {})
  // Just the first write fails; the queue has to go on with the next entry.
  vi.spyOn(storage, 'setStorage').mockRejectedValueOnce(new Error('full'))
  await addRequestError(entry('lost'))
  await addRequestError(entry('kept'))
  expect((await list()).map(({ data }) => data)).toEqual(['kept'])
})

// The columns are the text, what must be gone and what must remain. In the first row the password
// holds an escaped quote and a space, and neither may end the match early.
test.each([
  ['{"userName":"boss","password":"a\\"b c","code":500}', ['a\\"b', ' c'], '"code":500'],
  ['{"request":"{\\"newPwd\\":\\"secret1\\"}"}', ['secret1'], 'request'],
  ['mobile=138&verificationCode=246810&type=1', ['246810'], 'type=1'],
  ['reToken: abc.def, Authorization: Bearer abc.def', ['abc.def'], 'Authorization'],
])('secrets are not stored: %s', async (data, secrets, rest) => {
  await addRequestError(entry(data))
  const [stored] = await list()
  for (const secret of secrets) expect(stored!.data).not.toContain(secret)
  expect(stored!.data).toContain(rest)
})
