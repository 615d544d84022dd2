import Big from 'big.js'
import {
  type AfterSaleProduct,
  type AfterSales,
  type AfterSalesListItem,
  type AfterSalesQuery,
  type AfterSalesSummary,
  AfterSaleKind,
} from '@/models/after-sale'
import type { CategoryChoice } from '@/models/order/list'
import {
  type AfterSale,
  addCase,
  changeCase,
  findCase,
  payStateOf,
  receiveReturn,
  visibleCases,
} from '../store/after-sales.ts'
import type { Context } from '../store/context.ts'
import { customersById } from '../store/customers.ts'
import { searchedTexts } from '../store/goods.ts'
import { answeredCollection, worthOf } from '../store/money.ts'
import { receiptOf } from '../store/open-money.ts'
import {
  type Order,
  type OrderLine,
  allLines,
  changeableOrder,
  differenceOf,
  finalPricesOf,
  percent,
  visibleOrders,
} from '../store/orders.ts'
import { changesDocument, may, need, needOneOf, valueOrHidden } from '../store/rights.ts'
import { figure } from '../utils/figures.ts'
import { among, isBetween, mentioned, within } from '../utils/filters.ts'
import { enteredAt } from '../utils/time.ts'
import { customerNamed, employeeOf, goodInfo, historyOf, payeeAccountOf, paymentOf } from './embedded.ts'
import { type Loose, type Operations, paged } from './operations.ts'
import { asksFor, openOrDone, wantedGoods } from './order-list.ts'
import { amountFor } from './order.ts'

/** The amount that the customer gets back or, for an exchange, pays. */
const balanceOf = (one: AfterSale) => (Big(one.change).gt(0) ? Big(one.change) : Big(0).minus(one.owed))
/** The record with the money: an exchange is listed by its returned goods, but its other record settles the difference. */
const settledBy = (one: AfterSale) => (one.kind === AfterSaleKind.EXCHANGE_RETURN ? one.other! : one)
const isReceived = ({ parcel, other }: AfterSale) => (parcel ?? other?.parcel)?.done ?? false
const toProduct = (
  context: Context,
  { good, count, settled }: OrderLine,
  final: Big,
  refund = final,
): AfterSaleProduct => {
  const amount = amountFor(context)
  return {
    productInfo: goodInfo(context, good),
    count,
    productType: 1,
    finalPrice: amount(final),
    finalShowPrice: Number(final),
    refund: amount(refund),
    settlementStatus: settled ? 1 : 2,
  }
}
/** The returned goods. For a refund each item also has the price that it had before. */
const returnedProducts = (context: Context, { kind, order, lines }: AfterSale) => {
  const finals = finalPricesOf(order)
  return lines.map(({ line: item, amount }) =>
    kind === AfterSaleKind.REFUND
      ? toProduct(context, item, finals.get(item)!.plus(amount), Big(amount))
      : toProduct(context, item, Big(amount)),
  )
}
function outgoingProducts(context: Context, { outgoing }: AfterSale): AfterSaleProduct[] {
  const amount = amountFor(context)
  return outgoing.map((item) => ({
    ...toProduct(context, item, Big(item.dealPrice).times(item.count)),
    productType: 2,
    dealPrice: amount(Big(item.dealPrice)),
    dealShowPrice: Number(item.dealPrice),
  }))
}

function toDetail(context: Context, one: AfterSale): AfterSales {
  const { id, showCode, kind, order, other, sponsorId, day, memo, parcel, payment, collection, outgoing, lines } = one
  const [amount, sum] = [amountFor(context), balanceOf(one)]
  const { name, codeName } = customerNamed(context, order.customerId)!
  const [deal, origin] = [worthOf(outgoing, 'dealPrice'), worthOf(outgoing, 'sellPrice')]
  return {
    id,
    showCode,
    afterSalesType: kind,
    order: { id: order.id, showCode: order.showCode },
    aboutAfterSale: other && { id: other.id, showCode: other.showCode },
    customer: {
      id: order.customerId,
      name,
      showCode: codeName,
      account: payment ? payeeAccountOf(context, payment) : '',
    },
    sponsor: employeeOf(context, sponsorId),
    sponsorTime: day,
    memo,
    products: [...returnedProducts(context, one), ...outgoingProducts(context, one)],
    receivables: amount(deal),
    refund: amount(lines.reduce((total, item) => total.plus(item.amount), Big(0))),
    afterSalesAmount: amount(sum),
    afterSalesShowAmount: Number(sum),
    needRefund: one.owed,
    isDeposit: one.intoWallet ? 1 : 2,
    usePoint: 0, // a case gives points back, but is never paid with them
    getPoint: one.getPoint,
    pointDeductAmount: 0,
    receiptInfo: payment
      ? paymentOf(context, payment)
      : collection && answeredCollection(collection, differenceOf(one).toFixed()),
    payStatus: payStateOf(context.merchant, one),
    orderReceiptStatus: receiptOf(context.merchant, order),
    shipmentStatus: isReceived(one) ? 1 : 2,
    shipment: parcel && { mode: 0, imgUrl: '', ...parcel.shipment, id: parcel.id },
    editStatus: changesDocument(context)(order),
    price: outgoing.length
      ? [
          {
            title: '成交价合计',
            amount: amount(deal),
            children: [
              { title: '订单原价', amount: amount(origin) },
              { title: '手动调整', amount: amount(deal.minus(origin)) },
            ],
          },
        ]
      : [],
  }
}

const ofLevels = (wanted: CategoryChoice[] | undefined, parent: unknown, child: string) =>
  !wanted?.length ||
  wanted.some(
    ({ parentId, children }) => String(parentId) === String(parent) && (!children.length || children.includes(child)),
  )
const groupOf = ({ merchant }: Context, order: Order) =>
  merchant.saleChannels.find(({ children }) => children.some(({ id }) => id === order.channelId))?.id
/** Returns a test for what a filter asks of sales, and of some of their goods. */
function asksForSale(context: Context, { select = {}, keywords }: Loose<AfterSalesQuery>) {
  const { shopId, customerId, customerType, sellerId: mainSellerId, afterSellTimeRange: sellTimeRange } = select
  const isAskedFor = asksFor(context, { shopId, customerId, customerType, mainSellerId, sellTimeRange }, keywords ?? '')
  const goods = wantedGoods(context, {
    category: select.category?.map(({ parentId, children }) => ({ parentCategoryId: parentId, children })),
    tagList: select.tags,
    brand: select.brand,
    source: select.resource,
    provider: select.from,
    wareHouseList: select.warehouseId,
  })
  return (order: Order, lines = allLines(order)) =>
    isAskedFor(order) &&
    ofLevels(select.saleChannel, groupOf(context, order), order.channelId) &&
    lines.some(({ good }) => goods.has(good))
}
function search(context: Context, { select = {}, keywords }: Loose<AfterSalesQuery>) {
  const customers = customersById(context.merchant)
  const isOfWantedSale = asksForSale(context, { select: { ...select, afterSellTimeRange: undefined } })
  return visibleCases(context)
    .filter((one) => {
      const { order, showCode } = one
      const lines = one.lines.map(({ line }) => line)
      const customer = customers.get(order.customerId)!
      return (
        among(select.orderType, one.kind) &&
        within(select.afterSellTimeRange, one.day) &&
        among(select.sponsor, one.sponsorId) &&
        among(select.payStatus, openOrDone(payStateOf(context.merchant, settledBy(one)))) &&
        among(select.shippingStatus, isReceived(one) ? 1 : 2) &&
        isBetween(select.realAmount, Big(settledBy(one).owed)) &&
        isOfWantedSale(order, lines) &&
        mentioned(
          keywords,
          showCode,
          order.showCode,
          customer.name,
          customer.codeName,
          customer.mobile,
          ...lines.flatMap(({ good }) => searchedTexts(good)),
        )
      )
    })
    .toSorted((one, next) => enteredAt(next).localeCompare(enteredAt(one)))
}
/** The share of sales that have the found cases. Of a range of days these are its own ones, and those of the cases. */
function rateOf(context: Context, query: Loose<AfterSalesQuery>, found: AfterSale[]) {
  const [isWanted, concerned] = [asksForSale(context, query), new Set(found.map(({ order }) => order))]
  const sales = visibleOrders(context).filter((order) => concerned.has(order) || isWanted(order))
  return percent(Big(concerned.size), Big(sales.length))
}
const piecesOf = ({ lines }: AfterSale) => lines.reduce((sum, item) => sum + item.line.count, 0)
function toRow(context: Context, one: AfterSale): AfterSalesListItem {
  const { name, codeName } = customerNamed(context, one.order.customerId)!
  return {
    orderId: one.id,
    afterSalesType: one.kind,
    customer: { name, showCode: codeName },
    shippingStatus: isReceived(one) ? 1 : 2,
    payStatus: payStateOf(context.merchant, one),
    afterSalesAmount: amountFor(context)(balanceOf(one)),
    productCount: piecesOf(one),
    products: returnedProducts(context, one),
    sponsorTime: enteredAt(one),
    sponsor: { name: employeeOf(context, one.sponsorId).name },
  }
}

export const operations: Operations = {
  '/api/AfterSales/GetAfterSalesList': (query, context) => {
    const found = search(context, query)
    const { list, total } = paged(found, query)
    const figures: AfterSalesSummary = {
      orderCount: `${found.length}/单`,
      productCount: `${found.reduce((sum, one) => sum + piecesOf(one), 0)}/件`,
      amount: valueOrHidden(
        context,
        'business_order_deal',
        figure([...new Set(found.map(settledBy))].reduce((sum, one) => sum.plus(one.owed), Big(0))),
      ),
      afterSaleRate: `${rateOf(context, query, found)}/%`,
    }
    return { list: list.map((one) => toRow(context, one)), total, ...figures }
  },
  '/api/AfterSales/GetAfterSalesDetail': ({ id }, context) => toDetail(context, findCase(context, id)),
  '/api/AfterSales/GetOperatingRecord': ({ id, ...page }, context) =>
    paged(historyOf(findCase(context, id).log, '金额', may(context, 'business_order_deal')), page),

  '/api/AfterSales/AddAfterSalesInfo': (given, context) => {
    need(context, 'sale_aftermarket')
    return { id: addCase(context, changeableOrder(context, given.orderId), given).id }
  },
  '/api/AfterSales/SaveAfterSalesInfo': (given, context) => {
    need(context, 'sale_aftermarket')
    changeCase(context, findCase(context, given.id), given)
  },
  '/api/AfterSales/SaveOrderShipmentInfo': ({ id, shipment }, context) => {
    needOneOf(context, 'sale_aftermarket', 'sale_logistics')
    receiveReturn(context, findCase(context, id), shipment)
  },
}
