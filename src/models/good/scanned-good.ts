import type { ProductParam } from './product-param'

/** A good as the scan of its label finds it. Marks such as `isMatched` are 1 where they hold. */
export interface ScannedGood {
  /** The good's id. */
  productCode: string
  showCode: string
  /** The shop's own number, where it gives one. */
  shopGoodNo: string
  name: string
  imgUrl: string
  source: { name: string }
  shop: { name: string }
  wareHouse: { name: string }
  productCount: number
  sellPrice: string | number | null
  /** One of `GoodStatus`. */
  status: number
  /** Locked by a stock count. */
  checkStatus: number
  /** Tied to a deposit for which goods were sought. */
  isMatched: number
  isBooked: number
  /** Locked by the shop on Douyin, on 95分, on Xianyu. */
  is_dd: number
  is_fen: number
  is_xy: number
}

const ON_SHELF = 3

/** Why a good can't be sold just now, if anything speaks against it. */
export function obstacleToSale({ status, checkStatus, isMatched }: ScannedGood) {
  if (status !== ON_SHELF) return '该商品未上架，请上架后再试'
  if (checkStatus === 1) return '盘点锁定中'
  if (isMatched === 1) return '商品已关联定金找货'
}

/** The line with which a sales order starts. */
export function toOrderLine({ productCode, showCode, source, shop, wareHouse, imgUrl, name, productCount, sellPrice }: ScannedGood): ProductParam {
  const price = sellPrice ? String(sellPrice) : undefined
  return {
    id: productCode, showCode, source: source.name, shopName: shop.name, imgUrl, count: '1', productCount, isBooked: 2, isPayDeposit: 2, name,
    dealPrice: price, sellPrice: price ?? '', wareHouse: wareHouse.name, checked: true,
  }
}
