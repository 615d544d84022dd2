import { type BookedOrderListRow, type NewBooking, ReservationState } from '@/models/reservation'
import { cancelledSince, createOnce, goodsOf, sameDocument } from '@/saving/old-create-once'
import { isMadeSince } from '@/saving/origin'
import { areSameGoods, withNumbers } from '@/saving/sent-goods'
import { orderService } from '@/services/order'
import { toReserveSelect } from '../sections'

/** A colleague may have sold the goods already, or some of them, or have cancelled the reservation. */
const { OPEN, PARTLY_BILLED, BILLED, CANCELLED } = ReservationState
const states = [OPEN, PARTLY_BILLED, BILLED, CANCELLED]

/**
 * Creates a reservation, once: a lost one is recognised by its goods, because a colleague may have corrected the deposit.
 * Whatever the customer reserves next is asked about, because it may be another bag of the same kind.
 */
export const createReservation = createOnce({
  kind: 'reservation',
  subject: ({ customerId }: NewBooking) => customerId,
  send: (form) => orderService.serverOrder(form),
  idOf: ({ id }) => id,
  async *find({ customerId, products }, ask, since) {
    const sent = await withNumbers(ask, products)
    const isIt = (row: BookedOrderListRow) =>
      isMadeSince(row.createTime, since) &&
      areSameGoods(
        row.products.map(({ productInfo }) => productInfo),
        sent,
      )
    for (const orderStatus of states) {
      const { list } = await ask(
        orderService.getReserveList({
          pageIndex: 1,
          pageSize: 20,
          shortcut: { orderStatus },
          select: { ...toReserveSelect({}), customerId: [customerId] },
        }),
      )
      for (const row of list.filter(isIt)) {
        const { id, showCode } = await ask(orderService.getReserveDetail({ id: row.id }))
        const order = { id, showCode, ...goodsOf(row), price: row.depositAmount }
        const found = orderStatus === CANCELLED ? cancelledSince('预订单', order) : order
        yield { found, id, maker: undefined, time: row.createTime }
      }
    }
  },
  question: sameDocument('预订单', '不是，继续预订'),
})
