import { HIDDEN } from '@/models/rights'
import { receiptStatusOf } from '@/models/collection'
import { ReceiptType } from '@/models/finance'
import type { BusinessRecord } from '@/models/good/record'
import type { OrderProduct, SaleOrder, ShipmentInfo } from '@/models/order/record'
import type { ReservedGoods, SourcedGoods } from '@/models/order/sources'
import { OrderState } from '@/models/order/states'
import { type Context, type Operations, type Paging, paged, refuse } from '../operations.ts'
import { optionName } from '../seed/dictionaries.ts'
import { levelOf } from '../store/customer-business.ts'
import type { Deposit } from '../store/deposits.ts'
import type { Good } from '../store/goods.ts'
import { pointsOf, shown } from '../store/money.ts'
import { type GivenOrder, type Order, type OrderLine, cancel, changeableOrder, edit, findOrder, sell, ship, sumsOf } from '../store/orders.ts'
import { changesDocument, may, need, seen } from '../store/rights.ts'
import { stamp } from '../time.ts'

interface Wanted { id: string }

export const customerOf = ({ merchant }: Context, id: string) => {
  const customer = merchant.customers.find(({ customerId }) => customerId === id)!
  return { id, name: customer.name, codeName: customer.codeName, customerGrade: levelOf(merchant, customer)?.name, points: pointsOf(merchant, id) }
}
export const employeeOf = ({ merchant }: Context, id?: string) => ({ id: id ?? '', name: merchant.employees.find(({ userId }) => userId === id)?.userName ?? '' })
const shopOf = ({ merchant }: Context, id: string) => ({ id, name: merchant.shops.find(({ shopId }) => shopId === id)!.shopName })

export const goodInfo = ({ merchant }: Context, good: Good) => ({
  id: good.id, showCode: good.shopGoodNo || good.showCode, name: good.name, imageUrl: good.imgUrlList[0]?.url ?? '', source: { name: optionName('ProductSource', good.productSource) },
  shop: { name: merchant.shops.find(({ shopId }) => shopId === good.shopId)!.shopName }, warehouse: { name: merchant.warehouses.find(({ warehouseId }) => warehouseId === good.wareHouseId)!.name },
})
export const productOf = (context: Context, { good, count, sellPrice, dealPrice, depositPrice, booked, matched, sellStatus }: OrderLine): OrderProduct => ({
  id: good.id, productInfo: goodInfo(context, good), count, sellStatus, isBooked: booked ? 1 : 2, isMatched: matched ? 1 : 2, isPayDeposit: 2, depositPrice,
  sellPrice: seen(context, 'products_manage_sellprice', sellPrice), sellShowPrice: Number(sellPrice), dealPrice: seen(context, 'business_order_deal', Number(dealPrice)), dealShowPrice: Number(dealPrice),
})

/** What came in of what is due. */
export const receiptOf = (order: Order) => receiptStatusOf(order.collection.accounts, order.collection.walletAmount, sumsOf(order).real.toFixed())
/** A sale in the history of an item: its money and state are those of the order. */
export function saleEvent({ merchant }: Context, event: BusinessRecord): BusinessRecord {
  const order = event.type === 8 && merchant.orders.find(({ id }) => id === event.businessId)
  if (!order) return event
  if (isCancelled(order)) return { ...event, receiptStatus: 3, orderStatus: order.state }
  const receipt = receiptOf(order)
  return receipt === ReceiptType.ShouldntGet ? event : { ...event, receiptStatus: receipt === ReceiptType.Get ? 2 : 1 }
}
/** Whom an order shows its amounts. */
export const amountFor = (context: Context) => (amount: { toFixed(): string }) => (may(context, 'business_order_deal') ? Number(amount.toFixed()) : HIDDEN)

export function detailOf(context: Context, order: Order): SaleOrder {
  const { merchant } = context
  const { origin, deal, deposit, real } = sumsOf(order)
  const amount = amountFor(context)
  const group = merchant.saleChannels.find(({ children }) => children.some(({ id }) => id === order.channelId))
  const receiptStatus = receiptOf(order)
  return {
    id: order.id, showCode: order.showCode, orderStatus: order.state, shipmentStatus: order.shipment ? 1 : 2, receiptStatus, editStatus: changesDocument(context)(order), shipment: order.shipment,
    price: [
      { title: '成交价合计', amount: amount(deal), children: [{ title: '订单原价', amount: amount(origin) }, { title: '手动调整', amount: amount(deal.minus(origin)) }] },
      { title: '积分抵扣', amount: order.pointDeductAmount },
    ],
    customer: customerOf(context, order.customerId), saleChannel1: { id: group?.id ?? '', name: group?.name ?? '' },
    saleChannel2: { id: order.channelId, name: group?.children.find(({ id }) => id === order.channelId)?.name ?? '' },
    receivablesInfo: shown(order.collection, real.toFixed()), refundInfo: order.refund && { ...shown(order.refund, order.refund.receivable), remark: order.refund.account }, refundStatus: order.refund ? (order.refund.paid ? 2 : 1) : 0,
    products: order.lines.map((line) => productOf(context, line)),
    gifts: order.gifts.map(({ id, count }) => {
      const gift = merchant.gifts.find((one) => one.id === id)
      return { id, count, name: gift?.name ?? '', imgUrl: gift?.imageUrl ?? '' }
    }),
    isUseScore: order.usePoint ? 1 : 2, usePoint: order.usePoint, getPoint: order.getPoint, pointDeductAmount: order.pointDeductAmount,
    mainSeller: order.mainSellerId ? employeeOf(context, order.mainSellerId) : undefined, subSellers: order.subSellerIds.map((id) => employeeOf(context, id)),
    sellTime: order.time, cancelTime: order.cancelTime ?? '', memo: order.memo, dealAmount: amount(deal), realAmount: amount(real), depositAmount: amount(deposit), balanceAmount: amount(real), shop: shopOf(context, order.shopId),
    isBookedOrder: order.bookedOrderId ? 1 : 2, bookedOrder: order.bookedOrderId ? { id: order.bookedOrderId, showCode: order.bookedOrderId } : undefined,
    isDepositMatch: order.depositMatchId ? 1 : 2, depositMatch: order.depositMatchId ? { id: order.depositMatchId, showCode: order.depositMatchId } : undefined, afterSales: [],
  }
}

function depositFor(context: Context, id: string, kind: Deposit['kind']) {
  const deposit = context.merchant.deposits.find((one) => one.id === id && one.kind === kind) ?? refuse('订单不存在')
  return { deposit, customer: customerOf(context, deposit.customerId), seller: employeeOf(context, deposit.sellerId), shop: shopOf(context, deposit.shopId) }
}

export const operations: Operations = {
  '/api/Order/AddOrderInfoNew': (given: GivenOrder, context) => {
    need(context, 'sale_bill')
    const now = stamp()
    const { id, showCode } = sell(context, given, given.sellTime ? `${given.sellTime}${now.slice(10)}` : now)
    return { order: { id, showCode } }
  },
  '/api/Order/SaveOrderInfoNew': (given: GivenOrder, context) => {
    edit(context, changeableOrder(context, given.id!), given)
  },
  '/api/Order/GetOrderDetail': ({ id }: Wanted, context) => detailOf(context, findOrder(context, id)),
  '/api/Order/CancelOrder': ({ id, isDeposit, account, cancelMemo }: Wanted & { isDeposit: number; account?: string; cancelMemo: string }, context) => {
    cancel(context, changeableOrder(context, id), isDeposit === 1, account, cancelMemo)
  },
  '/api/Order/SaveOrderShipmentInfo': ({ id, shipment }: Wanted & { shipment: ShipmentInfo }, context) => ship(context, findOrder(context, id), shipment),
  '/api/Order/GetOperatingRecord': ({ id, ...page }: Wanted & Paging, context) => paged(findOrder(context, id).log, page),

  // What waits to be billed, as the form of a sale reads it.
  '/api/BookedOrder/GetBookedOrderDetails': ({ id }: Wanted, context): ReservedGoods => {
    const { deposit, customer, seller, shop } = depositFor(context, id, 'booked')
    const products = deposit.goods.map(({ good, estimatePrice, depositPrice }) => ({ productInfo: goodInfo(context, good), count: 1, estimatePrice, depositPrice }))
    return { receiptStatus: 2, customer, shop, mainSeller: seller, subSellers: [], saleChannel2: { id: deposit.channelId, name: '' }, details: products.length ? [{ products }] : [] }
  },
  '/api/DepositMatch/GetDepositMatchDetails': ({ id }: Wanted, context): SourcedGoods => {
    const { deposit, customer, seller, shop } = depositFor(context, id, 'matched')
    const products = deposit.goods.map(({ good }) => ({ productInfo: goodInfo(context, good), sellPrice: seen(context, 'products_manage_sellprice', good.sellPrice), realSellPrice: good.sellPrice }))
    return { receiptStatus: 2, depositAmount: deposit.goods[0]?.depositPrice ?? '0', customer, shop, seller, details: products.length ? [{ products }] : [] }
  },
}
export const isCancelled = ({ state }: Order) => state === OrderState.CANCELLED
