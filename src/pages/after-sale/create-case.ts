import { createOnce, sameDocument } from '@/hooks/create-once'
import { type NewAfterSale, AfterSaleKind, sellStatusAfter } from '@/models/after-sale'
import type { SaleOrder } from '@/models/order/record'
import { afterSaleService } from '@/services/after-sale'
import { orderService } from '@/services/order'

/** Whether the order has the case already. */
export function isKnownTo({ products, afterSales }: SaleOrder, { afterSalesType: kind, returnProducts }: NewAfterSale) {
  // An order has no more than one refund.
  if (kind === AfterSaleKind.REFUND) return !!afterSales?.some(({ afterSalesType }) => afterSalesType === kind)
  const isBack = ({ id }: { id: string }) =>
    products.some(({ productInfo, sellStatus }) => productInfo.id === id && sellStatus === sellStatusAfter[kind])
  return returnProducts.every(isBack)
}

/** Books a return, an exchange or a refund, and only once: its order tells what has become of it. */
export const createCase = createOnce({
  kind: 'afterSale',
  subject: ({ orderId, afterSalesType }: NewAfterSale) => [orderId, afterSalesType],
  send: (form) => afterSaleService.addAfterSale(form),
  async find(sent, ask): Promise<unknown> {
    const order = await ask(orderService.getOrderDetail({ id: sent.orderId }))
    if (isKnownTo(order, sent))
      return order.afterSales?.findLast(({ afterSalesType }) => afterSalesType === sent.afterSalesType) ?? {}
  },
  question: sameDocument('售后单', '不是，继续提交'),
})
