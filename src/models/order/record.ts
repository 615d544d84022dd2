import type { GivenCollection } from '../collection'
import type { DocumentGood } from '../good/good-line'
import type { Price } from '../good/record'
import type { ShipmentInfo } from '../logistics'
import { nameWithCode } from '../source-item'
import type { Named } from '../named'

export interface OrderCustomer extends Named {
  codeName: string
  points?: number
  customerGrade?: string
}
/** A customer as fields show him: 张三(0001). */
export const customerField = (customer: OrderCustomer) => ({ id: customer.id, name: nameWithCode(customer) })

/** An item of an order, as lists tell of it. */
export interface ListedProduct {
  productInfo: DocumentGood
  /** Of one piece. */
  dealPrice: Price
  /** 1 where it holds. */
  isBooked: number
  isMatched: number
  /** `SellStatus` */
  sellStatus: number
}
/** An item of an order, as it was sold. Prices that come twice are hidden once at most: `knownOf` finds the other one. */
export interface OrderProduct extends ListedProduct {
  count: number
  dealShowPrice?: Price
  sellPrice?: Price
  sellShowPrice?: Price
  depositPrice?: Price
  /** `ReceiptType` of its deposit. */
  isPayDeposit?: number
  /** What all its pieces have brought in, less points and refunds. */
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
  /** What the customer pays: the deal less deposit and points. */
  realAmount: Price
  depositAmount: Price
  balanceAmount: Price
  shop: Named
  isBookedOrder: number
  /** Both are empty records where there is none. */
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

/** What an edited order tells its list. */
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
  /** What is left, and what was given away. */
  count: number
  useCount: number
  createTime: string
  creator: string
  memo?: string
}
/** What gifts are looked for by. */
export interface GiftQuery {
  /** 1 in use, 2 stopped. */
  status: 1 | 2
  keywords: string
  /** For a sale. */
  isOrder?: true
}

/** What is entered for a gift; its stock counts only for a new one and is handed back unchanged with an edit. */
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
