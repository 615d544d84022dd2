import type { Operations } from '../operations.ts'
import { dictionaries } from '../seed/dictionaries.ts'
import { seen } from '../store/rights.ts'

const sources = dictionaries.find(({ value }) => value === 'ProductSource')!.option

export const goods: Operations = {
  '/api/Product/GetProductFlowConfigInfo': (_: object, { merchant }) => ({ configSwitch: merchant.transitStockIn }),

  '/api/Product/GetProductInfoByShowCode': (codes: string[], context) =>
    context.merchant.goods.filter(({ showCode, shopGoodNo }) => codes.some((code) => code === showCode || (code && code === shopGoodNo))).map((good) => ({
      productCode: good.id, showCode: good.showCode, shopGoodNo: good.shopGoodNo, name: good.name, imgUrl: good.pictures[0],
      source: { name: sources.find(({ id }) => id === good.source)!.name },
      shop: { name: context.merchant.shops.find(({ shopId }) => shopId === good.shopId)!.shopName },
      wareHouse: { name: context.merchant.warehouses.find(({ warehouseId }) => warehouseId === good.warehouseId)!.name },
      productCount: good.productCount, sellPrice: seen(context, 'products_manage_sellprice', good.sellPrice), status: good.status,
      checkStatus: 3, isMatched: 2, isBooked: 2, is_dd: 2, is_fen: 2, is_xy: 2,
    })),
}
