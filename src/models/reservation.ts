import type { CancelSummary } from './after-sale'
import type { GivenCollection, ReceivablesInfo } from './collection'
import type { CustomerPickItem } from './customer/record'
import { ReceiptType } from './finance'
import type { DocumentGood } from './good/good-line'
import { isHidden } from './hidden'
import type { Amounts, CategoryChoice, Days, TagChoice } from './order/list'
import type { Price } from './good/record'
import { type ReservedProduct, type SellFormLine, amountsOf, piecesOf } from './order/lines'
import { sentCollection } from './order/payload'
import type { ReservedGoods } from './order/sources'
import type { SourceItem } from './source-item'
import { compare, shortest, subtract } from '@/utils/money'
import type { Named } from './named'

export const ReservationState = { OPEN: 1, PARTLY_BILLED: 2, BILLED: 3, CANCELLED: 4 } as const
export const reservationStates: SourceItem<number>[] = [
  { id: 1, name: '未开单' },
  { id: 2, name: '开单中' },
  { id: 3, name: '已开单' },
  { id: 4, name: '已取消' },
]
/** Whether a part of the reservation isn't sold yet. */
export const isWaiting = ({ orderStatus }: { orderStatus: number }) =>
  orderStatus === ReservationState.OPEN || orderStatus === ReservationState.PARTLY_BILLED

/** The state of a reserved item; any other number: still reserved. */
export const BillingStatus = { BILLED: 2, CANCELLED: 3 } as const
/** The names of these two states. */
export const settledBillingNames: Record<number, string> = {
  [BillingStatus.BILLED]: '开单',
  [BillingStatus.CANCELLED]: '取消',
}
export interface BookedProduct extends ReservedProduct {
  billingStatus: number
}
/** The goods of a reservation, by sale; those without an id are still reserved. */
interface BookedGoods {
  /** The id and the number of the sale. */
  id?: string
  showCode?: string
  products: BookedProduct[]
}

export interface BookedOrder extends ReservedGoods {
  id: string
  showCode: string
  /** `ReservationState` */
  orderStatus: number
  /** 2 paid back, 3 nothing to pay back. */
  refundStatus: number
  editStatus: boolean
  receivables: Price
  refundAmount: Price
  payInfo?: GivenCollection
  estimateAmount: Price
  depositAmount: Price
  details: BookedGoods[]
  saleChannel1?: Named
  createTime: string
  cancelTime?: string
  memo?: string
}

/** A reservation that is fully paid can only be cancelled. */
export function canBeEdited(order: Pick<BookedOrder, 'orderStatus' | 'receiptStatus'>) {
  const isUntouched = order.orderStatus === ReservationState.OPEN && order.receiptStatus === ReceiptType.UnGet
  return isWaiting(order) && (order.receiptStatus === ReceiptType.PortionGet || isUntouched)
}

/** Whether cancelling the reservation returns a deposit. */
export const givesBack = ({
  orderStatus,
  receiptStatus,
  refundStatus,
}: Pick<BookedOrder, 'orderStatus' | 'receiptStatus' | 'refundStatus'>) =>
  (orderStatus === ReservationState.CANCELLED &&
    (receiptStatus === ReceiptType.Get || receiptStatus === ReceiptType.PortionGet)) ||
  (orderStatus === ReservationState.BILLED && refundStatus !== ReceiptType.ShouldntGet)

/** The values for the pages that cancel an order with a deposit. */
export const depositSummaryOf = <Customer>({
  id,
  showCode,
  orderStatus,
  receiptStatus,
  depositAmount,
  receivablesInfo,
  refundAmount,
  customer,
}: Omit<CancelSummary, 'customer' | 'productInfo'> & { customer: Customer }) => ({
  id,
  showCode,
  orderStatus,
  receiptStatus,
  depositAmount,
  receivablesInfo,
  refundAmount,
  customer,
})
/** The same for a reservation, with the goods that are still reserved. */
export const cancelSummaryOf = (order: BookedOrder) => ({
  ...depositSummaryOf(order),
  productInfo: order.details.filter((goods) => !goods.id),
})

/** A reservation in its list. */
export interface BookedOrderListRow {
  id: string
  orderStatus: number
  customer: { name: string; shopCode: string }
  /** How the deposit came. */
  receiptBillWay?: string
  products: {
    id: string
    productInfo: Named & { showCode: string; imageUrl: string }
    billingStatus: number
    depositPrice: Price
    estimatePrice: Price
    count: number
  }[]
  productCount: number
  estimateAmount: Price
  depositAmount: Price
  receiptStatus: number
  createTime: string
  mainSeller?: { name: string }
  subSellersCount: number
}
/** The query for reservations. */
export interface ReserveQuery {
  /** `ReservationState` */
  shortcut: { orderStatus: number }
  select: Partial<{
    category: CategoryChoice[]
    tagList: TagChoice
    sellTimeRange: Days
    stockInDate: Days
    arrivalDate: Days
    customerId: string[]
    mainSellerId: string[]
    subSellerId: string[]
    brand: string[]
    shopId: string[]
    saleChannel2Id: string[]
    source: number[]
    newOrOld: string[]
    estimateAmount: Amounts
    /** Each a list with one value. */
    customerType: number[]
    shipmentStatus: number[]
    receiptVoucher: number[]
    receiptStatus: number[]
    /** 1: paid by a code. */
    recBillOnline: number
  }>
  keyWords?: string
  keywords?: string
  type?: number
}
/** The figures over the list: each a number, a slash and a unit. */
export type BookedOrderStatistics = Record<
  'orderQuantity' | 'productQuantity' | 'estimateAmount' | 'depositAmount',
  string
>

/** A reservation as its form edits it. */
export interface EditedBooking {
  customer: Named & { shopCode: string }
  saleChannel2Id: string
  shopId: { id: string; name?: string }
  mainSeller?: Named
  subSellers?: Named[]
  memo?: string
  products: (Omit<ReservedProduct, 'productInfo'> & { productInfo: Omit<DocumentGood, 'warehouse'> })[]
  receiptInfo?: GivenCollection
}

/** The number of reserved pieces: a whole number, not more than there are in stock. */
export const countFor = ({ count, productCount }: Pick<SellFormLine, 'count' | 'productCount'>) =>
  /^0*[1-9]\d*$/.test(count) && Number(count) <= productCount ? String(Number(count)) : '1'

/** The message for a missing value of the goods, shown before the other rows are checked. */
export function missingInReservation(lines: readonly SellFormLine[]) {
  if (!lines.length) return '请选择商品'
  if (lines.some(({ depositPrice }) => depositPrice === '')) return '请填写定金'
  return lines.some(({ dealPrice }) => dealPrice === '') ? '请填写预计成交价' : undefined
}
const isExact = (price: string) => compare(price, shortest(price)) === 0
/** The message for wrong prices. */
export function reservationError(lines: readonly SellFormLine[]) {
  const prices = lines.flatMap(({ depositPrice, dealPrice }) => [depositPrice, dealPrice])
  if (!prices.every(isExact)) return '请输入两位有效小数'
  if (prices.some((price) => compare(price, 0) < 0)) return '定金或成交价不可为负数'
  const isBelowDeposit = lines.some(({ depositPrice, dealPrice }) => compare(dealPrice, depositPrice) < 0)
  return isBelowDeposit ? '成交价不可小于定金' : undefined
}

/** The values of a reservation's form. */
export interface BookingForm {
  memo: string
  shopId?: string
  saleChannel1Id?: string
  saleChannel2Id?: string
  customer?: CustomerPickItem
  mainSeller?: Named
  subSellers?: Named[]
  lines: SellFormLine[]
  collection: ReceivablesInfo
}
function sumsOf({ lines, collection }: BookingForm) {
  const { originalAmount, dealAmount, depositAmount } = amountsOf(lines, 0, 'sent')
  return {
    estimateAmount: Number(dealAmount),
    depositAmount: Number(depositAmount),
    originAmount: Number(originalAmount),
    adjustAmount: Number(subtract(originalAmount, dealAmount)),
    balanceAmount: Number(subtract(dealAmount, depositAmount)),
    products: lines.map((line) => ({
      id: line.id,
      depositPrice: Number(line.depositPrice),
      count: piecesOf(line),
      sellPrice: Number(line.realSellPrice),
      estimatePrice: Number(line.dealPrice),
    })),
    receiptInfo: sentCollection(collection, depositAmount),
  }
}
const commonFields = ({ memo, shopId, saleChannel1Id, saleChannel2Id }: BookingForm) => ({
  memo,
  shopId,
  saleChannel1Id,
  saleChannel2Id,
})
/** The customer's values that the server takes. */
const pickedCustomer = ({ id, name, customerGrade, points }: CustomerPickItem): CustomerPickItem => ({
  id,
  name,
  customerGrade,
  points,
})
/** A reservation as the server takes it. A new one has the ids of people, an edited one the picked records. */
export const toNewBooking = (form: BookingForm) => ({
  ...commonFields(form),
  ...sumsOf(form),
  customerId: form.customer?.id,
  mainSellerId: form.mainSeller?.id,
  subSellerIds: form.subSellers?.map(({ id }) => id),
})
export const toEditedBooking = (form: BookingForm & { id: string }) => ({
  id: form.id,
  ...commonFields(form),
  ...sumsOf(form),
  customer: form.customer && pickedCustomer(form.customer),
  mainSeller: form.mainSeller,
  subSellers: form.subSellers,
})
export type NewBooking = ReturnType<typeof toNewBooking>
export type ChangedBooking = ReturnType<typeof toEditedBooking>

/** The changed values of an edited reservation, for its row in the list. */
export interface EditedReservation extends Pick<ChangedBooking, 'products' | 'estimateAmount' | 'depositAmount'> {
  id: string
  mainSeller?: Named
  subSellersCount: number
}
export function editedBookingRow(
  row: BookedOrderListRow,
  { id: _, products, estimateAmount, depositAmount, ...people }: EditedReservation,
): Partial<BookedOrderListRow> {
  const price = (before: Price, now: Price) => (isHidden(before) ? before : now)
  return {
    ...people,
    estimateAmount: price(row.estimateAmount, estimateAmount),
    depositAmount: price(row.depositAmount, depositAmount),
    productCount: products.reduce((sum, { count }) => sum + count, 0),
    products: row.products.map((line) => {
      const now = products.find((one) => one.id === line.productInfo.id)
      return now
        ? {
            ...line,
            count: now.count,
            depositPrice: price(line.depositPrice, now.depositPrice),
            estimatePrice: price(line.estimatePrice, now.estimatePrice),
          }
        : line
    }),
  }
}
