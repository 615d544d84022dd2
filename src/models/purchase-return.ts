import { finder } from '@/utils/finder'
import { add, multiply } from '@/utils/money'
import type { GivenCollection, ReceivablesInfo } from './collection'
import type { GoodListItem } from './good/list'
import type { Price } from './good/record'
import { HIDDEN, isHidden, knownOf } from './hidden'
import { type SavedShipment, type ShipmentInfo, isDone } from './logistics'
import type { Amounts, CategoryChoice, Days, TagChoice } from './order/list'
import { sentCollection } from './order/payload'
import type { SourceItem } from './source-item'
import type { Named } from './named'
import { statusWithParts } from './open-money'

// Goods that are returned to their provider, who refunds their cost if it was paid.

export const PurchaseReturnReason: SourceItem<number>[] = [
  { id: 1, name: '寄卖到期' },
  { id: 2, name: '鉴定不过' },
  { id: 3, name: '成色不符' },
  { id: 4, name: '客户召回' },
  { id: 5, name: '其他' },
]

export interface PurchaseReturnProduct {
  productInfo: Named & {
    showCode: string
    imageUrl: string
    source?: { name: string }
    warehouse?: { name: string }
    shop?: { name: string }
  }
  count: number
  /** Of one piece. */
  costPrice: Price
  /** 2: the provider has been paid. */
  costPayStatus: number
}
interface ReturnBase {
  id: string
  showCode: string
  returnTime: string
  memo?: string
  products?: PurchaseReturnProduct[]
  productCount: number
  /** The cost of the goods. */
  returnAmount: Price
  /** 1 shipped, 2 not yet. */
  shipmentStatus: number
  /** 1 the refund hasn't come, 2 it has, 3 nothing is due. */
  receiptStatus: number
  receivablesInfo?: GivenCollection
}
export interface PurchaseReturn extends ReturnBase {
  customer: Named & { shopCode: string }
  reason?: { id: number | string; name: string }
  /** Its id is the parcel's. */
  shipment?: SavedShipment & { id: string }
  createUser?: Named
}
/** The same in the list. */
export interface PurchaseReturnRow extends ReturnBase {
  customerName: string
  customerCodeName: string
  createUser: string
}

export const RefundType: SourceItem<number>[] = [
  { id: 1, name: '未收款' },
  { id: 2, name: '已收款' },
]
/** Whether the provider has refunded the cost, or a part of it. */
export const refundStatus = ({
  receiptStatus,
  receivablesInfo,
}: Pick<ReturnBase, 'receiptStatus' | 'receivablesInfo'>) => statusWithParts(receiptStatus, receivablesInfo)
export const isClaimed = ({ receiptStatus }: Pick<ReturnBase, 'receiptStatus'>) => receiptStatus !== 3
/** Whether a return can still be changed: neither goods nor money have moved. */
export const isOpen = ({ shipmentStatus, receiptStatus }: Pick<ReturnBase, 'shipmentStatus' | 'receiptStatus'>) =>
  !isDone(shipmentStatus) && receiptStatus !== 2

/** An item in the form of a return. */
export interface ReturnGoodsLine {
  id: string
  showCode: string
  name: string
  imgUrl: string
  source?: string
  shopName: string
  wareHouse: string
  count: string
  costPrice: Price
  /** 2: the provider has been paid. */
  paymentStatus?: number
}
const isPaidFor = ({ paymentStatus }: Pick<ReturnGoodsLine, 'paymentStatus'>) => Number(paymentStatus) === 2

const costOfLines = (lines: readonly Pick<ReturnGoodsLine, 'count' | 'costPrice'>[]): string =>
  lines.some(({ costPrice }) => knownOf(costPrice) === undefined)
    ? HIDDEN
    : add(...lines.map(({ count, costPrice }) => multiply(costPrice, count)))
/** The cost of the goods, and the part that was paid and has to be refunded. A sum is hidden if a part of it is. */
export const returnSums = (lines: readonly Pick<ReturnGoodsLine, 'count' | 'costPrice' | 'paymentStatus'>[]) => ({
  pieces: Number(add(...lines.map(({ count }) => count))),
  cost: costOfLines(lines),
  due: costOfLines(lines.filter(isPaidFor)),
})

export const lineOfGood = ({
  id,
  showCode,
  source,
  shopName,
  imgUrl,
  name,
  costPrice = 0,
  wareHouse,
  costPaymentStatus,
}: GoodListItem): ReturnGoodsLine => ({
  id,
  showCode,
  source,
  shopName,
  imgUrl,
  name,
  costPrice,
  wareHouse,
  count: '1',
  paymentStatus: costPaymentStatus,
})
export const lineOfProduct = ({
  productInfo: { id, showCode, name, imageUrl, source, shop, warehouse },
  count,
  costPrice,
  costPayStatus,
}: PurchaseReturnProduct): ReturnGoodsLine => ({
  id,
  showCode,
  name,
  imgUrl: imageUrl,
  source: source?.name ?? '',
  shopName: shop?.name ?? '',
  wareHouse: warehouse?.name ?? '',
  count: String(count),
  costPrice,
  paymentStatus: costPayStatus,
})

/**
 * The lines with the costs that their goods have by now, and whether they were paid for. Pieces that were sold or moved to
 * another warehouse since are left out. Goods that are gone stay.
 */
export function renewed(lines: readonly ReturnGoodsLine[], goods: readonly GoodListItem[]) {
  const find = finder(goods, ({ id }) => id)
  return lines.map((line): ReturnGoodsLine => {
    const { costPrice, costPaymentStatus, productCount } = find(line.id)[0] ?? {}
    return {
      ...line,
      count: productCount ? String(Math.min(Number(line.count), productCount)) : line.count,
      costPrice: knownOf(costPrice) ?? line.costPrice,
      paymentStatus: costPaymentStatus ?? line.paymentStatus,
    }
  })
}

/** The values of a return's form. */
export interface ReturnForm {
  returnTime: string
  /** Required. */
  reason?: number
  memo: string
}
interface Delivery {
  shipmentStatus: number
  shipment: ShipmentInfo
}
const sentLines = (lines: readonly ReturnGoodsLine[]) => lines.map(({ id, count }) => ({ id, count }))
/** The collection for the server, which calculates the sum itself: one that the user may not see is never sent. */
const sentRefund = (collection: ReceivablesInfo, due: Price = HIDDEN) => {
  const { receivable, ...rest } = sentCollection(collection, String(due))
  return isHidden(receivable) ? rest : { ...rest, receivable }
}
export function toPurchaseReturn(
  customerId: string,
  { returnTime, reason, memo }: ReturnForm,
  lines: readonly ReturnGoodsLine[],
  collection: ReceivablesInfo,
  { shipmentStatus, shipment }: Delivery,
) {
  const { cost, due } = returnSums(lines)
  return {
    customerId,
    returnTime,
    reason: reason!,
    memo,
    products: sentLines(lines),
    ...(!isHidden(cost) && { returnAmount: cost }),
    shipmentStatus,
    ...(isDone(shipmentStatus) && { shipment }),
    receivablesInfo: sentRefund(collection, due),
  }
}
export type PurchaseReturnPayload = ReturnType<typeof toPurchaseReturn>
/** The changes of a return. Goods, provider and shipment can't be changed. */
export const toChangedReturn = (
  { id, customer, products = [], receivablesInfo }: PurchaseReturn,
  { returnTime, reason, memo }: ReturnForm,
  collection: ReceivablesInfo,
) => ({
  id,
  customerId: customer.id,
  returnTime,
  reason: reason!,
  memo,
  products: sentLines(products.map(lineOfProduct)),
  receivablesInfo: sentRefund(collection, receivablesInfo?.receivable),
})
export type PurchaseReturnEditPayload = ReturnType<typeof toChangedReturn>

/** What lists are asked for. */
interface PurchaseReturnSelect {
  returnTimeRange: Days
  returnAmount: Amounts
  provider?: string[]
  buyer?: string[]
  warehouse?: string[]
  brand?: string[]
  source?: string[]
  newOrOld: string[]
  category: CategoryChoice[]
  tagList: TagChoice
  receiptStatus?: number
  shipmentStatus?: number
}
export interface PurchaseReturnQuery {
  keywords: string
  select: PurchaseReturnSelect
}
