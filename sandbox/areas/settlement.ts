import type { SettleGoodsRow, SettleGoodsSelect } from '@/models/settlement'
import { type Operations, type Paging, paged } from '../operations.ts'
import { optionName } from '../seed/dictionaries.ts'
import { soldItems, visibleOrders } from '../store/orders.ts'
import { pricesFor, seen, seesGood } from '../store/rights.ts'

interface Query extends Paging { select?: SettleGoodsSelect; keywords?: string }

const DAY = 86_400_000
const holds = <T>(wanted: readonly T[] | undefined, value: T) => !wanted?.length || wanted.includes(value)

export const operations: Operations = {
  /** Consigned goods that were sold and whose owner has not got the money: a row for each sale. */
  '/api/ConsignmentSettlement/GetSettlementProductInfos': ({ select = {}, keywords = '', ...page }: Query, context) => {
    const { merchant } = context
    const { minValue, maxValue } = select.soldDaysRange ?? {}
    const [sees, prices] = [seesGood(context), pricesFor(context)]
    const found = soldItems(merchant, visibleOrders(context)).filter(({ good, sellerId, line, time }) => {
      const days = Math.floor((Date.now() - Date.parse(time)) / DAY)
      return ['3', '4'].includes(good.productSource) && !line.settled && sees(good)
        && [good.name, good.showCode].some((text) => text.toLowerCase().includes(keywords.trim().toLowerCase()))
        && holds(select.productProviders, good.productProvider) && holds(select.brands, good.brandId) && holds(select.buyers, good.buyerId) && holds(select.sellers, sellerId)
        && (!select.categorys?.length || select.categorys.some(({ parentCategoryId, children }) => String(parentCategoryId) === String(good.parentCategoryId) && holds(children, good.productCategoryId)))
        && (!select.tagList?.lookList?.length || good.tagList.some((id) => select.tagList!.lookList!.includes(id))) && !good.tagList.some((id) => select.tagList?.lookNotList.includes(id))
        && (minValue === undefined || days >= Number(minValue)) && (maxValue === undefined || days <= Number(maxValue))
    })
    return paged(found.toReversed().map(({ order, good, price, time }): SettleGoodsRow => ({
      productCode: good.id, productShowCode: good.showCode, productName: good.name, productSource: seen(context, 'products_manage_products_source', optionName('ProductSource', good.productSource)), productCount: 1,
      imgUrl: good.imgUrlList[0]?.url ?? '', costPrice: String(prices(good).costPrice), sellPrice: seen(context, 'business_order_deal', price), sellTime: time.replace(' ', 'T'),
      shopName: merchant.shops.find(({ shopId }) => shopId === good.shopId)!.shopName, wareHouseName: merchant.warehouses.find(({ warehouseId }) => warehouseId === good.wareHouseId)!.name,
      saleType: 1, orderCode: order.id, storageStatus: 4, storageStatusName: '已下架',
    })), page)
  },
}
