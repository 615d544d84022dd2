import 'fake-indexeddb/auto'
import { beforeEach, expect, test, vi } from 'vitest'
import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { ok } from '@/services/testing'
import { readTime, timeOf } from '@/utils/day'
import { session, setSession } from '@/utils/request/session'
import { confirm, showTipConfirm } from '@/utils/dialogs'
import { createOnce, sameDocument } from './old-create-once'
import { learnRecords } from './known-records'
import { isMadeSince } from './origin'

/** Each record is made on a page of its own, unless a test says otherwise. */
const topPage = vi.hoisted(() => {
  let id = 1
  return vi.fn(() => ({ id: ++id }))
})
const formPage = { id: 1, route: {} }
const openPages = vi.hoisted(() => vi.fn())
vi.mock('@/shell', () => ({ topPage, openPages }))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn(), showTipConfirm: vi.fn() }))

const send = vi.fn()
/** Answers the lost record, null or undefined. */
const find = vi.fn()
async function* findAll(...asked: unknown[]) {
  const found = await find(...asked)
  if (found !== undefined) yield found && { found, id: undefined, maker: undefined, time: undefined }
}
const createGift = createOnce<{ name: string; memo?: string }, { id: string }>({
  kind: 'gift',
  subject: ({ name }) => name,
  send,
  find: findAll,
  question: () => ({}),
  idOf: ({ id }) => id,
})
const signIn = (userId: string) => setSession({ ...session, ids: () => ({ userId, merchantId: '' }) })
beforeEach(async () => {
  vi.resetAllMocks()
  signIn('anna')
  openPages.mockReturnValue([formPage])
  send.mockResolvedValue(ok({ id: '1' }))
  find.mockResolvedValue(undefined)
  for (const name of ['方巾', '丝带']) await createGift({ name }) // nothing is left of the test before
  vi.clearAllMocks()
})
const lose = () => send.mockRejectedValueOnce(new Error('no answer'))

test.each([
  [{ showCode: 'YK1', products: [{ name: '方巾' }, { name: '丝带' }] }, '移库单 YK1（方巾 等2件）已经生效'],
  [{ showCode: 'YK1' }, '移库单 YK1 已经生效'],
  [{}, '移库单已经生效'],
])('the question about a document names it as far as it is known: %j', (found, words) =>
  expect(sameDocument('移库单', '不是，继续移库')(found).message).toContain(words),
)

test('what got an answer is never looked for', async () => {
  for (const answer of [ok({ id: '1' }), { code: 500, msg: '库存不足', data: null }]) {
    send.mockResolvedValueOnce(answer)
    expect(await createGift({ name: '方巾' })).toEqual(answer)
  }
  expect(find).not.toHaveBeenCalled()
})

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
  expect(find.mock.calls.map(([wanted]) => wanted)).toEqual([{ name: '方巾' }]) // what was sent then
  expect(send).toHaveBeenCalledTimes(sent)
  expect(showTipConfirm).toHaveBeenCalledTimes(answer === 'confirm' ? 1 : 0) // the correction isn't saved
  await createGift({ name: '方巾' })
  expect(find).toHaveBeenCalledTimes(code === 200 ? 1 : 2) // an answer settles it
})

test('a password is sent, but never kept', async () => {
  lose()
  const employee = { name: '沈小满', userPwd: 'geheim' }
  await expect(createGift(employee)).rejects.toThrow()
  expect(send).toHaveBeenCalledWith(employee)
  const kept = JSON.stringify(await storage.getStorage(StorageTypes.VNX_ATTEMPTS))
  expect([kept.includes('沈小满'), kept.includes('geheim')]).toEqual([true, false])
})

test.each([
  ['the same page', formPage, 0],
  ['a new page, where the password may be another', { id: 0 }, 1],
])('a form with a password that is sent again from %s', async (_, page, warnings) => {
  topPage.mockReturnValueOnce(formPage).mockReturnValueOnce(page)
  lose()
  const employee = { name: '沈小满', userPwd: 'geheim' }
  await expect(createGift(employee)).rejects.toThrow()
  find.mockResolvedValue({ id: '1' })
  vi.mocked(confirm).mockResolvedValue('confirm')
  await createGift(employee)
  expect(showTipConfirm).toHaveBeenCalledTimes(warnings)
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
  expect(find.mock.calls.map(([, , since]) => since)).toEqual([0, 0])
})

test('nothing is sent while the search fails, or while the user may not look and does not insist', async () => {
  lose()
  await expect(createGift({ name: '方巾' })).rejects.toThrow()
  find.mockImplementationOnce((_, ask) => ask(Promise.resolve({ code: 500, msg: '', data: null })))
  await expect(createGift({ name: '方巾' })).rejects.toThrow()
  find.mockResolvedValueOnce(null)
  vi.mocked(confirm).mockResolvedValue('cancel')
  expect((await createGift({ name: '方巾' })).code).toBe(0)
  expect(send).toHaveBeenCalledOnce()
})

test('a phone without free space saves, too, and remembers its attempts until the app closes', async () => {
  vi.spyOn(storage, 'updateStorage').mockRejectedValue(new Error('full'))
  vi.spyOn(console, 'error').mockReturnValue()
  lose()
  await expect(createGift({ name: '方巾' })).rejects.toThrow('no answer')
  await createGift({ name: '方巾' })
  expect([find.mock.calls.length, send.mock.calls.length]).toEqual([1, 2])
  vi.restoreAllMocks()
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

test('what waits for an earlier attempt is not sent for whoever signs in meanwhile', async () => {
  let fail = (_: Error) => {}
  send.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)))
  const first = createGift({ name: '方巾' })
  await vi.waitFor(() => expect(send).toHaveBeenCalled())
  const second = createGift({ name: '方巾' })
  setSession({ ...session, number: () => 1 })
  fail(new Error('the session has ended'))
  await expect(first).rejects.toThrow()
  expect([(await second).code, find.mock.calls.length, send.mock.calls.length]).toEqual([0, 0, 1])
})

test('who corrects even the name on the page that got no answer is asked', async () => {
  topPage.mockReturnValue(formPage)
  lose()
  await expect(createGift({ name: '方巾' })).rejects.toThrow()
  find.mockResolvedValueOnce({ id: '1' })
  vi.mocked(confirm).mockResolvedValue('confirm')
  expect((await createGift({ name: '丝带' })).code).toBe(200)
  expect(send).toHaveBeenCalledOnce()
})

test('who has recognised a record is asked about the next one on the same page, too', async () => {
  topPage.mockReturnValue(formPage).mockReturnValueOnce({ id: 0 })
  for (const name of ['丝带', '方巾']) {
    lose()
    await expect(createGift({ name })).rejects.toThrow()
  }
  find.mockResolvedValue({ id: '1' })
  vi.mocked(confirm).mockResolvedValue('confirm')
  for (const name of ['方巾', '丝带']) await createGift({ name })
  expect(send).toHaveBeenCalledTimes(2)
})

test('what was sent under a corrected name is no longer looked for under the first', async () => {
  topPage.mockReturnValue(formPage)
  lose()
  await expect(createGift({ name: '方巾' })).rejects.toThrow()
  await createGift({ name: '丝带' })
  topPage.mockReturnValue({ id: 0 })
  await createGift({ name: '方巾' })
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
    expect((await second).data).toEqual(data)
    expect(send).toHaveBeenCalledOnce()
  },
)

test('who leaves a slow attempt and goes on with another record is asked by what the first one was', async () => {
  let answer = (_: unknown) => {}
  send.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
  const first = createGift({ name: '方巾', memo: '红' })
  await vi.waitFor(() => expect(send).toHaveBeenCalled())
  const second = createGift({ name: '方巾', memo: '蓝' })
  openPages.mockReturnValue([])
  answer(ok(null))
  await Promise.all([first, second])
  expect(find.mock.calls.map(([wanted]) => wanted)).toEqual([{ name: '方巾', memo: '红' }])
})

/** What the phone has stored is all that a new start of the app knows. */
async function startApp() {
  vi.resetModules()
  const { setSession } = await import('@/utils/request/session')
  setSession({ ...session, ids: () => ({ userId: 'anna', merchantId: '' }) })
  const { confirm } = await import('@/utils/dialogs')
  vi.mocked(confirm).mockResolvedValue('confirm')
  return { confirm, ...(await import('./old-create-once')) }
}

/** Opens the app in a further tab. All of them share the browser's locks. */
async function openTab() {
  const held = new Map<string, Promise<unknown>>()
  vi.stubGlobal('navigator', {
    locks: globalThis.navigator?.locks ?? {
      async request(name: string, ...given: unknown[]) {
        while (held.has(name)) await held.get(name)
        const doing = Promise.resolve((given.at(-1) as () => unknown)())
        held.set(name, Promise.allSettled([doing]))
        return doing.finally(() => held.delete(name))
      },
      query: async () => ({ held: [...held.keys()].map((name) => ({ name })) }),
    },
  })
  const { createOnce } = await startApp()
  return createOnce<{ name: string }, { id: string }>({
    kind: 'gift',
    subject: () => '',
    send,
    find: findAll,
    question: () => ({}),
    idOf: ({ id }) => id,
  })
}
test.each([
  ['before the answer has come', 'visible'],
  ['after the answer that nobody saw', 'hidden'],
])('what hangs in one tab and is entered in another is not made twice: %s', async (_, visibilityState) => {
  const [first, second] = [await openTab(), await openTab()]
  const saved: string[] = []
  let answer = () => {}
  send.mockImplementation(async ({ name }) => {
    if (!saved.length) await new Promise<void>((resolve) => (answer = resolve))
    return ok({ id: String(saved.push(name)) })
  })
  find.mockImplementation(async ({ name }) => (saved.includes(name) ? { id: name } : undefined))
  vi.stubGlobal('document', Object.assign(new EventTarget(), { visibilityState }))
  const slow = first({ name: '方巾' })
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce())
  if (visibilityState === 'hidden') await (answer(), slow)
  const again = [second, await openTab()].map((create) => create({ name: '方巾' }))
  await new Promise((done) => setTimeout(done, 50))
  answer()
  await Promise.all([slow, ...again])
  expect(saved).toEqual(['方巾'])

  document.dispatchEvent(new Event('visibilitychange')) // she has seen it
  await first({ name: '方巾' })
  await second({ name: '丝带' })
  expect(saved).toEqual(['方巾', '方巾', '丝带'])
  vi.unstubAllGlobals()
})

test('what the user has denied is not asked about again after the next loss, also after a restart', async () => {
  const bagsOf = ({ createOnce }: Pick<Awaited<ReturnType<typeof startApp>>, 'createOnce'>) =>
    createOnce<{ name: string }, { id: string }>({
      kind: 'bag',
      subject: () => '',
      send,
      async *find() {
        yield { found: { id: 'denied' }, id: 'denied', maker: undefined, time: undefined }
      },
      question: () => ({}),
      idOf: ({ id }) => id,
    })
  vi.mocked(confirm).mockResolvedValue('cancel')
  for (const _ of [1, 2]) {
    lose()
    await expect(bagsOf({ createOnce })({ name: '方巾' })).rejects.toThrow()
  }
  await bagsOf(await startApp())({ name: '方巾' })
  expect([vi.mocked(confirm).mock.calls.length, send.mock.calls.length]).toEqual([1, 3])
})

const unknown = { id: undefined, maker: undefined, time: undefined }
test.each([
  ['a colleague has made', { maker: '陈浩' }, 0],
  ['was there before', { time: '2020-01-01 09:00:00' }, 0],
  ['the phone knew', { id: 'known' }, 0],
  ['the phone knew, and whose id is a number now', { id: 51 as never }, 0],
  ['has the id of one of another kind', { id: 'new' }, 1],
  ['the user has made since', { maker: '安娜', time: timeOf(Date.now()) }, 1],
  ['says nothing of its origin', {}, 1],
])('a record like the lost one that %s: %o is asked about %i times', async (_, origin, times) => {
  setSession({ ...session, userName: () => '安娜' })
  learnRecords('origin', [{ id: 'known' }, { id: '51' }])
  learnRecords('another kind', [{ id: 'new' }])
  const create = createOnce<{ name: string }, { id: string }>({
    kind: 'origin',
    subject: () => '',
    send,
    async *find() {
      yield { ...unknown, ...origin, found: { id: '1' } }
    },
    question: () => ({}),
  })
  lose()
  await expect(create({ name: '方巾' })).rejects.toThrow()
  vi.mocked(confirm).mockResolvedValue('confirm')
  await create({ name: '方巾' })
  expect([vi.mocked(confirm).mock.calls.length, send.mock.calls.length]).toEqual([times, 2 - times])
})

test.each(['at once', 'after a restart'])(
  'the fee of a second parcel, entered %s, is not taken for that of the first, although no answer names an id',
  async (when) => {
    const book: { id: string; amount: string }[] = []
    const enter = (amount: string) => book.push({ id: `fee ${book.length}`, amount })
    async function openForm({ createOnce }: Pick<Awaited<ReturnType<typeof startApp>>, 'createOnce'>) {
      const create = createOnce<{ amount: string }, unknown>({
        kind: when,
        subject: () => '',
        send,
        list: async () => [...book],
        async *find({ amount }) {
          for (const found of book) if (found.amount === amount) yield { ...unknown, id: found.id, found }
        },
        question: () => ({}),
      })
      create.learn({})
      await new Promise((done) => setTimeout(done)) // the user fills it in
      return create
    }
    send.mockImplementation(async ({ amount }) => ok((enter(amount), null)))
    let app = await startApp()
    const fee = { amount: '12' }
    await (
      await openForm(app)
    )(fee)
    if (when === 'after a restart') app = await startApp()
    const addFee = await openForm(app)
    lose()
    await expect(addFee(fee)).rejects.toThrow()
    await addFee(fee)
    expect([book.length, vi.mocked(app.confirm).mock.calls.length]).toEqual([2, 0])

    send.mockImplementationOnce(async ({ amount }) => Promise.reject(new Error(`no answer to ${enter(amount)}`)))
    await expect(addFee(fee)).rejects.toThrow()
    await addFee(fee)
    expect([book.length, vi.mocked(app.confirm).mock.calls.length]).toEqual([3, 1])
  },
)

test.each([
  ['had no id yet', [{ kind: 'gift', subject: '"方巾"', sent: '{"name":"方巾"}' }], 'cancel', 1],
  ['had another form', [{ kind: 'gift', subject: '"方巾"', sent: '{"gift":{"name":"方巾"}}' }], 'confirm', 1],
  ["can't be read", [{ kind: 'gift', subject: '"方巾"', sent: '{"name":' }], 'confirm', 1],
  ['was something else', { 方巾: 1 }, 'cancel', 0],
] as const)('what an older build has sent %s: it is asked about once at most', async (_, attempts, answer, times) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const stored = Array.isArray(attempts)
    ? attempts.map((one) => ({ ...one, userId: 'anna', time: Date.now() }))
    : attempts
  await storage.setStorage(StorageTypes.VNX_ATTEMPTS, stored)
  find.mockImplementation(async ({ name }) => name.trim() && { id: '1' })
  vi.mocked(confirm).mockResolvedValue(answer)
  for (let time = 0; time < 3; time++) await createGift({ name: '方巾' })
  expect([vi.mocked(confirm).mock.calls.length, send.mock.calls.length]).toEqual([times, 3])
})

test('what several tabs have lost is found in a further one, the same first', async () => {
  const saved: string[] = []
  send.mockImplementation(async ({ name }) => {
    saved.push(name)
    throw new Error('no answer')
  })
  find.mockImplementation(async ({ name }) => (saved.includes(name) ? { id: name } : undefined))
  const [first, second] = [await openTab(), await openTab()]
  const { confirm: ask } = await import('@/utils/dialogs')
  await expect(first({ name: '方巾' })).rejects.toThrow('no answer')
  vi.mocked(ask).mockResolvedValueOnce('cancel')
  await expect(second({ name: '丝带' })).rejects.toThrow('no answer')
  const third = await openTab()
  for (const name of ['丝带', '方巾']) expect((await third({ name })).data).toEqual({ id: name })
  expect(saved).toEqual(['方巾', '丝带'])
  vi.unstubAllGlobals()
})

test('an answer that nobody saw raises no question about the records that were saved after it', async () => {
  const saved: (string | undefined)[] = []
  send.mockImplementation(async ({ memo }) => ok({ id: String(saved.push(memo)) }))
  find.mockImplementation(async ({ memo }) => (saved.includes(memo) ? { id: memo } : undefined))
  openPages.mockReturnValueOnce([formPage]).mockReturnValueOnce([])
  for (const memo of ['红', '蓝', '蓝']) await createGift({ name: '方巾', memo })
  expect(confirm).not.toHaveBeenCalled()
  vi.mocked(confirm).mockResolvedValue('confirm')
  await createGift({ name: '方巾', memo: '红' })
  expect([saved, vi.mocked(confirm).mock.calls.length]).toEqual([['红', '蓝', '蓝'], 1])
})

test('who has left several forms before their answers came is asked about each that he enters again', async () => {
  find.mockImplementation(async ({ memo }) => ({ id: memo }))
  for (const memo of ['红', '蓝']) {
    openPages.mockReturnValueOnce([formPage]).mockReturnValueOnce([])
    await createGift({ name: '方巾', memo })
  }
  await createGift({ name: '方巾', memo: '绿' })
  vi.mocked(confirm).mockResolvedValue('confirm')
  for (const memo of ['红', '蓝']) await createGift({ name: '方巾', memo })
  expect([send.mock.calls.length, vi.mocked(confirm).mock.calls.length]).toEqual([3, 2])
})

test.each([
  ['the same again', '红', 1],
  ['another one of its kind', '蓝', 2],
])('who has left before the answer came enters %s', async (_, memo, sent) => {
  send.mockImplementationOnce(async () => {
    openPages.mockReturnValue([])
    return ok({ id: '1' })
  })
  await createGift({ name: '方巾', memo: '红' })
  openPages.mockReturnValue([formPage])
  find.mockImplementation(async (wanted) => (wanted.memo === '红' ? { id: '1' } : undefined))
  vi.mocked(confirm).mockResolvedValue('confirm')
  expect((await createGift({ name: '方巾', memo })).data).toEqual({ id: '1' })
  expect([confirm, send].map((called) => vi.mocked(called).mock.calls.length)).toEqual([2 - sent, sent])
  await createGift({ name: '方巾', memo: '红' })
  expect(send, 'only what was asked about is sent again').toHaveBeenCalledTimes(2)
})

test.each([
  ['2026-12-25', true],
  ['2026/12/24', false],
  ['2026-12-25 14:00:00', false],
  ['', true],
])('whether a record of "%s" may have been made since three in the afternoon: %s', (time, may) =>
  expect(isMadeSince(time, readTime('2026-12-25 15:00:00')!)).toBe(may),
)
