import { expect, test, vi } from 'vitest'
import type { DepositMatch, DepositMatchPayload, DepositMatchRow } from '@/models/sourcing'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { timeOf } from '@/utils/day'
import { confirm } from '@/utils/dialogs'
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

test('a lost sourcing order is asked about although a colleague has corrected its budget; one saved before it is not', async () => {
  const [bag, watch] = [wish('手提包', '60000'), wish('手表', '80000')]
  const rows = [rowOf('first', bag)]
  vi.spyOn(orderService, 'getFindGoodList').mockImplementation(async () => ok({ list: rows, total: 1 }) as never)
  vi.spyOn(orderService, 'getFindGoodDetail').mockImplementation(async ({ id }) =>
    ok({ id, showCode: `ZH-${id}` } as DepositMatch),
  )
  vi.spyOn(orderService, 'findGoodRecord').mockImplementation(async ({ id }) =>
    ok({ list: Array(id === 'lost' ? 2 : 1).fill({ operateTitle: '', operateTime: '', contents: [] }) }),
  )
  const send = vi.spyOn(orderService, 'serverFindGood').mockResolvedValueOnce(ok({ id: 'first', showCode: '' }))
  vi.mocked(confirm).mockResolvedValue('confirm')
  await createSourcing(bag)

  send.mockRejectedValue(new Error('no answer'))
  for (let time = 0; time < 2; time++) await expect(createSourcing(watch)).rejects.toThrow('no answer')
  expect(confirm).not.toHaveBeenCalled() // it hasn't arrived

  rows.push(rowOf("a colleague's", wish('项链', '85000')), rowOf('lost', wish('手表', '85000')))
  expect((await createSourcing(watch)).data).toMatchObject({ id: 'lost' })
  expect(confirm).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ message: expect.stringContaining('ZH-lost（手表，¥85000）') }),
  )
  expect(send).toHaveBeenCalledTimes(3)
})
