import type { GivenCollection } from '../collection'
import type { DocumentGood } from '../good/good-line'
import type { Price } from '../good/record'
import type { ShipmentInfo } from '../logistics'
import { type Coded, nameWithCode } from '../source-item'
import type { Named } from '../named'

export interface OrderCustomer extends Named {
  codeName: string
  points?: number
  customerGrade?: string
}
/** A customer as fields show him: 张三(0001). */
export const customerField = (customer: Coded & { id: string }) => ({ id: customer.id, name: nameWithCode(customer) })

/** An item of an order in lists. */
export interface ListedProduct {
  productInfo: DocumentGood
  /** The price of one piece. */
  dealPrice: Price
  /** 1: yes. */
  isBooked: number
  isMatched: number
  /** `SellStatus` */
  sellStatus: number
}
/**
 * An item of an order, as it was sold. Some of its prices come under two keys, of which one may be hidden: `knownOf`
 * finds the other.
 */
export interface OrderProduct extends ListedProduct {
  count: number
  dealShowPrice?: Price
  sellPrice?: Price
  sellShowPrice?: Price
  depositPrice?: Price
  /** `ReceiptType` of its deposit. */
  isPayDeposit?: number
  /** The amount that all pieces have brought in, without points and refunds. */
  finalAmount?: Price
  finalShowAmount?: Price
}

export interface OrderPriceLine {
  title: string
  amount: Price
  children?: { title: string; amount: Price }[]
}

export interface SaleOrder {
  id: string
  showCode: string
  /** `OrderState` */
  orderStatus: number
  /** 1 shipped, 2 not. */
  shipmentStatus: number
  /** `ReceiptType` */
  receiptStatus: number
  editStatus: boolean
  shipment?: ShipmentInfo & { id?: string }
  price?: OrderPriceLine[]
  customer: OrderCustomer
  saleChannel1?: Named
  saleChannel2?: Named
  receivablesInfo?: GivenCollection
  refundInfo?: GivenCollection
  /** 0 none, 1 to be paid, 2 paid. */
  refundStatus: number
  products: OrderProduct[]
  gifts?: (Named & { count: number; imgUrl?: string })[]
  isUseScore: number
  usePoint?: number
  getPoint?: number
  pointDeductAmount?: Price
  mainSeller?: Named
  subSellers?: Named[]
  sellTime: string
  cancelTime?: string
  memo?: string
  dealAmount: Price
  /** The amount that the customer pays: the price without deposit and points. */
  realAmount: Price
  depositAmount: Price
  balanceAmount: Price
  shop: Named
  isBookedOrder: number
  /** Empty records if there is none. */
  bookedOrder?: { id?: string; showCode?: string }
  isDepositMatch: number
  depositMatch?: { id?: string; showCode?: string }
  afterSales?: { id: string; showCode: string; afterSalesType: number }[]
  ddOrderNo?: string
}

/** An order in its list. */
export interface SaleOrderListRow {
  orderId: string
  customerName: string
  customerCodeName: string
  /** How the money came. */
  receiptBillWay?: string
  shipmentStatus: number
  orderStatus: number
  products: ListedProduct[]
  hasGift: number
  productCount: number
  receiptStatus: number
  realAmount: Price
  sellTime: string
  mainSeller?: Named
  subSellersCount: number
}

/** The changed values of an edited order, for its row in the list. */
export interface EditedOrder {
  id: string
  mainSeller?: Named
  products: { id: string; dealPrice: string; count: string }[]
  subSellersCount: number
  realAmount: string
}

/** The figures over the list: each a number, a slash and a unit. */
export type SaleOrderListStats = Record<
  | 'orderCount'
  | 'productCount'
  | 'saleAmount'
  | 'profit'
  | 'profitAmount'
  | 'sellAmount'
  | 'costAmount'
  | 'totalComprehensiveCost'
  | 'profitRate',
  string
>
export type SellAmountStats = Record<
  | 'realAmount'
  | 'dealAmount'
  | 'originAmount'
  | 'increaseAmount'
  | 'reduceAmount'
  | 'aftersalesAmount'
  | 'pointDeductAmount'
  | 'billChangeAmount',
  Price
> & {
  saleChannel1?: { totalAmount: Price; details?: { name: string; amount: Price }[] }
}

export interface Gift {
  id: string
  name: string
  imageUrl?: string
  /** The gifts in stock, and those given away. */
  count: number
  useCount: number
  createTime: string
  creator: string
  memo?: string
}
/** The query for gifts. */
export interface GiftQuery {
  /** 1 in use, 2 stopped. */
  status: 1 | 2
  keywords: string
  /** Gifts for a sale. */
  isOrder?: true
}

/**
 * The entered values of a gift. The stock can be set only for a new gift; for an existing one it is sent back
 * unchanged.
 */
export interface GiftForm {
  name: string
  memo: string
  imageUrl: string
  count: number | string
}
export interface GiftLogEntry {
  recordTitle: string
  operationTime: string
  content: string
  operator: string
}
