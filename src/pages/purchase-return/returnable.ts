import type { GoodsChoice } from '@/layout-components/goods/goods-lines'
import { GoodTask } from '@/models/good/list'

/** The conditions for goods that can be returned to a provider: in stock, his, and not locked by a marketplace. */
export const returnableTo = (providerId = ''): Omit<GoodsChoice, 'page'> => ({
  title: '添加商品',
  tip: '可退商品',
  type: GoodTask.RETURN_TO_SUPPLIER,
  sellPriceHidden: true,
  defaultParams: { provider: [providerId], status: [1, 2, 3], isFilterOutFen: 1, isFilterOutXy: 1 },
})
