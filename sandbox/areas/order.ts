import Big from 'big.js'
import { ReceiptType } from '@/models/finance'
import { type BusinessRecord, GoodBusinessRecordType } from '@/models/good/record'
import { HIDDEN } from '@/models/hidden'
import type { OrderProduct, SaleOrder } from '@/models/order/record'
import { payStateOf } from '../store/after-sales.ts'
import type { Context } from '../store/context.ts'
import { depositReceipt, missingDeposit } from '../store/deposits.ts'
import { refundState, answeredCollection } from '../store/money.ts'
import { receiptOf } from '../store/open-money.ts'
import {
  type Order,
  type OrderLine,
  allLines,
  changeOf,
  changeableOrder,
  costOf,
  dueOf,
  finalPricesOf,
  findOrder,
  isCancelled,
  keptDeposit,
  sumsOf,
} from '../store/orders.ts'
import { changesDocument, may, need, needOneOf, valueOrHidden } from '../store/rights.ts'
import { cancelSale, changeSale, sell, ship } from '../store/sales.ts'
import { customerOf, employeeOf, goodInfo, historyWithPayee, paymentOf, shopOf } from './embedded.ts'
import { type Operations, paged } from './operations.ts'

export const productOf = (
  context: Context,
  { good, count, sellPrice, dealPrice, depositPrice, booked, matched, sellStatus }: OrderLine,
  final = Big(dealPrice).times(count),
): OrderProduct => ({
  productInfo: goodInfo(context, good),
  count,
  sellStatus,
  isBooked: booked ? 1 : 2,
  isMatched: matched ? 1 : 2,
  isPayDeposit: ReceiptType.Get,
  depositPrice,
  sellPrice: valueOrHidden(context, 'products_manage_sellprice', sellPrice),
  sellShowPrice: Number(sellPrice),
  dealPrice: valueOrHidden(context, 'business_order_deal', Number(dealPrice)),
  dealShowPrice: Number(dealPrice),
  finalAmount: valueOrHidden(context, 'business_order_deal', Number(final)),
  finalShowAmount: Number(final),
})

/** Marks an entry as paid or still to be paid, if there is anything to pay. */
const withReceipt = (event: BusinessRecord, receipt: number): BusinessRecord =>
  receipt === ReceiptType.ShouldntGet ? event : { ...event, receiptStatus: receipt === ReceiptType.Get ? 2 : 1 }
const isOneOf = ({ type }: BusinessRecord, ...types: number[]) => types.includes(type)
/** Adds the present state of the document to an entry in an item's history. */
export function saleEvent({ merchant }: Context, event: BusinessRecord): BusinessRecord {
  const settled =
    event.type === GoodBusinessRecordType.SETTLEMENT &&
    merchant.settlements
      .find(({ id }) => id === event.businessId)
      ?.lines.find(({ line }) => line.good.events.includes(event))
  if (settled && settled.cancelled) return { ...event, paymentStatus: 3, orderStatus: 3 }
  const payment =
    event.businessId &&
    (isOneOf(event, GoodBusinessRecordType.SALE_RETURN, GoodBusinessRecordType.EXCHANGE)
      ? merchant.afterSales
      : event.type === GoodBusinessRecordType.SETTLEMENT
        ? merchant.settlements
        : []
    ).find(({ id }) => id === event.businessId)?.payment
  if (payment) return { ...event, paymentStatus: refundState(payment) }
  const exchange =
    event.type === GoodBusinessRecordType.EXCHANGE &&
    merchant.afterSales.find(({ id, collection }) => collection && id === event.businessId)
  if (exchange) return withReceipt(event, payStateOf(merchant, exchange))
  const service =
    isOneOf(event, GoodBusinessRecordType.MAINTENANCE, GoodBusinessRecordType.APPRAISAL) &&
    merchant.services.find(({ id }) => id === event.businessId)
  if (service)
    return {
      ...event,
      ...(service.state === 'cancelled' && { orderStatus: 3 }),
      ...(service.payment && { paymentStatus: refundState(service.payment) }),
    }
  const isReleased =
    event.type === GoodBusinessRecordType.RESERVATION &&
    merchant.deposits
      .find(({ id }) => id === event.businessId)
      ?.lines.some(({ good, cancelled }) => cancelled && good.events.includes(event))
  if (isReleased) return { ...event, orderStatus: 3 }
  const order = event.type === GoodBusinessRecordType.SALE && merchant.orders.find(({ id }) => id === event.businessId)
  if (!order) return event
  if (isCancelled(order)) return { ...event, receiptStatus: 3, orderStatus: order.state }
  return withReceipt(event, receiptOf(merchant, order))
}
/** Answers a function that hides amounts of orders from users without the right. */
export const amountFor = (context: Context) => (amount: { toFixed(): string }) =>
  may(context, 'business_order_deal') ? Number(amount.toFixed()) : HIDDEN

export function detailOf(context: Context, order: Order): SaleOrder {
  const { merchant } = context
  const { origin, deal } = sumsOf(order)
  const finals = finalPricesOf(order)
  const amount = amountFor(context)
  const group = merchant.saleChannels.find(({ children }) => children.some(({ id }) => id === order.channelId))
  const receiptStatus = receiptOf(merchant, order)
  const billed = merchant.deposits.find(({ id }) => id === (order.bookedOrderId ?? order.depositMatchId))
  /** The deposit of this sale may be complete although that of the whole reservation isn't. */
  const depositState = billed && missingDeposit(merchant, order).gt(0) ? depositReceipt(billed) : ReceiptType.Get
  const depositOf = (wanted?: string) => {
    const deposit = merchant.deposits.find((one) => one.id === wanted)
    return { id: deposit?.id, showCode: deposit?.showCode }
  }
  return {
    id: order.id,
    showCode: order.showCode,
    ddOrderNo: order.fenOrderNo,
    orderStatus: order.state,
    shipmentStatus: order.parcel.done ? 1 : 2,
    receiptStatus,
    editStatus: changesDocument(context)(order),
    shipment: isCancelled(order) ? undefined : { mode: 0, imgUrl: '', ...order.parcel.shipment, id: order.parcel.id },
    price: [
      {
        title: '成交价合计',
        amount: amount(deal),
        children: [
          { title: '订单原价', amount: amount(origin) },
          { title: '手动调整', amount: amount(deal.minus(origin)) },
        ],
      },
      { title: '积分抵扣', amount: order.pointDeductAmount },
      ...(order.cases.length ? [{ title: '售后合计', amount: amount(changeOf(order)) }] : []),
    ],
    customer: customerOf(context, order.customerId),
    saleChannel1: { id: group?.id ?? '', name: group?.name ?? '' },
    saleChannel2: { id: order.channelId, name: group?.children.find(({ id }) => id === order.channelId)?.name ?? '' },
    receivablesInfo: answeredCollection(order.collection, dueOf(order).toFixed()),
    refundInfo: order.refund && paymentOf(context, order.refund),
    refundStatus: order.refund ? refundState(order.refund) : 0,
    products: allLines(order).map((line) => ({
      ...productOf(context, line, finals.get(line)),
      ...((line.booked || line.matched) && { isPayDeposit: depositState }),
    })),
    gifts: order.gifts.map(({ id, count }) => {
      const gift = merchant.gifts.find((one) => one.id === id)
      return { id, count, name: gift?.name ?? '', imgUrl: gift?.imageUrl ?? '' }
    }),
    isUseScore: order.usePoint ? 1 : 2,
    usePoint: order.cases.reduce((used, one) => used - one.usePoint, order.usePoint),
    getPoint: order.getPoint,
    pointDeductAmount: order.pointDeductAmount,
    mainSeller: employeeOf(context, order.mainSellerId),
    subSellers: order.subSellerIds.map((id) => employeeOf(context, id)),
    sellTime: order.time,
    cancelTime: order.cancelTime ?? '',
    memo: order.memo,
    dealAmount: amount(deal),
    realAmount: amount(costOf(order)),
    depositAmount: amount(keptDeposit(order)),
    balanceAmount: amount(costOf(order)),
    shop: shopOf(context, order.shopId),
    isBookedOrder: order.bookedOrderId ? 1 : 2,
    bookedOrder: depositOf(order.bookedOrderId),
    isDepositMatch: order.depositMatchId ? 1 : 2,
    depositMatch: depositOf(order.depositMatchId),
    afterSales: merchant.afterSales
      .filter((one) => one.order === order)
      .map((one) => ({ id: one.id, showCode: one.showCode, afterSalesType: one.kind })),
  }
}

export const operations: Operations = {
  '/api/Order/AddOrderInfoNew': (given, context) => {
    need(context, 'sale_bill')
    const { id, showCode } = sell(context, given)
    return { order: { id, showCode } }
  },
  '/api/Order/SaveOrderInfoNew': (given, context) => {
    needOneOf(context, 'sale_bill', 'sale_order')
    changeSale(context, changeableOrder(context, given.id!), given)
  },
  '/api/Order/GetOrderDetail': ({ id }, context) => {
    // Reservations and sourcing orders name their sales by number. No other operation knows it.
    const numbered = context.merchant.orders.find(({ showCode }) => showCode === id)
    return detailOf(context, findOrder(context, numbered?.id ?? id))
  },
  '/api/Order/CancelOrder': ({ id, isDeposit, account, cancelMemo }, context) => {
    needOneOf(context, 'sale_bill', 'sale_order')
    cancelSale(context, findOrder(context, id), isDeposit === 1, account, cancelMemo)
  },
  '/api/Order/SaveOrderShipmentInfo': ({ id, shipment }, context) => {
    needOneOf(context, 'sale_bill', 'sale_order', 'sale_logistics')
    ship(context, findOrder(context, id), shipment)
  },
  '/api/Order/GetOperatingRecord': ({ id, ...page }, context) =>
    paged(historyWithPayee(context, findOrder(context, id)), page),
}
