import { allRows } from '@/hooks/all-rows'
import { createOnce, numberOf } from '@/hooks/create-once'
import type { GoodsChoice } from '@/layout-components/goods/goods-lines'
import { GoodTask } from '@/models/good/list'
import type { PurchaseReturnPayload } from '@/models/purchase-return'
import { inventoryService } from '@/services/inventory'
import { today, yesterday } from '@/utils/day'
import { toReturnQuery } from './sections'

/** What a provider can take back: his goods in stock that no marketplace has locked. */
export const returnableTo = (providerId = ''): Omit<GoodsChoice, 'page'> => ({
  title: '添加商品',
  tip: '可退商品',
  type: GoodTask.RETURN_TO_SUPPLIER,
  sellPriceHidden: true,
  defaultParams: { provider: [providerId], status: [1, 2, 3], isFilterOutFen: 1, isFilterOutXy: 1 },
})

/** The same for the same goods with as many pieces, in whatever order. */
const keyOf = (goods: readonly { id: string; count: string | number }[]) =>
  goods
    .map(({ id, count }) => `${id} ${count}`)
    .sort()
    .join()

/** Sends goods back, and only once: their provider, the goods and their pieces tell it. */
export const createReturn = createOnce({
  kind: 'purchaseReturn',
  subject: ({ customerId, products }: PurchaseReturnPayload) => [customerId, keyOf(products)],
  send: (form) => inventoryService.createPurchaseReturn(form),
  async find({ customerId, products, returnTime }, _, since): Promise<unknown> {
    const days = [returnTime, yesterday(since), today()].sort()
    const query = toReturnQuery({ from: [{ customerId }], returnTimeRange: [days[0], days[2]] })
    for await (const row of allRows((paging) => inventoryService.loadPurchaseList({ ...paging, ...query }))) {
      const goods = (row.products ?? []).map(({ productInfo: { id }, count }) => ({ id, count }))
      if (keyOf(goods) === keyOf(products)) return row
    }
  },
  question: (found) => ({
    title: '退货单可能已创建',
    message: `上次提交没有收到结果，该客户已有商品相同的退货单${numberOf(found)}，是同一单吗？`,
    cancelText: '不是，继续退货',
    confirmText: '是同一单',
  }),
})
