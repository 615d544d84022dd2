import { beforeEach, expect, test, vi } from 'vitest'
import { type DailyExpenseForm, DailyKind } from '@/models/finance'
import { ok } from '@/services/testing'
import { timeOf } from '@/utils/day'
import { confirm } from '@/utils/dialogs'
import { session, setSession } from '@/utils/request/session'
import { RequestFailure } from '@/utils/request/transport'
import type { ApiResponse, RequestOptions } from '@/utils/request/types'
import { createEntry } from './create-entry'

const form = { route: {} }
vi.mock('@/shell', async (original) => ({ ...(await original<object>()), openPages: () => [form] }))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn(), showTipConfirm: vi.fn() }))
const request = vi.hoisted(() => vi.fn<(options: RequestOptions) => Promise<ApiResponse>>())
vi.mock('@/utils/request/request', async (original) => ({ ...(await original<object>()), request }))

const wage: DailyExpenseForm = {
  ieType: DailyKind.EXPENSE,
  typeId: 'wages',
  shopId: 'jingan',
  date: '2026-12-31',
  amount: '8000',
  imgList: [],
  remark: '孙佳',
  account: '',
}
/** An entry in the book, and how often it was changed. */
type Booked = DailyExpenseForm & { id: string; creator: string; changes: number }
let book: Booked[]
const enter = (more: Partial<Booked> = {}) =>
  book.push({ ...wage, id: crypto.randomUUID(), creator: '何欣', changes: 0, ...more })
const toDetail = ({ typeId, shopId, ...entry }: Booked) => ({ ...entry, type: { id: typeId }, shop: { id: shopId } })

beforeEach(() => {
  book = []
  setSession({ ...session, userName: () => '何欣' })
  vi.mocked(confirm).mockReset().mockResolvedValue('confirm')
})

test.each<[string, Partial<Booked> | undefined, string | undefined, number]>([
  ['the entry itself', { remark: '孙佳 ' }, undefined, 1],
  ['nothing', undefined, undefined, 2],
  ['the wage of somebody else', { remark: '陈浩' }, undefined, 2],
  ['a payment to another account', { account: '招行 6214' }, undefined, 2],
  ['the same, entered by a colleague', { creator: '陈浩' }, undefined, 2],
  ['the entry, but corrected', { amount: '8500', changes: 1 }, '保存，后改为¥8500，孙佳，2026-12-31，本次', 1],
])('after a lost answer the book has %s', async (_, booked, question, times) => {
  enter() // there was an equal one before
  let sent = 0
  request.mockImplementation(async ({ url, data }) => {
    const entry = book.find(({ id }) => id === (data as { id?: string }).id)!
    if (url.endsWith('GetExpenseList')) return ok({ list: [{ detail: book.map(toDetail) }] })
    if (url.endsWith('GetExpenseDetails')) return ok(toDetail(entry))
    if (url.endsWith('GetOperatingRecord'))
      return ok({ list: Array(entry.changes + 1).fill({ operateTime: timeOf(Date.now()) }) })
    if (sent++) return ok(null)
    if (booked) enter(booked)
    throw new RequestFailure(-1, '')
  })
  if ((await createEntry(wage)).code !== 200) await createEntry(wage)
  expect(sent).toBe(times)
  expect(vi.mocked(confirm).mock.calls.map(([{ message }]) => message)).toEqual(
    question ? [expect.stringContaining(question)] : [],
  )
})
