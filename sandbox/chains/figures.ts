/*
 * Checks the figures of a shop against each other. Each entry of comparisons asks Get operations
 * through the desk for the same thing in two ways, such as a total and the rows behind it, and
 * returns pairs of values. disagreement runs the entries in turn and reports the first pair whose
 * texts differ. Both sides therefore have to be brought into the same form: counts get their unit,
 * as in 3/件, and amounts become numbers or go through figure.
 */
import Big from 'big.js'
import { AfterSaleKind } from '@/models/after-sale'
import { ConsumeStatType } from '@/models/customer/business'
import { isCancelled, isStillSold } from '@/models/order/states'
import { isTakenOut } from '@/models/settlement'
import { figure } from '../utils/figures.ts'
import { day, dayBefore } from '../utils/time.ts'
import type { Desk } from './shop.ts'

// A figure has to agree with the list that it opens, with its parts, and with the same figure on other pages; a row with the
// page that it opens. The queries are those of the client's pages.

type Ask = Desk['ask']
type Row = ReturnType<Ask>
/** What two places say about the same. */
type Pair = [about: string, one: unknown, other: unknown]

/**
 * Asks for all rows at once; the sum of a single page could fall short of the total.
 */
const all = { pageIndex: -1 }
/**
 * Big adds decimals exactly, so 0.1 and 0.2 give 0.3. A missing or empty value counts as 0, and an
 * empty list gives 0.
 */
const sum = (rows: Row[], of: (row: Row) => string | number | Big) =>
  rows.reduce((total: Big, row: Row) => total.plus(of(row) || 0), Big(0)) as Big
const yuan = (rows: Row[], of: (row: Row) => string | number | Big) => figure(sum(rows, of))
const pieces = (rows: Row[], key = 'count') => `${sum(rows, (row) => row[key])}/件`
/** The values that a row has in common with its page. */
const sameIn = (about: string, row: Row, page: Row, ...keys: string[]) =>
  keys.map((key): Pair => [`${about}, ${key}`, row[key], page[key]])

/**
 * Leaves out the states 5 and 6, of which 6 is that of cancelled sales.
 */
const activeSales = { orderStatus: [1, 2, 3, 4] }
const onDay = (date: string) => ({ startTime: date, endTime: date })

function salesBy(ask: Ask, select: object): Pair[] {
  const { list } = ask('Order/GetOrderDataList', { select, ...all })
  const [stats, sums] = ['GetOrderListStats', 'GetSellAmountStats'].map((path) => ask(`Order/${path}`, { select }))
  const about = JSON.stringify(select)
  // sellAmount is turned into a number because '120.00' and 120 would differ as texts. realAmount
  // has to be the agreed amount less what points have covered, and the details of saleChannel1
  // must add up to it too.
  return [
    [`orders by ${about}`, stats.orderCount, `${list.length}/单`],
    [`pieces by ${about}`, stats.productCount, pieces(list, 'productCount')],
    [`amount by ${about}`, Number(stats.sellAmount), sums.realAmount],
    [`deals by ${about}`, sums.realAmount, Number(Big(sums.dealAmount).minus(sums.pointDeductAmount))],
    [`channels by ${about}`, sums.realAmount, Number(sum(sums.saleChannel1.details, ({ amount }) => amount))],
  ]
}

function goodsBy(ask: Ask, query: object): Pair[] {
  const { list } = ask('Product/GetProductDataList', { ...query, ...all })
  const stats = ask('Product/GetProductListStats', query)
  const parts = ask('Product/GetHistoryStats', query)
  const about = JSON.stringify(query)
  // Costs are for one piece, so they are multiplied by the count. With 3 pieces in stock, 1
  // reserved, 4 sold and 2 refunded, the history has to show 8 and what was taken in 10.
  return [
    [`stock by ${about}`, stats.stockCount, pieces(list, 'productCount')],
    [`cost by ${about}`, stats.cost, yuan(list, ({ costPrice, productCount }) => Big(costPrice).times(productCount))],
    [`history by ${about}`, stats.totalHistory, `${parts.stock + parts.book + parts.sale}/件`],
    [`taken in by ${about}`, parts.historyStock, parts.totalHistory + parts.refund],
  ]
}

/** What must agree, whoever asks. */
const comparisons: Record<string, (ask: Ask, desk: Desk) => Pair[]> = {
  'The goods have the figures of their rows': (ask) => {
    const { list: places } = ask('Warehouse/GetWarehouseList', { ...all, isCalWarehouseStock: true })
    // The goods are compared once as a whole and once for the sources 3 and 4, those of consigned
    // goods. Then the stock of each warehouse is compared with that of the goods list narrowed to
    // it.
    return [
      ...[{}, { source: ['3', '4'] }].flatMap((select) => goodsBy(ask, { select })),
      ...places.map(({ id, stock }: Row): Pair => [
        `stock in ${id}`,
        `${stock}/件`,
        ask('Product/GetProductListStats', { shortcut: { wareHousrList: [id] } }).stockCount,
      ]),
    ]
  },

  'The sales have the figures of their rows, and these the values of their pages': (ask) => [
    ...[{}, activeSales, { orderStatus: [5] }, { orderStatus: [6] }].flatMap((select) => salesBy(ask, select)),
    ...ask('Order/GetOrderDataList', all).list.flatMap((row: Row) => {
      const page = ask('Order/GetOrderDetail', { id: row.orderId })
      // A cancelled sale is looked for under state 6, the others without a state.
      const select = { orderStatus: isCancelled(page) ? [6] : [] }
      const price = ask('Order/GetOrderListStats', { select, keywords: page.showCode }).sellAmount
      const kept = page.products.filter(isStillSold)
      // depositPrice is for one piece, while finalAmount already covers the whole line.
      const deposit = sum(kept, ({ depositPrice, count }) => Big(depositPrice).times(count))
      // Rows and pages name what remains to be paid beside the deposit, the figures the whole price.
      const rest = sum(kept, ({ finalAmount }) => finalAmount).minus(deposit)
      // With a finalAmount of 500 and a deposit of 50 for each of 2 pieces, 400 remain to be paid
      // and the price is 500. If the deposit exceeds the amount, the rest is below 0 and the row
      // is expected to show 0.
      return [
        ...sameIn(page.showCode, row, page, 'orderStatus', 'shipmentStatus', 'realAmount'),
        [page.showCode, row.realAmount, Math.max(Number(rest), 0)],
        [`deposit of ${page.showCode}`, page.depositAmount, Number(deposit)],
        [`price of ${page.showCode}`, Number(price), Number(rest.plus(deposit))],
      ]
    }),
  ],
  'The home and the report count a day like the list of sales': (ask, { merchant }) => {
    const home = ask('BossStatement/GetDailyData')
    const shopId = merchant.shops.map((shop) => shop.shopId)
    const stats = ask('Order/GetOrderListStats', { select: { ...activeSales, sellTimeRange: onDay(day()) } })
    const report = ask('BossStatement/GetSaleCondition', { date: day(), shopId })
    // Today comes first and yesterday second, which cases[0] and cases[1] below rely on. Plain
    // refunds are left out, since the home is compared by returned pieces.
    const cases = [day(), dayBefore(day())].map((date) =>
      ask('AfterSales/GetAfterSalesList', {
        ...all,
        select: { orderType: [AfterSaleKind.RETURN, AfterSaleKind.EXCHANGE_RETURN], afterSellTimeRange: onDay(date) },
      }),
    )
    return [
      ['sales', home.sales, stats.saleAmount],
      ['profit', home.profit, stats.profit],
      ['orders', `${home.salesVolume}/单`, stats.orderCount],
      ['sales in the report', report.sales, stats.saleAmount],
      ['pieces in the report', report.salesVolume, stats.productCount],
      ['returned today', `${home.refund}/件`, cases[0].productCount],
      ['returned yesterday', `${home.yesterdayRefund}/件`, cases[1].productCount],
      ...['GetSaleChannel', 'GetCustomerType', 'GetSellerRank', 'GetBuyerRank'].map((path): Pair => {
        // These four split the pieces of the day in different ways, so the rows of each must add
        // up to the count of the report. The rank of buyers keeps its counts under another key.
        const rows = ask(`BossStatement/${path}`, { date: day(), shopId })
        return [path, pieces(rows, path === 'GetBuyerRank' ? 'beSalesVolume' : 'salesVolume'), report.salesVolume]
      }),
    ]
  },
  'The after-sales have the figures of their rows, and these the values of their pages': (ask) => {
    const { RETURN, EXCHANGE_RETURN, REFUND } = AfterSaleKind
    const select = { orderType: [RETURN, EXCHANGE_RETURN, REFUND] }
    const { list, ...figures } = ask('AfterSales/GetAfterSalesList', { select, ...all })
    return [
      ['cases', figures.orderCount, `${list.length}/单`],
      ['pieces', figures.productCount, pieces(list, 'productCount')],
      ...list.flatMap((row: Row) => {
        const page = ask('AfterSales/GetAfterSalesDetail', { id: row.orderId })
        // The row has a time and the page a date, so the first ten characters are compared, as in
        // 2026-01-01.
        return [
          ...sameIn(page.showCode, row, page, 'afterSalesAmount', 'payStatus'),
          [`day of ${page.showCode}`, row.sponsorTime.slice(0, 10), page.sponsorTime],
        ]
      }),
    ]
  },

  'Reservations and searches have the figures of their rows, under all tabs': (ask) =>
    [undefined, 1, 2, 3, 4].flatMap((orderStatus): Pair[] => {
      const query = { shortcut: { orderStatus } }
      const { list } = ask('BookedOrder/GetBookedOrdersList', { ...query, ...all })
      const stats = ask('BookedOrder/GetBookedOrderStatistics', query)
      const searches = ask('DepositMatch/GetDepositMatchList', { ...query, ...all })
      // The figures of searches come along with their list, those of reservations from a request
      // of their own. For a search the deposit of its first product counts.
      return [
        [`reservations ${orderStatus}`, stats.orderQuantity, `${list.length}/单`],
        [`reserved pieces ${orderStatus}`, stats.productQuantity, pieces(list, 'productCount')],
        [`deposits ${orderStatus}`, stats.depositAmount, yuan(list, ({ depositAmount }) => depositAmount)],
        [`searches ${orderStatus}`, searches.orderQuantity, `${searches.list.length}/单`],
        [
          `their deposits ${orderStatus}`,
          searches.depositAmount,
          yuan(searches.list, ({ products }) => products[0].depositPrice),
        ],
      ]
    }),

  'The settlements have the figures of their rows, and these the values of their pages': (ask) =>
    [1, 2].flatMap((orderStatus) => {
      const query = { shortcut: { orderStatus } }
      const { list } = ask('ConsignmentSettlement/GetSettlementOrderDataList', { ...query, ...all })
      const stats = ask('ConsignmentSettlement/GetSettlementOrderStats', query)
      // Products that were taken out of a settlement stay in its row, but count neither as pieces
      // nor in the amount.
      const products = list.flatMap((row: Row) => row.products).filter((product: Row) => !isTakenOut(product))
      // The set counts a customer once: three settlements of two customers make 2/位.
      return [
        [
          `customers ${orderStatus}`,
          stats.customerQuantity,
          `${new Set(list.map((row: Row) => row.customer.id)).size}/位`,
        ],
        [`pieces ${orderStatus}`, stats.productQuantity, pieces(products)],
        [`amount ${orderStatus}`, stats.amount, yuan(products, ({ costPrice, count }) => Big(costPrice).times(count))],
        ...(orderStatus === 1 ? [] : list).flatMap((row: Row) => {
          // Reached under state 2 alone; the rows of state 1 are compared with no page.
          const page = ask('ConsignmentSettlement/GetSettlementOrderDetails', { id: row.id })
          return [
            ...sameIn(page.showCode, row, page, 'settlementAmount', 'paymentStatus'),
            [`day of ${page.showCode}`, row.createTime.slice(0, 10), page.settlementDate],
          ]
        }),
      ]
    }),

  'A customer has the figures of the lists that they open': (ask) =>
    ask('Customers/GetCustomersListById', all).list.flatMap(({ id, name }: Row) => {
      // The records come in two groups, which are joined so that each kind can be looked up in one
      // list.
      const records = [1, 2].flatMap((type) => ask('Customers/GetConsumeStats', { id, type }).records)
      const of = (wanted: number) => records.find(({ type }) => type === wanted)
      const [order, book, find] = [ConsumeStatType.order, ConsumeStatType.book, ConsumeStatType.find].map(of)
      const select = { customerId: [id] }
      const sales = ask('Order/GetOrderListStats', { select: { ...select, ...activeSales } })
      const reserved = ask('BookedOrder/GetBookedOrderStatistics', { select, shortcut: { orderStatus: 1 } })
      const searches = ask('DepositMatch/GetDepositMatchList', { select })
      // The source tells how goods came in: 2 and 5 are compared with what the customer sold to
      // the shop, 3 and 4 with what he consigned.
      const supply = (source: string[]) => ask('Product/GetHistoryStats', { select: { provider: [id], source } })
      return [
        [`${name}: orders`, `${order.amount} ${order.count}`, `${sales.saleAmount} ${sales.orderCount}`],
        [`${name}: reserved`, `${book.amount} ${book.count}`, `${reserved.depositAmount} ${reserved.orderQuantity}`],
        [`${name}: sought`, `${find.amount} ${find.count}`, `${searches.depositAmount} ${searches.orderQuantity}`],
        [`${name}: sold to the shop`, of(ConsumeStatType.recycle).count, `${supply(['2', '5']).historyStock}/件`],
        [`${name}: consigned`, of(ConsumeStatType.consign).count, `${supply(['3', '4']).historyStock}/件`],
      ]
    }),

  'A batch for a peer has the figures of its goods, for both merchants': (ask) =>
    [1, 2].flatMap((type) =>
      ask('PeerAllocation/GetAllocationList', { type, ...all }).list.flatMap((row: Row): Pair[] => {
        // A received batch, type 2, is read from GetReceiveInfo unless its extractStatus is still
        // 1. In that case, and for a sent batch, the lines come from GetAllocationInfo.
        const isStored = type === 2 && row.extractStatus !== 1
        const page = ask(`PeerAllocation/${isStored ? 'GetReceiveInfo' : 'GetAllocationInfo'}`, { id: row.id, ...all })
        const worth = sum(page.list, ({ price, count }) => Big(price).times(count))
        return [
          [`pieces in ${row.id}`, row.count, Number(sum(page.list, ({ count }) => count))],
          [`price of ${row.id}`, Number(row.price), Number(worth)],
        ]
      }),
    ),

  'A count has the figures of its lines, which all lie in its warehouses': (ask) =>
    ask('StockCheck/GetCheckPlanDataList', all).list.flatMap(({ id, quantity, actualQuantity }: Row): Pair[] => {
      const { list, warehouse } = ask('StockCheck/GetCheckList', { id, ...all })
      const warehouseId = warehouse.map((place: Row) => place.id)
      const planned = (lines: Row[]) => lines.filter(({ productInfo }) => productInfo.planStatus === 1).length
      // Narrowing the lines to the warehouses of the count must lose none of the planned ones.
      // Lines with another planStatus are left out of this comparison.
      return [
        [`pieces of ${id}`, quantity, Number(sum(list, ({ productInfo }) => productInfo.quantity))],
        [`found in ${id}`, actualQuantity, Number(sum(list, ({ productInfo }) => productInfo.actualQuantity))],
        [`lines of ${id}`, planned(list), planned(ask('StockCheck/GetCheckList', { id, warehouseId, ...all }).list)],
      ]
    }),
}

/** The first two places that disagree. */
export function disagreement(desk: Desk) {
  // The comparisons run in the order in which they are written, and a disagreement ends the run,
  // so the later ones are not asked.
  for (const [sentence, compare] of Object.entries(comparisons)) {
    // String makes 3 and '3' equal, but not 3 and '3.00'.
    const pair = compare(desk.ask, desk).find(([, one, other]) => String(one) !== String(other))
    if (pair) return { sentence, places: `${pair[0]}: ${pair[1]}, but elsewhere ${pair[2]}` }
  }
  return undefined
}
