import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { newId } from '@/device/new-id'
import { ok } from '@/services/testing'
import { timeOf } from '@/utils/day'
import type { ConfirmOptions } from '@/utils/dialogs'
import { session as nobody } from '@/utils/request/session'
import type { ToastOptions } from '@/utils/toast'

/** What the phone stores while the app is closed, the form on top, and what the user reads and answers. */
const phone = vi.hoisted(() => ({
  stored: new Map<string, string>(),
  hasSpace: true,
  forms: [{ route: {} }],
  tell: vi.fn<(message?: string) => void>(),
  ask: vi.fn<(message?: string) => 'confirm' | 'cancel' | 'dismiss'>(),
  warn: vi.fn<(message: string) => void>(),
}))
vi.mock('@/shell', () => ({ openPages: () => phone.forms, bus: { on() {}, emit() {} } }))
vi.mock('@/utils/toast', () => ({
  showToast: ({ type, message }: ToastOptions) => type === 'loading' || phone.tell(message),
  hideToast() {},
}))
vi.mock('@/utils/dialogs', () => ({
  confirm: async ({ message }: ConfirmOptions) => phone.ask(message),
  showTipConfirm: async (message: string) => phone.warn(message),
}))
vi.mock('@/device/storage', () => {
  const read = (key: string): unknown => JSON.parse(phone.stored.get(key) ?? 'null') ?? undefined
  async function updateStorage(key: string, change: (stored: unknown) => unknown) {
    if (!phone.hasSpace) throw new Error('full')
    phone.stored.set(key, JSON.stringify(change(read(key))))
  }
  return { storage: { getStorage: async (key: string) => read(key), updateStorage } }
})
const openForm = () => (phone.forms = [{ route: {} }])

interface Gift {
  name: string
  memo?: string
  imageUrl?: string
  shopId?: string
  userPwd?: string
}
/** A gift on the server, with what is known of its origin and its fate. */
interface Booked extends Gift {
  id: string
  maker?: string
  time?: string
  news?: string
  isOver?: boolean
}
type Fate =
  | 'answered'
  | 'refused'
  | 'answered slowly'
  | 'answered late'
  | 'refused late'
  | 'unanswered'
  | 'lost'
  | 'lost late'
  | 'under way'
/** The server: its gifts, what becomes of the next ones that are sent, and whether it answers searches. */
let book: Booked[]
let fates: Fate[]
let line: 'up' | 'slow' | 'down' | 'closed' | 'stuck'
/** What becomes of the line once the next gift is sent. */
let lineThen: typeof line | undefined
const sent = vi.fn<(gift: Gift) => void>()
const searched = vi.fn()
function enter(gift: Gift, more: Partial<Booked> = {}) {
  const made = { ...gift, id: newId(), maker: '安娜', time: timeOf(Date.now()), ...more }
  book.push(made)
  return made
}
const pass = (seconds: number) => new Promise<void>((done) => setTimeout(done, seconds * 1000))

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
  vi.setTimerTickMode('nextTimerAsync') // whatever the app waits for comes at once
  vi.stubGlobal('navigator', { onLine: true })
  vi.spyOn(console, 'error').mockReturnValue()
  for (const called of [phone.tell, phone.ask, phone.warn, sent, searched]) called.mockReset()
  phone.stored.clear()
  phone.hasSpace = true
  ;[book, fates, line, lineThen] = [[], [], 'up', undefined]
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/** Starts the app, which knows no more than the phone has stored, and opens a form. Not all answers name the new record. */
async function startApp(userId = 'anna', namesIt = true) {
  vi.resetModules()
  openForm()
  const { setSession } = await import('@/utils/request/session')
  const session = { number: 0, userId }
  setSession({
    ...nobody,
    number: () => session.number,
    ids: () => ({ userId: session.userId, merchantId: '' }),
    userName: () => '安娜',
  })
  const { RequestFailure } = await import('@/utils/request/transport')
  const { creates } = await import('@/services/changes')
  const { createOnce } = await import('./create-once')

  async function add(gift: Gift) {
    sent(gift)
    const fate = fates.shift() ?? 'answered'
    ;[line, lineThen] = [lineThen ?? line, undefined]
    if (fate === 'refused late' || fate === 'lost late') await pass(25)
    if (/refused/.test(fate)) return { code: 500, msg: '库存不足', data: null }
    if (fate === 'under way') setTimeout(() => enter(gift), 1000)
    const made = /answered/.test(fate) ? enter(gift) : undefined
    if (fate === 'answered slowly') await pass(5)
    if (fate === 'answered late') await pass(25)
    if (!made || fate === 'unanswered') throw new RequestFailure(-1, '')
    return ok(made)
  }
  async function loadBook() {
    searched()
    if (line === 'down') throw new RequestFailure(-1, '')
    if (line === 'closed') return { code: 100401, msg: '', data: null }
    if (line === 'slow') await pass(4)
    if (line === 'stuck') await pass(10)
    if (line === 'stuck') throw new RequestFailure(-1, 'no answer in time')
    return ok([...book])
  }
  const create = createOnce<Gift, Booked | null>({
    kind: 'gift',
    tell: ({ name }) => `赠品「${name}」`,
    send: creates('gift', add),
    owner: 'shopId',
    idOf: namesIt ? (gift) => gift!.id : undefined,
    async *find({ name, shopId }, ask) {
      for (const found of await ask(loadBook))
        if (found.name === name && found.shopId === shopId) yield { maker: undefined, time: undefined, ...found, found }
    },
  })
  return Object.assign(create, { session })
}

const scarf = { name: '方巾' }
const unknown = '网络不佳，尚不知道赠品「方巾」是否已保存'
/** Loses the answer to a gift, and the line with it. It is up again afterwards. */
async function lose(create: (gift: Gift) => Promise<{ code: number }>, gift: Gift = scarf, fate: Fate = 'unanswered') {
  ;[fates, lineThen] = [[fate], 'down']
  expect((await create(gift)).code).toBe(0)
  line = 'up'
}
/** Waits until the next gift is on its way. */
const isSent = () => new Promise<unknown>((done) => sent.mockImplementationOnce(done))
const times = (...called: { mock: { calls: unknown[] } }[]) => called.map(({ mock }) => mock.calls.length)

test.each<[Fate, typeof line, number, string[]]>([
  ['answered', 'up', 200, []],
  ['refused', 'up', 500, []],
  ['unanswered', 'up', 200, []],
  ['under way', 'up', 200, []],
  ['lost', 'up', 0, ['没有查到赠品「方巾」，请重试']],
  ['lost', 'down', 0, [unknown]],
  ['unanswered', 'down', 0, [unknown]],
  ['unanswered', 'closed', 0, [unknown]],
])('a gift is %s, and the line to the list is %s: the app answers %i', async (fate, then, code, told) => {
  const create = await startApp()
  ;[fates, lineThen] = [[fate], then]
  expect((await create(scarf)).code).toBe(code)
  expect(phone.tell.mock.calls.flat()).toEqual(told)
  const hasAnswer = fate === 'answered' || fate === 'refused'
  expect(searched.mock.calls.length > 1).toBe(!hasAnswer)
  line = 'up'
  if (code !== 200) expect((await create(scarf)).code).toBe(200) // he taps once more
  expect([book.length, ...times(phone.ask)]).toEqual([1, 0])
})

const other = { name: '方巾', memo: '红' }
test.each([
  ['the same form', scarf, undefined, 200, 1, []],
  ['the same form, changed', other, 'confirm', 200, 1, [expect.stringContaining('没有保存')]],
  ['the same form, which has something else by now', other, 'cancel', 200, 2, []],
  ['a new form, and it is this one', scarf, 'confirm', 200, 1, []],
  ['a new form, and it is this one, changed', other, 'confirm', 200, 1, [expect.stringContaining('没有保存')]],
  ['a new form, and it is a further one', scarf, 'cancel', 200, 2, []],
  ['a new form, and he goes back', scarf, 'dismiss', 0, 1, []],
] as const)('the line is back, and he saves %s', async (form, gift, answer, code, count, warnings) => {
  const isNew = form.startsWith('a new')
  for (const restarts of isNew ? [false, true] : [false]) {
    book = []
    phone.warn.mockReset()
    let create = await startApp()
    await lose(create)
    if (restarts) create = await startApp()
    else if (isNew) openForm()
    phone.ask.mockReset().mockReturnValue(answer!)
    expect((await create(gift)).code).toBe(code)
    expect(phone.ask.mock.calls.flat()).toEqual(
      answer ? [expect.stringMatching(/^上次提交的赠品「方巾」已于\d\d-\d\d \d\d:\d\d保存，本次提交的就是/)] : [],
    )
    expect([book.length, phone.warn.mock.calls.flat()]).toEqual([count, warnings])
    const { toldOfForm } = await import('@/utils/told')
    expect(toldOfForm.has(phone.forms[0]!), 'no "操作成功" after a warning').toBe(warnings.length > 0)
    phone.ask.mockReset().mockReturnValue('cancel')
    openForm()
    await create(scarf)
    expect(times(phone.ask), 'what was settled is never asked about again').toEqual([code === 200 ? 0 : 1])
  }
})

test.each<[string, Partial<Booked> | 'hidden', string, 'confirm' | 'cancel', number]>([
  ['a colleague has changed it', { news: '后改为红色' }, '保存，后改为红色，本次提交的就是这条记录吗？', 'confirm', 1],
  ['it is of no use any more', { news: '随后被取消', isOver: true }, '随后被取消，请先核对', 'confirm', 2],
  ['it is of no use any more', { news: '随后被取消', isOver: true }, '随后被取消，请先核对', 'cancel', 1],
  ['he may not look', 'hidden', '没有收到结果，可能已经保存，请先核对', 'confirm', 2],
  ['he may not look', 'hidden', '没有收到结果，可能已经保存，请先核对', 'cancel', 1],
])('he is asked in the same form, too, if %s', async (_, fate, question, answer, count) => {
  const create = await startApp()
  await lose(create)
  if (fate === 'hidden') line = 'closed'
  else Object.assign(book[0]!, fate)
  phone.ask.mockReturnValue(answer)
  await create(scarf)
  expect(phone.ask.mock.calls.flat()).toEqual([expect.stringContaining(question)])
  expect(book).toHaveLength(count)
})

test.each<[string, Partial<Booked>, boolean, number]>([
  ['a colleague has made', { maker: '陈浩' }, false, 2],
  ['was there before', {}, true, 2],
  ['was there before, and whose id is a number', { id: 51 as never }, true, 2],
  ['says nothing of its origin', { maker: undefined, time: undefined }, false, 1],
])('a gift like the lost one that %s', async (_, origin, isEarlier, count) => {
  const create = await startApp()
  if (isEarlier) enter(scarf, origin)
  await lose(create, scarf, 'lost')
  if (!isEarlier) enter(scarf, origin)
  await create(scarf)
  expect(book).toHaveLength(count)
})

test('what the form has corrected by itself before it was sent is no change of the user', async () => {
  const create = await startApp()
  ;[fates, lineThen] = [['unanswered'], 'down']
  await create(scarf, async () => other) // the form shows it from then on
  line = 'up'
  expect((await create(other)).code).toBe(200)
  expect([book.length, ...times(phone.ask, phone.warn)]).toEqual([1, 0, 0])
})

test.each([false, true])(
  'who has gone on without a gift that never arrived hears of it, restarted: %s',
  async (restarts) => {
    let create = await startApp()
    await lose(create, scarf, 'lost')
    if (restarts) create = await startApp()
    else openForm()
    for (const name of ['丝带', '皮带']) expect((await create({ name })).code).toBe(200)
    expect(phone.warn.mock.calls.flat()).toEqual(['上次提交的赠品「方巾」没有保存，如仍需要，请重新录入'])
    expect([book.length, ...times(phone.ask)]).toEqual([2, 0])
  },
)

test('nothing else of its kind is sent before it is known what has become of a gift', async () => {
  const create = await startApp()
  await lose(create)
  openForm()
  line = 'stuck'
  const ribbon = { name: '丝带' }
  const begun = performance.now()
  const isRight = vi.fn(async (): Promise<Gift | undefined> => undefined)
  expect((await create(ribbon, isRight)).code).toBe(0)
  expect(phone.tell).toHaveBeenLastCalledWith(`${unknown}，本次没有提交`)
  expect(performance.now() - begun).toBeLessThan(11_000)
  expect(isRight, 'what the lost gift has changed is checked after it').not.toHaveBeenCalled()
  line = 'up'
  phone.ask.mockReturnValue('cancel')
  expect((await create(ribbon, isRight)).code).toBe(0)
  isRight.mockResolvedValue({ ...ribbon, memo: '蓝' })
  expect((await create(ribbon, isRight)).code).toBe(200)
  expect(book).toMatchObject([scarf, { memo: '蓝' }])
})

test("a gift that is saved while the app looks for another one isn't asked about", async () => {
  const create = await startApp()
  ;[fates, line] = [['unanswered', 'answered late'], 'down']
  const lost = create(scarf)
  await isSent()
  openForm()
  const late = create({ name: '丝带' })
  await isSent()
  await lost
  line = 'slow'
  openForm()
  phone.ask.mockReturnValue('cancel')
  await Promise.all([late, create({ name: '皮带' })])
  expect([book.length, ...times(phone.ask)]).toEqual([3, 1])
})

test('who has left a form while the app looks for a lost gift is asked once he saves again, not in another form', async () => {
  const create = await startApp()
  await lose(create)
  openForm()
  line = 'slow'
  const again = create(scarf)
  openForm()
  expect((await again).code).toBe(0)
  expect(phone.tell).toHaveBeenLastCalledWith('赠品「方巾」没有提交，请重试')
  expect([book.length, ...times(phone.ask)]).toEqual([1, 0])
  phone.ask.mockReturnValue('confirm')
  expect((await create(scarf)).code).toBe(200)
  expect([book.length, ...times(phone.ask)]).toEqual([1, 1])
})

test('a form that another one lies over has its gift once, whatever that one has settled', async () => {
  const create = await startApp()
  await lose(create)
  const below = phone.forms
  phone.forms = [...below, { route: {} }]
  phone.ask.mockReturnValue('cancel')
  for (const name of ['丝带', '皮带']) await create({ name })
  phone.forms = below
  expect((await create(scarf)).code).toBe(200)
  expect([book.length, ...times(phone.ask)]).toEqual([3, 0])
})

test("a gift of another shop isn't asked about, but still is in its own", async () => {
  const create = await startApp()
  await lose(create, { ...scarf, shopId: '1' })
  phone.ask.mockReturnValue('confirm')
  for (const [shopId, count, asked] of [
    ['2', 2, 0],
    ['1', 2, 1],
  ] as const) {
    openForm()
    expect((await create({ ...scarf, shopId })).code).toBe(200)
    expect([book.length, ...times(phone.ask)]).toEqual([count, asked])
  }
})

test('an answer that takes long is looked for each ten seconds, until the gift is there', async () => {
  const create = await startApp()
  fates = ['answered late']
  const begun = performance.now()
  expect((await create(scarf)).code).toBe(200)
  expect(performance.now() - begun).toBeLessThan(11_000)
  await pass(60)
  expect([book.length, ...times(searched)]).toEqual([1, 2])
})

test.each<[Fate, string, number]>([
  ['answered late', '赠品「方巾」已保存', 1],
  ['refused late', '赠品「方巾」没有保存，库存不足', 2],
])(
  'on a line that swallows requests the user can go on, and hears by name that a gift is %s',
  async (fate, told, count) => {
    const create = await startApp()
    ;[fates, lineThen] = [[fate], 'stuck']
    const begun = performance.now()
    expect((await create(scarf)).code).toBe(0)
    expect(performance.now() - begun).toBeLessThan(17_000)
    expect(phone.tell).toHaveBeenLastCalledWith(unknown)
    await pass(10)
    expect(phone.tell).toHaveBeenLastCalledWith(told)
    line = 'up'
    expect((await create(scarf)).code).toBe(200)
    expect([book.length, ...times(sent, phone.ask, phone.warn)]).toEqual([1, count, 0, 0])
  },
)

test('who may not look has a gift once of which he was told late', async () => {
  const create = await startApp()
  ;[line, fates] = ['closed', ['answered late']]
  await create(scarf)
  await pass(40)
  expect((await create(scarf)).code).toBe(200)
  expect([book.length, ...times(phone.ask)]).toEqual([1, 0])
})

test('an answer that comes while the user is asked counts', async () => {
  const create = await startApp()
  ;[fates, lineThen] = [['answered late'], 'stuck']
  await create(scarf)
  const made = book.splice(0)
  line = 'up'
  phone.ask.mockImplementationOnce(() => {
    book.push(...made)
    return pass(15).then(() => 'confirm') as never
  })
  expect((await create(scarf)).code).toBe(200)
  expect([book.length, ...times(phone.ask)]).toEqual([1, 1])
})

/** Locks the phone, which ends the app before the user looks at it again. */
async function lockDuring(work: () => Promise<unknown>) {
  const screen = Object.assign(new EventTarget(), { visibilityState: 'hidden' })
  vi.stubGlobal('document', screen)
  await work()
  screen.visibilityState = 'visible'
  return startApp()
}
test('what the app says while the phone is locked counts as unread after a restart', async () => {
  const losing = await startApp()
  fates = ['lost']
  const create = await lockDuring(() => losing(scarf))
  await create({ name: '丝带' })
  expect(phone.warn.mock.calls.flat()).toEqual([expect.stringMatching(/方巾.*没有保存/)])
  openForm()
  ;[fates, lineThen] = [['answered late'], 'stuck']
  await create({ name: '皮带' })
  const again = await lockDuring(() => pass(20))
  line = 'up'
  phone.ask.mockReturnValue('confirm')
  await again({ name: '皮带' })
  expect([book.length, ...times(phone.ask)]).toEqual([2, 1])
})

test('once the line is back, the user decides about a gift that may still be under way', async () => {
  const create = await startApp()
  ;[fates, lineThen] = [['lost late'], 'stuck']
  expect((await create(scarf)).code).toBe(0)
  line = 'up'
  phone.ask.mockReturnValue('confirm')
  expect((await create(scarf)).code).toBe(200)
  expect(phone.ask.mock.calls.flat()).toEqual([expect.stringMatching(/没有收到结果，可能已经保存.*是否仍要提交？$/)])
  expect(book).toHaveLength(1)
})

test.each([true, false])(
  "a lost gift isn't a similar one that was saved meanwhile, whose answer names it: %s",
  async (namesIt) => {
    const create = await startApp('anna', namesIt)
    fates = ['lost late']
    const lost = create(scarf)
    await isSent()
    openForm()
    expect((await create(other)).code).toBe(200)
    expect((await lost).code).toBe(0)
    expect(phone.tell).toHaveBeenLastCalledWith('没有查到赠品「方巾」，请重试')
  },
)

test.each([true, false])(
  "a lost gift isn't a similar one whose answer came late, and names it: %s",
  async (namesIt) => {
    const create = await startApp('anna', namesIt)
    ;[fates, lineThen] = [['answered late'], 'stuck']
    await create(scarf)
    const late = book.splice(0)
    line = 'up'
    openForm()
    fates = ['lost late']
    const lost = create(other)
    await isSent()
    book.push(...late)
    expect((await lost).code).toBe(0)
    expect(phone.tell).toHaveBeenLastCalledWith('没有查到赠品「方巾」，请重试')
  },
)

test('who has left the form, or locked his phone, is told by name that it is saved', async () => {
  const create = await startApp()
  for (const fate of ['answered late', 'unanswered'] as const) {
    fates = [fate]
    const saving = create(scarf)
    openForm()
    await saving
    expect(phone.tell).toHaveBeenLastCalledWith('赠品「方巾」已保存')
  }
  const screen = Object.assign(new EventTarget(), { visibilityState: 'hidden' })
  vi.stubGlobal('document', screen)
  await create({ name: '丝带' })
  expect(times(phone.tell)).toEqual([2])
  screen.visibilityState = 'visible'
  screen.dispatchEvent(new Event('visibilitychange'))
  await pass(0)
  expect(phone.tell).toHaveBeenLastCalledWith('赠品「丝带」已保存')
  await create(scarf)
  expect(times(phone.tell, phone.ask)).toEqual([3, 0])
})

test.each<[Fate, Gift, string[], number]>([
  ['answered late', scarf, ['赠品「方巾」'], 1],
  ['answered late', { ...scarf, imageUrl: '/again.jpg' }, ['赠品「方巾」'], 1],
  ['lost', scarf, [], 1],
  ['answered late', { name: '丝带' }, [], 2],
])('who has left a form that is %s and saves %o is asked about %j', async (fate, gift, asked, count) => {
  const create = await startApp()
  fates = [fate]
  const first = create(scarf)
  await isSent()
  openForm()
  const begun = performance.now()
  phone.ask.mockReturnValue('confirm')
  expect((await create(gift)).code).toBe(200)
  if (gift.name !== scarf.name) expect(performance.now() - begun, 'other gifts do not wait').toBeLessThan(1000)
  await first
  expect(phone.ask.mock.calls.flat()).toEqual(asked.map((name) => expect.stringContaining(name)))
  expect(book).toHaveLength(count)
})

test('whoever asks gets the lost gift, also on a slow line', async () => {
  const create = await startApp()
  await lose(create)
  line = 'slow'
  expect(await create.found()).toMatchObject([scarf])
})

test('a gift whose answer came late is open no more', async () => {
  const create = await startApp()
  ;[fates, lineThen] = [['answered late'], 'stuck']
  await create(scarf)
  expect(await create.isOpen()).toBe(true)
  await pass(20)
  expect(phone.tell).toHaveBeenLastCalledWith('赠品「方巾」已保存')
  expect(await create.isOpen()).toBe(false)
})

test('what is saved while the phone is offline has not left it, and is forgotten', async () => {
  const create = await startApp()
  vi.stubGlobal('navigator', { onLine: false })
  ;[fates, line] = [['lost'], 'down']
  await expect(create(scarf)).rejects.toThrow() // the user has been told like after any other request
  line = 'up'
  openForm()
  expect((await create({ name: '丝带' })).code).toBe(200)
  expect(times(phone.tell, phone.ask, phone.warn)).toEqual([0, 0, 0])
})

test('a password is sent, but never kept; after a restart it counts as changed', async () => {
  const secret = { name: '方巾', userPwd: 'geheim' }
  let create = await startApp()
  await lose(create, secret)
  expect(sent).toHaveBeenCalledWith(secret)
  const kept = [...phone.stored.values()].join()
  expect([kept.includes('方巾'), kept.includes('geheim')]).toEqual([true, false])
  create = await startApp()
  phone.ask.mockReturnValue('confirm')
  await create(secret)
  expect(times(phone.warn)).toEqual([1])
})

test('what one user has lost is nothing to the next, who signs in while it is looked for', async () => {
  const create = await startApp()
  await lose(create)
  const [same, changed] = [create(scarf), create({ name: '丝带' })]
  Object.assign(create.session, { number: 1, userId: 'bo' })
  line = 'closed'
  await Promise.allSettled([same, changed])
  expect(times(sent, phone.ask)).toEqual([1, 0])
  line = 'up'
  openForm()
  await create(scarf)
  expect(times(sent, phone.ask)).toEqual([2, 0])
})

test('a phone without free space remembers what it has sent until the app closes', async () => {
  phone.hasSpace = false
  const create = await startApp()
  await lose(create)
  expect((await create(scarf)).code).toBe(200)
  expect(book).toHaveLength(1)
})

test.each<Fate>(['unanswered', 'lost'])('of two equal gifts the second is %s', async (fate) => {
  const create = await startApp()
  await create(scarf)
  openForm()
  fates = [fate]
  if ((await create(scarf)).code !== 200) await create(scarf)
  expect([book.length, ...times(phone.ask)]).toEqual([2, 0])
})
test.each(['slow', 'down'] as const)(
  'if the line is %s before a gift gets lost, the user says which of two equal ones it is',
  async (before) => {
    enter(scarf)
    const create = await startApp()
    ;[fates, line, lineThen] = [['lost'], before, 'up']
    expect((await create(scarf)).code).toBe(0)
    phone.ask.mockReturnValue('cancel')
    expect((await create(scarf)).code).toBe(200)
    expect([book.length, ...times(phone.ask)]).toEqual([2, 1])
  },
)

test.each([
  ['has no id', [{ sent: '{"name":"方巾"}' }], 1],
  ['was answered when the user had left', [{ id: '1', sent: '{"name":"方巾"}', isAnswered: true, before: [] }], 0],
  ['had another form', [{ sent: '{"gift":{"name":"方巾"}}' }], 0],
  ["can't be read", [{ sent: '{"name":' }], 1],
  ['was no list', { 方巾: 1 }, 0],
])('what an older build of the app has left %s: it is asked about once at most', async (_, stored, count) => {
  const attempts = Array.isArray(stored)
    ? stored.map((one) => ({ kind: 'gift', userId: 'anna', time: Date.now(), ...one }))
    : stored
  phone.stored.set('VNX_ATTEMPTS', JSON.stringify(attempts))
  enter(scarf)
  const create = await startApp()
  phone.ask.mockReturnValue('confirm')
  for (let time = 0; time < 3; time++) await create(scarf)
  expect(times(phone.ask)).toEqual([count])
})

/** Opens the app in two tabs, which share the browser's locks. */
async function openTabs() {
  const held = new Map<string, Promise<unknown>>()
  const locks = {
    async request(name: string, ...given: unknown[]) {
      while (held.has(name)) await held.get(name)
      const doing = Promise.resolve((given.at(-1) as () => unknown)())
      held.set(name, Promise.allSettled([doing]))
      return doing.finally(() => held.delete(name))
    },
    query: async () => ({ held: [...held.keys()].map((name) => ({ name })) }),
  }
  vi.stubGlobal('navigator', { onLine: true, locks })
  return [await startApp(), await startApp()] as const
}
test("a gift that one tab is sending isn't sent by another", async () => {
  const [first, second] = await openTabs()
  fates = ['under way']
  const slow = first(scarf)
  await isSent()
  openForm()
  phone.ask.mockReturnValue('confirm')
  expect([(await second(scarf)).code, (await slow).code]).toEqual([200, 200])
  expect([book.length, ...times(phone.ask)]).toEqual([1, 1])
})
test('a gift that one tab has lost and another has settled is not sent by the first one again', async () => {
  const [first, second] = await openTabs()
  const form = phone.forms
  await lose(first)
  openForm()
  phone.ask.mockReturnValue('confirm')
  await second(scarf)
  phone.forms = form
  expect((await first(scarf)).code).toBe(200)
  expect([book.length, ...times(phone.ask)]).toEqual([1, 1])
})
test("a lost gift isn't taken for a similar one that another tab has saved while the app looked for that", async () => {
  const [first, second] = await openTabs()
  fates = ['answered late', 'lost']
  const late = first(scarf)
  await isSent()
  openForm()
  line = 'slow'
  const lost = second(other)
  await late
  line = 'up'
  expect((await lost).code).toBe(0)
  expect(book).toHaveLength(1)
})

test('what a lost answer has made is found after a restart, also on a slow line', async () => {
  await lose(await startApp())
  const create = await startApp()
  line = 'slow'
  expect(await create.found()).toEqual(book)
})

test('who may not see the list waits for one refusal only', async () => {
  const create = await startApp()
  line = 'closed'
  expect((await create(scarf)).code).toBe(200)
  expect(searched).toHaveBeenCalledTimes(1)
})

test.each([
  ['closes the app before his gift is sent, hears of it', 'stuck', 1],
  ['has read that his gift is missing, reads it once', 'up', 0],
] as const)('who %s after a restart', async (_, state, warnings) => {
  const closed = await startApp()
  ;[line, fates] = [state, ['lost']]
  const saving = closed(scarf)
  if (state === 'stuck') await pass(1)
  else await saving
  const stored = [...phone.stored]
  await saving
  phone.stored = new Map(stored)
  line = 'up'
  const create = await startApp()
  expect((await create({ name: '丝巾' })).code).toBe(200)
  expect(phone.warn).toHaveBeenCalledTimes(warnings)
})

test("whoever has the phone after a sign-out isn't told of the former user's gift", async () => {
  const create = await startApp()
  ;[fates, lineThen] = [['answered late'], 'stuck']
  const saving = create(scarf)
  await isSent()
  Object.assign(create.session, { number: 1, userId: '' })
  await expect(saving).rejects.toThrow('ended')
  expect(phone.tell).not.toHaveBeenCalled()
})
