import Big from 'big.js'
import { isByCode } from '@/models/collection'
import { ReceiptType } from '@/models/finance'
import type { SaleOrderSelect as Select } from '@/models/order/list'
import type { SaleOrderListRow, SaleOrderListStats, SellAmountStats } from '@/models/order/record'
import type { Context } from '../store/context.ts'
import { customersById } from '../store/customers.ts'
import { search as searchGoods, tookTooLong } from '../store/good-search.ts'
import { type Good, searchedTexts } from '../store/goods.ts'
import type { Collection } from '../store/money.ts'
import { collectionsFor, wholeReceiptOf } from '../store/open-money.ts'
import {
  type Order,
  allLines,
  changeOf,
  channelOf,
  costOf,
  countedAmong,
  givenOut,
  itemsOf,
  keptPieces,
  salesFigures,
  statesOf,
  sumsOf,
  visibleOrders,
} from '../store/orders.ts'
import { sumsFor } from '../store/rights.ts'
import { figure } from '../utils/figures.ts'
import { among, isBetween, mentioned, within } from '../utils/filters.ts'
import { grouped } from '../utils/grouped.ts'
import { momentOf } from '../utils/time.ts'
import { customerNamed, employeeOf } from './embedded.ts'
import { type Operations, paged } from './operations.ts'
import { amountFor, productOf } from './order.ts'

/** The filter of a list; missing values don't limit it. */
export type SaleOrderSelect = Partial<Omit<Select, 'source'>> & { source?: (string | number)[] }
interface SaleOrderListQuery {
  select?: SaleOrderSelect
  keywords?: string
}

export const waysOf = (...collections: Collection[]) =>
  [
    ...new Set([
      ...collections.flatMap(({ accounts }) => accounts).map((line) => (isByCode(line) ? '二维码收款' : '自主收款')),
      ...(collections.some(({ walletAmount }) => Number(walletAmount)) ? ['钱包'] : []),
    ]),
  ].join('、')

type Listed = Pick<
  Order,
  'showCode' | 'time' | 'shopId' | 'customerId' | 'mainSellerId' | 'subSellerIds' | 'channelId' | 'collection'
> & { lines: { good: Good }[] }
/**
 * Returns a test for the conditions that all lists of orders have in common: days, people, and words in the order, its
 * customer or its goods.
 */
export function asksFor({ merchant }: Context, select: SaleOrderSelect, keywords: string) {
  const customers = customersById(merchant)
  return (order: Listed, names: string[] = []) => {
    const customer = customers.get(order.customerId)!
    return (
      within(select.sellTimeRange, order.time) &&
      among(select.shopId, order.shopId) &&
      among(select.customerId, order.customerId) &&
      among(select.customerType, customer.customerType) &&
      among(select.mainSellerId, order.mainSellerId) &&
      among(select.subSellerId, ...order.subSellerIds) &&
      among(select.saleChannel2Id, order.channelId) &&
      among(select.receiptVoucher, order.collection.imgList.length ? 1 : 2) &&
      (!keywords ||
        mentioned(
          keywords,
          order.showCode,
          customer.codeName,
          customer.name,
          customer.mobile,
          ...names,
          ...order.lines.flatMap(({ good }) => searchedTexts(good)),
        ))
    )
  }
}
/** For filters a partly collected order counts as not collected. */
export const openOrDone = (receipt: number) => (receipt === ReceiptType.PortionGet ? ReceiptType.UnGet : receipt)

/** The goods that match the conditions. An order must contain one of them. */
export function wantedGoods(
  context: Context,
  {
    category,
    tagList,
    brand,
    source,
    newOrOld,
    provider,
    identifierCode,
    buyerCode,
    wareHouseList,
    stockInDate,
    arrivalDate,
    onSaleDate,
  }: SaleOrderSelect,
) {
  return new Set(
    searchGoods(
      context,
      {
        select: {
          category,
          tagList,
          brand,
          source: source?.map(String),
          newOrOld,
          provider,
          identifierCode,
          buyer: buyerCode,
          stockInStartDate: stockInDate?.startTime,
          stockInEndDate: stockInDate?.endTime,
          arrivalStartDate: arrivalDate?.startTime,
          arrivalEndDate: arrivalDate?.endTime,
          onSaleStartDate: onSaleDate?.startTime,
          onSaleEndDate: onSaleDate?.endTime,
        },
        shortcut: { wareHousrList: wareHouseList },
      },
      context.merchant.goods,
    ),
  )
}

const accountsOf = (order: Order) =>
  collectionsFor(order).flatMap(({ accounts }) => accounts.map(({ accountId }) => accountId))
/** Filters the sales, for the list as well as for its figures. The latest come first. */
function search(context: Context, { select = {}, keywords = '' }: SaleOrderListQuery): Order[] {
  const [isAskedFor, wanted] = [asksFor(context, select, keywords), wantedGoods(context, select)]
  const exchanged = (order: Order) => (keywords ? givenOut(order).flatMap(({ good }) => searchedTexts(good)) : [])
  return visibleOrders(context)
    .filter(
      (order) =>
        isAskedFor(order, exchanged(order)) &&
        among(select.orderStatus, ...statesOf(order)) &&
        among(select.shipmentStatus, order.parcel.done ? 1 : 2) &&
        among(select.receivablesStatus, openOrDone(wholeReceiptOf(context.merchant, order))) &&
        among(select.accountList, ...accountsOf(order)) &&
        isBetween(select.realAmount, costOf(order)) &&
        allLines(order).some(
          ({ good }) =>
            wanted.has(good) &&
            (!select.overdue || tookTooLong(context.merchant, good, momentOf(order.time)) === (select.overdue === 1)),
        ),
    )
    .sort((one, other) => Number(other.time > one.time) - Number(other.time < one.time)) // localeCompare is too slow for thousands of orders
}

function toRow(context: Context, order: Order): SaleOrderListRow {
  const { name, codeName } = customerNamed(context, order.customerId)!
  return {
    orderId: order.id,
    customerName: name,
    customerCodeName: codeName,
    receiptBillWay: waysOf(...collectionsFor(order)),
    shipmentStatus: order.parcel.done ? 1 : 2,
    orderStatus: order.state,
    products: allLines(order).map((line) => productOf(context, line)),
    hasGift: order.gifts.length ? 1 : 2,
    productCount: keptPieces(order),
    receiptStatus: wholeReceiptOf(context.merchant, order),
    realAmount: amountFor(context)(costOf(order)),
    sellTime: order.time,
    mainSeller: employeeOf(context, order.mainSellerId),
    subSellersCount: order.subSellerIds.length,
  }
}

function toStats(context: Context, query: SaleOrderListQuery): SaleOrderListStats {
  const orders = search(context, query)
  const items = itemsOf(context.merchant, countedAmong(orders, query.select?.orderStatus))
  const { revenue, cost, profit, profitRate } = salesFigures(items)
  const others = [...new Set(items.map(({ good }) => good))]
    .flatMap(({ otherCosts }) => otherCosts)
    .reduce((sum, { amount }) => sum.plus(amount), Big(0))
  const known = sumsFor(context)
  return {
    orderCount: `${orders.length}/单`,
    productCount: `${orders.reduce((sum, order) => sum + keptPieces(order), 0)}/件`,
    saleAmount: known.revenue(figure(revenue)),
    profit: known.profit(figure(profit)),
    profitAmount: known.profit(profit.toFixed()),
    profitRate: known.profit(profitRate.toFixed()),
    sellAmount: known.revenue(revenue.toFixed()),
    costAmount: known.cost(cost.toFixed()),
    totalComprehensiveCost: known.cost(cost.plus(others).toFixed()),
  }
}

function toAmounts(context: Context, query: SaleOrderListQuery): SellAmountStats {
  const { merchant } = context
  const orders = countedAmong(search(context, query), query.select?.orderStatus)
  const amount = amountFor(context)
  const items = itemsOf(merchant, orders)
  const total = <T>(rows: T[], of: (row: T) => Big | string | number) =>
    rows.reduce((sum, row) => sum.plus(of(row)), Big(0))
  const changes = orders.flatMap(({ lines }) =>
    lines.map((line) =>
      Big(line.dealPrice)
        .minus(line.sellPrice || 0)
        .times(line.count),
    ),
  )
  const revenue = total(items, ({ revenue }) => revenue)
  return {
    realAmount: amount(revenue),
    dealAmount: amount(total(orders, (order) => sumsOf(order).deal.plus(changeOf(order)))),
    originAmount: amount(total(orders, (order) => sumsOf(order).origin)),
    increaseAmount: amount(
      total(
        changes.filter((change) => change.gt(0)),
        (change) => change,
      ),
    ),
    reduceAmount: amount(
      total(
        changes.filter((change) => change.lt(0)),
        (change) => change,
      ),
    ),
    aftersalesAmount: amount(total(orders, changeOf)),
    pointDeductAmount: amount(total(orders, ({ pointDeductAmount }) => pointDeductAmount)),
    billChangeAmount: amount(total(changes, (change) => change)),
    saleChannel1: {
      totalAmount: amount(revenue),
      details: grouped(items, ({ channelId }) => channelOf(merchant, channelId).group?.name ?? '其他').map(
        ([name, own]) => ({
          name,
          amount: amount(total(own, ({ revenue }) => revenue)),
        }),
      ),
    },
  }
}

export const operations: Operations = {
  '/api/Order/GetOrderDataList': (query, context) => {
    const { list, total } = paged(search(context, query), query)
    return { list: list.map((order) => toRow(context, order)), total }
  },
  '/api/Order/GetOrderListStats': (query, context) => toStats(context, query),
  '/api/Order/GetSellAmountStats': (query, context) => toAmounts(context, query),
}
