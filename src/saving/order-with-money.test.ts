import { expect, test, vi } from 'vitest'
import { HIDDEN } from '@/models/hidden'
import type { SaleOrder } from '@/models/order/record'
import type { BookedOrder } from '@/models/reservation'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { add } from '@/utils/money'
import { loadOrderWithMoney, loadReservation } from './order-with-money'

const collected = (receivable: number, amount: number) => ({ receivable, accounts: [{ amount }] })
const reserved = { productInfo: {}, count: 1, depositPrice: 1000 }

// The goods of a reservation with a deposit of 2000 have two sales.
test.each([
  ['the one that needs it', 3000, [1000, 0], ['0', '0'], ['-1000', '0'], '0'],
  ['the one of which less is open', 3000, [29000, 33500], ['28000', '33500'], ['-1000', '0'], '0'],
  ['the other one, once the first is paid', 3000, [0, 33500], ['0', '32500'], ['0', '-1000'], '0'],
  ['the first one, if as much is open', 3000, [800, 800], ['0', '600'], ['-800', '-200'], '0'],
  ['none that has come back', 3000, [undefined, 900], ['-100', '-100'], ['-100', '-1000'], '-100'],
  [
    'whichever has something to pay next, if nothing is open',
    3000,
    [0, 0],
    ['-1000', '-1000'],
    ['-1000', '-1000'],
    '-1000',
  ],
  ['the one that was paid with the other', 2000, [-33500, 33500], ['0', '0'], ['0', '-33500'], '0'],
  ['the deposit that came with a sale', 1500, [-500, 0], ['0', '0'], ['0', '0'], '0'],
])('what was paid too much counts once, for %s', async (_, came, missing, open, credit, rest) => {
  vi.spyOn(orderService, 'getReserveDetail').mockResolvedValue(
    ok({
      receivablesInfo: collected(2000, came),
      details: ['0', '1'].map((id) => ({ id, products: [reserved] })),
    } as unknown as BookedOrder),
  )
  vi.spyOn(orderService, 'getOrderDetail').mockImplementation(({ id }) =>
    Promise.resolve(
      ok({
        id,
        receivablesInfo: collected(40000, 40000 - (missing[Number(id)] ?? 0)),
        depositAmount: 1000,
        bookedOrder: { id: '9' },
        products: [{ ...reserved, sellStatus: missing[Number(id)] === undefined ? 1 : 3 }],
      } as unknown as SaleOrder),
    ),
  )
  const sales = await Promise.all(['0', '1'].map(async (id) => (await loadOrderWithMoney(id)).data!))
  expect([sales.map((sale) => sale.open), sales.map((sale) => sale.credit)]).toEqual([open, credit])
  const { receivablesInfo } = (await loadReservation('9')).data!
  expect(add(receivablesInfo?.receivable, -came)).toBe(rest)
})

test.each([
  ["isn't paid", 1, '33500', HIDDEN],
  ['was paid with the other', 2, '0', '-33500'],
])(
  'a sale that %s is known as such, though the user may not see the other one',
  async (_, receiptStatus, open, credit) => {
    const details = ['0', '1'].map((id) => ({ id, products: [reserved] }))
    vi.spyOn(orderService, 'getReserveDetail').mockResolvedValue(
      ok({ receivablesInfo: collected(2000, 3000), details } as unknown as BookedOrder),
    )
    const own = {
      id: '1',
      receivablesInfo: collected(33500, 0),
      receiptStatus,
      bookedOrder: { id: '9' },
      products: [reserved],
    }
    vi.spyOn(orderService, 'getOrderDetail').mockImplementation(async ({ id }) =>
      id === '1' ? ok(own as unknown as SaleOrder) : { code: 100401, msg: '暂无该项数据查看权限', data: null },
    )
    expect((await loadOrderWithMoney('1')).data).toMatchObject({
      open,
      credit,
      unknown: expect.stringContaining('无权查看'),
    })
    const { data } = await loadReservation('9')
    expect([data!.unknown, data!.receivablesInfo!.receivable]).toEqual([expect.stringContaining('无权查看'), '3000'])

    vi.mocked(orderService.getOrderDetail).mockImplementation(async ({ id }) =>
      id === '1' ? ok(own as unknown as SaleOrder) : { code: 500, msg: '服务器繁忙', data: null },
    )
    await expect(loadOrderWithMoney('1')).rejects.toThrow('繁忙')

    // The same if it is the reservation that he may not see.
    vi.mocked(orderService.getReserveDetail).mockResolvedValue({
      code: 100401,
      msg: '暂无该项数据查看权限',
      data: null,
    })
    expect((await loadOrderWithMoney('1')).data).toMatchObject({ open, credit })
  },
)
