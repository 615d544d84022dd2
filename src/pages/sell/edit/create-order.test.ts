import { expect, test, vi } from 'vitest'
import type { GoodListItem } from '@/models/good/list'
import type { SaleOrderPayload } from '@/models/order/payload'
import type { SaleOrder, SaleOrderListRow } from '@/models/order/record'
import { goodService } from '@/services/good'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { useUserStore } from '@/store/user'
import { confirm } from '@/utils/dialogs'
import type { Paging } from '@/utils/request/types'
import { timeOf } from '@/utils/day'
import { createOrder } from './create-order'

const form = { route: {} }
vi.mock('@/shell', async (original) => ({
  ...(await original<typeof import('@/shell')>()),
  openPages: () => [form],
}))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn(), showTipConfirm: vi.fn() }))

const sale = {
  customerId: 'passing',
  mainSellerId: 'anna',
  sellTime: '2026-12-31',
  products: [{ id: 'strap', dealPrice: '300', count: '1' }],
} as SaleOrderPayload
const listed = (
  orderId: string,
  seller: string,
  dealPrice = 300,
  sellTime = timeOf(0),
  orderStatus = 1,
  sellStatus = 3,
) =>
  ({
    orderId,
    orderStatus,
    mainSeller: { id: seller, name: '' },
    sellTime,
    // Pieces that have left others behind have an id of their own.
    products: [{ productInfo: { id: 'sold strap', showCode: '60', name: '表带' }, dealPrice, sellStatus }],
  }) as SaleOrderListRow

test.each([
  ['the one that the phone sold just before', [listed('first', 'anna')], 0, 3],
  ['one that a colleague has sold', [listed('other', 'bo')], 0, 3],
  ['a cheaper one from before', [listed('other', 'anna', 250)], 0, 3],
  ['one like it that was entered before on another phone', [listed('earlier', 'anna')], 0, 3],
  ['the sale itself', [listed('lost', 'anna')], 1, 2],
  ['the sale itself, which a colleague has made cheaper', [listed('cheaper', 'anna', 250, timeOf(Date.now()))], 1, 2],
  ['the sale itself, which a colleague has cancelled', [listed('gone', 'anna', 300, timeOf(0), 3)], 1, 3],
  ['one that has come back', [listed('back', 'anna', 300, timeOf(0), 1, 1)], 1, 3],
  [
    'one that was cancelled, and the sale itself',
    [listed('gone', 'anna', 300, timeOf(0), 3), listed('kept', 'anna')],
    1,
    2,
  ],
  [
    'the sale itself, below a page of others',
    [...Array(20).fill(listed('other', 'bo')), listed('lower', 'anna')],
    1,
    2,
  ],
])('after the answer to a second strap got lost, the list has %s', async (_, rows, questions, sent) => {
  useUserStore().permission.powerList = ['sale_order']
  vi.spyOn(orderService, 'getOrderNewList').mockImplementation(async (asked) => {
    const { pageIndex } = asked as Paging
    return ok({ list: rows.slice(20 * (pageIndex - 1), 20 * pageIndex), total: rows.length })
  })
  const strap = { id: 'strap', showCode: '60' } as GoodListItem
  vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: [strap], total: 1 }))
  vi.spyOn(orderService, 'getOrderDetail').mockImplementation(async ({ id }) => ok({ id, showCode: id } as SaleOrder))
  vi.spyOn(orderService, 'getOrderRecord').mockImplementation(async (asked) => {
    const operateTime = timeOf((asked as { id: string }).id === 'earlier' ? Date.now() - 600_000 : Date.now())
    return ok({ list: [{ operateTitle: '', operateTime, contents: [] }], total: 1 })
  })
  const send = vi
    .spyOn(orderService, 'addOrder')
    .mockReset()
    .mockResolvedValueOnce(ok({ order: { id: 'first', showCode: 'XS1' } }))
    .mockRejectedValueOnce(new Error('no answer'))
    .mockResolvedValue(ok({ order: { id: 'second', showCode: 'XS2' } }))
  vi.mocked(confirm).mockReset().mockResolvedValue('confirm')
  await createOrder(sale)
  await expect(createOrder(sale)).rejects.toThrow('no answer')
  expect((await createOrder(sale)).code).toBe(200)
  expect(confirm).toHaveBeenCalledTimes(questions)
  expect(send).toHaveBeenCalledTimes(sent)
})
