/*
 * Computes the sales figures of a day and compares them with the day before. salesOf picks the
 * items sold in orders the user may see, groupSales splits them by a key, and figures sums up each
 * group. Handlers wrapped in report get the sales for the queried shops and date once the right is
 * checked, whereas GetDailyData covers all shops of the merchant for today and yesterday. Revenue,
 * cost and profit pass through sumsFor after the arithmetic, because it may replace them with a
 * hidden value that can't be calculated with.
 */
import Big from 'big.js'
import { returnedOn } from '../store/after-sales.ts'
import type { Context } from '../store/context.ts'
import { costOfStockedIn, goodsOf, countStockedIn } from '../store/goods.ts'
import {
  type SoldItem,
  channelOf,
  percent,
  salesFigures as figures,
  soldItems,
  visibleOrders,
} from '../store/orders.ts'
import { sentBack } from '../store/purchase-returns.ts'
import { need, seesGood, sumsFor } from '../store/rights.ts'
import { figure } from '../utils/figures.ts'
import { grouped } from '../utils/grouped.ts'
import { day, dayBefore } from '../utils/time.ts'
import type { Operations } from './operations.ts'
import { CustomerType } from '@/models/customer/record'
import { isHidden } from '@/models/hidden'

/**
 * The date is compared as the beginning of a timestamp, so it must have the same format as the
 * stored times. An empty list of shops gives no sales.
 */
interface Query {
  shopId: string[]
  date: string
}

/**
 * cmp gives -1, 0 or 1, and adding one makes it an index: 5 after 3 gives 1, 3 after 5 gives 2,
 * and equal values give 3.
 */
const compareDays = (today: Big | number, before: Big | number) => ([2, 3, 1] as const)[Big(today).cmp(before) + 1]!
/** Compared with the size of the former figure: after a day with a loss, a higher profit has risen. */
const changeInPercent = (today: Big | number, before: Big | number) =>
  Big(before).eq(0) ? '' : `${percent(Big(today).minus(before), Big(before).abs())}/%`

/**
 * Filters whole orders first and then takes them apart into items, so one order can appear in
 * several sales.
 */
const salesOf = (context: Context, { shopId, date }: Query) =>
  soldItems(
    context.merchant,
    visibleOrders(context).filter(({ time, shopId: shop }) => time.startsWith(date) && shopId.includes(shop)),
  )

/** A row for each group of sales, such as those of one employee. */
const groupSales = <Extra extends object>(
  context: Context,
  sales: SoldItem[],
  group: (sale: SoldItem) => string,
  more: (id: string, sales: SoldItem[]) => Extra,
) => {
  // Made once for all groups. The profit rate goes through the function for profit, so that it is
  // hidden together with the profit.
  const known = sumsFor(context)
  return grouped(sales, group).map(([id, own]) => {
    const { count, revenue, profit, profitRate } = figures(own)
    // The fields from more come last, so they can also replace the id, as GetCustomerType does to
    // return it as a number.
    return {
      id,
      salesVolume: count,
      sales: known.revenue(Number(revenue)),
      profit: known.profit(Number(profit)),
      profitRate: known.profit(Number(profitRate)),
      ...more(id, own),
    }
  })
}
/**
 * Makes a handler out of an answer. The right is checked before any sales are collected, and the
 * query is passed on for answers that need a second day.
 */
const report =
  <Answer>(answer: (sales: SoldItem[], context: Context, query: Query) => Answer) =>
  (query: Query, context: Context) => {
    need(context, 'statement_sales_daily')
    return answer(salesOf(context, query), context, query)
  }
const nameOf = ({ merchant }: Context, userId: string) =>
  merchant.employees.find((user) => user.userId === userId)?.userName ?? ''

export const operations: Operations = {
  '/api/BossStatement/GetDailyData': (_, context) => {
    // Takes in every shop of the merchant; salesOf still narrows the orders to the visible ones.
    const shopId = context.merchant.shops.map(({ shopId }) => shopId)
    // Gathers one day as plain values, so that the two days can be compared before anything is
    // hidden.
    const of = (date: string) => {
      const sees = seesGood(context)
      const bought = goodsOf(context.merchant).filter((good) => good.stockInDate.startsWith(date) && sees(good))
      const sales = salesOf(context, { shopId, date })
      // An order with three items makes three sales but counts once, and a customer with two
      // orders counts once, too. Orders are told apart as objects, customers by their id.
      const [orders, customers] = [
        new Set(sales.map(({ order }) => order)),
        new Set(sales.map(({ order }) => order.customerId)),
      ]
      return {
        bought: countStockedIn(bought),
        spent: costOfStockedIn(bought),
        sentBack: sentBack(context.merchant, (good, day) => day.startsWith(date) && sees(good)),
        orders: orders.size,
        customers: customers.size,
        ...figures(sales),
      }
    }
    const [today, before] = [of(day()), of(dayBefore(day()))]
    // The cast only tells the compiler that two dates give exactly two numbers.
    const [returned, returnedBefore] = [day(), dayBefore(day())].map((date) => returnedOn(context, date)) as [
      number,
      number,
    ]
    // trendOf calls the function for the kind of sum just to learn whether it hides. If so, the
    // trend is 3, the same code as for two equal days.
    const { revenue, cost, profit } = sumsFor(context)
    /** Hidden figures have no trend, because it would say something about them. */
    const trendOf = (known: typeof cost, now: Big, then: Big) => (isHidden(known('')) ? 3 : compareDays(now, then))
    // Here salesVolume is the number of orders, while in the other reports it is the count from
    // figures.
    return {
      cost: cost(figure(today.spent)),
      yesterdayCost: cost(figure(before.spent)),
      costUp: trendOf(cost, today.spent, before.spent),
      sales: revenue(figure(today.revenue)),
      yesterdaySales: revenue(figure(before.revenue)),
      salesUp: trendOf(revenue, today.revenue, before.revenue),
      profit: profit(figure(today.profit)),
      yesterdayProfit: profit(figure(before.profit)),
      profitUp: trendOf(profit, today.profit, before.profit),
      stockInCount: today.bought,
      yesterdayStockInCount: before.bought,
      stockInCountUp: compareDays(today.bought, before.bought),
      salesVolume: today.orders,
      yesterdaySalesVolume: before.orders,
      salesVolumeUp: compareDays(today.orders, before.orders),
      customerCount: today.customers,
      yesterdayCustomerCount: before.customers,
      customerCountUp: compareDays(today.customers, before.customers),
      return: today.sentBack,
      yesterdayReturn: before.sentBack,
      returnUp: compareDays(today.sentBack, before.sentBack),
      refund: returned,
      yesterdayRefund: returnedBefore,
      refundUp: compareDays(returned, returnedBefore),
    }
  },

  '/api/BossStatement/GetSaleCondition': report((sales, context, query) => {
    // The day before is read with the same shops; only the date is replaced.
    const [today, before] = [figures(sales), figures(salesOf(context, { ...query, date: dayBefore(query.date) }))]
    const { revenue, profit } = sumsFor(context)
    // The yesterday fields hold changes here, not amounts: 150 after 100 is (150 - 100) over 100,
    // a rise of 50 percent, and after a zero there is no percentage. The profit rate differs,
    // since its change is a plain subtraction: 30 after 25 gives 5.
    return {
      sales: revenue(figure(today.revenue)),
      yesterdaySales: revenue(changeInPercent(today.revenue, before.revenue)),
      salesVolume: `${today.count}/件`,
      yesterdaySalesVolume: changeInPercent(today.count, before.count),
      profit: profit(figure(today.profit)),
      yesterdayProfit: profit(changeInPercent(today.profit, before.profit)),
      profitRate: profit(`${today.profitRate}/%`),
      yesterdayProfitRate: profit(`${today.profitRate.minus(before.profitRate)}/%`),
    }
  }),
  '/api/BossStatement/GetSaleChannel': report((sales, context) => {
    const { merchant } = context
    const of = (id: string) => channelOf(merchant, id)
    // Groups twice: by channel group for the rows, then the sales of each group by channel for its
    // children. Sales whose channel has no group share one row.
    return groupSales(
      context,
      sales,
      ({ channelId }) => of(channelId).group?.id ?? '',
      (id, own) => ({
        name: merchant.saleChannels.find((group) => group.id === id)?.name ?? '',
        children: groupSales(
          context,
          own,
          ({ channelId }) => channelId,
          (id) => ({ name: of(id).channel?.name ?? '' }),
        ),
      }),
    )
  }),
  '/api/BossStatement/GetCustomerType': report((sales, context) =>
    groupSales(
      context,
      sales,
      ({ customerType }) => String(customerType),
      (id) => ({
        id: Number(id),
        name: CustomerType.find((type) => type.id === Number(id))!.name,
      }),
    ),
  ),
  '/api/BossStatement/GetPopularSku': report((sales, context) => {
    // Goods without a SKU id are left out, as they would otherwise form one group. A group has at
    // least one sale, so the first can supply the name and picture.
    const found = groupSales(
      context,
      sales.filter(({ good }) => good.sku.id),
      ({ good }) => good.sku.id,
      (_, [sale]) => ({ name: sale!.good.sku.name, imgUrl: sale!.good.sku.imgUrl }),
    )
    // Sorting in place touches only the array just built. The highest volume comes first.
    return found.sort((one, other) => other.salesVolume - one.salesVolume)
  }),
  '/api/BossStatement/GetSellerRank': report((sales, context) =>
    groupSales(
      context,
      sales,
      ({ sellerId }) => sellerId,
      (id) => ({ name: nameOf(context, id) }),
    ),
  ),
  '/api/BossStatement/GetBuyerRank': report((sales, context) =>
    groupSales(
      context,
      sales,
      ({ good }) => good.buyerId,
      (id, own) => ({
        name: nameOf(context, id),
        beSalesVolume: figures(own).count,
        feedbackRate: sumsFor(context).profit(Number(percent(figures(own).profit, figures(own).cost))),
      }),
    ),
  ),
}
