import Big from 'big.js'
import { type ChangedAfterSale, AfterSaleKind, sellStatusAfter, kindName } from '@/models/after-sale'
import { ReceiptType } from '@/models/finance'
import { AdjustType, ScoreType } from '@/models/customer/ledger'
import { GoodBusinessRecordType } from '@/models/good/record'
import type { ShipmentInfo } from '@/models/logistics'
import { receiptStatusOf } from '@/models/open-money'
import type { ChangeRecord } from '@/models/operate-log'
import { OrderState, SellStatus, isStillSold } from '@/models/order/states'
import { earnedPoints } from '@/models/points'
import { day, stamp } from '../utils/time.ts'
import { type Asker, type Context, refuse } from './context.ts'
import { called, checkFree, noteHistory, noteOperation, take, takeBack, takeOut } from './goods.ts'
import type { Merchant } from './merchant.ts'
import {
  type Collection,
  type GivenCollection,
  type Refund,
  atMost,
  changePoints,
  changeWallet,
  collect,
  collectAnew,
  documentOf,
  giveBack,
  pointsOf,
  refundState,
  worthOf,
} from './money.ts'
import { closeCollections, paidTooMuch, settleReturn, settleTooMuch, stillOpen, wholeReceiptOf } from './open-money.ts'
import {
  type Order,
  type OrderLine,
  allLines,
  costOf,
  differenceOf,
  finalPricesOf,
  isCancelled,
  pointShares,
  shared,
} from './orders.ts'
import { type Parcel, addParcel, newShipment, settleParcel } from './parcels.ts'
import { addRecord, inLog, noteChange } from './records.ts'
import { changesDocument, check, chosenGood, seesDocument } from './rights.ts'
import { dropReturned } from './settlements.ts'
import { checkArrival, checkBuyer } from './whereabouts.ts'

/**
 * A return, an exchange or a refund of an order. An exchange has two records that refer to each other by `other`: one
 * for the goods given out and the difference, one for the returned goods.
 */
export interface AfterSale {
  id: string
  showCode: string
  /** `AfterSaleType` */
  kind: number
  order: Order
  other?: AfterSale
  creatorId: string
  sponsorId: string
  /** The date that the user has chosen, and the time when the record was created. */
  day: string
  time: string
  memo: string
  /** The items of the order with the amount that is returned for each. */
  lines: { line: OrderLine; amount: string }[]
  outgoing: OrderLine[]
  /** The change of the order's price. Above 0 the customer pays it, unless some of it was `waived` since. */
  change: string
  waived: string
  /** The part of a refund that the customer had paid too much. It lowers no price. */
  tooMuch: string
  /** The amount that the shop owes the customer, also after it was paid. */
  owed: string
  intoWallet: boolean
  payment?: Refund
  collection?: Collection
  parcel?: Parcel
  usePoint: number
  getPoint: number
  log: ChangeRecord[]
}

export const visibleCases = (asker: Asker) => {
  const sees = seesDocument(asker)
  return asker.merchant.afterSales.filter(({ order }) => sees(order))
}
export function findCase(asker: Asker, id: string) {
  const found = asker.merchant.afterSales.find((one) => one.id === id) ?? refuse('售后单不存在')
  check(seesDocument(asker)(found.order))
  return found
}
/** A `ReceiptType`. */
export function payStateOf(merchant: Merchant, one: AfterSale) {
  const { payment, collection, order } = one
  if (payment) return refundState(payment)
  if (!collection) return ReceiptType.ShouldntGet
  const due = differenceOf(one)
  return due.gt(0) && wholeReceiptOf(merchant, order) === ReceiptType.Get
    ? ReceiptType.Get // maybe together with the order, or with its deposit
    : receiptStatusOf(collection.accounts, collection.walletAmount, due.toFixed())
}
/** Whether its money can't be changed any more. What a customer owes for an exchange may come in several parts. */
function isPaid(merchant: Merchant, one: AfterSale) {
  const state = payStateOf(merchant, one)
  return state === ReceiptType.Get || (state === ReceiptType.PortionGet && !one.collection)
}

const causes = {
  [AfterSaleKind.RETURN]: [AdjustType.saleReturn, ScoreType.Return, GoodBusinessRecordType.SALE_RETURN],
  [AfterSaleKind.EXCHANGE]: [AdjustType.exchange, ScoreType.Exchange, GoodBusinessRecordType.EXCHANGE],
  [AfterSaleKind.REFUND]: [AdjustType.refund, ScoreType.Refund, GoodBusinessRecordType.OTHER],
} as Record<number, [number, number, number]>

/** Pays back what the shop owes: at once into the wallet, or by a payment that is still to be made. */
function settle(context: Context, one: AfterSale, account: string, time = stamp()) {
  const { order } = one
  const back = Big(0).minus(one.change)
  const isReturn = one.kind === AfterSaleKind.RETURN || (one.kind === AfterSaleKind.EXCHANGE && back.gt(0))
  const owed = isReturn ? settleReturn(context.merchant, order, back) : (back.gt(0) ? back : Big(0)).plus(one.tooMuch)
  settleTooMuch(context.merchant, order, Big(one.tooMuch))
  one.owed = owed.toFixed()
  one.payment = owed.gt(0)
    ? giveBack(context, owed, one.intoWallet ? owed : Big(0), one.intoWallet ? '' : account, time)
    : undefined
  if (one.intoWallet)
    changeWallet(context, {
      customerId: order.customerId,
      amount: owed.toFixed(),
      cause: causes[one.kind]![0],
      document: documentOf(one),
      time,
    })
}
/**
 * Returns the points that have paid for the returned goods. Rounding doesn't matter, because with the last item all
 * remaining points are returned.
 */
function returnPoints(context: Context, one: AfterSale, time: string) {
  const { order, lines, kind } = one
  if (kind === AfterSaleKind.REFUND || !order.pointDeductAmount) return
  const shares = pointShares(order)
  const back = order.lines
    .filter((line) => !isStillSold(line) || lines.some((returned) => returned.line === line))
    .reduce((sum, line) => sum.plus(shares.get(line)!), Big(0))
  const points = back.times(order.usePoint).div(order.pointDeductAmount).round(0, Big.roundDown)
  one.usePoint = Number(points) - order.cases.reduce((sum, { usePoint }) => sum + usePoint, 0)
  changePoints(context, {
    customerId: order.customerId,
    amount: String(one.usePoint),
    cause: causes[kind]![1],
    document: documentOf(one),
    time,
  })
}
/**
 * Adjusts the earned points to the order's new price. Points that the customer has spent since can't be taken back, and he
 * earns none by paying less, although the price may rise when a deposit is no longer taken off.
 */
function earnAnew(context: Context, one: AfterSale, time?: string) {
  const { order, kind, change } = one
  const besideDeposit = allLines(order)
    .filter(isStillSold)
    .reduce((left, { fromDeposit = 0 }) => left.minus(fromDeposit), costOf(order))
  const wanted = earnedPoints(order.earningRule, besideDeposit.toFixed()) - order.getPoint
  const earned = Math.max(
    Number(change) > 0 ? wanted : Math.min(wanted, -one.getPoint),
    -pointsOf(context.merchant, order.customerId),
  )
  changePoints(context, {
    customerId: order.customerId,
    amount: String(earned),
    cause: causes[kind]![1],
    document: documentOf(one),
    ...(time && { time }),
  })
  one.getPoint += earned
  order.getPoint += earned
}

/** Hands the deposit for exchanged goods over to those that the customer gets for them, up to their price. */
function handOverDeposit(returned: OrderLine[], outgoing: OrderLine[]) {
  const deposit = returned.reduce(
    (sum, { fromDeposit = 0 }) => sum.plus(fromDeposit),
    worthOf(returned, 'depositPrice'),
  )
  const lines = outgoing.map((line) => ({ line, weight: Big(line.dealPrice).times(line.count) }))
  const parts = shared(atMost(deposit, worthOf(outgoing, 'dealPrice')), lines)
  for (const [line, part] of parts) line.fromDeposit = part.toFixed()
}

/** The values that the forms send. The server calculates the sums by itself. */
interface Given {
  orderId: string
  afterSalesType: number
  returnProducts: { id: string; count: string }[]
  products: { id: string; dealPrice?: string; count?: string }[]
  isDeposit: number
  customerAccount?: string
  refund?: number | string
  receivablesInfo?: GivenCollection
  shipmentStatus?: number
  shipment?: ShipmentInfo
  sponsor?: string
  sponsorTime?: string
  memo?: string
}

/** The items of the order that are returned. A refund is for all that the customer has. */
function wantedLines(order: Order, { afterSalesType, returnProducts }: Given) {
  const kept = allLines(order).filter(isStillSold)
  if (afterSalesType === AfterSaleKind.REFUND) return kept.length ? kept : refuse('该订单的商品已全部退回，不可再退款')
  const wanted = returnProducts.map(({ id, count }) => {
    const line = kept.find(({ good }) => good.id === id)
    if (line) return line.count === Number(count) ? line : refuse(`${called(line.good)}需全部退回`)
    const gone = allLines(order).findLast(({ good }) => good.id === id) ?? refuse('订单中没有该商品')
    return refuse(`${called(gone.good)}已${gone.sellStatus === SellStatus.RETURNED ? '退货' : '换货'}`)
  })
  return wanted.length && new Set(wanted).size === wanted.length ? wanted : refuse('请选择商品')
}
/** The goods that an exchange gives out. */
function outgoingLines(context: Context, { customerId }: Order, { afterSalesType, products }: Given): OrderLine[] {
  if (afterSalesType !== AfterSaleKind.EXCHANGE) return []
  if (!products.length) refuse('请选择换出商品')
  const lines = products.map(({ id, dealPrice = '', count = '1' }) => {
    const good = checkBuyer(context.merchant, checkFree(chosenGood(context, id), Number(count)), customerId)
    if (!(Number(dealPrice) >= 0) || dealPrice === '') refuse(`${called(good)}成交价有误`)
    return {
      good,
      count: Number(count),
      sellPrice: good.sellPrice,
      dealPrice: Big(dealPrice).toFixed(),
      depositPrice: '0',
      booked: false,
      matched: false,
      sellStatus: SellStatus.SOLD,
      settled: false,
    }
  })
  return new Set(lines.map(({ good }) => good)).size < lines.length ? refuse('换出商品重复') : lines
}
function blankCase(
  { world, user }: Context,
  order: Order,
  { sponsor, sponsorTime, memo = '', isDeposit }: Given,
  time: string,
) {
  const id = world.newId('after-sale')
  return {
    id,
    showCode: `SH${id}`,
    order,
    creatorId: user.userId,
    sponsorId: sponsor ?? user.userId,
    day: sponsorTime ?? day(),
    time,
    memo,
    intoWallet: isDeposit === 1,
    change: '0',
    waived: '0',
    tooMuch: '0',
    owed: '0',
    usePoint: 0,
    getPoint: 0,
    outgoing: [] as OrderLine[],
    log: [] as ChangeRecord[],
  }
}

/** Updates the stock and the history of the returned goods and of those given out. */
function swapGoods(context: Context, { id, showCode, kind, order, lines, outgoing, time }: AfterSale) {
  const type = causes[kind]![2]
  const remember = ({ good }: OrderLine, businessType: string) => {
    noteHistory(good, context, { businessType, type, businessId: id }, time)
    noteOperation(good, context, businessType, `售后单号 ${showCode}`, time)
  }
  for (const { line } of lines) {
    line.sellStatus = sellStatusAfter[kind]!
    if (kind === AfterSaleKind.REFUND) continue
    line.good.documents.order = undefined
    dropReturned(context.merchant, line)
    remember(line, kind === AfterSaleKind.EXCHANGE ? '换货退回' : '销售退货')
  }
  for (const line of outgoing) {
    line.good = take(context, line.good, line.count)
    takeOut(line.good, time)
    line.good.documents.order = order
    remember(line, '换货换出')
  }
}
/**
 * Creates the parcel with the returned goods. For an exchange it belongs to the second record, which is created here.
 */
function expectBack(context: Context, main: AfterSale, given: Given) {
  const { order, lines, time } = main
  let holder = main
  if (main.kind === AfterSaleKind.EXCHANGE) {
    holder = { ...blankCase(context, order, given, time), kind: AfterSaleKind.EXCHANGE_RETURN, other: main, lines }
    main.other = holder
    context.merchant.afterSales.push(holder)
    noteChange(holder.log, context, '新增换货退货单', {}, time)
  }
  holder.parcel = addParcel(context, {
    side: 2,
    business: 5,
    customerId: order.customerId,
    time,
    document: documentOf(holder),
    lines: lines.map(({ line: { good, count } }) => ({ good, count })),
    shipment: given.shipment && newShipment(context, given.shipment, time),
  })
  if (given.shipmentStatus === 1) receiveReturn(context, holder, undefined, time)
}

/** Creates a return, an exchange or a refund. Everything is checked before anything changes. */
export function addCase(context: Context, order: Order, given: Given, time = stamp()): AfterSale {
  const { merchant, user } = context
  const kind = given.afterSalesType
  const isRefund = kind === AfterSaleKind.REFUND
  if (!causes[kind]) refuse('请选择售后类型')
  if (isCancelled(order)) refuse('该订单已取消')
  if (!order.parcel.done) refuse('该订单未发货，不支持售后')
  const wanted = wantedLines(order, given)
  const outgoing = outgoingLines(context, order, given)
  if (isRefund && order.cases.some((one) => one.kind === kind)) refuse('该订单已有退款操作')

  const finals = finalPricesOf(order)
  const worth = wanted.reduce((sum, line) => sum.plus(finals.get(line)!), Big(0))
  const { back, tooMuch } = isRefund ? refundOf(merchant, order, given.refund, worth) : { back: worth, tooMuch: Big(0) }
  const shares = isRefund
    ? shared(
        back,
        wanted.map((line) => ({ line, weight: finals.get(line)! })),
      )
    : finals
  const change = outgoing
    .reduce((sum, { dealPrice, count }) => sum.plus(Big(dealPrice).times(count)), Big(0))
    .minus(back)
  const blank = blankCase(context, order, given, time)
  const collection = change.gt(0)
    ? collect(context, given.receivablesInfo ?? {}, order.customerId, {
        ...documentOf(blank),
        cause: AdjustType.exchange,
      })
    : undefined
  // All checks are done: nothing may be refused from here on.
  const main: AfterSale = {
    ...blank,
    kind,
    outgoing,
    change: change.toFixed(),
    tooMuch: tooMuch.toFixed(),
    collection,
    lines: wanted.map((line) => ({ line, amount: shares.get(line)!.toFixed() })),
  }
  settle(context, main, given.customerAccount ?? '', time)
  order.cases.push(main)
  merchant.afterSales.push(main)
  returnPoints(context, main, time)
  order.state = OrderState.WITH_AFTER_SALE
  handOverDeposit(wanted, outgoing)
  swapGoods(context, main)
  earnAnew(context, main, time)
  closeCollections(merchant, order)
  if (!isRefund) expectBack(context, main, given)

  const name = kindName({ afterSalesType: kind })
  noteChange(
    main.log,
    context,
    `新增${name}单`,
    { 金额: change.minus(tooMuch).abs().toFixed(), ...(main.memo && { 备注: main.memo }) },
    time,
  )
  noteChange(order.log, context, `订单${name}`, { 售后单号: main.showCode }, time)
  const goods = [...wanted, ...outgoing].map(({ good }) => good)
  addRecord(
    merchant,
    'addAfterSale',
    user,
    { 售后单号: main.showCode, 类型: name, 销售单号: order.showCode, ...inLog(goods) },
    time,
  )
  return main
}
/** Divides a refund: what the customer has paid too much comes first, only the rest lowers the price of his goods. */
function refundOf(merchant: Merchant, order: Order, amount: number | string | undefined, worth: Big) {
  if (!(Number(amount) > 0) || !Big(amount!).round(2).eq(amount!)) refuse('退款金额有误')
  if (worth.minus(stillOpen(merchant, order)).lt(amount!)) refuse('退款金额不可大于订单实收金额')
  const tooMuch = paidTooMuch(merchant, order, Big(amount!))
  return { back: Big(amount!).minus(tooMuch), tooMuch }
}

/** Takes the returned goods into stock. A peer who had borrowed and then bought them has none any more. */
export function receiveReturn(
  context: Asker & Pick<Context, 'world'>,
  one: AfterSale,
  shipment?: ShipmentInfo,
  time = stamp(),
) {
  const { parcel } = one
  if (!parcel) refuse('该售后单无需收货')
  if (parcel!.done) refuse('该售后单已收货')
  if (shipment) parcel!.shipment = newShipment(context, shipment, time)
  for (const { good } of parcel!.lines) {
    takeBack(good, 1)
    good.documents.loan = undefined
    good.arrival = parcel
  }
  settleParcel(context, parcel!, true, time)
  noteChange(one.log, context, '售后收货', { 快递单号: shipment?.expressNo ?? '' }, time)
}
/** Undoes the arrival of returned goods, unless they have gone on since. */
export function undoReceipt(context: Context, one: AfterSale) {
  const parcel = one.parcel!
  for (const { good } of parcel.lines) checkArrival(good, parcel)
  for (const { good } of parcel.lines) {
    takeOut(good)
    good.documents.parcel = parcel
  }
  settleParcel(context, parcel, false)
  noteChange(one.log, context, '取消收货')
}

/** Changes the amount of a refund, calculated as if there had been none before. */
function refundAnew(context: Context, one: AfterSale, owed: Big, account: string) {
  const { order, lines } = one
  if (!lines.every(({ line }) => isStillSold(line))) refuse('退款商品已退货或换货，退款金额不可修改') // the returns were calculated with the refund's former amount
  const { waived } = order
  order.waived = Big(waived).plus(one.tooMuch).toFixed()
  order.cases.splice(order.cases.indexOf(one), 1)
  try {
    const finals = finalPricesOf(order)
    const worth = lines.reduce((sum, { line }) => sum.plus(finals.get(line)!), Big(0))
    const { back, tooMuch } = refundOf(context.merchant, order, owed.toFixed(), worth)
    const shares = shared(
      back,
      lines.map(({ line }) => ({ line, weight: finals.get(line)! })),
    )
    Object.assign(one, { change: Big(0).minus(back).toFixed(), tooMuch: tooMuch.toFixed() })
    one.lines = lines.map(({ line }) => ({ line, amount: shares.get(line)!.toFixed() }))
    settle(context, one, account)
  } catch (refusal) {
    order.waived = waived
    throw refusal
  } finally {
    order.cases.push(one)
  }
  earnAnew(context, one)
}
type Changes = Partial<ChangedAfterSale> & { customerAccount?: string; receivablesInfo?: GivenCollection }
function changeMoney(
  context: Context,
  one: AfterSale,
  { afterSalesAmount, customerAccount, receivablesInfo }: Changes,
) {
  const owed = afterSalesAmount === undefined ? Big(one.owed) : Big(0).minus(afterSalesAmount)
  if (one.kind === AfterSaleKind.REFUND && !owed.eq(one.owed))
    refundAnew(context, one, owed, customerAccount ?? one.payment?.account ?? '')
  else if (one.payment && customerAccount !== undefined) one.payment.account = customerAccount
  if (!one.collection || !receivablesInfo) return
  if (differenceOf(one).lte(0)) refuse('商品已退回，该换货单无需收款')
  one.collection = collectAnew(
    context,
    receivablesInfo,
    one.order.customerId,
    { ...documentOf(one), cause: AdjustType.exchange },
    one.collection,
  )
}
/** Changes the person in charge, the date and the remark; the money only as long as it hasn't been paid. */
export function changeCase(context: Context, one: AfterSale, given: Changes) {
  check(changesDocument(context)(one.order))
  const name = kindName({ afterSalesType: one.kind })
  if (one.kind === AfterSaleKind.EXCHANGE_RETURN) refuse('请编辑对应的换货单')
  const movesMoney =
    one.kind !== AfterSaleKind.EXCHANGE || !!given.receivablesInfo || given.customerAccount !== undefined
  if (!isPaid(context.merchant, one)) changeMoney(context, one, given)
  else if (movesMoney) refuse(`该${name}单已${one.payment ? '付款' : '收款'}，不可修改`)
  const { sponsor: sponsorId = one.sponsorId, sponsorTime = one.day, memo = one.memo } = given
  for (const record of [one, one.other ?? one]) Object.assign(record, { sponsorId, day: sponsorTime, memo })
  noteChange(one.log, context, `编辑${name}单`)
  addRecord(context.merchant, 'changeAfterSale', context.user, { 售后单号: one.showCode })
}

/** The number of pieces that customers returned on a day. */
export const returnedOn = (asker: Asker, date: string) =>
  visibleCases(asker)
    .filter(
      ({ kind, day }) =>
        (kind === AfterSaleKind.RETURN || kind === AfterSaleKind.EXCHANGE_RETURN) && day.startsWith(date),
    )
    .flatMap(({ lines }) => lines)
    .reduce((sum, { line }) => sum + line.count, 0)
