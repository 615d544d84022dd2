import { collectionNews } from '@/models/collection'
import { hasAmount } from '@/models/hidden'
import { type BookedOrder, type BookedOrderListRow, type NewBooking, ReservationState } from '@/models/reservation'
import { createOnce } from '@/saving/create-once'
import { historyOf, isMadeSince, isUntouched } from '@/saving/origin'
import { areSameGoods, withNumbers } from '@/saving/sent-goods'
import { goodsOf, refunded, toldDocument } from '@/saving/told-records'
import { orderService } from '@/services/order'
import { inYuan } from '@/utils/price'
import { toReserveSelect } from '../sections'

/** A colleague may have sold the goods already, or some of them, or have cancelled the reservation. */
const { OPEN, PARTLY_BILLED, BILLED, CANCELLED } = ReservationState
const states = [OPEN, PARTLY_BILLED, BILLED, CANCELLED]

/** What has become of a reservation since it was sent. Nothing if it is another one: it was entered with another deposit. */
async function fateOf({ id, orderStatus, depositAmount }: BookedOrderListRow, sent: NewBooking) {
  if (orderStatus === CANCELLED) return { isOver: true, news: refunded() }
  if (hasAmount(depositAmount, sent.depositAmount)) return {}
  const history = await historyOf(() => orderService.recordReserve({ id }))
  return isUntouched(history) ? undefined : { news: `定金后改为${inYuan(depositAmount)}` }
}

/** Creates a reservation, once: a lost one is recognised by its goods. */
export const createReservation = createOnce<NewBooking, Pick<BookedOrder, 'id' | 'showCode'>>({
  kind: 'reservation',
  tell: ({ depositAmount: price }, found) => toldDocument('预订单', { price, ...found }),
  send: (form) => orderService.serverOrder(form),
  idOf: ({ id }) => id,
  async *find(sent, ask, since, isNew) {
    const select = { ...toReserveSelect({}), customerId: [sent.customerId!] }
    const load = (orderStatus: number) =>
      ask(() => orderService.getReserveList({ pageIndex: 1, pageSize: 20, shortcut: { orderStatus }, select }))
    const [products, ...lists] = await Promise.all([withNumbers(ask, sent.products), ...states.map(load)])
    for (const row of lists.flatMap(({ list }) => list)) {
      const goods = row.products.map(({ productInfo }) => productInfo)
      if (!isNew(row) || !isMadeSince(row.createTime, since) || !areSameGoods(goods, products)) continue
      const [{ id, showCode, receivablesInfo }, fate] = await Promise.all([
        ask(() => orderService.getReserveDetail({ id: row.id })),
        fateOf(row, sent),
      ])
      const found = { id, showCode, ...goodsOf(row) }
      const news = collectionNews(receivablesInfo, sent.receiptInfo)
      if (fate) yield { found, id, maker: undefined, time: row.createTime, news, ...fate }
    }
  },
})
