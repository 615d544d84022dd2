import { expect, test, vi } from 'vitest'
import { type DailyExpense, type DailyExpenseDay, type DailyExpenseForm, DailyKind } from '@/models/finance'
import type { UserInfo } from '@/models/user'
import { dailyIeService } from '@/services/daily-ie'
import { ok } from '@/services/testing'
import { useUserStore } from '@/store/user'
import { timeOf } from '@/utils/day'
import { confirm } from '@/utils/dialogs'
import { createEntry, forgetEntry } from './create-entry'

const form = { route: {} }
vi.mock('@/shell', async (original) => ({
  ...(await original<typeof import('@/shell')>()),
  openPages: () => [form],
}))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn(), showTipConfirm: vi.fn() }))

const wage = (remark: string, account = ''): DailyExpenseForm => ({
  ieType: DailyKind.EXPENSE,
  typeId: 'wages',
  shopId: '1',
  date: '2026-12-31',
  amount: '8000',
  imgList: [],
  remark,
  account,
})

const nothing = () => {}
const deleted = (entry: DailyExpenseForm) => forgetEntry(storedOf(entry))
const pictured = (entry: DailyExpenseForm) => forgetEntry(storedOf(entry), { ...entry, imgList: ['/receipt.jpg'] })
const storedOf = ({ typeId, shopId, ...entry }: DailyExpenseForm) =>
  ({ ...entry, type: { id: typeId }, shop: { id: shopId } }) as unknown as DailyExpense

/** The entry as a colleague has corrected it. */
const corrected = { ...wage('孙佳，12月'), amount: '8500', changes: 1 }
const itself = expect.stringContaining('（¥8000，孙佳，2026-12-31）')
test.each([
  ['the wage of somebody else', [wage('何欣')], 0, nothing, []],
  ['a payment to another account', [wage('孙佳', '招行 6214')], 0, nothing, []],
  ['the entry itself', [wage('孙佳 ')], 0, nothing, [itself]],
  ['the entry, but corrected', [corrected], 0, nothing, [expect.stringContaining('（¥8500，孙佳，12月，2026-12-31）')]],
  ['one like it, entered before', [wage('孙佳')], 1, nothing, []],
  ['one like it, entered twice and deleted once', [wage('孙佳')], 2, deleted, []],
  ['one like it, which got a picture', [wage('孙佳')], 1, pictured, []],
  ['two of them, one entered before', [wage('孙佳'), wage('孙佳')], 1, nothing, [itself]],
])('after a lost answer, the book has %s', async (name, booked, before, change, questions) => {
  const day = {
    detail: booked.map(({ amount }, id) => ({ id: String(id), amount: Number(amount), creator: '何欣' })),
  } as DailyExpenseDay
  vi.spyOn(dailyIeService, 'getExpenseList').mockResolvedValue(
    ok({ list: [day], total: 1, surplus: '', income: '', expend: '' }),
  )
  vi.spyOn(dailyIeService, 'getExpenseDetail').mockImplementation(async ({ id }) =>
    ok({ id, ...booked[Number(id)] } as unknown as DailyExpense),
  )
  vi.spyOn(dailyIeService, 'getOperatingRecord').mockImplementation(async ({ id }) => {
    const record = { operateTitle: '', operateTime: timeOf(Date.now()), contents: [] }
    return ok({ list: booked[Number(id)] === corrected ? [record, record] : [record] })
  })
  useUserStore().userInfo = { userId: '1', userName: '何欣' } as UserInfo
  const send = vi.spyOn(dailyIeService, 'addExpense').mockReset().mockResolvedValue(ok(null))
  vi.mocked(confirm).mockReset().mockResolvedValue('confirm')
  const entry = { ...wage('孙佳'), shopId: name }
  for (let count = 0; count < before; count++) await createEntry(entry)
  change(entry)
  send.mockClear().mockRejectedValueOnce(new Error('no answer'))
  await expect(createEntry(entry)).rejects.toThrow('no answer')
  expect((await createEntry({ ...entry, date: '2027-01-01' })).code).toBe(200) // the form offers the next morning's date
  expect(vi.mocked(confirm).mock.calls.map(([{ message }]) => message)).toEqual(questions)
  expect(send).toHaveBeenCalledTimes(2 - questions.length)
})

test('an entry that was recognised when its late answer came counts once', async () => {
  const booked: DailyExpenseForm[] = []
  vi.spyOn(dailyIeService, 'getExpenseList').mockImplementation(async () => {
    const detail = booked.map((_, id) => ({ id: String(id), amount: 8000 }))
    return ok({ list: [{ detail } as unknown as DailyExpenseDay], total: 1, surplus: '', income: '', expend: '' })
  })
  vi.spyOn(dailyIeService, 'getExpenseDetail').mockImplementation(async ({ id }) =>
    ok({ id, ...booked[Number(id)] } as unknown as DailyExpense),
  )
  vi.mocked(confirm).mockReset().mockResolvedValue('confirm')
  let answer = () => {}
  const send = vi.spyOn(dailyIeService, 'addExpense').mockReset()
  send.mockImplementation(async (entry) => {
    booked.push(entry)
    if (booked.length > 1) throw new Error('no answer')
    return new Promise((resolve) => (answer = () => resolve(ok(null))))
  })
  const entry = { ...wage('孙佳'), shopId: 'late' }
  const first = createEntry(entry)
  await vi.waitFor(() => expect(send).toHaveBeenCalled())
  const again = createEntry(entry)
  answer()
  await Promise.all([first, again])
  await expect(createEntry(entry)).rejects.toThrow('no answer')
  await createEntry(entry)
  expect(booked).toHaveLength(2)
})
