import { areSame, createOnce, goodsOf, isMadeSince, sameDocument } from '@/hooks/create-once'
import { type BookedOrderListRow, type NewBooking, ReservationState } from '@/models/reservation'
import { orderService } from '@/services/order'
import { toReserveSelect } from '../sections'

/**
 * Creates a reservation, once: a lost one is recognised by its goods, because a colleague may have corrected the deposit.
 * Whatever the customer reserves next is asked about, because it may be another bag of the same kind.
 */
export const createReservation = createOnce({
  kind: 'reservation',
  subject: ({ customerId }: NewBooking) => customerId,
  send: (form) => orderService.serverOrder(form),
  async find({ customerId, products }, ask, since) {
    const { list } = await ask(
      orderService.getReserveList({
        pageIndex: 1,
        pageSize: 20,
        shortcut: { orderStatus: ReservationState.OPEN },
        select: { ...toReserveSelect({}), customerId: [customerId] },
      }),
    )
    const hasGoods = (row: BookedOrderListRow) =>
      areSame(
        row.products.map(({ productInfo }) => productInfo),
        products,
      )
    const found = list.find((row) => hasGoods(row) && isMadeSince(row.createTime, since))
    if (!found) return
    const { id, showCode } = await ask(orderService.getReserveDetail({ id: found.id }))
    return { id, showCode, ...goodsOf(found) }
  },
  question: sameDocument('预订单', '不是，继续预订'),
})
