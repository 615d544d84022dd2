import Big from 'big.js'
import type { PointRule } from '@/models/points'
import { OrderState, SellStatus, isStillSold } from '@/models/order/states'
import type { AfterSale } from './after-sales.ts'
import { type Asker, refuse } from './context.ts'
import { customersById } from './customers.ts'
import type { Good } from './goods.ts'
import type { Merchant } from './merchant.ts'
import { type Collection, type Refund, paidOf, worthOf } from './money.ts'
import type { Parcel } from './parcels.ts'
import { changesDocument, check, seesDocument } from './rights.ts'

export interface OrderLine {
  good: Good
  count: number
  /** The original price, the agreed price and the deposit of one piece. */
  sellPrice: string
  dealPrice: string
  depositPrice: string
  booked: boolean
  matched: boolean
  /** A `SellStatus`. */
  sellStatus: number
  /** Whether the consignor has been paid for the item, or is about to be. */
  settled: boolean
  /** Of what was given out in exchange: the part of its price that the deposit for the returned goods has paid. */
  fromDeposit?: string
}
export interface Order {
  id: string
  showCode: string
  creatorId: string
  /** An `OrderState`. */
  state: number
  time: string
  customerId: string
  shopId: string
  channelId: string
  mainSellerId?: string
  subSellerIds: string[]
  lines: OrderLine[]
  gifts: { id: string; count: number }[]
  usePoint: number
  pointDeductAmount: number
  getPoint: number
  /** The rule by which it has earned them. It holds for what comes back, too, whatever the shop has decided since. */
  earningRule: PointRule
  /** The parcel for the customer; `done` once it was sent. */
  parcel: Parcel
  /** The returns, exchanges and refunds. */
  cases: AfterSale[]
  collection: Collection
  /** What the customer needn't pay any more, because goods have come back. */
  waived: string
  refund?: Refund
  bookedOrderId?: string
  depositMatchId?: string
  fenOrderNo: string
  memo: string
  cancelTime?: string
  log: { operateTitle: string; operateTime: string; contents: { label: string; content: string }[] }[]
}

/** The sums of an order, including returned goods. */
export function sumsOf({ lines, pointDeductAmount }: Pick<Order, 'lines' | 'pointDeductAmount'>) {
  const [origin, deal, deposit] = [
    worthOf(lines, 'sellPrice'),
    worthOf(lines, 'dealPrice'),
    worthOf(lines, 'depositPrice'),
  ]
  return { origin, deal, deposit, real: deal.minus(deposit).minus(pointDeductAmount) }
}
/** The change of the order's price by returns, exchanges and refunds. */
export const changeOf = ({ cases }: Pick<Order, 'cases'>) => cases.reduce((sum, { change }) => sum.plus(change), Big(0))
/** The deposit for those of its goods that the customer has kept. */
export const keptDeposit = ({ lines }: Pick<Order, 'lines'>) => worthOf(lines.filter(isStillSold), 'depositPrice')
/** The amount that the customer pays besides the deposit, after all returns, exchanges and refunds. */
export function costOf(order: Order) {
  const cost = sumsOf(order).deal.minus(order.pointDeductAmount).plus(changeOf(order)).minus(keptDeposit(order))
  return cost.lt(0) ? Big(0) : cost
}
/** The amount that has to be collected for the order itself. Returns lower it as long as it isn't paid. */
export const dueOf = (order: Order) => sumsOf(order).real.minus(order.waived)
/** The difference that a customer has to pay for an exchange. Goods that come back later lower it, too. */
export const differenceOf = ({ change, waived }: Pick<AfterSale, 'change' | 'waived'>) => Big(change).minus(waived)

/** A document that the customer pays for. */
export interface OpenMoney {
  /** What he still has to pay for it; below 0 he has paid too much. */
  open: Big
  collection: Collection
  /** Lets him off an amount, because goods have come back. One below 0 is given back to him. */
  waive: (amount: Big) => void
}
const openOf = (document: { waived: string }, collection: Collection, due: Big): OpenMoney => ({
  open: due.minus(paidOf(collection)),
  collection,
  waive: (amount) => void (document.waived = amount.plus(document.waived).toFixed()),
})
/** The order itself and its exchanges. */
export const ownDocuments = (order: Order): OpenMoney[] => [
  openOf(order, order.collection, dueOf(order)),
  ...order.cases.flatMap((one) => (one.collection ? openOf(one, one.collection, differenceOf(one)) : [])),
]
export const openOfAll = (documents: OpenMoney[]) => documents.reduce((sum, one) => sum.plus(one.open), Big(0))
/** The order's goods with those that were given out in exchange for them. */
export const allLines = (order: Order) => [...order.lines, ...givenOut(order)]
/** The pieces that its amount is for: without what came back. */
export const keptPieces = (order: Order) =>
  allLines(order)
    .filter(isStillSold)
    .reduce((sum, { count }) => sum + count, 0)
/** Whether the customer still has something of the order. */
export const isKept = (order: Order) => !isCancelled(order) && allLines(order).some(isStillSold)

export const visibleOrders = (asker: Asker) => asker.merchant.orders.filter(seesDocument(asker))
export function findOrder(asker: Asker, id: string) {
  const order = asker.merchant.orders.find((one) => one.id === id) ?? refuse('订单不存在')
  check(seesDocument(asker)(order))
  return order
}
/** An order that the user may change. */
export function changeableOrder(asker: Asker, id: string) {
  const order = findOrder(asker, id)
  check(changesDocument(asker)(order))
  return order
}

export const isCancelled = ({ state }: Pick<Order, 'state'>) => state === OrderState.CANCELLED
/** The statuses by which orders are filtered (`OrderStatus`). An order can have several. */
export function statesOf(order: Order) {
  if (isCancelled(order)) return [6]
  if (!isKept(order)) return [5]
  const some = (wanted: number) => allLines(order).some(({ sellStatus }) => sellStatus === wanted)
  const after = [
    some(SellStatus.EXCHANGED) && 2,
    some(SellStatus.RETURNED) && 3,
    some(SellStatus.REFUNDED) && 4,
  ].filter((one) => one !== false)
  return after.length ? after : [1]
}
/** The orders of a list that count as turnover: cancelled ones don't, unless its filter names these statuses only. */
export const countedAmong = (orders: Order[], statuses: number[] = []) =>
  statuses.length && statuses.every((status) => status === 6) ? orders : orders.filter((order) => !isCancelled(order))
/** Whether an order is neither cancelled nor fully returned. */
export const isActiveOrder = (order: Order) => statesOf(order).some((state) => state < 5)

/** Divides an amount among lines by their weight, to the cent. */
export function shared<Line>(amount: Big, lines: { line: Line; weight: Big }[]) {
  let [left, weights] = [amount, lines.reduce((sum, { weight }) => sum.plus(weight), Big(0))]
  return new Map(
    lines.map(({ line, weight }) => {
      const share = weights.eq(weight) ? left : left.times(weight).div(weights).round(2)
      weights = weights.minus(weight)
      left = left.minus(share)
      return [line, share]
    }),
  )
}
/** The part of each line that was paid with points. */
export const pointShares = ({ lines, pointDeductAmount }: Order) =>
  shared(
    Big(pointDeductAmount),
    lines.map((line) => ({ line, weight: Big(line.dealPrice).times(line.count) })),
  )
/**
 * What each line has brought in: its price without the parts for points and refunds. That is the amount that the
 * customer gets when he returns it.
 */
export function finalPricesOf(order: Order) {
  const points = pointShares(order)
  const refunded = (line: OrderLine) =>
    order.cases
      .filter(({ kind }) => kind === 3)
      .flatMap(({ lines }) => lines.filter((one) => one.line === line))
      .reduce((sum, { amount }) => sum.plus(amount), Big(0))
  return new Map(
    allLines(order).map((line) => [
      line,
      Big(line.dealPrice)
        .times(line.count)
        .minus(points.get(line) ?? 0)
        .minus(refunded(line)),
    ]),
  )
}
export const givenOut = ({ cases }: Order) => cases.flatMap(({ outgoing }) => outgoing)

/** A sales channel with its group. */
export function channelOf({ saleChannels }: Merchant, id: string) {
  const group = saleChannels.find(({ children }) => children.some((child) => child.id === id))
  return { group, channel: group?.children.find((child) => child.id === id) }
}

/**
 * The goods that customers have kept, for lists, reports and settlements. Goods given out in an exchange count for the
 * day of the order.
 */
export function itemsOf(merchant: Merchant, orders: Order[]) {
  const customers = customersById(merchant)
  return orders.flatMap((order) => {
    const finals = finalPricesOf(order)
    const { customerType } = customers.get(order.customerId)!
    const item = (line: OrderLine, soldAt: string) => ({
      order,
      line,
      good: line.good,
      time: order.time,
      soldAt,
      price: Big(line.dealPrice).times(line.count).toFixed(),
      revenue: finals.get(line)!.toFixed(),
      shopId: order.shopId,
      sellerId: order.mainSellerId ?? '',
      channelId: order.channelId,
      customerType,
    })
    return [
      ...order.lines.filter(isStillSold).map((line) => item(line, order.time)),
      ...order.cases.flatMap(({ outgoing, time }) => outgoing.filter(isStillSold).map((line) => item(line, time))),
    ]
  })
}
/** The sold goods of all orders, or of the given ones. */
export const soldItems = (merchant: Merchant, orders = merchant.orders) =>
  itemsOf(
    merchant,
    orders.filter((order) => !isCancelled(order)),
  )
export type SoldItem = ReturnType<typeof itemsOf>[number]

export const percent = (part: Big, whole: Big) => (whole.eq(0) ? Big(0) : part.div(whole).times(100).round(1))
/** The number, revenue, cost and profit of sold goods. */
export function salesFigures(items: SoldItem[]) {
  const sum = (of: (item: SoldItem) => Big) => items.reduce((total, item) => total.plus(of(item)), Big(0))
  const revenue = sum((item) => Big(item.revenue))
  const cost = sum(({ good, line }) => Big(good.costPrice || 0).times(line.count))
  const profit = revenue.minus(cost)
  return {
    count: items.reduce((count, { line }) => count + line.count, 0),
    revenue,
    cost,
    profit,
    profitRate: percent(profit, revenue),
  }
}
