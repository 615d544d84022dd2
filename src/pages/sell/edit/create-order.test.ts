import { expect, test, vi } from 'vitest'
import type { GoodListItem } from '@/models/good/list'
import type { SaleOrderPayload } from '@/models/order/payload'
import type { SaleOrder, SaleOrderListRow } from '@/models/order/record'
import { creates } from '@/services/changes'
import { goodService } from '@/services/good'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { useUserStore } from '@/store/user'
import { confirm } from '@/utils/dialogs'
import { timeOf } from '@/utils/day'
import { RequestFailure } from '@/utils/request/transport'
import type { Paging } from '@/utils/request/types'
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
  receivables: '300',
  receivablesInfo: { walletAmount: 300 },
} as SaleOrderPayload
const listed = (orderId: string, seller: string, dealPrice = 300, orderStatus = 1, sellStatus = 3) =>
  ({
    orderId,
    orderStatus,
    realAmount: dealPrice,
    mainSeller: { id: seller, name: '' },
    // Pieces that have left others behind have an id of their own.
    products: [{ productInfo: { id: 'sold strap', showCode: '60', name: '表带' }, dealPrice, sellStatus }],
  }) as SaleOrderListRow

test.each<[string, SaleOrderListRow[], RegExp[], number]>([
  ['the one that the phone sold just before', [listed('first', 'anna')], [], 3],
  ['one that a colleague has sold', [listed('other', 'bo')], [], 3],
  ['one like it that was entered before on another phone', [listed('earlier', 'anna')], [], 3],
  ['the sale itself', [listed('lost', 'anna')], [], 2],
  [
    'the sale itself, which a colleague has made cheaper',
    [listed('cheaper', 'anna', 250)],
    [/，¥300）.*后改为¥250/],
    2,
  ],
  ['another one, at another price', [listed('other sale', 'anna', 250)], [], 3],
  ['the sale itself, which a colleague has cancelled', [listed('gone', 'anna', 300, 3)], [/随后被取消/], 3],
  ['one that has come back', [listed('back', 'anna', 300, 1, 1)], [/随后全部退货/], 3],
  ['one that was cancelled, and the sale itself', [listed('gone', 'anna', 300, 3), listed('kept', 'anna')], [], 2],
  ['the sale itself, below many others', [...Array(50).fill(listed('other', 'bo')), listed('lower', 'anna')], [], 2],
  ['one that a colleague has entered without the money', [listed('unpaid', 'anna')], [/收款明细为¥0/], 2],
])('after the answer to a second strap got lost, the list has %s', async (_, rows, questions, sent) => {
  useUserStore().permission.powerList = ['sale_order']
  vi.spyOn(orderService, 'getOrderNewList').mockImplementation(async (asked) => {
    const isThere = ({ orderId }: SaleOrderListRow) =>
      orderId === 'earlier' || send.mock.calls.length > (orderId === 'first' ? 0 : 1)
    return ok({ list: rows.slice(0, (asked as Paging).pageSize).filter(isThere), total: rows.length })
  })
  const strap = { id: 'strap', showCode: '60' } as GoodListItem
  vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: [strap], total: 1 }))
  vi.spyOn(orderService, 'getOrderDetail').mockImplementation(async ({ id }) =>
    ok({ id, showCode: id, receivablesInfo: { walletAmount: id === 'unpaid' ? 0 : 300 } } as SaleOrder),
  )
  vi.spyOn(orderService, 'getOrderRecord').mockImplementation(async (asked) => {
    const { id } = asked as { id: string }
    const operateTime = timeOf(id === 'earlier' ? Date.now() - 600_000 : Date.now())
    const list = Array(id === 'cheaper' ? 2 : 1).fill({ operateTitle: '', operateTime, contents: [] })
    return ok({ list, total: list.length })
  })
  const send = vi
    .fn()
    .mockResolvedValueOnce(ok({ order: { id: 'first', showCode: 'XS1' } }))
    .mockRejectedValueOnce(new RequestFailure(-1, ''))
    .mockResolvedValue(ok({ order: { id: 'second', showCode: 'XS2' } }))
  vi.spyOn(orderService, 'addOrder').mockImplementation(creates('sale', send))
  vi.mocked(confirm).mockReset().mockResolvedValue('confirm')
  await createOrder(sale)
  const { code } = await createOrder(sale)
  if (code !== 200) expect((await createOrder(sale)).code).toBe(200)
  expect(vi.mocked(confirm).mock.calls.map(([{ message }]) => message)).toEqual(
    questions.map((question) => expect.stringMatching(question)),
  )
  expect(send).toHaveBeenCalledTimes(sent)
})
