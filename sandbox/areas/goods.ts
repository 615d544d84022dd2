/*
 * Answers a few requests about goods: the `transitStockIn` switch, the lookup by label and the
 * recycle bin. Goods are turned into the client's rows on the spot, with names for sources, shops
 * and warehouses looked up by id. Deleted goods remain in `merchant.goods` with a `deleteTime`,
 * which the bin lists them by and which a restore requires.
 */
import { type Operations, type Paging, paged, refuse } from '../operations.ts'
import { dictionaries } from '../seed/dictionaries.ts'
import { goodsOf, restore } from '../store/goods.ts'
import { seen } from '../store/rights.ts'
import { daysAgo } from '../time.ts'

/**
 * Read once when the module loads, so a missing dictionary would throw at import and not at the
 * first request.
 */
const sources = dictionaries.find(({ value }) => value === 'ProductSource')!.option
/**
 * Expects a known id; for any other, reading `name` of undefined throws.
 */
const sourceName = (source: string) => sources.find(({ id }) => id === source)!.name

/**
 * In the lookup by label, an empty code can't match an empty `shopGoodNo`, and the selling price
 * passes through `seen` with the right it depends on. The shop and warehouse of an item must
 * exist, or reading their names throws.
 */
export const goods: Operations = {
  '/api/Product/GetProductFlowConfigInfo': (_: object, { merchant }) => ({ configSwitch: merchant.transitStockIn }),

  '/api/Product/GetProductInfoByShowCode': (codes: string[], context) =>
    goodsOf(context.merchant).filter(({ showCode, shopGoodNo }) => codes.some((code) => code === showCode || (code && code === shopGoodNo))).map((good) => ({
      productCode: good.id, showCode: good.showCode, shopGoodNo: good.shopGoodNo, name: good.name, imgUrl: good.pictures[0],
      source: { name: sourceName(good.source) },
      shop: { name: context.merchant.shops.find(({ shopId }) => shopId === good.shopId)!.shopName },
      wareHouse: { name: context.merchant.warehouses.find(({ warehouseId }) => warehouseId === good.warehouseId)!.name },
      productCount: good.productCount, sellPrice: seen(context, 'products_manage_sellprice', good.sellPrice), status: good.status,
      checkStatus: 3, isMatched: 2, isBooked: 2, is_dd: 2, is_fen: 2, is_xy: 2,
    })),

  '/api/Product/GetRecycledList': (query: Paging, { merchant }) => {
    // A comparison of texts, which works as long as `deleteTime` is written in the same format as
    // the result of `daysAgo`.
    const kept = merchant.goods.filter(({ deleteTime }) => deleteTime && deleteTime > daysAgo(30))
    // The latest deletion comes first. Sorting precedes paging, so the order holds across pages
    // and not just within one.
    return paged(kept.toSorted((one, other) => other.deleteTime!.localeCompare(one.deleteTime!)).map((good) => ({
      productCode: good.id, mainMap: good.pictures[0], productName: good.name, productShowCode: good.showCode, productSource: sourceName(good.source), deleteTime: good.deleteTime,
    })), query)
  },
  '/api/Product/RestoreProductInfo': ({ id }: { id: string }, { merchant }) => restore(merchant.goods.find((good) => good.id === id && good.deleteTime) ?? refuse('该商品不在回收站中')),
}
