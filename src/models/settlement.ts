import type { Price } from './good/record'

/** A consigned item that was sold: the same goods sold in two orders are two rows. */
export interface SettleGoodsRow {
  productCode: string
  orderCode: string
  productShowCode: string
  productName: string
  productSource: string
  productCount: number
  imgUrl: string
  costPrice: Price
  sellPrice?: Price
  /** "YYYY-MM-DDTHH:mm:ss" */
  sellTime?: string
  shopName: string
  wareHouseName: string
  /** The server's code of the sale, which a settlement sends back. */
  saleType: number
  storageStatus: number
  storageStatusName: string
}

/** A line of a settlement form. */
export interface SettleGoodsLine {
  id: string
  orderNo: string
  showCode: string
  name: string
  source: string
  count: number
  imgUrl: string
  costPrice: Price
  shopName: string
  wareHouse: string
  saleType: number
}
export const toSettleRow = (line: SettleGoodsLine): SettleGoodsRow => ({
  productCode: line.id, orderCode: line.orderNo, productShowCode: line.showCode, productName: line.name, productSource: line.source, productCount: line.count,
  imgUrl: line.imgUrl, costPrice: line.costPrice, shopName: line.shopName, wareHouseName: line.wareHouse, saleType: line.saleType, storageStatus: 0, storageStatusName: '',
})

/** Whole days since the sale. */
export const soldDays = ({ sellTime = '' }: SettleGoodsRow) => Math.floor((Date.now() - Date.parse(sellTime)) / 86_400_000)

export interface SettleGoodsSelect {
  storageStatus?: number[]
  productProviders?: string[]
  soldDaysRange?: { minValue?: string; maxValue?: string }
  tagList?: { lookList?: string[]; lookNotList: string[] }
  categorys?: { parentCategoryId: string; children: string[] }[]
  brands?: string[]
  buyers?: string[]
  sellers?: string[]
}
