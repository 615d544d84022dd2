/*
 * Creates, cancels, changes and ships sales. For a new sale the form is checked against the goods,
 * the customer, a possible deposit and the points rule, then the money is collected, and only then
 * do the goods leave the stock and get linked to the order. Cancelling walks back through these
 * effects, while editing leaves the goods and replaces prices, people and collection. The order is
 * the shared state: its lines, points and collection tell the later operations what to undo or
 * adjust. Checks come before changes, because nothing here rolls back an operation that stops
 * halfway.
 */
import Big from 'big.js'
import { AdjustType, ScoreType } from '@/models/customer/ledger'
import { GoodBusinessRecordType } from '@/models/good/record'
import { earnedPoints, maxDeduction, pointsFor, ruleOfSales } from '@/models/points'
import type { SaleOrderPayload } from '@/models/order/payload'
import { OrderState, SellStatus, isStillSold } from '@/models/order/states'
import { type ShipmentInfo, pickUp } from '@/models/logistics'
import { dayIn } from '@/utils/day'
import { stamp } from '../utils/time.ts'
import { type Context, refuse } from './context.ts'
import { activeCustomer } from './customers.ts'
import { type Deposit, bill, billable, isWaiting } from './deposits.ts'
import { checkGifts, giveAway } from './gifts.ts'
import { called, noteOperation, checkFree, noteHistory, take, takeBack, takeOut } from './goods.ts'
import type { Merchant } from './merchant.ts'
import {
  type GivenCollection,
  changePoints,
  changeWallet,
  checkWalletPart,
  collect,
  documentOf,
  giveBack,
  pointsOf,
  voidOpenCodes,
} from './money.ts'
import { settleCancelled } from './open-money.ts'
import { type Order, type OrderLine, dueOf, isCancelled, isKept, sumsOf } from './orders.ts'
import { checkShop, checkStaff } from './organisation.ts'
import { SALE, addParcel, dropParcel, newShipment, settleParcel } from './parcels.ts'
import { addRecord, inLog, noteChange } from './records.ts'
import { chosenGood } from './rights.ts'
import { dropReturned } from './settlements.ts'
import { checkBuyer } from './whereabouts.ts'

/** What the form of a sale sends, of which a plain sale needs the first values. Its sums are checked against its lines. */
type GivenOrder = Pick<
  SaleOrderPayload,
  'customerId' | 'products' | 'shipmentStatus' | 'dealAmount' | 'depositAmount' | 'receivables'
> &
  Partial<Omit<SaleOrderPayload, 'receivablesInfo'>> & { receivablesInfo?: GivenCollection }

type Asker = Pick<Context, 'world' | 'merchant' | 'user'>
/** A sale takes in at least the deposit. */
const checkAboveDeposit = (dealPrice: string, { depositPrice }: Pick<OrderLine, 'depositPrice'>) =>
  void (Big(dealPrice || 0).lt(depositPrice) && refuse('成交价不可小于定金'))
/**
 * Checks a line of a sale. Goods that are reserved or sourced for this customer can be sold to him, and those that the
 * 95分 channel has sold can be billed for it.
 */
function lineOf(
  context: Asker,
  { id, dealPrice, count }: GivenOrder['products'][number],
  deposit: Deposit | undefined,
  byFen: boolean,
): OrderLine {
  // Undefined without a deposit, and also for an item that the deposit doesn't contain or that no
  // longer waits in it. Such an item is sold like any other, with a deposit of '0'.
  const paid = deposit?.lines.find((one) => one.good.id === id && isWaiting(one))
  // An item with a deposit is taken from the deposit's own line, so the checks of chosenGood for
  // visibility and deletion apply only to the others.
  const good = paid?.good ?? chosenGood(context, id)
  const pieces = Number(count)
  // Written as a negation so that NaN, from a missing or unreadable count, is refused along with 0
  // and negative numbers.
  if (!(pieces >= 1)) refuse(`${called(good)}数量有误`)
  if (paid) checkAboveDeposit(dealPrice, paid)
  // Fewer pieces than reserved are accepted: of 3 reserved, 2 can be sold, but not 4.
  if (paid && pieces > paid.count) refuse(`${called(good)}预订数量为${paid.count}件`)
  const own = paid && deposit!.kind
  // The kind of the deposit takes precedence over the channel: 'fen' is passed only for an item
  // without a waiting deposit line.
  checkFree(good, pieces, own || (byFen ? 'fen' : undefined))
  // An empty deal price becomes '0', and Big brings the others into one notation, so '100.50' is
  // stored as '100.5'.
  return {
    good,
    count: pieces,
    sellPrice: own === 'booked' ? paid!.estimatePrice : good.sellPrice, // as agreed when it was reserved
    dealPrice: Big(dealPrice || 0).toFixed(),
    depositPrice: paid?.depositPrice ?? '0',
    booked: own === 'booked',
    matched: own === 'matched',
    sellStatus: SellStatus.SOLD,
    settled: false,
  }
}

/** Whether a sale has billed this order of the 95分 channel for one of these goods, of which pieces may be left. */
const isBilled = ({ orders }: Merchant, fenOrderNo: string, lines: OrderLine[]) =>
  orders
    .filter((order) => order.fenOrderNo === fenOrderNo && !isCancelled(order))
    .some((order) => order.lines.some(({ good }) => lines.some((line) => line.good.showCode === good.showCode)))

/**
 * Reads the merchant's rule as it is now. An order therefore keeps the rule it earned its points
 * by in earningRule.
 */
const salesRule = ({ pointRule }: Merchant) => ruleOfSales(pointRule)

/** The moment of a sale: the user may choose another day than that on which it is entered. */
const soldAt = (day: string | undefined, entered: string) =>
  day ? `${dayIn(day) ?? refuse('销售时间有误')}${entered.slice(10)}` : entered

/** Creates a sale. Everything is checked before anything changes. `entered` is the time for all histories. */
export function sell(context: Context, given: GivenOrder, entered = stamp()): Order {
  const { world, merchant, user } = context
  // If the form sends both ids, bookedOrderId wins.
  const deposit = billable(context, given.bookedOrderId ?? given.depositMatchId)
  const customer = activeCustomer(context, given.customerId, deposit?.customerId)
  if (deposit && customer.customerId !== deposit.customerId) refuse('原订单的客户已更换，请重新开单') // his deposit has paid for it
  const shopId = checkShop(context, given.shopId)
  checkStaff(merchant, [given.mainSellerId, ...(given.subSellerIds ?? [])])
  if (!given.products.length) refuse('请选择商品')
  const lines = given.products.map((product) => lineOf(context, product, deposit, !!given.fenOrderNo))
  // Compares the goods as objects: three lines with two different goods give a set of 2, which is
  // less than 3. lineOf checks the free pieces of each line by itself, so it wouldn't notice that
  // two lines draw on the same item.
  if (new Set(lines.map(({ good }) => good)).size < lines.length) refuse('商品重复')
  for (const { good } of lines) checkBuyer(merchant, good, customer.customerId)
  // One channel order may be billed in several sales as long as their goods differ. Goods are
  // compared by showCode, because a sale replaces line.good by what take returns. Cancelled sales
  // don't count.
  if (given.fenOrderNo && isBilled(merchant, given.fenOrderNo, lines)) refuse('该95分订单已开单')

  const [points, usePoint] = [given.pointDeductAmount ?? 0, given.usePoint ?? 0]
  // The sums are worked out anew from the checked lines and compared as numbers, so '100' and
  // '100.00' agree and a sum that wasn't sent counts as 0.
  const sums = sumsOf({ lines, pointDeductAmount: points })
  for (const [name, wanted, sent] of [
    ['成交价', sums.deal, given.dealAmount],
    ['定金', sums.deposit, given.depositAmount],
    ['应收金额', sums.real, given.receivables],
  ] as const)
    if (!wanted.eq(sent || 0)) refuse(`${name}合计有误，请重新确认`)
  if (usePoint && usePoint > pointsOf(merchant, customer.customerId)) refuse('客户积分不足')
  // The limit depends on the customer's points and on the deal and deposit sums, so it can be
  // tested only after these sums are known to be right.
  if (
    points &&
    points >
      maxDeduction(
        salesRule(merchant),
        pointsOf(merchant, customer.customerId),
        sums.deal.toFixed(),
        sums.deposit.toFixed(),
      )
  )
    refuse('积分抵现金额超出限额')
  // The amount and the points arrive separately. They have to match exactly, because the amount
  // lowers what is due while the points are what the customer loses.
  if (usePoint !== pointsFor(String(points), salesRule(merchant)))
    refuse('使用积分与积分规则不符，请重新输入积分抵现金额')
  // Only checked here. The gifts are handed out further down, once nothing can be refused any
  // more.
  const gifts = checkGifts(context, given.gifts ?? [])

  // The chosen day with the clock part of `entered`: a sale entered at 14:20 for the day before
  // gets the day before at 14:20. An invalid day is refused, so this has to come before the money
  // is collected.
  const time = soldAt(given.sellTime, entered)
  const id = world.newId('sale')
  const document = { id, showCode: `XS${id}` }
  // The last step that may refuse. It needs the id and number of the sale, which is why these are
  // made before the order exists.
  const collection = collect(context, given.receivablesInfo ?? {}, customer.customerId, document)
  // All checks are done: nothing may be refused from here on.
  for (const { gift, count } of gifts) giveAway(gift, count, context, document.showCode, entered)
  // take returns the item that is actually sold, and line.good is replaced by it. Whatever refers
  // to the goods of the sale, such as the order, the parcel and the log, has to be set up after
  // this loop.
  for (const line of lines) {
    if (given.fenOrderNo) line.good.soldOn.delete('fen')
    line.good = take(context, line.good, line.count)
    const { good } = line
    // The stock uses the time of the sale, which may lie on an earlier day, whereas the histories
    // use the time of entry.
    takeOut(good, time)
    noteHistory(good, context, { businessType: '销售开单', type: GoodBusinessRecordType.SALE, businessId: id }, entered)
    noteOperation(good, context, '销售开单', `销售单号 ${document.showCode}`, entered)
  }
  // getPoint and usePoint are stored as booked, since cancelling and editing start from them.
  // Points are earned on the sum that is really due, after the deduction.
  const order: Order = {
    ...document,
    creatorId: user.userId,
    state: OrderState.SOLD,
    time,
    customerId: customer.customerId,
    shopId,
    channelId: given.saleChannel2Id ?? '',
    mainSellerId: given.mainSellerId,
    subSellerIds: given.subSellerIds ?? [],
    lines,
    gifts: given.gifts ?? [],
    usePoint,
    pointDeductAmount: points,
    getPoint: earnedPoints(salesRule(merchant), sums.real.toFixed()),
    earningRule: salesRule(merchant),
    collection,
    fenOrderNo: given.fenOrderNo ?? '',
    memo: given.memo ?? '',
    bookedOrderId: given.bookedOrderId,
    depositMatchId: given.depositMatchId,
    waived: '0',
    log: [],
    cases: [],
    parcel: addParcel(context, { side: 1, business: SALE, document, customerId: customer.customerId, time, lines }),
  }
  // Spending and earning are booked as two changes, so that cancelling can reverse each of them.
  // Without used points the amount is '0'.
  changePoints(context, {
    customerId: order.customerId,
    amount: String(-usePoint),
    cause: ScoreType.Sell,
    document,
    time: entered,
  })
  changePoints(context, {
    customerId: order.customerId,
    amount: String(order.getPoint),
    cause: ScoreType.Sell,
    document,
    time: entered,
  })
  merchant.orders.push(order)
  // Links each item back to its sale. The goods are those that take returned, not those the user
  // chose.
  for (const { good } of lines) good.documents.order = order
  if (deposit) {
    bill(deposit, lines, id)
    noteChange(deposit.log, context, '销售开单', { 销售单号: order.showCode }, entered)
  }
  noteChange(order.log, context, '销售开单', { 销售单号: order.showCode }, entered)
  // Has to follow the creation of the order, because ship works on its parcel and log. Without
  // shipment details the goods count as picked up.
  if (given.shipmentStatus === 1) ship(context, order, given.shipmentInfo ?? pickUp(), entered)
  // One entry for each item, since every line has its own deal price.
  for (const { good, dealPrice } of lines)
    addRecord(merchant, 'sale', user, { ...inLog([good]), 成交价: dealPrice, 销售单号: order.showCode }, entered)
  return order
}

/**
 * Cancels a sale. Goods, gifts, points and the wallet's part are returned; the user decides where the rest of the money
 * goes.
 */
export function cancelSale(context: Context, order: Order, intoWallet: boolean, account = '', memo = '') {
  const { merchant } = context
  if (isCancelled(order)) refuse('该订单已取消')
  // A sale that was sent has to go through unship first.
  if (order.parcel.done) refuse('该订单已发货，不可取消')
  dropParcel(merchant, order.parcel)
  for (const line of order.lines) {
    takeBack(line.good, 3)
    noteOperation(line.good, context, '取消订单', `销售单号 ${order.showCode}`)
    dropReturned(merchant, line)
  }
  // The negative count puts the gifts back. A gift that the merchant no longer has is skipped.
  for (const { id, count } of order.gifts) {
    const gift = merchant.gifts.find((one) => one.id === id)
    if (gift) giveAway(gift, -count, context, order.showCode)
  }
  const { customerId } = order
  const document = documentOf(order)
  // The used points are returned before the earned ones are taken, so that they can cover them.
  // With 100 used, 50 earned and 20 left, the balance goes to 120 and then to 70. In the reverse
  // order only 20 could be taken, and the customer would end with 100.
  changePoints(context, { customerId, amount: String(order.usePoint), cause: ScoreType.CancelSell, document })
  const earned = Math.min(order.getPoint, pointsOf(merchant, customerId)) // points that were spent since can't be taken back
  changePoints(context, { customerId, amount: String(-earned), cause: ScoreType.CancelSell, document })
  const { back, ofWallet } = settleCancelled(merchant, order)
  voidOpenCodes(order.collection)
  // What was paid from the wallet goes back there in either case. Of 800 with 300 from the wallet,
  // 500 go to the account and 300 to the wallet, or all 800 to the wallet if intoWallet is set.
  const toAccount = intoWallet ? Big(0) : back.minus(ofWallet)
  const toWallet = back.minus(toAccount)
  changeWallet(context, { customerId, amount: toWallet.toFixed(), cause: AdjustType.cancelOrder, document })
  // The order names what is still to be paid, or else what the wallet has got.
  if (toAccount.gt(0)) order.refund = giveBack(context, toAccount, Big(0), account)
  else if (toWallet.gt(0)) order.refund = giveBack(context, toWallet, toWallet, '')
  // Set only after the money is settled, so settleCancelled still gets the order in its former
  // state.
  Object.assign(order, { state: OrderState.CANCELLED, cancelTime: stamp() })
  noteChange(order.log, context, '取消订单', {
    ...(account && { 客户收款账户: account }),
    ...(memo && { 取消备注: memo }),
  })
  addRecord(merchant, 'cancelSale', context.user, bookedIn(order))
}
/**
 * The rows that the log entries for editing and cancelling share: one entry for the whole order,
 * with its goods joined.
 */
const bookedIn = ({ showCode, lines }: Order) => ({ 销售单号: showCode, ...inLog(lines.map(({ good }) => good)) })

/** Adjusts the earned points to a new price or another customer. Points that were spent since can't be taken back. */
function earnAnew(context: Context, { id, showCode, ...order }: Order, customerId: string, real: Big) {
  // Books a change but never takes more than the customer has: for -80 with 30 points left it
  // books -30. It returns what was really booked.
  const earn = (customer: string, wanted: number) => {
    const change = Math.max(wanted, -pointsOf(context.merchant, customer))
    changePoints(context, {
      customerId: customer,
      amount: String(change),
      cause: ScoreType.SellChange,
      document: { id, showCode },
    })
    return change
  }
  const earned = earnedPoints(salesRule(context.merchant), real.toFixed())
  // Only the difference is booked. If 100 earned points should become 60 but the customer has 10
  // left, -40 is cut to -10 and the order keeps 90, which is what a later cancellation may take
  // back.
  if (customerId === order.customerId) return order.getPoint + earn(customerId, earned - order.getPoint)
  // With another customer, the former one loses the points of this sale as far as he still has
  // them, and the new one earns the full number. The order then records only the new customer's
  // points.
  earn(order.customerId, -order.getPoint)
  return earn(customerId, earned)
}

/** Changes the prices, people and collection of a sale. Its goods stay. */
export function changeSale(context: Context, order: Order, given: GivenOrder) {
  if (isCancelled(order)) refuse('该订单已取消')
  if (!isKept(order)) refuse('该订单商品已全部退回，不可编辑')
  checkStaff(context.merchant, [given.mainSellerId, ...(given.subSellerIds ?? [])])
  const shopId = checkShop(context, given.shopId ?? order.shopId)
  // Works on copies, so that the order stays as it was if one of the checks below refuses. Lines
  // that are returned or not sent keep their price.
  const lines = order.lines.map((line) => {
    // A returned item may have been given out again in an exchange.
    const sent = isStillSold(line) ? given.products.find(({ id }) => id === line.good.id) : undefined
    if (sent) checkAboveDeposit(sent.dealPrice, line)
    return sent ? { ...line, dealPrice: Big(sent.dealPrice || 0).toFixed() } : line
  })
  // Old and new lines are compared by position, which holds because map keeps the order. Comparing
  // as numbers means that '100' against '100.00' is no new price.
  const isRepriced = lines.some(({ dealPrice }, at) => !Big(dealPrice).eq(order.lines[at]!.dealPrice))
  if (order.cases.length && (given.customerId !== order.customerId || isRepriced))
    refuse('该订单已有售后，客户和成交价不可修改')
  if (order.usePoint && isRepriced) refuse('积分抵现订单不可修改成交价，请取消后重新开单')
  const { real } = sumsOf({ lines, pointDeductAmount: order.pointDeductAmount })
  // With after-sales the prices are fixed, as checked above, and the amount to match is what dueOf
  // gives for the order instead of the plain sum of its lines.
  if (!(order.cases.length ? dueOf(order) : real).eq(given.receivables || 0)) refuse('应收金额合计有误，请重新确认')
  checkWalletPart(context.merchant, order, given.receivablesInfo)
  // The new customer has to pass the checks of a new sale, but only for the goods that are still
  // sold. Used points and deposits belong to the former customer, so they rule out a change.
  if (given.customerId !== order.customerId) {
    activeCustomer(context, given.customerId)
    for (const { good } of lines.filter(isStillSold)) checkBuyer(context.merchant, good, given.customerId)
    if (order.usePoint) refuse('积分抵现订单不可更换客户')
    if (order.bookedOrderId || order.depositMatchId) refuse('已有定金的订单不可更换客户')
  }
  // Without a chosen day the sale keeps its time. With one, only the day changes and the former
  // clock time stays.
  const time = soldAt(given.sellTime, order.time)
  // Gets the former collection and customer as well, and therefore runs while the order still has
  // its old customerId.
  order.collection = collect(
    context,
    given.receivablesInfo ?? {},
    given.customerId,
    order,
    order.collection,
    order.customerId,
  )
  // Has to come before the new prices are written, because sumsOf(order) must still give the old
  // sum. If neither customer nor sum changes, the points stay, even if the merchant's rule has
  // changed since.
  if (given.customerId !== order.customerId || !real.eq(sumsOf(order).real)) {
    order.getPoint = earnAnew(context, order, given.customerId, real)
    order.earningRule = salesRule(context.merchant)
  }
  for (const [at, line] of order.lines.entries()) line.dealPrice = lines[at]!.dealPrice // changed in place, because returns and settlements refer to the lines
  // Sellers and a memo that the form leaves out keep their values, as does the shop, which was
  // resolved above.
  Object.assign(order, {
    customerId: given.customerId,
    shopId,
    channelId: given.saleChannel2Id ?? '',
    mainSellerId: given.mainSellerId,
    subSellerIds: given.subSellerIds ?? order.subSellerIds,
    memo: given.memo ?? order.memo,
    time,
  })
  // The parcel has its own customer and time, which would otherwise still be those from before the
  // change.
  Object.assign(order.parcel, { customerId: order.customerId, time: order.time })
  noteChange(order.log, context, '编辑订单')
  addRecord(context.merchant, 'changeSale', context.user, bookedIn(order))
}

/**
 * Used both by sell, which passes its time of entry, and for sending a sale later. Without a
 * shipment the parcel keeps the one it has.
 */
export function ship(context: Context, order: Order, shipment?: ShipmentInfo, time = stamp()) {
  if (isCancelled(order)) refuse('该订单已取消')
  if (order.parcel.done) refuse('该订单已发货')
  if (shipment) order.parcel.shipment = newShipment(context, shipment, time)
  settleParcel(context, order.parcel, true, time)
  // For goods without a waybill number the text is empty, and noteChange leaves that row out.
  noteChange(order.log, context, '订单发货', { 快递单号: shipment?.expressNo ?? '' }, time)
}
/** Undoes that the goods were sent. */
export function unship(context: Context, order: Order) {
  // After-sales build on the delivery, so the sale stays sent as soon as there is one.
  if (order.cases.length) refuse('该订单已有售后，不可取消发货')
  settleParcel(context, order.parcel, false)
  noteChange(order.log, context, '取消发货')
}
