import { allRows } from '@/hooks/all-rows'
import { areSame, createOnce, goodsOf, hasAmount, isMadeSince, sameDocument } from '@/hooks/create-once'
import { wasKnown } from '@/hooks/known-records'
import type { SaleOrderPayload } from '@/models/order/payload'
import type { SaleOrderListRow } from '@/models/order/record'
import { isCancelled } from '@/models/order/states'
import { orderService } from '@/services/order'
import { useUserStore } from '@/store/user'
import { toSaleSelect } from '../list/sections'

/**
 * Whether an order has the same goods, sold by the same person at the same prices; a colleague may have corrected those
 * of an order that was made since the attempt.
 */
const isSame = (row: SaleOrderListRow, { products, mainSellerId }: SaleOrderPayload, since: number) =>
  !isCancelled(row) &&
  (!row.mainSeller?.id || !mainSellerId || row.mainSeller.id === mainSellerId) &&
  areSame(
    row.products.map(({ productInfo }) => productInfo),
    products,
  ) &&
  (isMadeSince(row.sellTime, since) ||
    row.products.every(({ productInfo, dealPrice }) =>
      hasAmount(dealPrice, products.find(({ id }) => id === productInfo.id)!.dealPrice),
    ))

/**
 * Creates an order, once: a lost one is recognised by day, seller, goods and prices. One that the phone knew before is
 * another: passing customers, who share a record, buy pieces of the same new goods. Whatever the customer buys next is
 * asked about, because it may be another bag of the same kind.
 */
export const createOrder = createOnce({
  kind: 'sale',
  subject: ({ customerId }: SaleOrderPayload) => customerId,
  send: (form) => orderService.addOrder(form),
  idOf: ({ order }) => order.id,
  async find(sent, ask, since) {
    if (!useUserStore().hasPermission('sale_order')) return null
    const select = toSaleSelect({
      customerId: [{ customerId: sent.customerId }],
      sellTimeRange: [sent.sellTime, sent.sellTime],
    })
    for await (const row of allRows((paging) => orderService.getOrderNewList({ ...paging, select }))) {
      if (!isSame(row, sent, since) || wasKnown(row.orderId, since)) continue
      const { id, showCode } = await ask(orderService.getOrderDetail({ id: row.orderId }))
      return { order: { id, showCode, ...goodsOf(row) } }
    }
  },
  question: ({ order }) => sameDocument('销售单', '不是，继续开单')(order),
})
