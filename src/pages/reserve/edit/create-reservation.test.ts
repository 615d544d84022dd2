import { expect, test, vi } from 'vitest'
import type { GoodListItem } from '@/models/good/list'
import type { BookedOrder, BookedOrderListRow, NewBooking, ReserveQuery } from '@/models/reservation'
import { creates } from '@/services/changes'
import { goodService } from '@/services/good'
import { orderService } from '@/services/order'
import { ok } from '@/services/testing'
import { confirm } from '@/utils/dialogs'
import { timeOf } from '@/utils/day'
import { RequestFailure } from '@/utils/request/transport'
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
  ['waits', 1, [strap], 200, [], 1],
  ['was sold in part', 2, [strap, strap], 200, [], 1],
  ['was sold', 3, [strap], 200, [], 1],
  ['has another deposit by now', 1, [strap], 300, [/YD1（60「表带」，¥200）.*定金后改为¥300.*就是这条/], 1],
  ['never arrived, unlike another one', 1, [strap], 400, [], 2],
  ['was cancelled, so that its deposit may lie in the wallet', 4, [strap], 200, [/YD1.*被取消.*仍要提交/], 2],
])(
  'a reservation of several pieces whose answer got lost %s',
  async (what, orderStatus, products, depositAmount, questions, sent) => {
    const row = { id: what, orderStatus, createTime: timeOf(Date.now()), products, depositAmount }
    vi.spyOn(orderService, 'getReserveList').mockImplementation(async (query) => {
      const isThere = send.mock.calls.length > 0 && (query as ReserveQuery).shortcut.orderStatus === orderStatus
      return ok({ list: isThere ? [row as BookedOrderListRow] : [], total: 1 })
    })
    const history = Array(depositAmount === 400 ? 1 : 2).fill({ operateTitle: '', operateTime: '', contents: [] })
    vi.spyOn(orderService, 'recordReserve').mockResolvedValue(ok({ list: history }))
    const listed = { id: 'strap', showCode: '60' } as GoodListItem
    vi.spyOn(goodService, 'getGoodListNew').mockResolvedValue(ok({ list: [listed], total: 1 }))
    vi.spyOn(orderService, 'getReserveDetail').mockResolvedValue(ok({ id: row.id, showCode: 'YD1' } as BookedOrder))
    const send = vi
      .fn()
      .mockRejectedValueOnce(new RequestFailure(-1, ''))
      .mockResolvedValue(ok({ id: 'new', showCode: 'YD2' }))
    vi.spyOn(orderService, 'serverOrder').mockImplementation(creates('reservation', send))
    vi.mocked(confirm).mockReset().mockResolvedValue('confirm')
    const booking = { customerId: what, products: [{ id: 'strap', count: 2 }], depositAmount: 200 } as NewBooking
    const first = await createReservation(booking)
    const { data } = first.code === 200 ? first : await createReservation(booking)
    expect([data!.id, send.mock.calls.length]).toEqual([sent === 1 ? what : 'new', sent])
    expect(vi.mocked(confirm).mock.calls.map(([{ message }]) => message)).toEqual(
      questions.map((question) => expect.stringMatching(question)),
    )
  },
)
