import { beforeEach, expect, test, vi } from 'vitest'
import { type DailyExpense, type DailyExpenseDay, type DailyExpenseForm, DailyKind } from '@/models/finance'
import { dailyIeService } from '@/services/daily-ie'
import { ok } from '@/services/testing'
import { timeOf } from '@/utils/day'
import { confirm } from '@/utils/dialogs'
import { session, setSession } from '@/utils/request/session'
import { createEntry } from './create-entry'

const form = { route: {} }
vi.mock('@/shell', async (original) => ({
  ...(await original<typeof import('@/shell')>()),
  openPages: () => [form],
}))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn(), showTipConfirm: vi.fn() }))

const wage = (shopId: string): DailyExpenseForm => ({
  ieType: DailyKind.EXPENSE,
  typeId: 'wages',
  shopId,
  date: '2026-12-31',
  amount: '8000',
  imgList: [],
  remark: '孙佳',
  account: '',
})

/** An entry in the book, and how often it was changed. */
type Booked = DailyExpenseForm & { id: string; creator: string; time: string; changes: number }
let book: Booked[]
const enter = (entry: DailyExpenseForm, more: Partial<Booked> = {}) =>
  book.push({ ...entry, id: crypto.randomUUID(), creator: '何欣', time: timeOf(Date.now()), changes: 0, ...more })
const find = (id: string) => book.find((one) => one.id === id)!
const send = vi.spyOn(dailyIeService, 'addExpense')
const questions = () => vi.mocked(confirm).mock.calls.map(([{ message }]) => message)
beforeEach(() => {
  book = []
  setSession({ ...session, userName: () => '何欣' })
  const toDetail = ({ typeId, shopId, ...entry }: Booked) =>
    ({ ...entry, type: { id: typeId }, shop: { id: shopId } }) as unknown as DailyExpense
  vi.spyOn(dailyIeService, 'getExpenseList').mockImplementation(async () => {
    const day = { detail: book.map(toDetail) } as unknown as DailyExpenseDay
    return ok({ list: [day], total: 1, surplus: '', income: '', expend: '' })
  })
  vi.spyOn(dailyIeService, 'getExpenseDetail').mockImplementation(async ({ id }) => ok(toDetail(find(id))))
  vi.spyOn(dailyIeService, 'getOperatingRecord').mockImplementation(async ({ id }) => {
    const { time, changes } = find(id)
    return ok({ list: Array(changes + 1).fill({ operateTitle: '', operateTime: time, contents: [] }) })
  })
  send.mockReset().mockImplementation(async (entry) => ok((enter(entry), null)))
  vi.mocked(confirm).mockReset().mockResolvedValue('confirm')
})

/** Opens the form, and gives its list the time to come. */
async function openForm() {
  createEntry.learn(wage(''))
  await new Promise((done) => setTimeout(done, 20))
}

const itself = '（¥8000，孙佳，2026-12-31）'
test.each<[string, Partial<Booked> | undefined, string[]]>([
  ['nothing like it', undefined, []],
  ['the wage of somebody else', { remark: '陈浩' }, []],
  ['a payment to another account', { account: '招行 6214' }, []],
  ['the same, entered by a colleague', { creator: '陈浩' }, []],
  ['the entry itself', { remark: '孙佳 ' }, [itself, '录入）']],
  ['the entry, but corrected', { amount: '8500', remark: '孙佳，12月', changes: 1 }, [itself, '后有修改']],
])('after a lost answer, the book has %s', async (shopId, booked, told) => {
  const entry = wage(shopId)
  enter(entry) // there was an equal one before
  await openForm()
  send.mockImplementationOnce(async () => {
    if (booked) enter(entry, booked)
    throw new Error('no answer')
  })
  await expect(createEntry(entry)).rejects.toThrow('no answer')
  expect((await createEntry({ ...entry, date: '2027-01-01' })).code).toBe(200) // the form offers the next morning's date
  expect(questions()).toEqual(told.length ? [expect.stringMatching(told.join('[^]*'))] : [])
  expect(send).toHaveBeenCalledTimes(2 - questions().length)
})

test('after an answer nothing is looked up before the next entry is sent, however alike', async () => {
  const entry = wage('quick')
  await createEntry(entry)
  vi.spyOn(dailyIeService, 'getExpenseList').mockReturnValue(new Promise(() => {})) // on a bad line
  await createEntry(entry)
  expect([book.length, questions()]).toEqual([2, []])
})

test.each([
  ['arrived', 1],
  ['did not arrive', 0],
])(
  'of two equal fees the second got lost and %s: it is booked once, and the first stays what it is',
  async (_, more) => {
    const fee = wage(`fees ${more}`)
    await createEntry(fee)
    await openForm()
    send.mockImplementationOnce(async (entry) => {
      if (more) enter(entry)
      throw new Error('no answer')
    })
    await expect(createEntry(fee)).rejects.toThrow('no answer')
    await createEntry(fee)
    expect([book.length, questions().length]).toEqual([2, more])
  },
)

test('an entry that was recognised when its late answer came counts once', async () => {
  let answer = () => {}
  send.mockImplementation(async (entry) => {
    enter(entry)
    if (book.length > 1) throw new Error('no answer')
    return new Promise((resolve) => (answer = () => resolve(ok(null))))
  })
  const entry = wage('late')
  const first = createEntry(entry)
  await vi.waitFor(() => expect(send).toHaveBeenCalled())
  const again = createEntry(entry)
  answer()
  await Promise.all([first, again])
  await expect(createEntry(entry)).rejects.toThrow('no answer')
  await createEntry(entry)
  expect(book).toHaveLength(2)
})
