import type { GoodsChoice } from '@/layout-components/goods/goods-lines'
import { GoodTask } from '@/models/good/list'
import type { PurchaseReturnPayload } from '@/models/purchase-return'
import { createOnce } from '@/saving/create-once'
import { historyOf, isUntouched } from '@/saving/origin'
import { type Numbered, areSameGoods, isSameGood, withNumbers } from '@/saving/sent-goods'
import { toldDocument } from '@/saving/told-records'
import { inventoryService } from '@/services/inventory'
import { dayIn } from '@/utils/day'
import { toReturnQuery } from './sections'

/** The conditions for goods that can be returned to a provider: in stock, his, and not locked by a marketplace. */
export const returnableTo = (providerId = ''): Omit<GoodsChoice, 'page'> => ({
  title: '添加商品',
  tip: '可退商品',
  type: GoodTask.RETURN_TO_SUPPLIER,
  sellPriceHidden: true,
  defaultParams: { provider: [providerId], status: [1, 2, 3], isFilterOutFen: 1, isFilterOutXy: 1 },
})

/** The pieces of an item, which may stand in several rows. */
const piecesOf = (goods: readonly (Numbered & { count: number | string })[], item: Numbered) =>
  goods.reduce((sum, good) => sum + (isSameGood(good, item) ? Number(good.count) : 0), 0)

/** Returns goods to their provider, once: a lost return is recognised by its goods and their pieces. */
export const createReturn = createOnce<PurchaseReturnPayload, unknown>({
  kind: 'purchaseReturn',
  owner: 'customerId',
  // The day tells which of two equal ones was found.
  tell: ({ returnTime, returnAmount: price }, found) =>
    toldDocument(found ? `${returnTime}的退货单` : '退货单', { price, ...(found as object) }),
  send: (form) => inventoryService.createPurchaseReturn(form),
  async *find(sent, ask, _, isNew) {
    const query = toReturnQuery({ from: [{ customerId: sent.customerId }] })
    const [{ list }, products] = await Promise.all([
      ask(() => inventoryService.loadPurchaseList({ ...query, pageIndex: 1, pageSize: 20 })),
      withNumbers(ask, sent.products),
    ])
    for (const row of list) {
      const { id, createUser: maker } = row
      const goods = (row.products ?? []).map(({ productInfo, count }) => ({ ...productInfo, count }))
      const isWhole = (one: Numbered) => piecesOf(goods, one) === piecesOf(products, one)
      if (!isNew({ id, creator: maker }) || !areSameGoods(goods, products) || !products.every(isWhole)) continue
      const history = await historyOf(() => inventoryService.loadOperationRecord({ id, pageIndex: -1 }))
      const day = dayIn(row.returnTime)
      const isAsSent = day === sent.returnTime
      if (!isAsSent && isUntouched(history)) continue // it was entered for another day: another return
      const news = isAsSent ? undefined : `退货时间后改为${day}`
      yield { found: row, id, maker, time: history[0]?.operateTime, news }
    }
  },
})
