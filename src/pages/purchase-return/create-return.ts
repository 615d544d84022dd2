import type { GoodsChoice } from '@/layout-components/goods/goods-lines'
import { GoodTask } from '@/models/good/list'
import type { PurchaseReturnPayload } from '@/models/purchase-return'
import { allRows } from '@/saving/all-rows'
import { createOnce, sameDocument } from '@/saving/old-create-once'
import { madeAt } from '@/saving/origin'
import { type Numbered, areSameGoods, isSameGood, withNumbers } from '@/saving/sent-goods'
import { inventoryService } from '@/services/inventory'
import { today, yesterday } from '@/utils/day'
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

/**
 * Returns goods to their provider, once: a lost return is recognised by its goods and their pieces. What he gets back
 * next is asked about, because it may be another bag of the same kind.
 */
export const createReturn = createOnce({
  kind: 'purchaseReturn',
  subject: ({ customerId }: PurchaseReturnPayload) => customerId,
  send: (form) => inventoryService.createPurchaseReturn(form),
  async *find({ customerId, products, returnTime }, ask, since) {
    const days = [returnTime, yesterday(since), today()].sort()
    const query = toReturnQuery({ from: [{ customerId }], returnTimeRange: [days[0], days[2]] })
    const sent = await withNumbers(ask, products)
    for await (const row of allRows((paging) => inventoryService.loadPurchaseList({ ...paging, ...query }))) {
      const goods = (row.products ?? []).map(({ productInfo, count }) => ({ ...productInfo, count }))
      const isWhole = (one: Numbered) => piecesOf(goods, one) === piecesOf(sent, one)
      if (!areSameGoods(goods, sent) || !sent.every(isWhole)) continue
      const { id, createUser: maker } = row
      const time = await madeAt(() => inventoryService.loadOperationRecord({ id, pageIndex: -1 }))
      yield { found: row, id, maker, time }
    }
  },
  question: sameDocument('退货单', '不是，继续退货'),
})
