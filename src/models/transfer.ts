/*
 * Turns goods from four sources into one kind of form line, and lines into the payload that a
 * transfer sends. A chosen row, a scanned item and a product handed over by a page give one line
 * each, while a recorded transfer gives a line for each of its goods. All four go through
 * `transferLine`, so prices and counts become text in the same way wherever the goods came from.
 * `toTransferPayload` then drops what is only shown. The other types describe recorded transfers,
 * their list with its filters, and the statistics.
 */
import { type GoodLine, goodOfDocument, goodOfRow } from './good/good-line'
import type { GoodListItem } from './good/list'
import type { ProductParam } from './good/product-param'
import type { Price } from './good/record'
import { type ScannedGood, goodOfScan } from './good/scanned-good'
import type { LogisticsTrack, ParcelSummary, SavedShipment, ShipmentInfo } from './logistics'
import type { CategoryChoice, Days, TagChoice } from './order/list'
import { strPriceFormat } from '@/utils/price'

/** Goods on their way to another warehouse, or already there. */
export interface StockTransfer {
  id: string
  showCode: string
  /** 1 in transit, 2 done. */
  stockTransfer: number
  productCount: number
  warehouseName: string
  /** By the warehouse that they came from. */
  products: { warehouseId: string; warehouseName: string; count: number; productInfo: TransferredGood[] }[]
  /** `id` is the shipment's own. */
  shipment: SavedShipment & { id: string }
  logisticsTrack?: LogisticsTrack
  operator?: string
  operateTime?: string
  memo?: string
  inTransitStatus: number
  /** The goods were moved back, which can be done once. */
  isBack: boolean
}
export interface TransferredGood {
  id: string
  showCode: string
  name: string
  imgUrl: string
  shop?: { name: string }
  source?: { name: string }
  warehouse?: { name: string }
  costPrice: Price
  sellPrice: Price
  count: number
}
export const isUnderWay = ({ stockTransfer }: Pick<StockTransfer, 'stockTransfer'>) => stockTransfer === 1

export interface TransferListRow extends ParcelSummary {
  id: string
  warehouseName: string
  stockTransfer: number
  imgUrl?: string[]
  productCount: number
  operateTime: string
  operator: string
}
/** Whose transfers, and of which days. */
export interface TransferScope {
  operateTimeRange?: Days
  iQueryOwn?: 1
}
export interface TransferListQuery extends Pick<TransferScope, 'iQueryOwn'> {
  wareHouseIds: string[]
  select: {
    operateTimeRange: Days
    shopIds: string[]
    oldWareHouseIds: string[]
    targetWareHouseIds: string[]
    operators: string[]
    providers: string[]
    tagList: TagChoice
    brands: string[]
    categorys: CategoryChoice[]
    sources: string[]
    newOrOlds: string[]
    trackStatus?: number[]
  }
  keyWords?: string
  type?: number
}
export interface TransferSummary {
  productCount: number
  wareHouseCount: number
  operatorCount: number
}
export interface TransferStatisticsRow {
  name: string
  productCount: number
}

/** An item in the form of a transfer. */
export interface TransferFormLine extends GoodLine {
  costPrice: string
  sellPrice: string
  /** Pieces to move. */
  count: string
}
/** A price that may be hidden, or missing. */
const priceText = (value: Price | null | undefined) => String(strPriceFormat(value, '-'))
type Priced = { [key in 'costPrice' | 'sellPrice']?: Price | null }
/**
 * The prices are written after the spread of `good`, and so replace what a source may have put
 * there under the same names. A count of 3 becomes '3', as the form keeps text.
 */
const transferLine = (good: GoodLine, { costPrice, sellPrice }: Priced, count: number | string): TransferFormLine => ({
  ...good,
  costPrice: priceText(costPrice),
  sellPrice: priceText(sellPrice),
  count: String(count),
})

export const transferLineOfRow = (row: GoodListItem) => transferLine(goodOfRow(row), row, row.productCount)
export const transferLineOfScan = (good: ScannedGood) => transferLine(goodOfScan(good), good, good.productCount)
/**
 * Names the fields one by one, so that the product's others, such as `isBooked`, stay out of the
 * line. The pieces to move are its `count`, not its `productCount`.
 */
export function transferLineOfProduct(product: ProductParam): TransferFormLine {
  const { id, showCode, name, imgUrl, source = '', shopName, wareHouse, count } = product
  return transferLine({ id, showCode, name, imgUrl, source, shopName, wareHouse }, product, count)
}
/**
 * Flattens the groups by warehouse: two groups with 2 and 3 goods give five lines. The name and
 * count of the group are left out, as each good brings its own count.
 */
export const transferLinesOf = ({ products }: Pick<StockTransfer, 'products'>) =>
  products.flatMap(({ productInfo }) =>
    productInfo.map((good) => transferLine(goodOfDocument({ ...good, imageUrl: good.imgUrl }), good, good.count)),
  )

/** What is sent of both kinds: goods to another warehouse, and back home. */
interface TransferPayload {
  inTransitStatus: 2
  /** Only where it is recorded how they travel. */
  shipment?: ShipmentInfo & { id?: string }
  products: { id: string; count: string }[]
}
export type NewTransfer = TransferPayload & { warehouseId: string; memo: string }
export type TransferBack = TransferPayload & { id: string }
/**
 * Without a shipment the spread adds nothing, so the payload has no `shipment` key at all.
 */
export const toTransferPayload = (
  lines: readonly TransferFormLine[],
  shipment?: TransferPayload['shipment'],
): TransferPayload => ({
  inTransitStatus: 2,
  ...(shipment && { shipment }),
  products: lines.map(({ id, count }) => ({ id, count })),
})
