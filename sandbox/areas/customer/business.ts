/*
 * Gathers what a customer bought, had serviced, paid deposits for or supplied, and answers with
 * figures by kind and with paged records. Sales, deposits and services each have a converter to
 * the common ConsumeRecord shape, so that one list can hold them, sorted by time and then paged.
 * Supplies take a path of their own: pieces with the same showCode become one ConsignRecord. What
 * the user may not see is filtered out before counting, and amounts that need a further right are
 * replaced by HIDDEN.
 */
import Big from 'big.js'
import {
  type ConsignRecord,
  type ConsumeRecord,
  type ConsumeStat,
  ConsumeStatType,
  type RecordGoodsLine,
  sources,
} from '@/models/customer/business'
import type { Price } from '@/models/good/record'
import { HIDDEN } from '@/models/hidden'
import type { Context } from '../../store/context.ts'
import { ordersOf, outsideOf, suppliesOf } from '../../store/customer-business.ts'
import { type Customer, findCustomer } from '../../store/customers.ts'
import { type Deposit, bookingsOf, depositReceipt, depositsSum, matchesOf, stateOf } from '../../store/deposits.ts'
import { type Good, costOfStockedIn, countStockedIn } from '../../store/goods.ts'
import { wholeReceiptOf } from '../../store/open-money.ts'
import {
  type Order,
  allLines,
  costOf,
  isActiveOrder,
  isCancelled,
  itemsOf,
  keptPieces,
  salesFigures,
} from '../../store/orders.ts'
import { may, valueOrHidden, seesCost, seesDocument, seesGood } from '../../store/rights.ts'
import {
  type ServiceKind,
  type ServiceOrder,
  incomeOf,
  receiptOf as receiptOfService,
  visibleServices,
} from '../../store/services.ts'
import { figure } from '../../utils/figures.ts'
import { grouped } from '../../utils/grouped.ts'
import { goodInfo } from '../embedded.ts'
import { type Operations, paged } from '../operations.ts'
import { openOrDone } from '../order-list.ts'
import { amountFor } from '../order.ts'
import { itemInfo } from '../services.ts'

/**
 * The price is taken as given, so the caller has to replace it by HIDDEN beforehand where the user
 * may not see it.
 */
const lineOf = (context: Context, good: Good, price: Price, count: number): RecordGoodsLine => {
  const { id, name, imageUrl, showCode, shop } = goodInfo(context, good)
  return { product: { id, name, imageUrl, showCode }, shop, price, count }
}

/**
 * Cancelled orders get receiptStatus 0 without a look at their payments. totalCount comes from
 * keptPieces and isn't summed from the lines listed in items.
 */
const recordOfSale = (context: Context, order: Order): ConsumeRecord => ({
  id: order.id,
  type: 3,
  billStatus: order.state,
  receiptStatus: isCancelled(order) ? 0 : openOrDone(wholeReceiptOf(context.merchant, order)),
  billTime: order.time,
  showCode: order.showCode,
  items: allLines(order).map(({ good, dealPrice, count }) =>
    lineOf(context, good, valueOrHidden(context, 'business_order_deal', Number(dealPrice)), count),
  ),
  totalCount: keptPieces(order),
  totalAmount: amountFor(context)(costOf(order)),
})

/**
 * An order without lines is shown by its wish: a single line with the first media entry of type 1
 * as its picture and the budget as its price. So wish must be set whenever lines is empty, or this
 * throws. The count falls back to 1 in that case, because the sum over no lines is 0; lines with
 * counts 2 and 1 give 3.
 */
const recordOfDeposit = (context: Context, order: Deposit): ConsumeRecord => {
  // State 4 leads to receiptStatus 0, the value that cancelled sales and services get too.
  const state = stateOf(order)
  return {
    id: order.id,
    type: order.kind === 'booked' ? 1 : 2,
    billStatus: state,
    receiptStatus: state === 4 ? 0 : openOrDone(depositReceipt(order)),
    billTime: order.time,
    showCode: order.showCode,
    items: order.lines.length
      ? order.lines.map(({ good, estimatePrice, count }) => lineOf(context, good, Number(estimatePrice), count))
      : [
          {
            product: {
              id: '',
              name: order.wish!.product.name,
              imageUrl: order.wish!.media.find(({ type }) => type === 1)?.url,
            },
            price: Number(order.wish!.budget),
            count: 1,
          },
        ],
    totalCount: order.lines.reduce((sum, { count }) => sum + count, 0) || 1,
    totalAmount: Number(depositsSum(order)),
  }
}

/**
 * Figures and records both start from this function, so a piece that the user may not see is
 * missing from both.
 */
const visibleSuppliesOf = (context: Context, customer: Customer) =>
  suppliesOf(context.merchant, customer).filter(seesGood(context))
/**
 * Filters by rights only. The figures narrow the result further with isActiveOrder, while the
 * records take it as it is.
 */
const visibleOrdersOf = (context: Context, customer: Customer) =>
  ordersOf(context.merchant, customer).filter(seesDocument(context))
const depositsOf = (context: Context, { customerId }: Customer) =>
  [...bookingsOf(context), ...matchesOf(context)].filter((order) => order.customerId === customerId)
/** Pieces of an item that were brought together are one supply, whatever has become of them since. */
function recordOfSupply(context: Context, pieces: Good[]): ConsignRecord {
  // The first piece gives the id, source and time for the whole record, so pieces must not be
  // empty.
  const [{ id, productSource, stockInDate: billTime }] = pieces as [Good]
  // The right to see a cost is tested for each piece, so one record can hold real prices next to
  // HIDDEN.
  const sees = seesCost(context)
  return {
    id: `in${id}`, // of the record, not of the item
    type: sources.recycled.includes(productSource) ? 1 : 2,
    billTime,
    items: pieces.map((good) => lineOf(context, good, sees(good) ? Number(good.costPrice) : HIDDEN, good.productCount)),
  }
}

/**
 * The rows come in a fixed order, and a kind without any orders still gets its row, with the count
 * 0/单, since the sum starts from Big(0). Big adds decimals exactly: 0.1 and 0.2 make 0.3.
 */
function consumptionStats(context: Context, customer: Customer): ConsumeStat[] {
  // The same active orders feed revenue and count, so the two belong together. Without the right
  // business_order_deal the amount is hidden, but the count is still shown.
  const orders = visibleOrdersOf(context, customer).filter(isActiveOrder)
  const { revenue } = salesFigures(itemsOf(context.merchant, orders))
  const deposits = depositsOf(context, customer)
  return [
    ...(
      [
        // Those that the list shows first, which opens from the figure: of searches all, also cancelled ones.
        [ConsumeStatType.book, deposits.filter((order) => order.kind === 'booked' && stateOf(order) === 1)],
        [ConsumeStatType.find, deposits.filter((order) => order.kind === 'matched')],
      ] as const
    ).map(([type, own]) => ({
      type,
      amount: figure(own.reduce((sum, order) => sum.plus(depositsSum(order)), Big(0))),
      count: `${own.length}/单`,
    })),
    {
      type: ConsumeStatType.order,
      amount: may(context, 'business_order_deal') ? figure(revenue) : HIDDEN,
      count: `${orders.length}/单`,
    },
    ...(
      [
        [ConsumeStatType.appraisal, 'appraisal'],
        [ConsumeStatType.maintain, 'maintenance'],
      ] as const
    ).map(([type, kind]) => {
      // Cancelled services count neither in the amount nor in the number, while the list of
      // records keeps them with receiptStatus 0.
      const own = servicesFor(context, customer, kind).filter(({ state }) => state !== 'cancelled')
      return {
        type,
        amount: figure(own.reduce((sum, order) => sum.plus(incomeOf(order)), Big(0))),
        count: `${own.length}/单`,
      }
    }),
    { type: ConsumeStatType.outSystem, amount: figure(outsideOf(customer)), count: `${customer.outside.length}/笔` },
  ]
}
const supplyStats = (context: Context, customer: Customer): ConsumeStat[] =>
  (
    [
      [ConsumeStatType.recycle, sources.recycled],
      [ConsumeStatType.consign, sources.consigned],
    ] as const
  ).map(([type, from]) => {
    // A piece whose source is in neither of the two lists counts in neither row.
    const goods = visibleSuppliesOf(context, customer).filter(({ productSource }) => from.includes(productSource))
    // One piece whose cost the user may not see hides the whole amount, because a partial sum
    // would look like the full one. Without goods, every() is true and the amount is shown.
    return {
      type,
      amount: goods.every(seesCost(context)) ? figure(costOfStockedIn(goods)) : HIDDEN,
      count: `${countStockedIn(goods)}/件`,
    }
  })

/**
 * Sorts in place, so callers pass an array they have just built. Comparing texts gives the order
 * of time only as long as billTime has one padded format with the largest unit first.
 */
const latestFirst = <Row extends { billTime: string }>(rows: Row[]) =>
  rows.sort((one, other) => other.billTime.localeCompare(one.billTime))

/**
 * Declared below consumptionStats, which uses it. That works because the function runs only on a
 * request, when the module has finished loading.
 */
const servicesFor = (context: Context, { customerId }: Customer, kind: ServiceKind) =>
  visibleServices(context, kind).filter((order) => order.customerId === customerId)
/**
 * Each item counts as one piece, so totalCount is the number of items. An item without income gets
 * the price 0.
 */
const recordOfService = (context: Context, order: ServiceOrder): ConsumeRecord => ({
  id: order.id,
  type: order.kind === 'appraisal' ? 4 : 5,
  billStatus: 0,
  receiptStatus: order.state === 'cancelled' ? 0 : openOrDone(receiptOfService(order)),
  billTime: order.time,
  showCode: order.showCode,
  totalCount: order.items.length,
  totalAmount: Number(incomeOf(order)),
  items: order.items.map((item) => ({ product: itemInfo(context, item), price: Number(item.income || 0), count: 1 })),
})

/**
 * For the figures, type 1 asks for what the customer consumed and any other value for what he
 * supplied.
 */
export const operations: Operations = {
  '/api/Customers/GetConsumeStats': ({ id, type }, context) => ({
    records: (type === 1 ? consumptionStats : supplyStats)(context, findCustomer(context, id)),
  }),
  '/api/OrderStats/GetConsumeRecords': ({ id, ...page }, context) => {
    const customer = findCustomer(context, id)
    // The three sources are joined and sorted before the page is cut out. Paging them one by one
    // would break the order from page to page.
    return paged(
      latestFirst([
        ...visibleOrdersOf(context, customer).map((order) => recordOfSale(context, order)),
        ...depositsOf(context, customer).map((order) => recordOfDeposit(context, order)),
        ...(['appraisal', 'maintenance'] as const)
          .flatMap((kind) => servicesFor(context, customer, kind))
          .map((order) => recordOfService(context, order)),
      ]),
      page,
    )
  },
  '/api/ProductStats/GetConsignRecords': ({ id, ...page }, context) =>
    paged(
      latestFirst(
        grouped(visibleSuppliesOf(context, findCustomer(context, id)), ({ showCode }) => showCode).map(([, pieces]) =>
          recordOfSupply(context, pieces),
        ),
      ),
      page,
    ),
}
