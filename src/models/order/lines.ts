import { type DocumentGood, type GoodLine, goodOfDocument, goodOfRow } from '../good/good-line'
import type { GoodListItem } from '../good/list'
import type { ProductParam } from '../good/product-param'
import type { Price } from '../good/record'
import { type ScannedGood, goodOfScan } from '../good/scanned-good'
import { ReceiptType } from '../finance'
import { isHidden, knownOf } from '../hidden'
import { add, multiply, subtract } from '@/utils/money'
import { strPriceFormat } from '@/utils/price'
import type { OrderProduct } from './record'

/** An item in the form of an order. Prices and deposits are those of one piece. */
export interface SellFormLine extends GoodLine {
  count: string
  productCount: number
  /** Empty where the user may not see it. */
  sellPrice: string
  /** The price for calculating, also where the user may not see it. */
  realSellPrice: string
  dealPrice: string
  /** Empty without a deposit, and where the user may not see it. */
  depositPrice: string
  /** 1: the item was reserved, or found for the customer. */
  isBooked: number
  isMatch: number
  /** `ReceiptType` of its deposit. */
  isPayDeposit: number
  /** The price that the 95分 channel will probably pay. */
  fenEstimatePrice?: string
  /** The item is part of the order. */
  checked: boolean
}

const visiblePrice = (price: Price | null | undefined) =>
  isHidden(price) ? '' : String(strPriceFormat(price ?? '0', 0))
/** The same where an item may have no price yet, or 0 for one: it has to be typed. */
const visiblePriceOrEmpty = (price: Price | null | undefined) => String(strPriceFormat(price, '', true))
const newLine = (
  values: Pick<SellFormLine, 'id' | 'showCode' | 'name' | 'imgUrl'> & Partial<SellFormLine>,
): SellFormLine => ({
  source: '',
  shopName: '',
  wareHouse: '',
  count: '1',
  productCount: 1,
  sellPrice: '',
  realSellPrice: values.sellPrice ?? '',
  dealPrice: values.sellPrice ?? '',
  depositPrice: '',
  isBooked: 2,
  isMatch: 2,
  isPayDeposit: ReceiptType.Get,
  checked: true,
  ...values,
})

/** A row of the goods picker. */
export const lineOfRow = (row: GoodListItem) =>
  newLine({
    ...goodOfRow(row),
    productCount: row.productCount,
    sellPrice: visiblePriceOrEmpty(row.sellPrice),
    realSellPrice: String(knownOf(row.sellShowPrice, row.sellPrice) ?? ''),
  })

export const lineOfScan = (good: ScannedGood) =>
  newLine({ ...goodOfScan(good), productCount: good.productCount, sellPrice: visiblePriceOrEmpty(good.sellPrice) })

/** A line for an item that another page hands over. */
export const lineOfParam = ({
  sellPrice,
  realSellPrice,
  dealPrice,
  source = '',
  depositPrice = '',
  isBooked: _,
  isPayDeposit: __,
  ...item
}: ProductParam) =>
  newLine({
    ...item,
    source,
    depositPrice,
    sellPrice: visiblePriceOrEmpty(sellPrice),
    dealPrice: visiblePriceOrEmpty(dealPrice ?? sellPrice),
    realSellPrice: isHidden(realSellPrice) ? '' : String(realSellPrice ?? visiblePriceOrEmpty(sellPrice)),
    checked: true,
  })

export interface ReservedProduct {
  productInfo: DocumentGood
  count: number
  estimatePrice: Price
  depositPrice: Price
}
export const lineOfReserved = (
  { productInfo, count, estimatePrice, depositPrice }: ReservedProduct,
  isPayDeposit: number,
) =>
  newLine({
    ...goodOfDocument(productInfo),
    count: String(count),
    productCount: count,
    isBooked: 1,
    isPayDeposit,
    sellPrice: visiblePriceOrEmpty(estimatePrice),
    depositPrice: visiblePrice(depositPrice),
  })

export interface SourcedProduct {
  productInfo: DocumentGood
  sellPrice: Price
  realSellPrice: Price
}
export const lineOfSourced = (
  { productInfo, sellPrice, realSellPrice }: SourcedProduct,
  isPayDeposit: number,
  depositPrice: Price,
) =>
  newLine({
    ...goodOfDocument(productInfo),
    isMatch: 1,
    isPayDeposit,
    sellPrice: visiblePriceOrEmpty(sellPrice),
    realSellPrice: String(knownOf(realSellPrice, sellPrice) ?? ''),
    depositPrice: visiblePrice(depositPrice),
  })

export interface FenProduct {
  productCode: string
  count: number
  finalPrice: Price
}
/** A line for an item of the 95分 channel, with the number of pieces that it has sold and its price. */
export const lineOfFen = (good: DocumentGood & { sellPrice: Price }, sold?: FenProduct) =>
  newLine({
    ...goodOfDocument(good),
    count: String(sold?.count ?? 1),
    productCount: sold?.count ?? 1,
    sellPrice: visiblePrice(good.sellPrice),
    dealPrice: '',
    depositPrice: '0',
    fenEstimatePrice: visiblePrice(sold?.finalPrice),
  })

export const lineOfSold = ({
  productInfo,
  count,
  sellPrice,
  sellShowPrice,
  dealPrice,
  dealShowPrice,
  depositPrice,
  isBooked,
  isMatched,
  isPayDeposit = ReceiptType.Get,
}: OrderProduct) =>
  newLine({
    ...goodOfDocument(productInfo),
    count: String(count),
    productCount: count,
    isBooked,
    isMatch: isMatched,
    isPayDeposit,
    sellPrice: isHidden(sellShowPrice) ? '' : visiblePrice(sellPrice),
    realSellPrice: String(knownOf(sellShowPrice, sellPrice) ?? ''),
    dealPrice: String(knownOf(dealShowPrice, dealPrice) ?? ''),
    depositPrice: visiblePrice(depositPrice),
  })

/** The number of pieces, at least 1. */
export const piecesOf = ({ count }: Pick<SellFormLine, 'count'>) => parseInt(count) || 1
const chosenLines = (lines: readonly SellFormLine[]) => lines.filter(({ checked }) => checked)
export const piecesIn = (lines: readonly SellFormLine[]) =>
  chosenLines(lines).reduce((sum, line) => sum + piecesOf(line), 0)

export interface SellOrderAmounts {
  /** The original price, the agreed price, the paid deposit and the amount that is still due, all as decimal text. */
  originalAmount: string
  dealAmount: string
  depositAmount: string
  realAmount: string
}
/** The sums of the chosen lines: as the user may see them, or as they are sent. */
export function amountsOf(
  lines: readonly SellFormLine[],
  pointDeductAmount: string | number,
  prices: 'shown' | 'sent',
): SellOrderAmounts {
  const sum = (key: 'sellPrice' | 'realSellPrice' | 'dealPrice' | 'depositPrice') =>
    add(...chosenLines(lines).map((chosenLine) => multiply(chosenLine[key], piecesOf(chosenLine))))
  const [dealAmount, depositAmount] = [sum('dealPrice'), sum('depositPrice')]
  return {
    originalAmount: sum(prices === 'shown' ? 'sellPrice' : 'realSellPrice'),
    dealAmount,
    depositAmount,
    realAmount: subtract(dealAmount, depositAmount, pointDeductAmount),
  }
}

/**
 * Whether the customer has paid less than the deposits. An order doesn't tell how much is missing: it is neither part of
 * its sum nor paid back.
 */
export const lacksDeposit = (lines: readonly Pick<OrderProduct, 'isPayDeposit'>[]) =>
  lines.some(({ isPayDeposit }) => isPayDeposit === ReceiptType.UnGet || isPayDeposit === ReceiptType.PortionGet)
