import { expect, test, vi } from 'vitest'
import type { GoodListItem } from '@/models/good/list'
import type { BookedOrder, BookedOrderListRow, NewBooking, ReserveQuery } from '@/models/reservation'
import { goodService } from '@/services/good'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { confirm } from '@/utils/dialogs'
import { timeOf } from '@/utils/day'
import { createReservation } from './create-reservation'

const form = { route: {} }
vi.mock('@/shell', async (original) => ({
  ...(await original<typeof import('@/shell')>()),
  openPages: () => [form],
}))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn(), showTipConfirm: vi.fn() }))

/** Pieces that have left others behind have an id of their own. */
const strap = { productInfo: { id: 'reserved strap', showCode: '60', name: '表带' } }
test.each([
  ['waits', 1, [strap], /是同一单吗/, 'lost 1'],
  ['was sold in part', 2, [strap, strap], /是同一单吗/, 'lost 2'],
  ['was sold', 3, [strap], /是同一单吗/, 'lost 3'],
  ['was cancelled, so that its deposit may lie in the wallet', 4, [strap], /YD1.*随后被取消.*仍要提交/, 'new'],
])(
  'a reservation of several pieces got lost and %s: it is asked about once',
  async (_, state, products, question, id) => {
    const row = {
      id: `lost ${state}`,
      orderStatus: state,
      createTime: timeOf(Date.now()),
      products,
    } as BookedOrderListRow
    vi.spyOn(orderService, 'getReserveList').mockImplementation(async (query) =>
      ok((query as ReserveQuery).shortcut.orderStatus === state ? { list: [row], total: 1 } : { list: [], total: 0 }),
    )
    const listed = { id: 'strap', showCode: '60' } as GoodListItem
    vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: [listed], total: 1 }))
    vi.spyOn(orderService, 'getReserveDetail').mockResolvedValue(
      ok({ id: `lost ${state}`, showCode: 'YD1' } as BookedOrder),
    )
    vi.spyOn(orderService, 'serverOrder')
      .mockRejectedValueOnce(new Error('no answer'))
      .mockResolvedValue(ok({ id: 'new', showCode: 'YD2' }))
    vi.mocked(confirm).mockReset().mockResolvedValue('confirm')
    const booking = { customerId: `customer ${state}`, products: [{ id: 'strap', count: 2 }] } as NewBooking
    await expect(createReservation(booking)).rejects.toThrow('no answer')
    expect((await createReservation(booking)).data).toMatchObject({ id })
    expect(confirm).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ message: expect.stringMatching(question) }),
    )
  },
)
