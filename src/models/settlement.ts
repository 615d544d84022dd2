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
