import { type AfterSales, type NewAfterSale, AfterSaleKind, comesBack, kindName } from '@/models/after-sale'
import type { Price } from '@/models/good/record'
import { HIDDEN, hasAmount } from '@/models/hidden'
import { createOnce } from '@/saving/create-once'
import { learnRecords } from '@/saving/known-records'
import { historyOf, isUntouched } from '@/saving/origin'
import { loadOrderWithMoney, loadRelated } from '@/saving/order-with-money'
import { areSame } from '@/saving/sent-goods'
import { toldDocument } from '@/saving/told-records'
import { afterSaleService } from '@/services/after-sale'
import type { Once } from '@/services/changes'
import { orderService } from '@/services/order'
import { inYuan } from '@/utils/price'
import { quietly } from '@/utils/request/request'

const goodsBack = ({ products }: AfterSales) => products.filter(comesBack).map(({ productInfo }) => productInfo)
/** The kind of the case says who pays. */
const withoutSign = (amount: Price) => String(amount).replace('-', '')

/** Loads an order right before a case is sent. If the answer gets lost, the new case is none of those that it has now. */
export async function loadBeforeCase(id: string) {
  const answer = await loadOrderWithMoney(id)
  learnRecords('afterSale', answer.data?.afterSales ?? [])
  return answer
}

/** Books a return, an exchange or a refund, and only once: its order has the case. */
export const createCase = createOnce({
  kind: 'afterSale',
  owner: 'orderId',
  send: (form: Once<NewAfterSale>) => afterSaleService.addAfterSale(form),
  // The form may know amounts that the user may not see.
  tell: (sent, found) =>
    toldDocument(`${kindName(sent)}单`, { products: [{ name: sent.orderShowCode }], ...(found as object) }),
  async *find({ orderId, afterSalesType, returnProducts, afterSalesAmount }, ask, _, isNew) {
    const { afterSales = [] } = await ask(() => orderService.getOrderDetail({ id: orderId }))
    for (const one of afterSales.filter((each) => each.afterSalesType === afterSalesType && isNew(each))) {
      const details = await quietly(() => loadRelated(() => afterSaleService.getAfterSaleDetail({ id: one.id })))
      const isRefund = afterSalesType === AfterSaleKind.REFUND // an order has only one, for all its goods
      if (!isRefund && details && !areSame(goodsBack(details), returnProducts)) continue
      const price = details ? withoutSign(details.afterSalesAmount) : HIDDEN
      const isAsSent = !isRefund || hasAmount(price, withoutSign(afterSalesAmount))
      const load = () => afterSaleService.getAfterSaleRecord({ id: one.id, pageIndex: 1, pageSize: 100 })
      if (!isAsSent && isUntouched(await historyOf(load))) continue // another refund: it was entered with this amount
      const news = isAsSent ? undefined : `后改为${inYuan(price)}`
      yield { found: { ...one, ...details, price }, id: one.id, maker: undefined, time: undefined, news }
    }
  },
})
