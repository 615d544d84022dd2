/*
 * Answers the requests about reservations, which the store keeps as deposits of the kind 'booked'.
 * A deposit is looked up with the store function that suits the purpose, and then handed to a
 * change or turned into one of two answers. The details split its lines by the sale that billed
 * them, while the form for editing keeps them in one list. The mapping of collection and refund is
 * exported for other documents built on deposits.
 */
import type { BookedOrder, EditedBooking } from '@/models/reservation'
import type { WithId } from '@/utils/request/types'
import type { Context } from '../store/context.ts'
import {
  type Deposit,
  type DepositLine,
  cancelDeposit,
  changeReservation,
  changeableDeposit,
  depositDue,
  depositReceipt,
  depositsSum,
  estimateOf,
  findDeposit,
  ownDeposit,
  reserve,
  stateOf,
} from '../store/deposits.ts'
import { refundState, answeredCollection } from '../store/money.ts'
import { channelOf } from '../store/orders.ts'
import { changesDocument, need } from '../store/rights.ts'
import { customerNamed, customerOf, employeeOf, goodInfo, historyWithPayee, paymentOf, shopOf } from './embedded.ts'
import { type Operations, paged } from './operations.ts'

export type Cancellation = WithId & { isDeposit: number; account?: string; cancelMemo: string; cancelReason?: number }

/**
 * Cancelling goes before billing: a cancelled line answers 3 even if it has a sale. Otherwise a
 * line with a sale gives 2 and an open one 1. The prices are turned into numbers for the client.
 */
const productOf = (context: Context, { good, count, estimatePrice, depositPrice, saleId, cancelled }: DepositLine) => ({
  productInfo: goodInfo(context, good),
  count,
  estimatePrice: Number(estimatePrice),
  depositPrice: Number(depositPrice),
  billingStatus: cancelled ? 3 : saleId ? 2 : 1,
})

/** Whether a deposit was paid back, 3 if it has no payment of its own: with a cancelled sale it goes back as a part of that. */
const refundStatusOf = ({ refund }: Deposit) => (refund ? refundState(refund) : 3)
/** The collection and the refund of a deposit, for the details of reservations and sourcing orders. */
export const moneyOf = (context: Context, deposit: Deposit) => ({
  receiptStatus: depositReceipt(deposit),
  depositAmount: Number(depositsSum(deposit)),
  receivablesInfo: answeredCollection(deposit.collection, depositDue(deposit).toFixed()),
  refundStatus: refundStatusOf(deposit),
  refundAmount: Math.max(Number(deposit.returned), 0),
  payInfo: deposit.refund && paymentOf(context, deposit.refund),
})

/**
 * Builds the details from the deposit and the sales made from it. The figures of money are
 * computed from the deposit at each request.
 */
function detailOf(context: Context, deposit: Deposit): BookedOrder {
  const { merchant } = context
  const { id, showCode, customerId, mainSellerId, subSellerIds, shopId, channelId, time, cancelTime, memo, lines } =
    deposit
  // The group or the channel may not be found. Their names are then empty, but the channel's id is
  // still answered from the deposit.
  const { group, channel } = channelOf(merchant, channelId)
  // Called without an id, it picks the lines that have no sale yet, because their saleId is
  // undefined too.
  const products = (saleId?: string) =>
    lines.filter((line) => line.saleId === saleId).map((line) => productOf(context, line))
  // A sale is listed if it billed at least one line of this deposit, and it shows just those
  // lines, not other goods sold with them.
  const sales = merchant.orders
    .filter((order) => lines.some(({ saleId }) => saleId === order.id))
    .map((order) => ({ id: order.id, showCode: order.showCode, products: products(order.id) }))
  // The unbilled lines come first in `details`, without a sale's id or code, and are left out if
  // there are none. With three lines, of which one sale billed two, there are two entries: one
  // with the open line and one for the sale.
  return {
    id,
    showCode,
    orderStatus: stateOf(deposit),
    editStatus: changesDocument(context)(deposit),
    ...moneyOf(context, deposit),
    receivables: Number(depositDue(deposit)),
    estimateAmount: Number(estimateOf(deposit)),
    details: [...(products().length ? [{ products: products() }] : []), ...sales],
    customer: customerOf(context, customerId),
    shop: shopOf(context, shopId),
    mainSeller: employeeOf(context, mainSellerId),
    subSellers: subSellerIds.map((seller) => employeeOf(context, seller)),
    saleChannel1: { id: group?.id ?? '', name: group?.name ?? '' },
    saleChannel2: { id: channelId, name: channel?.name ?? '' },
    createTime: time,
    cancelTime,
    memo,
  }
}

/**
 * Fills the form for editing. Unlike the details, it has the lines in stored order without regard
 * to sales, and adds the selling price to each.
 */
function toEditedBooking(context: Context, deposit: Deposit): EditedBooking {
  const { customerId, channelId, shopId, mainSellerId, subSellerIds, memo, collection } = deposit
  // The customer has to exist: the assertion only satisfies the type check, and destructuring
  // undefined would throw.
  const { id, name, codeName } = customerNamed(context, customerId)!
  return {
    customer: { id, name, shopCode: codeName },
    saleChannel2Id: channelId,
    shopId: shopOf(context, shopId),
    memo,
    mainSeller: employeeOf(context, mainSellerId),
    subSellers: subSellerIds.map((seller) => employeeOf(context, seller)),
    products: deposit.lines.map((line) => ({
      ...productOf(context, line),
      sellPrice: Number(line.sellPrice),
    })),
    receiptInfo: answeredCollection(collection, depositDue(deposit).toFixed()),
  }
}

/**
 * The lookups differ on purpose: findDeposit serves reading, changeableDeposit both saving and the
 * form that precedes it, and ownDeposit cancelling. Using the same one for the form and for saving
 * means that both apply the same conditions.
 */
export const operations: Operations = {
  '/api/BookedOrder/AddBookedOrder': (given, context) => {
    need(context, 'sale_booked')
    const { id, showCode } = reserve(context, given)
    // Only the id and the code are answered, not the stored deposit.
    return { id, showCode }
  },
  '/api/BookedOrder/SaveBookedOrder': (given, context) => {
    need(context, 'sale_booked')
    // changeableDeposit runs first, as an argument. If it refuses, changeReservation is never
    // called and nothing has changed.
    changeReservation(context, changeableDeposit(context, 'booked', given.id), given)
  },
  '/api/BookedOrder/GetBookedOrderInfo': ({ id }, context) =>
    toEditedBooking(context, changeableDeposit(context, 'booked', id)),
  '/api/BookedOrder/GetBookedOrderDetails': ({ id }, context) => detailOf(context, findDeposit(context, 'booked', id)),
  '/api/BookedOrder/CancelBookedOrder': ({ id, ...choice }, context) =>
    cancelDeposit(context, ownDeposit(context, 'booked', id), choice),
  '/api/BookedOrder/GetOperatingRecord': ({ id, ...page }, context) =>
    paged(historyWithPayee(context, findDeposit(context, 'booked', id)), page),
}
