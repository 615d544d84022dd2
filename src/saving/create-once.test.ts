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
  const getStorage = async (key: string) => JSON.parse(phone.stored.get(key) ?? 'null') ?? undefined
  async function updateStorage(key: string, change: (stored: unknown) => unknown) {
    if (!phone.hasSpace) throw new Error('full')
    phone.stored.set(key, JSON.stringify(change(await getStorage(key))))
  }
  return { storage: { getStorage, updateStorage } }
})
const openForm = () => (phone.forms = [{ route: {} }])

interface Gift {
  name: string
  memo?: string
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
type Fate = 'answered' | 'refused' | 'answered slowly' | 'answered late' | 'unanswered' | 'lost' | 'under way'
/** The server: its gifts, what becomes of the next ones that are sent, and whether it answers searches. */
let book: Booked[]
let fates: Fate[]
let line: 'up' | 'slow' | 'down' | 'closed'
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
  ;[book, fates, line] = [[], [], 'up']
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/** Starts the app, which knows no more than the phone has stored, and opens a form. With `lists`, no answer has an id. */
async function startApp({ lists = false, userId = 'anna' } = {}) {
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
    if (fate === 'refused') return { code: 500, msg: '库存不足', data: null }
    if (fate === 'under way') setTimeout(() => enter(gift), 1000)
    const made = /answered/.test(fate) ? enter(gift) : undefined
    if (fate === 'answered slowly') await pass(5)
    if (fate === 'answered late') await pass(25)
    if (!made || fate === 'unanswered') throw new RequestFailure(-1, '')
    return ok(lists ? null : made)
  }
  async function loadBook() {
    searched()
    if (line === 'down') throw new RequestFailure(-1, '')
    if (line === 'closed') return { code: 100401, msg: '', data: null }
    if (line === 'slow') await pass(60)
    return ok([...book])
  }
  const create = createOnce<Gift, Booked | null>({
    kind: 'gift',
    tell: ({ name }) => `赠品「${name}」`,
    send: creates('gift', add),
    owner: 'shopId',
    idOf: lists ? undefined : (gift) => gift!.id,
    ...(lists && {
      list: async (form, ask) =>
        (await ask(loadBook)).filter(({ name, shopId }) => name === form.name && shopId === form.shopId),
    }),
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
  ;[fates, line] = [[fate], 'down']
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
])('a gift is %s, and the line to the list is %s: the app answers %i', async (fate, lineThen, code, told) => {
  const create = await startApp()
  ;[fates, line] = [[fate], lineThen]
  expect((await create(scarf)).code).toBe(code)
  expect(phone.tell.mock.calls.flat()).toEqual(told)
  const hasAnswer = fate === 'answered' || fate === 'refused'
  expect(searched.mock.calls.length > 0).toBe(!hasAnswer)
  line = 'up'
  if (code !== 200) expect((await create(scarf)).code).toBe(200) // he taps once more
  expect([book.length, ...times(phone.ask)]).toEqual([1, 0])
})

const other = { name: '方巾', memo: '红' }
test.each([
  ['the same form', scarf, undefined, 200, 1, []],
  [
    'the same form, changed',
    other,
    undefined,
    200,
    1,
    ['赠品「方巾」上次已经保存，本次提交中不同的内容（包括重传的图片、新密码）没有保存，请核对'],
  ],
  ['a new form, and it is this one', scarf, 'confirm', 200, 1, []],
  ['a new form, and it is this one, changed', other, 'confirm', 200, 1, [expect.stringContaining('没有保存')]],
  ['a new form, and it is a further one', scarf, 'cancel', 200, 2, []],
  ['a new form, and he goes back', scarf, 'dismiss', 0, 1, []],
] as const)('the line is back, and he saves %s', async (_, gift, answer, code, count, warnings) => {
  for (const restarts of answer ? [false, true] : [false]) {
    book = []
    phone.warn.mockReset()
    let create = await startApp()
    await lose(create)
    if (restarts) create = await startApp()
    else if (answer) openForm()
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

test.each<[string, Partial<Booked>, number]>([
  ['a colleague has made', { maker: '陈浩' }, 2],
  ['was there before', { time: '2020-01-01 09:00:00' }, 2],
  ['the phone knew', { id: 'known' }, 2],
  ['the phone knew, and whose id is a number', { id: 51 as never }, 2],
  ['has the id of a record of another kind', { id: 'other' }, 1],
  ['says nothing of its origin', { maker: undefined, time: undefined }, 1],
])('a gift like the lost one that %s: %o', async (_, origin, count) => {
  const create = await startApp()
  const { learnRecords } = await import('./known-records')
  learnRecords('gift', [{ id: 'known' }, { id: '51' }])
  learnRecords('another kind', [{ id: 'other' }])
  await lose(create, scarf, 'lost')
  enter(scarf, origin)
  await create(scarf)
  expect(book).toHaveLength(count)
})

test('what the form has corrected by itself before it was sent is no change of the user', async () => {
  const create = await startApp()
  ;[fates, line] = [['unanswered'], 'down']
  await create(scarf, async () => other) // the form shows it from then on
  line = 'up'
  expect((await create(other)).code).toBe(200)
  expect([book.length, ...times(phone.ask, phone.warn)]).toEqual([1, 0, 0])
})

test('nothing else of its kind is sent before it is known what has become of a gift', async () => {
  const create = await startApp()
  await lose(create)
  openForm()
  line = 'down'
  const ribbon = { name: '丝带' }
  const isRight = vi.fn(async (): Promise<Gift | undefined> => undefined)
  expect((await create(ribbon, isRight)).code).toBe(0)
  expect(phone.tell).toHaveBeenLastCalledWith(`${unknown}，本次没有提交`)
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
  expect([book.length, ...times(phone.ask)]).toEqual([3, 1])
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
  expect([book.length, ...times(searched)]).toEqual([1, 1])
})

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
  expect(phone.tell).toHaveBeenLastCalledWith('赠品「丝带」已保存')
  await create(scarf)
  expect(times(phone.tell, phone.ask)).toEqual([3, 0])
})

test.each<[Fate, Gift, string[], number]>([
  ['answered late', scarf, ['赠品「方巾」'], 1],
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
  if (gift !== scarf) expect(performance.now() - begun, 'other gifts do not wait').toBeLessThan(1000)
  await first
  expect(phone.ask.mock.calls.flat()).toEqual(asked.map((name) => expect.stringContaining(name)))
  expect(book).toHaveLength(count)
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

test.each<[string, Fate, number, number]>([
  ['has arrived', 'unanswered', 2, 0],
  ['is lost', 'lost', 2, 0],
])('of two equal gifts without ids in their answers the second %s: %s', async (_, fate, count) => {
  let create = await startApp({ lists: true })
  await create(scarf)
  create = await startApp({ lists: true })
  await create.learn(scarf)
  fates = [fate]
  if ((await create(scarf)).code !== 200) await create(scarf)
  expect([book.length, ...times(phone.ask)]).toEqual([count, 0])
})
/** Enters an equal gift while no list loads, loses it and saves it again: in the end there are both. */
async function losesEqual(create: Awaited<ReturnType<typeof startApp>>, fate?: Fate, asked = 1) {
  openForm()
  await create.learn(scarf)
  await lose(create, scarf, fate)
  phone.ask.mockReturnValue('confirm')
  expect((await create(scarf)).code).toBe(200)
  expect([book.length, ...times(phone.ask)]).toEqual([2, asked])
}
test.each<[Fate, number]>([
  ['lost', 0],
  ['unanswered', 1],
])('of two equal gifts the first is none of the second one, which is %s, while no list loads', async (fate, asked) => {
  const create = await startApp({ lists: true })
  line = 'down'
  await create(scarf)
  await losesEqual(create, fate, asked)
})
test('a gift that has arrived is found, though an equal one was saved minutes before, while no list loads', async () => {
  const create = await startApp({ lists: true })
  line = 'down'
  await create(scarf)
  await pass(300)
  await losesEqual(create)
})
test('a gift that has arrived is found, though the phone has learned an equal one before that was answered', async () => {
  const create = await startApp({ lists: true })
  fates = ['answered slowly']
  const slow = create(scarf)
  await isSent()
  openForm()
  await create.learn(scarf)
  line = 'down'
  await slow
  await losesEqual(create)
})
test.each(['answered', 'opened'])(
  "an old gift isn't taken for a lost one of its shop, whose list has not loaded, once a form of another shop is %s",
  async (then) => {
    const create = await startApp({ lists: true })
    const [here, elsewhere] = [
      { ...scarf, shopId: '1' },
      { ...scarf, shopId: '2' },
    ]
    enter(here, { time: '2020-01-01 09:00:00' })
    fates = ['answered late']
    const late = then === 'answered' && create(elsewhere)
    if (late) await isSent()
    openForm()
    line = 'down'
    await create.learn(here)
    line = 'up'
    await (late || create.learn(elsewhere))
    await pass(1)
    fates = ['lost']
    expect((await create(here)).code).toBe(0)
    expect(phone.tell).toHaveBeenLastCalledWith('没有查到赠品「方巾」，请重试')
  },
)
test('if the list has not loaded, the user says which of two equal gifts it is', async () => {
  enter(scarf)
  const create = await startApp({ lists: true })
  const former = create.learn({ name: '丝带' })
  line = 'slow'
  void create.learn(scarf)
  line = 'up'
  await former
  fates = ['lost']
  expect((await create(scarf)).code).toBe(0)
  phone.ask.mockReturnValue('cancel')
  expect((await create(scarf)).code).toBe(200)
  expect([book.length, ...times(phone.ask)]).toEqual([2, 1])
})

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
  }
  vi.stubGlobal('navigator', { onLine: true, locks })
  return [await startApp(), await startApp()] as const
}
test("a gift that one tab is sending isn't sent by another", async () => {
  const [first, second] = await openTabs()
  fates = ['answered late']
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
