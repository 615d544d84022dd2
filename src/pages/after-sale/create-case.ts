import { type NewAfterSale, AfterSaleKind, sellStatusAfter } from '@/models/after-sale'
import type { SaleOrder } from '@/models/order/record'
import { isSameId } from '@/models/source-item'
import { createOnce, hasAmount, sameDocument } from '@/saving/old-create-once'
import { madeAt } from '@/saving/origin'
import { loadRelated } from '@/saving/order-with-money'
import { afterSaleService } from '@/services/after-sale'
import { orderService } from '@/services/order'

/**
 * Whether the order has the case already. Those that were there before don't count: the same bag may have come back in an
 * exchange, and gone out again in another.
 */
export function isKnownTo(
  { products, afterSales }: SaleOrder,
  { afterSalesType: kind, returnProducts }: NewAfterSale,
  wasThere: (id: string) => boolean,
) {
  const cases = afterSales?.filter(({ afterSalesType }) => afterSalesType === kind)
  // An order has no more than one refund.
  if (kind === AfterSaleKind.REFUND) return !!cases?.length
  const isBack = ({ id }: { id: string }) =>
    products.some(({ productInfo, sellStatus }) => isSameId(productInfo.id, id) && sellStatus === sellStatusAfter[kind])
  const hasOldOnly = !!cases?.length && cases.every(({ id }) => wasThere(id))
  return !hasOldOnly && returnProducts.every(isBack)
}

const historyOf = (id: string) => afterSaleService.getAfterSaleRecord({ id, pageIndex: 1, pageSize: 100 })

/** Books a return, an exchange or a refund, and only once: its order tells what has become of it. */
export const createCase = createOnce({
  kind: 'afterSale',
  subject: ({ orderId, afterSalesType }: NewAfterSale) => [orderId, afterSalesType],
  send: (form) => afterSaleService.addAfterSale(form),
  async *find(sent, ask, _, isNew) {
    const order = await ask(orderService.getOrderDetail({ id: sent.orderId }))
    if (!isKnownTo(order, sent, (id) => !isNew({ id }))) return
    const found = order.afterSales?.findLast(({ afterSalesType }) => afterSalesType === sent.afterSalesType)
    // Its goods tell the user which one it is.
    const details = found && (await loadRelated(() => afterSaleService.getAfterSaleDetail({ id: found.id })))
    // A colleague may have refunded another amount: the server says so.
    const isOther =
      sent.afterSalesType === AfterSaleKind.REFUND &&
      !!details &&
      !hasAmount(details.afterSalesAmount, sent.afterSalesAmount)
    if (isOther) return
    const time = found && (await madeAt(() => historyOf(found.id)))
    yield { found: details ?? found ?? {}, id: found?.id, maker: undefined, time }
  },
  question: sameDocument('售后单', '不是，继续提交'),
})
