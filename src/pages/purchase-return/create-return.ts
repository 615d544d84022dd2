import { allRows } from '@/hooks/all-rows'
import { createOnce, sameDocument } from '@/hooks/create-once'
import type { GoodsChoice } from '@/layout-components/goods/goods-lines'
import { GoodTask } from '@/models/good/list'
import type { PurchaseReturnPayload } from '@/models/purchase-return'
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

/** A key for goods with their number of pieces, independent of their order. */
const keyOf = (goods: readonly { id: string; count: string | number }[]) =>
  goods
    .map(({ id, count }) => `${id} ${count}`)
    .sort()
    .join()

/**
 * Returns goods to their provider, once: a lost return is recognised by its goods and their pieces. What he gets back
 * next is asked about, because it may be another bag of the same kind.
 */
export const createReturn = createOnce({
  kind: 'purchaseReturn',
  subject: ({ customerId }: PurchaseReturnPayload) => customerId,
  send: (form) => inventoryService.createPurchaseReturn(form),
  async find({ customerId, products, returnTime }, _, since): Promise<unknown> {
    const days = [returnTime, yesterday(since), today()].sort()
    const query = toReturnQuery({ from: [{ customerId }], returnTimeRange: [days[0], days[2]] })
    for await (const row of allRows((paging) => inventoryService.loadPurchaseList({ ...paging, ...query }))) {
      const goods = (row.products ?? []).map(({ productInfo: { id }, count }) => ({ id, count }))
      if (keyOf(goods) === keyOf(products)) return row
    }
  },
  question: sameDocument('退货单', '不是，继续退货'),
})
