import { collectionNews } from '@/models/collection'
import { hasAmount } from '@/models/hidden'
import type { ChangeRecord } from '@/models/operate-log'
import type { SaleOrderPayload } from '@/models/order/payload'
import type { SaleOrderListRow } from '@/models/order/record'
import { isCancelled, isKept } from '@/models/order/states'
import { isSameId } from '@/models/source-item'
import { createOnce } from '@/saving/create-once'
import { historyOf, isUntouched } from '@/saving/origin'
import { type Numbered, areSameGoods, isSameGood, withNumbers } from '@/saving/sent-goods'
import { goodsOf, refunded, toldDocument } from '@/saving/told-records'
import type { Once } from '@/services/changes'
import { orderService } from '@/services/order'
import { useUserStore } from '@/store/user'
import { inYuan } from '@/utils/price'
import { toSaleSelect } from '../list/sections'

/** What has become of an order with the goods that were sent. Nothing if it is another one: it was entered with other prices. */
function fateOf(row: SaleOrderListRow, sent: (Numbered & { dealPrice: string })[], history: ChangeRecord[]) {
  if (!isKept(row)) return { news: refunded(isCancelled(row) ? undefined : '全部退货'), isOver: true }
  const isAsSent = row.products.every(({ productInfo, dealPrice }) =>
    sent.some((product) => isSameGood(product, productInfo) && hasAmount(dealPrice, product.dealPrice)),
  )
  if (isAsSent) return {}
  return isUntouched(history) ? undefined : { news: `后改为${inYuan(row.realAmount)}` }
}

/** Creates an order, once: a lost one is recognised by its day, its customer, its seller and its goods. */
export const createOrder = createOnce({
  kind: 'sale',
  send: (form: Once<SaleOrderPayload>) => orderService.addOrder(form),
  tell: ({ receivables }, found) => toldDocument('销售单', { price: receivables, ...found?.order }),
  idOf: ({ order }) => order.id,
  async *find({ customerId, sellTime, mainSellerId, products, receivablesInfo }, ask, _, isNew) {
    if (!useUserStore().hasPermission('sale_order')) return yield null
    const select = toSaleSelect({ customerId: [{ customerId }], sellTimeRange: [sellTime, sellTime] })
    const [sent, { list }] = await Promise.all([
      withNumbers(ask, products),
      // Passing customers share a record, which has many sales a day.
      ask(() => orderService.getOrderNewList({ pageIndex: 1, pageSize: 100, select })),
    ])
    for (const row of list) {
      const [id, goods] = [row.orderId, row.products.map(({ productInfo }) => productInfo)]
      const isOther = !!row.mainSeller?.id && !!mainSellerId && !isSameId(row.mainSeller.id, mainSellerId)
      if (isOther || !isNew({ id }) || !areSameGoods(goods, sent)) continue
      const [{ showCode, receivablesInfo: collected }, history] = await Promise.all([
        ask(() => orderService.getOrderDetail({ id })),
        historyOf(() => orderService.getOrderRecord({ id, pageIndex: 1, pageSize: 100 })),
      ])
      const found = { order: { id, showCode, ...goodsOf(row) } }
      const news = collectionNews(collected, receivablesInfo)
      const fate = fateOf(row, sent, history)
      if (fate) yield { found, id, maker: undefined, time: history[0]?.operateTime, news, ...fate }
    }
  },
})
