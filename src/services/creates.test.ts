/*
 * Plays through what becomes of a new record when its answer is late, refused or lost, with a
 * simulated phone, server and user. `phone` stands behind the mocked shell, dialogs, toasts and
 * storage; `book` holds what the server has saved, and `fates` says in order how it treats the
 * next requests. Each test gets `add` from `startApp`, submits gifts with it and checks the
 * answers, the requests or what the user was told. `beforeEach` resets this shared state, but
 * `phone.stored` outlives a second `startApp` within a test, as stored data outlives a closed app.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { StorageTypes } from '@/configs/storage-keys'
import { timeOf } from '@/utils/day'
import type { ConfirmOptions } from '@/utils/dialogs'
import { session as nobody } from '@/utils/request/session'
import type { ToastOptions } from '@/utils/toast'
import { ok } from './testing'

// What becomes of a new record whose answer is late or gets lost.

/** What the phone stores while the app is closed, the form on top, and what the user reads and answers. */
const phone = vi.hoisted(() => ({
  stored: new Map<string, string>(),
  pages: [] as object[],
  told: [] as string[],
  /** He taps on whatever leads on, unless this names another answer to a part of the question. */
  answers: {} as Record<string, string>,
  /** What happens while he reads a question. */
  meanwhile() {},
}))
/**
 * Replaces all open pages by a new one. `hasLeft` is then true for the earlier form, so this
 * serves both for leaving a form and for starting a fresh one.
 */
const openForm = () => (phone.pages = [{ route: {}, shown: true, hooks: { show: new Set() } }])
/**
 * Notes the question before `meanwhile` runs, because a test may look there at what was just
 * asked. The answer is the first one whose key occurs in the question, otherwise `first`.
 */
const reply = (question: string, first: string) => {
  phone.told.push(question)
  phone.meanwhile()
  return Object.entries(phone.answers).find(([part]) => question.includes(part))?.[1] ?? first
}
// Vitest moves these mocks above the imports, which is why `phone` comes from `vi.hoisted`.
vi.mock('@/shell', () => ({
  openPages: () => phone.pages,
  hasLeft: (page: object) => !phone.pages.includes(page),
  bus: { on() {}, emit() {} },
  async showActionSheet({ title, items }: { title: string; items: string[] }) {
    // An answer that isn't on the sheet closes it without a choice: 'cancel' gives -1 and thus
    // undefined.
    const index = items.indexOf(reply(title, items[0]!))
    return index < 0 ? undefined : index
  },
}))
vi.mock('@/utils/toast', () => ({
  // Loading toasts aren't noted, so `told` holds only what the user has to read.
  showToast: ({ type, message }: ToastOptions) => type === 'loading' || phone.told.push(message!),
  hideToast() {},
}))
vi.mock('@/utils/dialogs', () => ({
  confirm: async ({ message }: ConfirmOptions) => reply(message!, 'confirm'),
  showTipConfirm: async (message: string) => void phone.told.push(message),
}))
vi.mock('@/device/storage', () => {
  // Values are kept as JSON text, so a restarted app gets copies and never shares objects with the
  // one before. A missing key gives undefined, not null.
  const read = (key: string): unknown => JSON.parse(phone.stored.get(key) ?? 'null') ?? undefined
  async function updateStorage(key: string, change: (stored: unknown) => unknown) {
    phone.stored.set(key, JSON.stringify(change(read(key))))
  }
  return { storage: { getStorage: async (key: string) => read(key), updateStorage } }
})

interface Gift {
  name: string
}
/** What becomes of a gift that is sent: what the server does with it, and after how many seconds the answer comes. */
interface Fate {
  is?: 'saved' | 'refused' | 'lost' | 'saved, but the answer gets lost' | 'not admitted'
  after?: number
}
/**
 * A gift as the server lists it: by whom and when it was entered decides whether it can be the one
 * that was sent.
 */
type Booked = Gift & { maker?: string; time?: string }
let book: Booked[]
let fates: Fate[]
/**
 * While this is true, looking up records fails; what happens to requests that save still follows
 * `fates`.
 */
let isDown: boolean
/**
 * Counts the attempts to save that were really sent, `searched` the lookups. A second `startApp`
 * resets neither.
 */
let sent: number
let searched: number
/** What he does where he looks. */
let onLook: () => void
/**
 * By default the user's own record of this moment; `more` comes last, so that a test can give it
 * another maker or time.
 */
const enter = (gift: Gift, more: Partial<Booked> = {}) =>
  void book.push({ ...gift, maker: '安娜', time: timeOf(Date.now()), ...more })
const pass = (seconds: number) => new Promise<void>((done) => setTimeout(done, seconds * 1000))

beforeEach(() => {
  // The dates in the tables and the 14:05 in the messages rest on this moment. Only the clock and
  // timeouts are faked; promises run as usual.
  vi.useFakeTimers({ now: new Date('2027-03-01T14:05:20+08:00'), toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  vi.setTimerTickMode('nextTimerAsync') // whatever the app waits for comes at once
  vi.stubGlobal('navigator', { onLine: true })
  vi.spyOn(console, 'error').mockReturnValue()
  phone.stored.clear()
  Object.assign(phone, { told: [], answers: {}, meanwhile() {} })
  ;[book, fates, isDown, sent, searched, onLook] = [[], [], false, 0, 0, () => {}]
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/** Starts the app, which knows no more than the phone has stored, and opens a form. */
async function startApp({ isSearchable = true } = {}) {
  // Has to come before the imports below: they then load modules without any memory of an earlier
  // start. The error classes are imported here for the same reason, as one from an earlier load
  // would fail an `instanceof` check.
  vi.resetModules()
  openForm()
  const { setSession } = await import('@/utils/request/session')
  setSession({ ...nobody, ids: () => ({ userId: 'anna', merchantId: '' }), userName: () => '安娜' })
  const { RequestFailure } = await import('@/utils/request/transport')
  const { NotAdmitted } = await import('@/utils/request/token')
  const { creates } = await import('./creates')
  // Enters the gift before waiting, so a lookup finds it while the answer is still under way.
  // 'saved, but the answer gets lost' matches `saved` and is entered, yet ends in a failure. Once
  // `fates` is used up, gifts are saved after 0.2 seconds.
  async function send(gift: Gift) {
    sent++
    const { is = 'saved', after = 0.2 } = fates.shift() ?? {}
    if (/saved/.test(is)) enter(gift)
    await pass(after)
    if (is === 'refused') return { code: 500, msg: '库存不足', data: null }
    if (is === 'not admitted') throw new NotAdmitted()
    if (is !== 'saved') throw new RequestFailure(-1, '', '网络不佳，请稍后重试')
    return ok(null)
  }
  // Compares the name only. Records of other makers and days come along too, and `creates` has to
  // tell them apart.
  async function alike({ name }: Gift) {
    searched++
    await pass(0.2)
    if (isDown) throw new RequestFailure(-1, '')
    return book.filter((gift) => gift.name === name)
  }
  const look = () => (phone.told.push('opens the list'), onLook())
  return creates('gift', send, { what: '赠品', look, alike: isSearchable ? alike : undefined })
}
const bag = { name: '防尘袋' }
const lost: Fate = { is: 'lost' }
const unanswered: Fate = { is: 'saved, but the answer gets lost' }

test('takes one request and asks nothing, also when the line needs 12 seconds', async () => {
  const add = await startApp()
  // The same gift, entered a minute ago, must not lead to a question or a lookup as long as the
  // answer arrives.
  enter(bag, { time: timeOf(Date.now() - 60_000) })
  expect((await add(bag)).code).toBe(200)
  // Waits for anything that might still be sent or looked up late.
  await pass(60)
  expect({ sent, searched }).toEqual({ sent: 1, searched: 0 })
  fates = [{ after: 12 }]
  expect((await add(bag)).code).toBe(200)
  expect({ sent, told: phone.told }).toEqual({ sent: 2, told: [] })
})

test.each<[string, { fate: Fate; present?: Partial<Booked>; told: string[]; code?: number }]>([
  ['that has arrived is saved', { fate: unanswered, told: [] }],
  ['that hangs although it has arrived is saved', { fate: { ...unanswered, after: 30 }, told: [] }],
  ['that is refused is told as such', { fate: { is: 'refused' }, told: [], code: 500 }],
  ['that is missing can be sent again', { fate: lost, told: ['没有查到赠品，请重试'], code: 0 }],
  [
    'that is missing isn’t taken for one of the day before',
    { fate: lost, present: { time: '2027-02-28 14:05:20' }, told: ['没有查到赠品，请重试'], code: 0 },
  ],
  [
    'may be a colleague’s, which the user knows',
    { fate: lost, present: { maker: '陈浩' }, told: ['可能已经保存', 'opens the list', '已在列表中吗'] },
  ],
  [
    'may be one of the same minute, which the user knows',
    { fate: lost, present: { time: '2027-03-01 14:05' }, told: ['可能已经保存', 'opens the list', '已在列表中吗'] },
  ],
  [
    'may be one of the same day, which the user knows',
    { fate: lost, present: { time: '2027-03-01' }, told: ['可能已经保存', 'opens the list', '已在列表中吗'] },
  ],
])('without an answer, a record %s', async (_, { fate, present, told, code = 200 }) => {
  const add = await startApp()
  // Entered before the attempt, so the lookup finds this record although the new one was lost.
  if (present) enter(bag, present)
  fates = [fate]
  expect((await add(bag)).code).toBe(code)
  expect(phone.told).toEqual(told.map((text) => expect.stringContaining(text)))
  // Picks the two rows of a missing record. Their fate is used up, so the second attempt is saved:
  // two requests, and still the one message from before.
  if (fate === lost && !code) {
    expect((await add(bag)).code).toBe(200) // the same form
    expect({ sent, told: phone.told.length }).toEqual({ sent: 2, told: 1 })
  }
})

test.each([
  ['已在列表中', { sent: 1, code: 200 }],
  ['没有，提交', { sent: 2, code: 200 }],
  ['暂时无法确认', { sent: 1, code: 0 }],
])('where the app can’t find out, the user looks and says "%s"', async (answer, expected) => {
  phone.answers = { 已在列表中吗: answer }
  // A lookup that fails and one that doesn't exist have to lead to the same question and the same
  // result.
  for (const isSearchable of [true, false]) {
    const add = await startApp({ isSearchable })
    ;[isDown, sent, fates] = [true, 0, [unanswered]]
    const { code } = await add(bag)
    expect({ sent, code }).toEqual(expected)
    // Otherwise the second round would begin with the attempt that the first has left open.
    phone.stored.clear()
  }
})

test('what the user says doesn’t count once the app can find out', async () => {
  const add = await startApp()
  ;[isDown, fates] = [true, [unanswered]]
  phone.answers = { 已在列表中吗: '没有，提交' }
  // Lookups work again from the moment that he is asked about the list. He then says that the gift
  // is missing, but the record that is found counts for more, and nothing is sent twice.
  phone.meanwhile = () => void (isDown = !phone.told.at(-1)!.includes('已在列表中吗'))
  expect((await add(bag)).code).toBe(200)
  expect(book).toHaveLength(1)
})

test.each<[string, { fate: Fate; told: string; sent: number; answer?: string }]>([
  ['that was saved, he can add another one', { fate: unanswered, told: '14:05提交的赠品已保存，如需更正', sent: 2 }],
  ['that was saved, he can leave it at that', { fate: unanswered, told: '已保存', sent: 1, answer: 'cancel' }],
  ['that is missing, he is told', { fate: lost, told: '没有查到14:05提交的赠品', sent: 2 }],
])('after the app was closed over a record %s', async (_, { fate, told, sent: times, answer }) => {
  let add = await startApp()
  ;[fates, isDown] = [[fate], true]
  // Declining these questions leaves the attempt open and stored, with code 0.
  phone.answers = { 没有收到结果: 'cancel', 可能已经保存: 'cancel' }
  expect((await add(bag)).code).toBe(0)
  ;[phone.told, isDown] = [[], false]
  if (answer) phone.answers = { 是否再新增一笔: answer }
  add = await startApp()
  // Another gift is enough to bring up the open attempt. Without an `answer` it is sent as well,
  // which makes two requests; with 'cancel' it isn't, and the count stays at one.
  expect((await add({ name: '丝带' })).code).toBe(answer ? 0 : 200)
  expect({ sent, told: phone.told }).toEqual({ sent: times, told: [expect.stringContaining(told)] })
  if (answer) return
  phone.told = []
  openForm()
  await add(bag)
  expect(phone.told).toEqual([]) // that is settled
})

test.each<[string, { fate: Fate; times: number }]>([
  ['was saved', { fate: unanswered, times: 1 }],
  ['is missing', { fate: lost, times: 2 }],
])('a form looks for the changes of others only if it sends: its first attempt %s', async (_, { fate, times }) => {
  const add = await startApp()
  ;[fates, isDown] = [[fate], true]
  phone.answers = { 可能已经保存: 'cancel' }
  const renew = vi.fn<() => Promise<Gift | undefined>>().mockResolvedValue(bag)
  await add(bag, renew)
  isDown = false
  // The fate of the first attempt is cleared up first. If it was saved, neither `renew` nor a
  // request follows and both counts stay 1; if it is missing, both rise to 2.
  expect((await add(bag, renew)).code).toBe(200)
  expect([renew.mock.calls.length, sent]).toEqual([times, times])

  renew.mockResolvedValueOnce(undefined) // he has to look at them first
  // A `renew` without a value stops the submission: no request, and no attempt remains stored.
  expect((await add(bag, renew)).code).toBe(0)
  expect([sent, phone.stored.get(StorageTypes.VNX_ATTEMPTS)]).toEqual([times, '{}'])
})

test('who looks and corrects his record there doesn’t get it a second time', async () => {
  const add = await startApp()
  ;[fates, isDown] = [[unanswered], true]
  phone.answers = { 已在列表中吗: '已在列表中' }
  phone.meanwhile = () => void (isDown = false)
  // After this the lookup works but finds nothing by the old name. His word has to count here, or
  // the gift would be entered again.
  const correct = () => Object.assign(book[0]!, { name: '防尘袋（大）' })
  onLook = correct
  expect((await add(bag)).code).toBe(200)
  expect([book.length, phone.told.at(-1)]).toEqual([1, expect.stringContaining('已在列表中吗')])
})

test('he is told once what has become of a record', async () => {
  const add = await startApp()
  ;[fates, isDown] = [[unanswered], true]
  phone.answers = { 可能已经保存: 'cancel', 是否再新增一笔: 'cancel' }
  await add(bag)
  isDown = false
  openForm()
  await add(bag) // he enters it again
  expect((await add(bag)).code).toBe(200)
  expect(book).toHaveLength(1)
  phone.told = []
  // The first round loses a gift and reports it, the second saves one. The report must not appear
  // again on the second form.
  for (const fate of [lost, {}]) {
    fates = [fate]
    openForm()
    await add({ name: '丝带' })
  }
  expect(phone.told).toEqual(['没有查到赠品，请重试'])
})

test('a corrected form doesn’t save its record a second time', async () => {
  const add = await startApp()
  ;[fates, isDown] = [[unanswered], true]
  phone.answers = { 可能已经保存: 'cancel', 是否再新增一笔: 'cancel' }
  expect((await add(bag)).code).toBe(0)
  isDown = false
  // The changed name doesn't make this a new record: the form's first attempt was saved, so he is
  // sent to correct that one.
  expect((await add({ name: '防尘袋（大）' })).code).toBe(0)
  expect(phone.told.at(-1)).toContain('如需更正请修改原记录')
  // With the original values the form matches what was saved, so it succeeds without another
  // entry.
  expect((await add(bag)).code).toBe(200)
  expect(book).toHaveLength(1)
})

test('who leaves a slow form and enters the same again has it once', async () => {
  const add = await startApp()
  fates = [{ after: 25 }]
  phone.answers = { 是否再新增一笔: 'cancel' }
  // Not awaited: this request is still under way when the second form opens 5 seconds later. Its
  // gift is in the book already, so the second form can ask about it.
  const slow = add(bag)
  await pass(5)
  openForm()
  expect((await add(bag)).code).toBe(0)
  expect((await slow).code).toBe(200)
  expect(book).toHaveLength(1)
})

test('who has left the form of a missing record is told in a way that he can’t overlook', async () => {
  const add = await startApp()
  fates = [lost]
  const saving = add(bag)
  // By now the request has failed, after 0.2 seconds, but the app hasn't told him the outcome. As
  // his form is gone, the message asks him to fill it in again instead of just retrying.
  await pass(1)
  openForm()
  await saving
  expect(phone.told).toEqual(['没有查到14:05提交的赠品，如需保存请重新填写'])
  await add({ name: '丝带' })
  expect(phone.told).toHaveLength(1)
})

test.each([
  ['the session is refused', { is: 'not admitted' } as const, true],
  ['the phone is offline', { is: 'lost', after: 0.01 } as const, false],
])('nothing was sent if %s', async (_, fate, onLine) => {
  const add = await startApp()
  vi.stubGlobal('navigator', { onLine })
  fates = [fate]
  // A refused session may end in an exception; only what is left behind matters here.
  await add(bag).catch(() => {})
  // No attempt stays open, so the next form sends at once and `searched` remains 0.
  expect(phone.stored.get(StorageTypes.VNX_ATTEMPTS)).toBe('{}')
  expect(phone.told).toEqual(onLine ? [] : ['网络不佳，请稍后重试'])
  openForm()
  expect((await add(bag)).code).toBe(200)
  expect(searched).toBe(0)
})

test('a phone that wrongly says it is offline may have sent its record', async () => {
  const add = await startApp()
  vi.stubGlobal('navigator', { onLine: false })
  // Unlike the offline row above, which fails after 0.01 seconds, this takes half a second. The
  // attempt therefore stays open, and the second `add` finds the gift instead of sending it again.
  fates = [{ ...unanswered, after: 0.5 }]
  expect((await add(bag)).code).toBe(0)
  expect((await add(bag)).code).toBe(200)
  expect(book).toHaveLength(1)
})

test('a phone that goes offline right after the tap may have sent its record', async () => {
  const add = await startApp()
  // Online until `send` has counted the request, offline from then on. The failure comes as
  // quickly as in the offline row above, but the phone was online at the tap, so the record is
  // looked up.
  vi.stubGlobal('navigator', {
    get onLine() {
      return !sent
    },
  })
  fates = [{ ...unanswered, after: 0.01 }]
  expect((await add(bag)).code).toBe(200)
  expect(book).toHaveLength(1)
})
