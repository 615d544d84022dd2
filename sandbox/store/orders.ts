import Big from 'big.js'
import { AdjustType, ScoreType } from '@/models/customer/ledger'
import { earnedPoints, maxDeduction, pointsFor, ruleOfSales } from '@/models/points'
import { OrderState, SellStatus, isStillSold } from '@/models/order/states'
import { type ShipmentInfo, pickUp } from '@/models/logistics'
import { type Context, refuse } from '../operations.ts'
import { stamp } from '../time.ts'
import type { AfterSale } from './after-sales.ts'
import { activeCustomer } from './customers.ts'
import { type Deposit, bill, billable, isWaiting, unbill } from './deposits.ts'
import { checkGifts, giveAway } from './gifts.ts'
import { type Good, checkFree, happened, putBack, release, takeOut } from './goods.ts'
import { type Collection, type GivenCollection, type Refund, cameIn, changePoints, changeWallet, collect, giveBack, pointsOf } from './money.ts'
import { type Parcel, SALE, addParcel, dropParcel, newShipment, settleParcel } from './parcels.ts'
import { addRecord, noteChange } from './records.ts'
import { changesDocument, check, findGood, seesDocument } from './rights.ts'
import { dropReturned } from './settlements.ts'
import type { Merchant } from './world.ts'

export interface OrderLine {
  good: Good
  count: number
  /** Of one piece: what was asked, agreed and paid before. */
  sellPrice: string
  dealPrice: string
  depositPrice: string
  booked: boolean
  matched: boolean
  /** `SellStatus` */
  sellStatus: number
  /** The owner of a consigned item has his money. */
  settled: boolean
}
export interface Order {
  id: string
  showCode: string
  creatorId: string
  /** `OrderState` */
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
  /** What is sent to the customer; done once it has left. */
  parcel: Parcel
  /** What came after it. */
  cases: AfterSale[]
  collection: Collection
  refund?: Refund
  bookedOrderId?: string
  depositMatchId?: string
  fenOrderNo: string
  memo: string
  cancelTime?: string
  log: { operateTitle: string; operateTime: string; contents: { label: string; content: string }[] }[]
}

/** What the form of a sale sends. Its sums must follow from its lines. */
export interface GivenOrder {
  id?: string
  customerId: string
  gifts?: { id: string; count: number }[]
  saleChannel2Id: string
  shopId: string
  subSellerIds?: string[]
  mainSellerId?: string
  sellTime?: string
  memo?: string
  fenOrderNo?: string
  bookedOrderId?: string
  depositMatchId?: string
  shipmentStatus: number
  shipmentInfo?: ShipmentInfo
  products: { id: string; dealPrice: string; count: string }[]
  receivablesInfo?: GivenCollection
  dealAmount: string
  depositAmount: string
  receivables: string
  pointDeductAmount?: number
  usePoint?: number
}

const total = (lines: OrderLine[], key: 'sellPrice' | 'dealPrice' | 'depositPrice') => lines.reduce((sum, line) => sum.plus(Big(line[key] || 0).times(line.count)), Big(0))
/** The sums of an order; returned goods still belong to it. */
export function sumsOf({ lines, pointDeductAmount }: Pick<Order, 'lines' | 'pointDeductAmount'>) {
  const [origin, deal, deposit] = [total(lines, 'sellPrice'), total(lines, 'dealPrice'), total(lines, 'depositPrice')]
  return { origin, deal, deposit, real: deal.minus(deposit).minus(pointDeductAmount) }
}
const ofCases = ({ cases }: Pick<Order, 'cases'>, of: (one: AfterSale) => string) => cases.reduce((sum, one) => sum.plus(of(one)), Big(0))
/** By how much cases have changed what an order costs. */
export const changeOf = (order: Pick<Order, 'cases'>) => ofCases(order, ({ change }) => change)
/** What its own collection has to bring in: a return first lowers what is still unpaid. */
export const dueOf = (order: Order) => sumsOf(order).real.minus(ofCases(order, ({ lowered }) => lowered))
/** What has really been paid for it, and may come back. */
export const paidOf = ({ collection }: Pick<Order, 'collection'>) => cameIn(collection).plus(collection.walletAmount)

type Asker = Pick<Context, 'world' | 'merchant' | 'user'>
/** What was reserved or sought for this customer is free for him, and partly paid; what the 95分 channel has sold, it has locked. */
function lineOf(context: Asker, { id, dealPrice, count }: GivenOrder['products'][number], deposit?: Deposit, byFen = false): OrderLine {
  const good = findGood(context, id)
  const pieces = parseInt(count) || 1
  if (!(Number(dealPrice) >= 0)) refuse(`「${good.name}」成交价有误`)
  const paid = deposit?.lines.find((one) => one.good === good && isWaiting(one))
  if (paid && pieces > paid.count) refuse(`「${good.name}」预订数量为${paid.count}件`)
  const own = paid && deposit!.kind
  checkFree(good, pieces, own || (byFen ? 'fen' : undefined))
  return { good, count: pieces, sellPrice: good.sellPrice, dealPrice: Big(dealPrice || 0).toFixed(), depositPrice: paid?.depositPrice ?? '0', booked: own === 'booked', matched: own === 'matched', sellStatus: SellStatus.SOLD, settled: false }
}

const salesRule = ({ pointRule }: Merchant) => ruleOfSales(pointRule)

/** Books a sale, whole or not at all: everything is checked before anything changes. */
export function sell(context: Context, given: GivenOrder, time = stamp()): Order {
  const { world, merchant, user } = context
  const customer = activeCustomer(context, given.customerId)
  if (!merchant.shops.some(({ shopId }) => shopId === given.shopId)) refuse('请选择所属门店')
  if (!given.products.length) refuse('请选择商品')
  const deposit = billable(merchant, given.bookedOrderId ?? given.depositMatchId)
  const lines = given.products.map((product) => lineOf(context, product, deposit, !!given.fenOrderNo))
  if (new Set(lines.map(({ good }) => good)).size < lines.length) refuse('商品重复')

  const [points, usePoint] = [given.pointDeductAmount ?? 0, given.usePoint ?? 0]
  const sums = sumsOf({ lines, pointDeductAmount: points })
  for (const [name, wanted, sent] of [['成交价', sums.deal, given.dealAmount], ['定金', sums.deposit, given.depositAmount], ['应收金额', sums.real, given.receivables]] as const)
    if (!wanted.eq(sent || 0)) refuse(`${name}合计有误，请重新确认`)
  if (usePoint > pointsOf(merchant, customer.customerId)) refuse('客户积分不足')
  if (points && points > maxDeduction(salesRule(merchant), pointsOf(merchant, customer.customerId), sums.deal.toFixed(), sums.deposit.toFixed())) refuse('积分抵现金额超出限额')
  if (usePoint !== pointsFor(String(points), salesRule(merchant))) refuse('使用积分与积分规则不符，请重新输入积分抵现金额')
  const gifts = checkGifts(context, given.gifts ?? [])

  const id = world.newId('sale')
  const document = { id, showCode: `XS${id}` }
  const collection = collect(context, given.receivablesInfo ?? {}, customer.customerId, document)
  // From here on nothing is refused.
  for (const { gift, count } of gifts) giveAway(gift, count, context, document.showCode, time)
  for (const { good, count } of lines) {
    if (given.fenOrderNo) release(good, 'fen')
    takeOut(good, count, time)
    happened(good, { businessType: '销售开单', type: 8, businessId: id, contents: [{ label: '操作人', content: user.userName }] }, time)
  }
  const order: Order = {
    ...document, creatorId: user.userId, state: OrderState.SOLD, time, customerId: customer.customerId, shopId: given.shopId, channelId: given.saleChannel2Id, mainSellerId: given.mainSellerId, subSellerIds: given.subSellerIds ?? [],
    lines, gifts: given.gifts ?? [], usePoint, pointDeductAmount: points, getPoint: earnedPoints(salesRule(merchant), sums.real.toFixed()), collection, fenOrderNo: given.fenOrderNo ?? '', memo: given.memo ?? '',
    bookedOrderId: given.bookedOrderId, depositMatchId: given.depositMatchId, log: [], cases: [],
    parcel: addParcel(context, { side: 1, business: SALE, document, customerId: customer.customerId, time, lines }),
  }
  changePoints(context, { customerId: order.customerId, amount: String(-usePoint), cause: ScoreType.Sell, document, time })
  changePoints(context, { customerId: order.customerId, amount: String(order.getPoint), cause: ScoreType.Sell, document, time })
  merchant.orders.push(order)
  if (deposit) {
    bill(deposit, lines, id)
    noteChange(deposit.log, context, '销售开单', { 销售单号: order.showCode }, time)
  }
  noteChange(order.log, context, '销售开单', { 销售单号: order.showCode }, time)
  if (given.shipmentStatus === 1) ship(context, order, given.shipmentInfo ?? pickUp(), time)
  for (const { good, dealPrice } of lines) addRecord(merchant, 'sale', user, { 商品: good.name, 成交价: dealPrice, 销售单号: order.showCode }, time)
  return order
}

export const visibleOrders = (asker: Pick<Context, 'merchant' | 'user'>) => asker.merchant.orders.filter(seesDocument(asker))
export function findOrder(asker: Pick<Context, 'merchant' | 'user'>, id: string) {
  const order = asker.merchant.orders.find((one) => one.id === id || one.showCode === id) ?? refuse('订单不存在')
  check(seesDocument(asker)(order))
  return order
}
/** One that the user may change. */
export function changeableOrder(asker: Pick<Context, 'merchant' | 'user'>, id: string) {
  const order = findOrder(asker, id)
  check(changesDocument(asker)(order))
  return order
}

/** Goods, gifts, points and the wallet's part go back; what was collected follows the user's choice. */
export function cancel(context: Context, order: Order, intoWallet: boolean, account = '', memo = '') {
  const { merchant } = context
  if (order.state === OrderState.CANCELLED) refuse('该订单已取消')
  if (order.parcel.done) refuse('该订单已发货，不可取消')
  dropParcel(merchant, order.parcel)
  for (const line of order.lines) {
    putBack(line.good, line.count)
    dropReturned(merchant, line)
  }
  for (const { id, count } of order.gifts) {
    const gift = merchant.gifts.find((one) => one.id === id)
    if (gift) giveAway(gift, -count, context, order.showCode)
  }
  const { customerId } = order
  const document = { id: order.id, showCode: order.showCode }
  changePoints(context, { customerId, amount: String(order.usePoint), cause: ScoreType.CancelSell, document })
  const earned = Math.min(order.getPoint, pointsOf(merchant, customerId)) // what was spent since can't be taken back
  changePoints(context, { customerId, amount: String(-earned), cause: ScoreType.CancelSell, document })
  const deposit = unbill(merchant, order.id)
  changeWallet(context, { customerId, amount: deposit.ofWallet.plus(order.collection.walletAmount).toFixed(), cause: AdjustType.cancelOrder, document })
  order.collection.accounts = order.collection.accounts.filter(({ settlementStatus }) => settlementStatus === 2) // open codes are void
  const back = cameIn(order.collection).plus(deposit.back).minus(deposit.ofWallet)
  if (intoWallet) changeWallet(context, { customerId, amount: back.toFixed(), cause: AdjustType.cancelOrder, document })
  else if (back.gt(0)) order.refund = giveBack(context, back, Big(0), account)
  Object.assign(order, { state: OrderState.CANCELLED, cancelTime: stamp() })
  noteChange(order.log, context, '取消订单', { ...(account && { 客户收款账户: account }), ...(memo && { 取消备注: memo }) })
}

/** Another sum earns other points, and another customer gets them; what was spent since can't be taken back. */
function earnAnew(context: Context, { id, showCode, ...order }: Order, customerId: string, real: Big) {
  const earn = (customer: string, wanted: number) => {
    const change = Math.max(wanted, -pointsOf(context.merchant, customer))
    changePoints(context, { customerId: customer, amount: String(change), cause: ScoreType.SellChange, document: { id, showCode } })
    return change
  }
  const earned = earnedPoints(salesRule(context.merchant), real.toFixed())
  if (customerId === order.customerId) return order.getPoint + earn(customerId, earned - order.getPoint)
  earn(order.customerId, -order.getPoint)
  return earn(customerId, earned)
}

/** An edit changes prices, people and what was collected; goods stay. */
export function edit(context: Context, order: Order, given: GivenOrder) {
  if (order.state === OrderState.CANCELLED) refuse('该订单已取消')
  const lines = order.lines.map((line) => {
    const sent = given.products.find(({ id }) => id === line.good.id)
    return sent ? { ...line, dealPrice: Big(sent.dealPrice || 0).toFixed() } : line
  })
  if (order.cases.length && (given.customerId !== order.customerId || lines.some(({ dealPrice }, at) => !Big(dealPrice).eq(order.lines[at]!.dealPrice)))) refuse('该订单已有售后，客户和成交价不可修改')
  // Forms leave out what was returned.
  const sums = sumsOf({ lines: lines.filter(isStillSold), pointDeductAmount: order.pointDeductAmount })
  if (!sums.real.eq(given.receivables || 0)) refuse('应收金额合计有误，请重新确认')
  if (given.customerId !== order.customerId) {
    activeCustomer(context, given.customerId)
    if (order.usePoint) refuse('积分抵现订单不可更换客户')
  }
  order.collection = collect(context, given.receivablesInfo ?? {}, given.customerId, order, order.collection, order.customerId)
  if (given.customerId !== order.customerId || !sums.real.eq(sumsOf({ ...order, lines: order.lines.filter(isStillSold) }).real)) order.getPoint = earnAnew(context, order, given.customerId, sums.real)
  for (const [at, line] of order.lines.entries()) line.dealPrice = lines[at]!.dealPrice // cases and settlements hold the lines themselves
  Object.assign(order, {
    customerId: given.customerId, shopId: given.shopId, channelId: given.saleChannel2Id, mainSellerId: given.mainSellerId, subSellerIds: given.subSellerIds ?? order.subSellerIds,
    memo: given.memo ?? order.memo, time: given.sellTime && given.sellTime !== order.time.slice(0, 10) ? `${given.sellTime} ${order.time.slice(11)}` : order.time,
  })
  Object.assign(order.parcel, { customerId: order.customerId, time: order.time })
  noteChange(order.log, context, '编辑订单')
}

export function ship(context: Context, order: Order, shipment?: ShipmentInfo, time = stamp()) {
  if (order.state === OrderState.CANCELLED) refuse('该订单已取消')
  if (order.parcel.done) refuse('该订单已发货')
  if (shipment) order.parcel.shipment = newShipment(context, shipment, time)
  settleParcel(context, order.parcel, true, time)
  noteChange(order.log, context, '订单发货', { 快递单号: shipment?.expressNo ?? '' }, time)
}
/** Its goods have not left after all. */
export function unship(context: Context, order: Order) {
  if (order.cases.length) refuse('该订单已有售后，不可取消发货')
  settleParcel(context, order.parcel, false)
  noteChange(order.log, context, '取消发货')
}

/** The states that filters of orders know, `OrderStatus`: an order may be in several. */
export function statesOf({ state, lines }: Order) {
  if (state === OrderState.CANCELLED) return [6]
  const some = (wanted: number) => lines.some(({ sellStatus }) => sellStatus === wanted)
  if (lines.every(({ sellStatus }) => sellStatus === SellStatus.RETURNED)) return [5]
  const after = [some(SellStatus.EXCHANGED) && 2, some(SellStatus.RETURNED) && 3, some(SellStatus.REFUNDED) && 4].filter((one) => one !== false)
  return after.length ? after : [1]
}
/** Neither cancelled nor wholly returned. */
export const stands = (order: Order) => statesOf(order).some((state) => state < 5)

/** Shares an amount among lines in proportion, to the cent. */
export function shared<Line>(amount: Big, lines: { line: Line; weight: Big }[]) {
  let [left, weights] = [amount, lines.reduce((sum, { weight }) => sum.plus(weight), Big(0))]
  return new Map(lines.map(({ line, weight }) => {
    const share = weights.eq(weight) ? left : left.times(weight).div(weights).round(2)
    weights = weights.minus(weight)
    left = left.minus(share)
    return [line, share]
  }))
}
/** Each line's part of what points have paid. */
export const pointShares = ({ lines, pointDeductAmount }: Order) => shared(Big(pointDeductAmount), lines.map((line) => ({ line, weight: Big(line.dealPrice).times(line.count) })))
/** What an order's lines bring in, and those given in exchange: the price less its parts of points and refunds. That is what comes back when one is returned. */
export function finalsOf(order: Order) {
  const points = pointShares(order)
  const refunded = (line: OrderLine) => order.cases.filter(({ kind }) => kind === 3).flatMap(({ lines }) => lines.filter((one) => one.line === line)).reduce((sum, { amount }) => sum.plus(amount), Big(0))
  return new Map([...order.lines, ...givenOut(order)].map((line) => [line, Big(line.dealPrice).times(line.count).minus(points.get(line) ?? 0).minus(refunded(line))]))
}
export const givenOut = ({ cases }: Order) => cases.flatMap(({ outgoing }) => outgoing)

/** A channel of the second level with the one that it belongs to. */
export function channelOf({ saleChannels }: Merchant, id: string) {
  const group = saleChannels.find(({ children }) => children.some((child) => child.id === id))
  return { group, channel: group?.children.find((child) => child.id === id) }
}

/** The items of orders that customers have kept, as lists, reports and settlements count them. Those of exchanges belong to the day of their order, too. */
export const itemsOf = ({ customers }: Merchant, orders: Order[]) => orders.flatMap((order) => {
  const finals = finalsOf(order)
  const { customerType } = customers.find(({ customerId }) => customerId === order.customerId)!
  const item = (line: OrderLine, soldAt: string) => ({
    order, line, good: line.good, time: order.time, soldAt, price: Big(line.dealPrice).times(line.count).toFixed(), revenue: finals.get(line)!.toFixed(),
    shopId: order.shopId, sellerId: order.mainSellerId ?? '', channelId: order.channelId, customerType,
  })
  return [...order.lines.filter(isStillSold).map((line) => item(line, order.time)), ...order.cases.flatMap(({ outgoing, time }) => outgoing.filter(isStillSold).map((line) => item(line, time)))]
})
/** What was sold, of all orders or of those that somebody sees. */
export const soldItems = (merchant: Merchant, orders = merchant.orders) => itemsOf(merchant, orders.filter(({ state }) => state !== OrderState.CANCELLED))
export type SoldItem = ReturnType<typeof itemsOf>[number]

export const percent = (part: Big, whole: Big) => (whole.eq(0) ? Big(0) : part.div(whole).times(100).round(1))
/** What was sold, and what it has earned. */
export function salesFigures(items: SoldItem[]) {
  const sum = (of: (item: SoldItem) => Big) => items.reduce((total, item) => total.plus(of(item)), Big(0))
  const revenue = sum((item) => Big(item.revenue))
  const cost = sum(({ good, line }) => Big(good.costPrice || 0).times(line.count))
  const profit = revenue.minus(cost)
  return { count: items.reduce((count, { line }) => count + line.count, 0), revenue, cost, profit, profitRate: percent(profit, revenue) }
}
