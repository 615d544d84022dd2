import { expect, test, vi } from 'vitest'
import { type DepositMatch, type DepositMatchPayload, type DepositMatchRow, SourcingState } from '@/models/sourcing'
import { creates } from '@/services/changes'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { timeOf } from '@/utils/day'
import { confirm } from '@/utils/dialogs'
import { RequestFailure } from '@/utils/request/transport'
import { createSourcing } from './create-sourcing'

const form = { route: {} }
vi.mock('@/shell', async (original) => ({
  ...(await original<typeof import('@/shell')>()),
  openPages: () => [form],
}))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn(), showTipConfirm: vi.fn() }))

const wish = (name: string, budgetAmount: string) =>
  ({ customerId: '1', productInfo: { name }, depositAmount: 1000, budgetAmount }) as unknown as DepositMatchPayload
const rowOf = (id: string, { productInfo: { name }, depositAmount, budgetAmount }: DepositMatchPayload) =>
  ({
    id,
    createTime: timeOf(Date.now()),
    products: [{ productInfo: { name }, depositPrice: depositAmount, budgetAmount }],
  }) as DepositMatchRow
const watch = wish('手表', '80000')

test.each<[string, DepositMatchRow, RegExp[], string]>([
  ['is found', rowOf('lost', watch), [], 'lost'],
  [
    'is asked about after a colleague has corrected its budget',
    rowOf('corrected', wish('手表', '85000')),
    [/ZH-corrected（手表，¥80000）.*后改为（手表，¥85000）.*就是这条/],
    'corrected',
  ],
  [
    'is told of after a colleague has cancelled it',
    { ...rowOf('cancelled', watch), matchStatus: SourcingState.CANCELLED },
    [/ZH-cancelled（手表，¥80000）.*被取消.*钱包.*仍要提交/],
    'new',
  ],
  ["isn't another wish of the same customer", rowOf("a colleague's", wish('项链', '85000')), [], 'new'],
])('a sourcing order whose answer got lost %s', async (_, lost, questions, id) => {
  const first = rowOf('first', watch)
  const rows = [first]
  vi.spyOn(orderService, 'getFindGoodList').mockImplementation(async () => ok({ list: rows, total: 1 }) as never)
  vi.spyOn(orderService, 'getFindGoodDetail').mockImplementation(async ({ id }) =>
    ok({ id, showCode: `ZH-${id}` } as DepositMatch),
  )
  vi.spyOn(orderService, 'findGoodRecord').mockImplementation(async ({ id }) =>
    ok({ list: Array(id === 'corrected' ? 2 : 1).fill({ operateTitle: '', operateTime: '', contents: [] }) }),
  )
  vi.mocked(confirm).mockReset().mockResolvedValue('confirm')
  const send = vi.fn().mockResolvedValueOnce(ok({ id: 'first', showCode: '' }))
  vi.spyOn(orderService, 'serverFindGood').mockImplementation(creates('sourcing', send))
  await createSourcing(watch) // an equal one isn't taken for the next

  send
    .mockImplementationOnce(async () => {
      rows.push(lost)
      throw new RequestFailure(-1, '')
    })
    .mockResolvedValue(ok({ id: 'new', showCode: '' }))
  const answer = await createSourcing(watch)
  const { data } = answer.code === 200 ? answer : await createSourcing(watch)
  expect(data).toMatchObject({ id })
  expect(vi.mocked(confirm).mock.calls.map(([{ message }]) => message)).toEqual(
    questions.map((question) => expect.stringMatching(question)),
  )
})
