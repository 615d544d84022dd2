/*
 * Handles the merchant's `transitStockIn` switch, the lookup of goods by their label and the
 * recycle bin. Deleted goods stay in `merchant.goods` and are told apart by `deleteTime`, which
 * the bin filters by and a restore clears. Handlers that change something test the user's rights
 * first, and the lists are narrowed to the goods that the rights functions let him open or see.
 */
import { isOnShelf } from '@/models/good/states'
import { refuse } from '../../store/context.ts'
import { type Good, goodsOf, inStock, isFree, marksOf, noteOperation } from '../../store/goods.ts'
import { addRecord, inLog } from '../../store/records.ts'
import { check, need, opensGood, pricesFor, seesGood } from '../../store/rights.ts'
import { isHere } from '../../store/whereabouts.ts'
import { daysAgo } from '../../utils/time.ts'
import { shopOf, sourceOf, warehouseOf } from '../embedded.ts'
import { type Operations, paged } from '../operations.ts'

/** A label may stand for several records of an item: what can be sold comes first, then what lies on the shelf. */
const usability = (good: Good) => Number(isOnShelf(good)) + Number(isFree(good))

export const operations: Operations = {
  '/api/Product/GetProductFlowConfigInfo': (_, { merchant }) => ({ configSwitch: merchant.transitStockIn }),
  '/api/Product/ModifyProductFlowConfig': ({ configSwitch }, context) => {
    need(context, 'sysconfig_set')
    context.merchant.transitStockIn = configSwitch
  },

  '/api/Product/GetProductInfoByShowCode': (codes, context) => {
    // The prices go through this function, built once for the user, instead of being read from the
    // goods directly.
    const prices = pricesFor(context)
    // One code may find several goods. The extra test of `code` keeps an empty code from matching
    // goods whose `shopGoodNo` is empty as well.
    const found = goodsOf(context.merchant)
      .filter(({ showCode, shopGoodNo }) => codes.some((code) => code === showCode || (code && code === shopGoodNo)))
      .filter(opensGood(context))
    // Whoever has the label before him has none of the pieces that a peer has.
    return (found.some(isHere) ? found.filter(isHere) : found)
      .sort((one, other) => usability(other) - usability(one))
      .map((good) => ({
        productCode: good.id,
        showCode: good.showCode,
        shopGoodNo: good.shopGoodNo,
        name: good.name,
        imgUrl: good.imgUrlList[0]?.url ?? '',
        source: sourceOf(context, good),
        shop: { name: shopOf(context, good.shopId).name },
        wareHouse: { name: warehouseOf(context, good.wareHouseId).name },
        productCount: inStock(good),
        identifyCount: good.identifyCount,
        sellPrice: prices(good).sellPrice,
        costPrice: prices(good).costPrice,
        ...marksOf(good),
      }))
  },

  '/api/Product/GetRecycledList': (query, context) => {
    need(context, 'products_manage_delete')
    const sees = seesGood(context)
    // The times are compared as text, so `deleteTime` must have the format that `daysAgo` gives.
    // Goods deleted longer ago drop out of this list but aren't removed from the merchant's goods.
    const kept = context.merchant.goods.filter((good) => good.deleteTime && good.deleteTime > daysAgo(30) && sees(good))
    return paged(
      kept
        .toSorted((one, other) => other.deleteTime!.localeCompare(one.deleteTime!))
        .map((good) => ({
          productCode: good.id,
          mainMap: good.imgUrlList[0]?.url,
          productName: good.name,
          productShowCode: good.showCode,
          productSource: sourceOf(context, good).name,
          deleteTime: good.deleteTime!,
        })),
      query,
    )
  },
  '/api/Product/RestoreProductInfo': ({ id }, context) => {
    need(context, 'products_manage_delete')
    // An item that isn't deleted is refused just like an unknown id, so restoring the same item
    // twice stops here.
    const good = context.merchant.goods.find((one) => one.id === id && one.deleteTime) ?? refuse('该商品不在回收站中')
    check(seesGood(context)(good))
    noteOperation(good, context, '恢复商品', '商品已从回收站恢复')
    // Clearing the time is what restores the item, as it still lies in `merchant.goods`. It has to
    // come after the search above, which relies on it.
    good.deleteTime = undefined
    addRecord(context.merchant, 'restoreGood', context.user, inLog([good]))
  },
}
