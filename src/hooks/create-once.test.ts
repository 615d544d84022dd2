/*
 * Checks how `createOnce` treats a record whose sending got no answer. `send` and `find` are
 * mocks, so each test sets what the server says, loses an answer with `lose`, enters a record
 * again and counts the calls. Open attempts outlive a test, so `beforeEach` settles them first.
 */
import 'fake-indexeddb/auto'
import { beforeEach, expect, test, vi } from 'vitest'
import { ok } from '@/services/testing'
import { session, setSession } from '@/utils/request/session'
import { confirm } from '@/utils/dialogs'
import { createOnce } from './create-once'

const topPage = vi.hoisted(() => vi.fn(() => ({})))
const formPage = { route: {} }
const openPages = vi.hoisted(() => vi.fn())
vi.mock('@/shell', () => ({ topPage, openPages }))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn(), showTipConfirm: vi.fn() }))

const send = vi.fn()
const find = vi.fn()
const createGift = createOnce<{ name: string; memo?: string }, { id: string }>({
  kind: 'gift',
  // The name alone tells records apart: with another memo it is still the same gift.
  subject: ({ name }) => name,
  send,
  find,
  question: () => ({}),
})
const signIn = (userId: string) => setSession({ ...session, ids: () => ({ userId, merchantId: '' }) })
beforeEach(async () => {
  vi.resetAllMocks()
  signIn('anna')
  openPages.mockReturnValue([formPage])
  send.mockResolvedValue(ok({ id: '1' }))
  find.mockResolvedValue(undefined)
  // An answer settles what a lost one left open under these two names. Clearing the mocks
  // afterwards drops their calls but keeps the replies set above.
  for (const name of ['方巾', '丝带']) await createGift({ name }) // nothing is left of the test before
  vi.clearAllMocks()
})
const lose = () => send.mockRejectedValueOnce(new Error('no answer'))

test('what got an answer is never looked for', async () => {
  // A refusal is an answer too, so it leaves nothing open.
  for (const answer of [ok({ id: '1' }), { code: 500, msg: '库存不足', data: null }]) {
    send.mockResolvedValueOnce(answer)
    expect(await createGift({ name: '方巾' })).toEqual(answer)
  }
  expect(find).not.toHaveBeenCalled()
})

// The last columns are the user's answer, the resulting code and how often `send` ran, counting
// the lost attempt: `cancel` sends again, which makes 2.
test.each([
  ['found, and it is the same', 'confirm', 200, 1],
  ['found, but it is another', 'cancel', 200, 2],
  ['found, and the user goes back', 'dismiss', 0, 1],
] as const)('entered again: %s', async (_, answer, code, sent) => {
  lose()
  await expect(createGift({ name: '方巾' })).rejects.toThrow()
  find.mockResolvedValue({ id: '1' })
  vi.mocked(confirm).mockResolvedValue(answer as never)
  expect((await createGift({ name: '方巾', memo: '再输一次' })).code).toBe(code)
  expect(find.mock.calls).toEqual([[{ name: '方巾' }, expect.anything(), expect.anything()]]) // what was sent then
  expect(send).toHaveBeenCalledTimes(sent)
  await createGift({ name: '方巾' })
  // After `dismiss` the attempt is still open, so the third entry searches again.
  expect(find).toHaveBeenCalledTimes(code === 200 ? 1 : 2) // an answer settles it
})

test('a record is looked for since the first of several attempts', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: 0 })
  for (const minute of [0, 9]) {
    vi.setSystemTime(minute * 60_000)
    lose()
    await expect(createGift({ name: '方巾' })).rejects.toThrow()
  }
  await createGift({ name: '方巾' })
  vi.useRealTimers()
  // The first attempt has nothing to search for. The second, at minute 9, and the third both get
  // 0; the third doesn't get 540000, the time of the second.
  expect(find.mock.calls.map(([, , since]) => since)).toEqual([0, 0])
})

test('nothing is sent while the search fails, or while the user may not look and does not insist', async () => {
  lose()
  await expect(createGift({ name: '方巾' })).rejects.toThrow()
  find.mockImplementationOnce((_, ask) => ask(Promise.resolve({ code: 500, msg: '', data: null })))
  await expect(createGift({ name: '方巾' })).rejects.toThrow()
  // `null` means that the user may not look, unlike `undefined` for not found. With `cancel` the
  // code is 0 and nothing is sent.
  find.mockResolvedValueOnce(null)
  vi.mocked(confirm).mockResolvedValue('cancel')
  expect((await createGift({ name: '方巾' })).code).toBe(0)
  expect(send).toHaveBeenCalledOnce()
})

test('another record, and another user, are no second attempt', async () => {
  lose()
  await expect(createGift({ name: '方巾' })).rejects.toThrow()
  await createGift({ name: '丝带' })
  signIn('bo')
  await createGift({ name: '方巾' })
  expect(find).not.toHaveBeenCalled()
  expect(send).toHaveBeenCalledTimes(3)
  signIn('anna')
})

test('who corrects even the name on the page that got no answer is asked', async () => {
  // Every call now returns one and the same object, so both attempts come from one page and are
  // linked despite their different names.
  topPage.mockReturnValue({})
  lose()
  await expect(createGift({ name: '方巾' })).rejects.toThrow()
  find.mockResolvedValueOnce({ id: '1' })
  vi.mocked(confirm).mockResolvedValue('confirm')
  expect((await createGift({ name: '丝带' })).code).toBe(200)
  expect(send).toHaveBeenCalledOnce()
})

test('what was sent under a corrected name is no longer looked for under the first', async () => {
  topPage.mockReturnValue({})
  lose()
  await expect(createGift({ name: '方巾' })).rejects.toThrow()
  await createGift({ name: '丝带' })
  topPage.mockReturnValue({})
  await createGift({ name: '方巾' })
  // The one search is made by the second entry; it finds nothing, so the entry is sent. Its answer
  // settles the first name as well, and the third entry, from a new page, goes out without a
  // search.
  expect([find.mock.calls.length, send.mock.calls.length]).toEqual([1, 3])
})

test.each([{ id: '1' }, null])(
  'who leaves a slow attempt and enters the same again is asked once it has arrived: %o',
  async (data) => {
    let answer = (_: unknown) => {}
    send.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
    const first = createGift({ name: '方巾' })
    await vi.waitFor(() => expect(send).toHaveBeenCalled())
    vi.mocked(confirm).mockResolvedValue('confirm')
    const second = createGift({ name: '方巾' })
    answer(ok(data))
    await first
    // `find` finds nothing here, so the data can only come from the first attempt's answer, even
    // when that is null.
    expect((await second).data).toEqual(data)
    expect(send).toHaveBeenCalledOnce()
  },
)

test('who has left before the answer came is asked when he enters the same again', async () => {
  send.mockImplementationOnce(async () => {
    // No page is open any more when the answer arrives, so the attempt stays open in spite of it.
    openPages.mockReturnValue([])
    return ok({ id: '1' })
  })
  await createGift({ name: '方巾' })
  openPages.mockReturnValue([formPage])
  find.mockResolvedValueOnce({ id: '1' })
  vi.mocked(confirm).mockResolvedValue('confirm')
  expect((await createGift({ name: '方巾' })).data).toEqual({ id: '1' })
  expect(send).toHaveBeenCalledOnce()
})
