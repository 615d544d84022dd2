import { type AfterSales, type NewAfterSale, AfterSaleKind, comesBack, kindName } from '@/models/after-sale'
import { collectionNews } from '@/models/collection'
import type { Price } from '@/models/good/record'
import { HIDDEN, hasAmount } from '@/models/hidden'
import { createOnce } from '@/saving/create-once'
import type { Ask } from '@/saving/fate'
import { historyOf, isUntouched } from '@/saving/origin'
import { loadRelated } from '@/saving/order-with-money'
import { areSameGoods, withNumbers } from '@/saving/sent-goods'
import { toldDocument } from '@/saving/told-records'
import { afterSaleService } from '@/services/after-sale'
import type { Once } from '@/services/changes'
import { orderService } from '@/services/order'
import { inYuan } from '@/utils/price'
import { quietly } from '@/utils/request/request'

/** Whether a case has the goods that were sent: those that come back, and those that are given out for them. */
async function hasGoods({ products }: AfterSales, sent: NewAfterSale, ask: Ask) {
  const goods = (areBack: boolean) =>
    products.filter((product) => comesBack(product) === areBack).map(({ productInfo }) => productInfo)
  if (!areSameGoods(goods(true), sent.returnProducts)) return false
  return !sent.products.length || areSameGoods(goods(false), await withNumbers(ask, sent.products))
}
/** The kind of the case says who pays. */
const withoutSign = (amount: Price) => String(amount).replace('-', '')

/** Books a return, an exchange or a refund, and only once: its order has the case. */
export const createCase = createOnce({
  kind: 'afterSale',
  owner: 'orderId',
  send: (form: Once<NewAfterSale>) => afterSaleService.addAfterSale(form),
  // The form may know amounts that the user may not see.
  tell: (sent, found) =>
    toldDocument(`${kindName(sent)}单`, { products: [{ name: sent.orderShowCode }], ...(found as object) }),
  async *find(sent, ask, _, isNew) {
    const { afterSales = [] } = await ask(() => orderService.getOrderDetail({ id: sent.orderId }))
    for (const one of afterSales.filter((each) => each.afterSalesType === sent.afterSalesType && isNew(each))) {
      const details = await quietly(() => loadRelated(() => afterSaleService.getAfterSaleDetail({ id: one.id })))
      const isRefund = sent.afterSalesType === AfterSaleKind.REFUND // an order has only one, for all its goods
      if (!isRefund && details && !(await hasGoods(details, sent, ask))) continue
      const price = details ? withoutSign(details.afterSalesAmount) : HIDDEN
      const isAsSent = !isRefund || hasAmount(price, withoutSign(sent.afterSalesAmount))
      const load = () => afterSaleService.getAfterSaleRecord({ id: one.id, pageIndex: 1, pageSize: 100 })
      if (!isAsSent && isUntouched(await historyOf(load))) continue // another refund: it was entered with this amount
      const found = { ...one, ...details, price: isAsSent ? price : HIDDEN }
      const collected =
        details && 'receivablesInfo' in sent ? collectionNews(details.receiptInfo, sent.receivablesInfo) : undefined
      const news = isAsSent ? collected : `后改为${inYuan(price)}`
      yield { found, id: one.id, maker: undefined, time: undefined, news }
    }
  },
})
