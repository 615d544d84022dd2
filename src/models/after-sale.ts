import type { GivenCollection, ReceivablesInfo } from './collection'
import { type GoodLine, goodOfDocument } from './good/good-line'
import { ReceiptType } from './finance'
import type { Price } from './good/record'
import { HIDDEN, isHidden, knownOf } from './hidden'
import type { ShipmentInfo } from './logistics'
import { type SellFormLine, amountsOf, lineOfSold } from './order/lines'
import { sentCollection } from './order/payload'
import type { Amounts, CategoryChoice, Days, TagChoice } from './order/list'
import type { OrderCustomer, OrderPriceLine, OrderProduct, SaleOrder } from './order/record'
import { SellStatus, isStillSold } from './order/states'
import { NO_RIGHT } from './rights'
import { type SourceItem, getDicName } from './source-item'
import { add, compare, subtract } from '@/utils/money'
import type { PagePath } from '@/shell'
import type { Named } from './named'
import { paidBack } from './open-money'

// The kinds of cases after a sale.

export const AfterSaleType: SourceItem<number>[] = [
  { id: 1, name: '退货' },
  { id: 2, name: '换货' },
  { id: 3, name: '退款' },
  { id: 4, name: '换货退货' },
]
/**
 * An exchange has two records: EXCHANGE for the goods given out and the difference, EXCHANGE_RETURN for the returned
 * goods.
 */
export const AfterSaleKind = { RETURN: 1, EXCHANGE: 2, REFUND: 3, EXCHANGE_RETURN: 4 } as const

export const OrderReceiveType: SourceItem<number>[] = [
  { id: 2, name: '顺丰' },
  { id: 1, name: '送回' },
  { id: 3, name: '其他' },
]
export const ReceiveGoodStatus: SourceItem<number>[] = [
  { id: 1, name: '已收货' },
  { id: 2, name: '未收货' },
]
/** The same states in the form. */
export const receiptStates: SourceItem<number>[] = [
  { id: 2, name: '待收货' },
  { id: 1, name: '已收货' },
]
export const IsBackWallet: SourceItem<number>[] = [
  { id: 1, name: '是' },
  { id: 2, name: '否' },
]

/** Whether money that is given back goes into the customer's wallet. */
export const DepositType = { Is: 1, Not: 2 } as const

/** How an order is cancelled: where the customer's money goes, and why. */
export interface Cancellation {
  /** `DepositType`: into the customer's wallet, or to his `account`. */
  isDeposit: number
  account?: string
  cancelReason?: number
  cancelMemo: string
}

/** What the pages for cancelling a reservation or a sourcing order get. */
export interface CancelSummary {
  id: string
  orderStatus?: number
  showCode: string
  /** `ReceiptType` of its deposit. */
  receiptStatus: number
  depositAmount: Price
  receivablesInfo?: GivenCollection
  /** The part of the deposit that was paid back. */
  refundAmount?: Price
  customer: Pick<OrderCustomer, 'id' | 'name'> & { codeName?: string }
  /** The reserved goods that aren't sold yet. Only their deposits are returned. */
  productInfo?: { products: { depositPrice: Price; count: number }[] }[]
}

/** An item of a case in a list. */
interface ListedCaseProduct extends Pick<OrderProduct, 'productInfo'> {
  /** The amount that the customer gets back for the item. */
  refund?: Price
  /** 1: the consignor has been paid. */
  settlementStatus?: number
}
/** An item of a case. Some of its prices come under two keys, of which one may be hidden: `knownOf` finds the other. */
export interface AfterSaleProduct extends ListedCaseProduct {
  count: number
  /** 1: the item was returned. Any other number: it was given out. */
  productType: number
  /** The amount that the customer has paid for the item after all deductions, or gets back. */
  finalPrice: Price
  finalShowPrice: Price
  dealPrice?: Price
  dealShowPrice?: Price
}
export const comesBack = ({ productType }: Pick<AfterSaleProduct, 'productType'>) => productType === 1

export interface AfterSales {
  id: string
  showCode: string
  /** `AfterSaleType` */
  afterSalesType: number
  order: { id: string; showCode: string }
  /** The other record of an exchange. */
  aboutAfterSale?: { id: string; showCode: string }
  /** `account`: the customer's account for the refund. */
  customer: Named & { showCode: string; account?: string }
  sponsor?: Named
  sponsorTime: string
  memo?: string
  products: AfterSaleProduct[]
  /** The value of the goods given out, or of the returned goods, or the refund. */
  receivables: Price
  refund: Price
  /** Below 0 the shop pays the difference, above 0 the customer does. */
  afterSalesAmount: Price
  afterSalesShowAmount: Price
  /** The amount that the shop has to pay or has paid. */
  needRefund: string
  isDeposit?: number
  usePoint?: number
  getPoint?: number
  pointDeductAmount?: number
  /** The payment to the customer, or the collection from him. */
  receiptInfo?: GivenCollection
  /** The `ReceiptType` of the case, and that of its order. */
  payStatus: number
  orderReceiptStatus: number
  /** 1: the returned goods have arrived. */
  shipmentStatus: number
  /** `id` is the parcel's. */
  shipment?: ShipmentInfo & { id: string }
  editStatus: boolean
  price?: OrderPriceLine[]
}

/** A case in the list. An exchange is listed by its returned goods. */
export interface AfterSalesListItem {
  orderId: string
  afterSalesType: number
  customer: { name: string; showCode: string }
  shippingStatus: number
  payStatus: number
  afterSalesAmount: Price
  productCount: number
  products: ListedCaseProduct[]
  sponsorTime: string
  sponsor?: { name: string }
}
/** The query of the list of cases. */
export interface AfterSalesQuery {
  select: {
    /** `AfterSaleType` */
    orderType: number[]
    afterSellTimeRange: Days
    category: CategoryChoice[]
    saleChannel: CategoryChoice[]
    tags: TagChoice
    realAmount: Amounts
    /** Each a list with one value. */
    payStatus: number[]
    shippingStatus: number[]
    customerType: number[]
    receiptVoucher: number[]
    sponsor?: string[]
    customerId?: string[]
    sellerId?: string[]
    brand?: string[]
    warehouseId?: string[]
    resource?: string[]
    from?: string[]
    shopId?: string[]
  }
  keywords?: string
}
export type AfterSalesSummary = Record<'orderCount' | 'afterSaleRate' | 'amount' | 'productCount', string>

/** An item of the order in the form of a case. */
export interface AfterSaleGoodLine extends GoodLine {
  count: string
  isBooked: number
  /** The amount that the customer gets back for the item, for calculating and as the user may see it. */
  amount?: string
  shown: Price
  checked: boolean
}
const lineOf = ({ productInfo, count }: Pick<OrderProduct, 'productInfo' | 'count'>) => ({
  ...goodOfDocument(productInfo),
  count: String(count),
  checked: true,
})
/** An amount that comes under two keys. If both are hidden it is unknown. */
const amountOf = (...amounts: (Price | undefined)[]) => {
  const [visible, hidden] = [knownOf(...amounts), amounts.some(isHidden)]
  return {
    amount: visible === undefined && hidden ? undefined : add(visible),
    shown: hidden ? HIDDEN : (visible ?? 0),
  }
}
/** The goods of an order that can still be returned. */
export const linesOfOrder = ({ products }: Pick<SaleOrder, 'products'>): AfterSaleGoodLine[] =>
  products.filter(isStillSold).map((product) => ({
    ...lineOf(product),
    isBooked: product.isBooked,
    ...amountOf(product.finalShowAmount, product.finalAmount),
  }))
/** The returned or refunded goods of a saved case. */
export const linesOfCase = ({
  afterSalesType,
  products,
}: Pick<AfterSales, 'afterSalesType' | 'products'>): AfterSaleGoodLine[] =>
  products
    .filter((product) => afterSalesType !== AfterSaleKind.EXCHANGE || comesBack(product))
    .map((product) => ({
      ...lineOf(product),
      isBooked: 2,
      ...amountOf(product.finalShowPrice, product.finalPrice),
    }))

/** The goods given out in a saved exchange. */
export const outgoingOf = ({ products }: Pick<AfterSales, 'products'>) => {
  const outgoing = products.filter((product) => !comesBack(product))
  return outgoing.map(({ dealPrice = 0, finalPrice, finalShowPrice, ...product }) =>
    lineOfSold({
      ...product,
      dealPrice,
      sellPrice: finalPrice,
      sellShowPrice: finalShowPrice,
      isBooked: 2,
      isMatched: 2,
      sellStatus: SellStatus.SOLD,
    }),
  )
}

const chosenLines = (lines: readonly AfterSaleGoodLine[]) => lines.filter(({ checked }) => checked)
export const returnTotal = (lines: readonly AfterSaleGoodLine[]) =>
  add(...chosenLines(lines).map(({ amount }) => amount))
/** The message if the total is unknown, so that it can't be sent. */
export const unknownAmount = (lines: readonly AfterSaleGoodLine[]) =>
  chosenLines(lines).some(({ amount }) => amount === undefined) ? NO_RIGHT : undefined
/** The total for display; hidden if a part of it is. */
export const shownOf = (lines: readonly AfterSaleGoodLine[], total: string): Price =>
  chosenLines(lines).some(({ shown }) => isHidden(shown)) ? HIDDEN : total

/** The amounts of an exchange: below 0 the shop owes the difference to the customer, above 0 the customer owes it. */
export function exchangeSums(
  incoming: readonly AfterSaleGoodLine[],
  outgoing: readonly SellFormLine[],
  pointDeductAmount: string | number = 0,
) {
  const { dealAmount } = amountsOf(outgoing, 0, 'sent')
  const [out, back] = [subtract(dealAmount, pointDeductAmount), returnTotal(incoming)]
  return {
    /** `deal` is the price before points are deducted. */ deal: dealAmount,
    out,
    back,
    difference: subtract(out, back),
  }
}

/** The person who handles a case, its day and reason. `account` is the customer's, if the form asks for it. */
export interface AfterSaleForm {
  sponsor?: Named
  sponsorTime: string
  memo: string
  customerAccount?: string
  isDeposit: number
}
/** Whether and how the returned goods are sent. */
export interface AfterSaleReceipt {
  shipmentStatus: number
  shipment: ShipmentInfo
}

const formValues = ({ sponsor, sponsorTime, memo, customerAccount }: AfterSaleForm) => ({
  sponsor: sponsor?.id,
  sponsorTime,
  memo,
  ...(customerAccount !== undefined && { customerAccount }),
})
const ofOrder = ({ id, showCode, customer }: Pick<SaleOrder, 'id' | 'showCode' | 'customer'>) => ({
  orderId: id,
  orderShowCode: showCode,
  customerId: customer.id,
})
const toPieces = (lines: readonly AfterSaleGoodLine[]) => lines.map(({ id, count }) => ({ id, count }))
const soldGoods = (lines: readonly SellFormLine[]) =>
  lines.map(({ id, dealPrice, sellPrice, realSellPrice, count }) => ({
    id,
    dealPrice,
    finalPrice: dealPrice,
    adjustPrice: Number(subtract(dealPrice, realSellPrice || sellPrice)),
    count,
  }))
const sentDifference = (collection: ReceivablesInfo, difference: string) => ({
  ...sentCollection(collection, difference),
  receivable: Number(difference),
})
const negated = (amount: string) => Number(subtract(0, amount))
type Order = Parameters<typeof ofOrder>[0]

export const toNewReturn = (
  order: Order,
  form: AfterSaleForm,
  lines: readonly AfterSaleGoodLine[],
  receipt: AfterSaleReceipt,
) => ({
  ...formValues(form),
  ...ofOrder(order),
  ...receipt,
  afterSalesType: AfterSaleKind.RETURN,
  isUseScore: 2,
  isDeposit: form.isDeposit,
  returnProducts: toPieces(chosenLines(lines)),
  products: [],
  receivables: 0,
  refund: Number(returnTotal(lines)),
  afterSalesAmount: negated(returnTotal(lines)),
})
export function toNewExchange(
  order: Order,
  form: AfterSaleForm,
  incoming: readonly AfterSaleGoodLine[],
  outgoing: readonly SellFormLine[],
  receipt: AfterSaleReceipt,
  collection?: ReceivablesInfo,
) {
  const { out, back, difference } = exchangeSums(incoming, outgoing)
  return {
    ...formValues(form),
    ...ofOrder(order),
    ...receipt,
    afterSalesType: AfterSaleKind.EXCHANGE,
    isDeposit: form.isDeposit,
    returnProducts: toPieces(chosenLines(incoming)),
    products: soldGoods(outgoing),
    receivables: Number(out),
    refund: Number(back),
    afterSalesAmount: Number(difference),
    ...(collection && { receivablesInfo: sentDifference(collection, difference) }),
  }
}
/** The refund is divided among all goods of the order; none is returned. */
export const toNewRefund = (
  order: Order,
  form: AfterSaleForm,
  lines: readonly AfterSaleGoodLine[],
  amount: string,
) => ({
  ...formValues(form),
  ...ofOrder(order),
  afterSalesType: AfterSaleKind.REFUND,
  isUseScore: 2,
  shipmentStatus: 2,
  isDeposit: form.isDeposit,
  returnProducts: toPieces(lines),
  products: [],
  receivables: 0,
  refund: amount,
  afterSalesAmount: negated(amount),
})
export type NewAfterSale =
  ReturnType<typeof toNewReturn> | ReturnType<typeof toNewExchange> | ReturnType<typeof toNewRefund>

export const toChangedReturn = (id: string, form: AfterSaleForm, lines: readonly AfterSaleGoodLine[]) => ({
  ...formValues(form),
  id,
  receivables: 0,
  afterSalesAmount: negated(returnTotal(lines)),
})
export const toChangedRefund = (id: string, form: AfterSaleForm, amount: string) => ({
  ...formValues(form),
  id,
  receivables: 0,
  afterSalesAmount: negated(amount),
  isDeposit: form.isDeposit,
})
export function toChangedExchange(
  id: string,
  form: AfterSaleForm,
  { deal, back, difference }: ReturnType<typeof exchangeSums>,
  due: string,
  collection?: ReceivablesInfo,
) {
  return {
    ...formValues(form),
    id,
    receivables: Number(deal),
    refund: Number(back),
    afterSalesAmount: Number(difference),
    isDeposit: form.isDeposit,
    ...(collection && { receivablesInfo: sentDifference(collection, due) }),
  }
}
export type ChangedAfterSale =
  ReturnType<typeof toChangedReturn> | ReturnType<typeof toChangedRefund> | ReturnType<typeof toChangedExchange>

/** The most that can be refunded: what the customer's goods have brought in, less what he still has to pay. */
export function refundLimit({ products, open }: Pick<SaleOrder, 'products'> & { open: string }): Price {
  const lines = linesOfOrder({ products })
  if (!lines.length || unknownAmount(lines)) return HIDDEN
  return paidBack(returnTotal(lines), compare(open, 0) > 0 ? open : '0')
}
/** The message if a refund is empty or too high. */
export function refundError(amount: string, limit: Price = HIDDEN, dealAmount?: Price) {
  if (!amount) return '请填写退款金额'
  if (!/^\d+(\.\d\d?)?$/.test(amount)) return '请填写正确的退款金额'
  if (compare(amount, 0) === 0) return '退款金额不可为0'
  if (isHidden(limit) || compare(amount, limit) <= 0) return undefined
  return compare(amount, dealAmount) > 0 ? '退款金额不可大于成交价' : `退款金额不可大于¥${limit}`
}

/** The amount that the shop owes for a return or a refund; 0 if the customer owes something. */
export function owedAmount({
  afterSalesType,
  afterSalesAmount,
}: Pick<AfterSales, 'afterSalesType' | 'afterSalesAmount'>): Price {
  if (isHidden(afterSalesAmount)) return HIDDEN
  return afterSalesType === AfterSaleKind.EXCHANGE_RETURN || compare(afterSalesAmount, 0) > 0
    ? '-'
    : subtract(0, afterSalesAmount)
}
/** Whether money is due for the case, or was. A customer may pay the difference of an exchange in several parts. */
export const hasPayment = ({ payStatus }: Pick<AfterSales, 'payStatus'>) => payStatus !== ReceiptType.ShouldntGet
export const kindName = ({ afterSalesType }: Pick<AfterSales, 'afterSalesType'>) =>
  getDicName(AfterSaleType, afterSalesType)
/** The page of a case, with its query. The returned goods of an exchange are shown like a return. */
export function caseRoute({
  id,
  afterSalesType,
}: Pick<AfterSales, 'id' | 'afterSalesType'>): [page: PagePath, query: object] {
  const pages: Record<number, PagePath> = {
    [AfterSaleKind.EXCHANGE]: 'pages/after-sale/exchange/detail',
    [AfterSaleKind.REFUND]: 'pages/after-sale/refund/detail',
  }
  return [
    pages[afterSalesType] ?? 'pages/after-sale/sale-return/detail',
    { id, ...(afterSalesType === AfterSaleKind.EXCHANGE_RETURN && { type: 'exchange' }) },
  ]
}
/** The status that goods of the order get by each kind of case. */
export const sellStatusAfter: Record<number, number> = {
  [AfterSaleKind.RETURN]: SellStatus.RETURNED,
  [AfterSaleKind.EXCHANGE]: SellStatus.EXCHANGED,
  [AfterSaleKind.REFUND]: SellStatus.REFUNDED,
}
