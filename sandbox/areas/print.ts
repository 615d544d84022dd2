import { type Context, type Operations, type Paging, paged, refuse } from '../operations.ts'
import { labelAddress } from '../pictures/label.ts'
import { printReceipt } from '../pictures/receipt.ts'
import { findOrder } from '../store/orders.ts'
import { findGood, seen } from '../store/rights.ts'
import { detailOf } from './order.ts'

interface Label { printId: string; productId: string }

function labelOf({ printId, productId }: Label, context: Context) {
  if (!context.merchant.labelTemplates.some(({ id }) => id === printId)) refuse('该模版已被删除')
  const { name, showCode, sellPrice } = findGood(context, productId)
  return { imageUrl: labelAddress({ name, number: showCode, price: seen(context, 'products_manage_sellprice', sellPrice) }) }
}

export const operations: Operations = {
  '/api/TemplatePrint/GetTemplatePrintList': (query: Paging, { merchant }) => paged(merchant.labelTemplates, query),
  '/api/TemplatePrint/GetPrintProductImage': labelOf,
  '/api/TemplatePrint/GetPrintProductImageList': (labels: Label[], context) => labels.map((label) => labelOf(label, context)),

  '/api/OrderPrint/GetTemplateList': ({ templateStatus, ...query }: Paging & { templateStatus?: number }, { merchant }) =>
    paged(merchant.orderTemplates.filter((one) => !templateStatus || one.templateStatus === templateStatus), query),
  '/api/OrderPrint/CreateOrderPDF': async ({ orderId, id }: { orderId: string; id: string }, context) => {
    const { world, merchant } = context
    if (!merchant.orderTemplates.some((one) => one.id === id)) refuse('该模版已被删除')
    const order = detailOf(context, findOrder(context, orderId))
    const key = `receipts/${order.id}.pdf`
    world.objects.set(key, { type: 'application/pdf', bytes: await printReceipt(merchant.name, order) })
    return `/storage/${key}`
  },
}
