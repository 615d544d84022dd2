import type { SaleOrderPayload } from '@/models/order/payload'
import type { SaleOrderListRow } from '@/models/order/record'
import { isCancelled, isKept } from '@/models/order/states'
import { isSameId } from '@/models/source-item'
import { allRows } from '@/saving/all-rows'
import { cancelledSince, createOnce, goodsOf, hasAmount, sameDocument } from '@/saving/old-create-once'
import { isMadeSince, madeAt } from '@/saving/origin'
import { areSameGoods, isSameGood, withNumbers } from '@/saving/sent-goods'
import { orderService } from '@/services/order'
import { useUserStore } from '@/store/user'
import { toSaleSelect } from '../list/sections'

/**
 * Whether an order has the same goods, sold by the same person at the same prices; a colleague may have corrected those
 * of an order that was made since the attempt.
 */
const isSame = (
  row: SaleOrderListRow,
  { products, mainSellerId }: Pick<SaleOrderPayload, 'products' | 'mainSellerId'>,
  since: number,
) =>
  (!row.mainSeller?.id || !mainSellerId || isSameId(row.mainSeller.id, mainSellerId)) &&
  areSameGoods(
    row.products.map(({ productInfo }) => productInfo),
    products,
  ) &&
  (isMadeSince(row.sellTime, since) ||
    row.products.every(({ productInfo, dealPrice }) =>
      products.some((product) => isSameGood(product, productInfo) && hasAmount(dealPrice, product.dealPrice)),
    ))

/**
 * Creates an order, once: a lost one is recognised by day, seller, goods and prices. Whatever the customer buys next is
 * asked about, because it may be another bag of the same kind. If the lost order was cancelled or its goods have come back,
 * the user is warned.
 */
export const createOrder = createOnce({
  kind: 'sale',
  subject: ({ customerId }: SaleOrderPayload) => customerId,
  send: (form) => orderService.addOrder(form),
  idOf: ({ order }) => order.id,
  async *find(sent, ask, since) {
    if (!useUserStore().hasPermission('sale_order')) return yield null
    const select = toSaleSelect({
      customerId: [{ customerId: sent.customerId }],
      sellTimeRange: [sent.sellTime, sent.sellTime],
    })
    const { mainSellerId } = sent
    const wanted = { mainSellerId, products: await withNumbers(ask, sent.products) }
    for await (const row of allRows((paging) => orderService.getOrderNewList({ ...paging, select }))) {
      if (!isSame(row, wanted, since)) continue
      const { id, showCode } = await ask(orderService.getOrderDetail({ id: row.orderId }))
      const order = { id, showCode, ...goodsOf(row), price: row.realAmount }
      const fate = isCancelled(row) ? undefined : '全部退货'
      // Passing customers, who share a record, buy pieces of the same new goods.
      const time = await madeAt(() => orderService.getOrderRecord({ id, pageIndex: 1, pageSize: 100 }))
      yield { found: isKept(row) ? { order } : cancelledSince('销售单', order, fate), id, maker: undefined, time }
    }
  },
  question: ({ order }) => sameDocument('销售单', '不是，继续开单')(order),
})
