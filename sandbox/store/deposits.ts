import Big from 'big.js'
import { ReceiptType } from '@/models/finance'
import { AdjustType } from '@/models/customer/ledger'
import { GoodBusinessRecordType } from '@/models/good/record'
import { inTurn, receiptStatusOf, shareOf } from '@/models/open-money'
import type { ChangeRecord } from '@/models/operate-log'
import type { ChangedBooking, NewBooking } from '@/models/reservation'
import { type DepositMatchPayload, type WantedGood, type WantedMedium, cancelReasons } from '@/models/sourcing'
import { getDicName } from '@/models/source-item'
import { stamp } from '../utils/time.ts'
import { type Asker, type Context, refuse } from './context.ts'
import { activeCustomer } from './customers.ts'
import { type Good, called, checkFree, checkUnheld, noteHistory, isFree, take } from './goods.ts'
import type { Merchant } from './merchant.ts'
import {
  type Collection,
  type GivenCollection,
  type Refund,
  atMost,
  changeWallet,
  checkWalletPart,
  collect,
  documentOf,
  giveBack,
  paidOf,
  voidOpenCodes,
  worthOf,
} from './money.ts'
import { type OpenMoney, type Order, isCancelled, isKept, openOfAll, ownDocuments } from './orders.ts'
import { checkShop, checkStaff } from './organisation.ts'
import { addRecord, inLog, noteChange } from './records.ts'
import { changesDocument, check, chosenGood, need, seesDocument } from './rights.ts'
import { checkBuyer } from './whereabouts.ts'

// Reservations (`booked`) and sourcing orders (`matched`): the customer leaves a deposit for goods in stock, or for an
// item that the shop has to find.

export interface DepositLine {
  good: Good
  count: number
  /** The deposit, the expected price and the original price of one piece. */
  depositPrice: string
  estimatePrice: string
  sellPrice: string
  /** The sale that the item belongs to, also if that was cancelled. */
  saleId?: string
  cancelled?: boolean
  /** The part of its deposit that nobody pays any more, because it was cancelled or came back. */
  waived?: string
}
interface Wish {
  product: WantedGood
  deposit: string
  budget: string
  cycle: number
  requirements: string
  media: WantedMedium[]
  findTime?: string
}

export interface Deposit {
  id: string
  showCode: string
  kind: 'booked' | 'matched'
  creatorId: string
  time: string
  customerId: string
  mainSellerId?: string
  subSellerIds: string[]
  shopId: string
  channelId: string
  memo: string
  lines: DepositLine[]
  /** The item that the shop has to find. */
  wish?: Wish
  collection: Collection
  /** The part of the deposit that was paid back, less what was paid for it with a sale that was then cancelled. */
  returned: string
  refund?: Refund
  cancelTime?: string
  cancelReason?: number
  cancelMemo?: string
  log: ChangeRecord[]
}

export const isWaiting = ({ saleId, cancelled }: DepositLine) => !saleId && !cancelled
/** Cancelled is only what has no goods left: of a reservation for two bags one may be sold, and the other one cancelled. */
export function stateOf({ kind, lines, cancelTime }: Deposit) {
  if (!lines.length) return cancelTime ? 4 : 1
  if (lines.every(({ cancelled }) => cancelled)) return 4
  if (!lines.some(isWaiting)) return 3
  return kind === 'booked' && lines.every(isWaiting) ? 1 : 2
}
const total = (lines: DepositLine[], key: 'depositPrice' | 'estimatePrice' = 'depositPrice') => worthOf(lines, key)
export const depositsSum = ({ wish, lines }: Pick<Deposit, 'wish' | 'lines'>) =>
  wish ? Big(wish.deposit) : total(lines)
export const estimateOf = ({ lines }: Deposit) => total(lines, 'estimatePrice')
const dueFor = (lines: DepositLine[]) => lines.reduce((sum, { waived = 0 }) => sum.minus(waived), total(lines))
/** The deposit that has to be collected. What was paid back had been due: nobody asks for it again. */
export const depositDue = (deposit: Deposit) =>
  deposit.lines.length || deposit.cancelTime
    ? dueFor(deposit.lines.filter(({ cancelled }) => !cancelled)).plus(deposit.returned)
    : depositsSum(deposit)
/** How much of the deposit has come in, a `ReceiptType`. What had come of a cancelled one stays a part of it. */
export function depositReceipt(deposit: Deposit) {
  const { accounts, walletAmount } = deposit.collection
  const isPart = stateOf(deposit) === 4 && paidOf(deposit.collection).gt(0)
  const due = isPart ? depositsSum(deposit) : depositDue(deposit)
  // Money that came without a deposit is paid back, too.
  return isPart && due.lte(0) ? ReceiptType.Get : receiptStatusOf(accounts, walletAmount, due.toFixed())
}

/**
 * The differences between reservations and sourcing orders: causes in the wallet, codes in the goods' history, and
 * entries in the operation log.
 */
const depositKinds = {
  booked: {
    paid: AdjustType.book,
    cancelled: AdjustType.cancelBook,
    event: GoodBusinessRecordType.RESERVATION,
    code: 'YD',
    right: 'sale_booked',
    name: '预订单',
    records: ['addBooking', 'changeBooking', 'cancelBooking'],
  },
  matched: {
    paid: AdjustType.find,
    cancelled: AdjustType.cancelFind,
    event: GoodBusinessRecordType.SOURCING,
    right: 'sale_match',
    code: 'ZH',
    name: '找货单',
    records: ['addMatch', 'changeMatch', 'cancelMatch'],
  },
} as const

const visibleDeposits = (asker: Asker, kind: Deposit['kind']) =>
  asker.merchant.deposits.filter((one) => one.kind === kind).filter(seesDocument(asker))
export const bookingsOf = (asker: Asker) => visibleDeposits(asker, 'booked')
export const matchesOf = (asker: Asker) => visibleDeposits(asker, 'matched')
export function findDeposit(asker: Asker, kind: Deposit['kind'], id: string) {
  const deposit = asker.merchant.deposits.find((one) => one.kind === kind && one.id === id) ?? refuse('订单不存在')
  check(seesDocument(asker)(deposit))
  return deposit
}
/** A deposit that the user may cancel, and sell from or source for: whoever has its function. */
export function ownDeposit(asker: Asker, kind: Deposit['kind'], id: string) {
  const deposit = findDeposit(asker, kind, id)
  need(asker, depositKinds[kind].right)
  return deposit
}
export function changeableDeposit(asker: Asker, kind: Deposit['kind'], id: string) {
  const deposit = findDeposit(asker, kind, id)
  check(changesDocument(asker)(deposit))
  return deposit
}

function note(
  context: Context,
  deposit: Deposit,
  at: 0 | 1 | 2,
  title: string,
  contents: Record<string, string> = {},
  time = stamp(),
) {
  const { merchant, user } = context
  const { name, records } = depositKinds[deposit.kind]
  noteChange(deposit.log, context, title, contents, time)
  const goods = deposit.lines.map(({ good }) => good)
  const bookedIn = { [`${name}号`]: deposit.showCode, ...(goods.length && inLog(goods)) }
  addRecord(merchant, records[at], user, { ...bookedIn, ...contents }, time)
}
/** Keeps the pieces of a line for its customer. If the item has others, they are free. */
function putAside(context: Context, deposit: Deposit, line: DepositLine, time: string) {
  line.good = take(context, line.good, line.count)
  const { good } = line
  good.documents.deposit = deposit
  noteHistory(
    good,
    context,
    {
      businessType: deposit.kind === 'booked' ? '商品预订' : '定金找货',
      type: depositKinds[deposit.kind].event,
      businessId: deposit.id,
    },
    time,
  )
}

/** Releases the goods of a line. */
const letGo = ({ good }: DepositLine) => void (good.documents.deposit = undefined)

const checkSum = (name: string, wanted: Big, sent: number) =>
  void (wanted.eq(sent || 0) || refuse(`${name}合计有误，请重新确认`))
/** Checks the lines that a form sends, and that they add up to its sums. */
function linesOf(
  given: Pick<NewBooking, 'products' | 'estimateAmount' | 'depositAmount'>,
  goodOf: (id: string, count: number) => Good,
): DepositLine[] {
  const lines = given.products.map(({ id, count, depositPrice, estimatePrice, sellPrice }) => {
    if (!(Number.isInteger(count) && count > 0)) refuse('商品数量有误')
    const good = goodOf(id, count)
    if (!(depositPrice >= 0)) refuse(`${called(good)}定金有误`)
    if (!(estimatePrice >= depositPrice)) refuse('成交价不可小于定金')
    return {
      good,
      count,
      depositPrice: String(depositPrice),
      estimatePrice: String(estimatePrice),
      sellPrice: String(sellPrice),
    }
  })
  if (new Set(lines.map(({ good }) => good)).size < lines.length) refuse('商品重复')
  checkSum('预计成交价', total(lines, 'estimatePrice'), given.estimateAmount)
  checkSum('定金', total(lines), given.depositAmount)
  return lines
}
const newDeposit = (
  context: Context,
  kind: Deposit['kind'],
  values: Pick<
    Deposit,
    'customerId' | 'shopId' | 'channelId' | 'mainSellerId' | 'subSellerIds' | 'memo' | 'lines' | 'wish'
  >,
  receipt: GivenCollection,
  time: string,
): Deposit => {
  checkStaff(context.merchant, [values.mainSellerId, ...values.subSellerIds])
  const id = context.world.newId('deposit')
  const document = { id, showCode: `${depositKinds[kind].code}${id}` }
  return {
    ...document,
    kind,
    creatorId: context.user.userId,
    time,
    ...values,
    collection: collect(context, receipt, values.customerId, { ...document, cause: depositKinds[kind].paid }),
    returned: '0',
    log: [],
  }
}

/** Reserves goods: all of them, or none if one is refused. */
export function reserve(context: Context, given: NewBooking, time = stamp()) {
  const { customerId } = activeCustomer(context, given.customerId ?? '')
  const shopId = checkShop(context, given.shopId)
  if (!given.products.length) refuse('请选择商品')
  const lines = linesOf(given, (id, count) =>
    checkBuyer(context.merchant, checkFree(chosenGood(context, id), count), customerId),
  )
  const { saleChannel2Id: channelId = refuse('请选择销售途径'), mainSellerId, subSellerIds = [], memo } = given
  const deposit = newDeposit(
    context,
    'booked',
    { customerId, shopId, channelId, mainSellerId, subSellerIds, memo, lines },
    given.receiptInfo,
    time,
  )
  // All checks are done: nothing may be refused from here on.
  context.merchant.deposits.push(deposit)
  for (const line of lines) putAside(context, deposit, line, time)
  note(
    context,
    deposit,
    0,
    '新增预订单',
    { 商品: lines.map(({ good }) => good.name).join('、'), 定金: total(lines).toFixed() },
    time,
  )
  return deposit
}

/** Changes the collection. If the order gets another customer, the former one gets back what his wallet has paid. */
function recollect(context: Context, deposit: Deposit, given: GivenCollection, customerId: string) {
  if (customerId !== deposit.customerId) {
    activeCustomer(context, customerId)
    for (const { good } of deposit.lines) checkBuyer(context.merchant, good, customerId)
  }
  checkWalletPart(context.merchant, deposit, given)
  deposit.collection = collect(
    context,
    given,
    customerId,
    {
      ...deposit,
      cause: depositKinds[deposit.kind].paid,
    },
    deposit.collection,
    deposit.customerId,
  )
}
/** Finds free pieces of an item beside those that are reserved, each of them once. */
function furtherPieces({ merchant: { goods } }: Context, { lines }: Deposit) {
  const found = new Map<Good, number>()
  return (good: Good, count: number) => {
    let missing = count
    const isBeside = (one: Good) => one.showCode === good.showCode && one.wareHouseId === good.wareHouseId
    const parts = goods
      .filter((one) => isBeside(one) && isFree(one) && !lines.some((line) => line.good === one))
      .map((one) => {
        const pieces = Math.min(missing, one.productCount - (found.get(one) ?? 0))
        found.set(one, (found.get(one) ?? 0) + pieces)
        missing -= pieces
        return { good: one, count: pieces }
      })
    return missing ? refuse(`${called(good)}库存不足`) : parts.filter((part) => part.count)
  }
}
/**
 * Changes a reservation. Sold goods can't be changed, and no goods can be added or removed. Further pieces of an item get a
 * line of their own, because they may have another history.
 */
export function changeReservation(context: Context, deposit: Deposit, given: ChangedBooking) {
  if (stateOf(deposit) > 2) refuse('该预订单已开单或取消，不可编辑')
  const sellers = { mainSellerId: given.mainSeller?.id, subSellerIds: given.subSellers?.map(({ id }) => id) ?? [] }
  checkStaff(context.merchant, [sellers.mainSellerId, ...sellers.subSellerIds])
  const customerId = given.customer?.id ?? deposit.customerId
  // The deposit of what is sold would be given back to somebody else than it came from.
  if (customerId !== deposit.customerId && deposit.lines.some(({ saleId }) => saleId))
    refuse('该预订单已有商品开单，不可更换客户')
  const shopId = checkShop(context, given.shopId)
  const waiting = deposit.lines.filter(isWaiting)
  const lineOf = (id: string) => deposit.lines.find(({ good }) => good.id === id) ?? refuse('预订商品不可更换')
  const lines = linesOf(given, (id) => lineOf(id).good)
  if (!waiting.every(({ good }) => lines.some((line) => line.good === good))) refuse('预订商品不可更换')
  for (const line of lines) {
    const before = lineOf(line.good.id)
    if (
      !isWaiting(before) &&
      !(total([before]).eq(total([line])) && total([before], 'estimatePrice').eq(total([line], 'estimatePrice')))
    )
      refuse(`${called(line.good)}已开单，不可修改`)
  }
  const findMore = furtherPieces(context, deposit)
  const changes = waiting.map((line) => {
    const sent = lines.find(({ good }) => good === line.good)!
    return { line, sent, more: findMore(line.good, Math.max(sent.count - line.count, 0)) }
  })
  for (const { good } of changes.flatMap(({ more }) => more)) checkBuyer(context.merchant, good, customerId)
  recollect(context, deposit, given.receiptInfo, customerId)
  for (const { line, sent, more } of changes) {
    if (sent.count < line.count) {
      const good = take(context, line.good, line.count - sent.count)
      const freed = deposit.lines.find((one) => one.good === good)!
      letGo(freed)
      deposit.lines.splice(deposit.lines.indexOf(freed), 1)
    }
    Object.assign(line, sent, { count: line.count })
    for (const part of more) {
      const own = { ...line, ...part }
      deposit.lines.push(own)
      putAside(context, deposit, own, stamp())
    }
  }
  Object.assign(deposit, {
    customerId,
    shopId,
    channelId: given.saleChannel2Id,
    ...sellers,
    memo: given.memo,
  })
  note(context, deposit, 1, '编辑预订单')
}

function wishOf({
  productInfo,
  depositAmount,
  budgetAmount,
  matchCycle,
  requirements,
  imgUrlList,
}: DepositMatchPayload): Wish {
  if (!productInfo.name || !productInfo.brand || !productInfo.category.id || !productInfo.newOrold.id)
    refuse('请完善商品信息')
  if (!(depositAmount >= 0)) refuse('定金有误')
  if (!(Number(budgetAmount) >= depositAmount)) refuse('客户预算大于定金')
  if (!(Number(matchCycle) > 0)) refuse('请输入找货周期')
  return {
    product: productInfo as WantedGood,
    deposit: String(depositAmount),
    budget: Big(budgetAmount).toFixed(),
    cycle: Number(matchCycle),
    requirements,
    media: imgUrlList,
  }
}
export function createSourcing(context: Context, given: DepositMatchPayload, time = stamp()) {
  const { customerId } = activeCustomer(context, given.customerId ?? '')
  const deposit = newDeposit(
    context,
    'matched',
    {
      customerId,
      shopId: checkShop(context, given.shopId),
      channelId: '',
      mainSellerId: given.sellerId,
      subSellerIds: [],
      memo: '',
      lines: [],
      wish: wishOf(given),
    },
    given.receiptInfo,
    time,
  )
  context.merchant.deposits.push(deposit)
  note(context, deposit, 0, '新增找货单', { 商品: given.productInfo.name, 定金: String(given.depositAmount) }, time)
  return deposit
}
export function changeSourcing(context: Context, deposit: Deposit, given: DepositMatchPayload) {
  if (stateOf(deposit) !== 1) refuse('该找货单已找到商品或已结束，不可编辑')
  const [shopId, wish] = [checkShop(context, given.shopId), wishOf(given)]
  checkStaff(context.merchant, [given.sellerId])
  recollect(context, deposit, given.receiptInfo, given.customerId ?? deposit.customerId)
  Object.assign(deposit, { customerId: given.customerId, shopId, mainSellerId: given.sellerId, wish })
  note(context, deposit, 1, '编辑找货单')
}
export function setFoundGood(context: Context, deposit: Deposit, good: Good, time = stamp()) {
  if (stateOf(deposit) !== 1) refuse('该找货单不在找货中')
  checkBuyer(context.merchant, good, deposit.customerId)
  if (good.status === 1)
    checkUnheld(good) // an item that was just added to the stock needn't be on the shelf yet
  else checkFree(good)
  deposit.lines = [
    { good, count: 1, depositPrice: deposit.wish!.deposit, estimatePrice: good.sellPrice, sellPrice: good.sellPrice },
  ]
  deposit.wish!.findTime = time
  for (const line of deposit.lines) putAside(context, deposit, line, time)
  note(context, deposit, 1, '找到商品', { 商品: good.name }, time)
}
export function restartSourcing(context: Context, deposit: Deposit) {
  if (stateOf(deposit) !== 2) refuse('该找货单没有已找到的商品')
  for (const line of deposit.lines) letGo(line)
  deposit.lines = []
  delete deposit.wish!.findTime
  note(context, deposit, 1, '重新找货')
}

/** The reservation or sourcing order that a sale bills; refused if nothing of it is left. */
export function billable(asker: Asker, id?: string) {
  if (!id) return undefined
  const deposit = asker.merchant.deposits.find((one) => one.id === id) ?? refuse('订单不存在')
  check(seesDocument(asker)(deposit))
  if (deposit.lines.some(isWaiting)) return deposit
  if (deposit.cancelTime) refuse('该订单已取消') // or what was left of it
  return refuse(deposit.lines.length ? '该订单已开单' : '该找货单还没有找到商品')
}
/** Moves the sold goods to the sale. */
export function bill(deposit: Deposit, sold: { good: Good }[], saleId: string) {
  for (const line of deposit.lines.filter(isWaiting)) {
    if (!sold.some(({ good }) => good === line.good)) continue
    letGo(line)
    line.saleId = saleId
  }
}

/** Lets the customer off a part of what he hasn't paid for these lines. */
function waive(lines: DepositLine[], amount: Big) {
  let left = amount
  for (const line of lines) {
    const part = atMost(left, dueFor([line]))
    line.waived = part.plus(line.waived ?? 0).toFixed()
    left = left.minus(part)
  }
}
/** Whether somebody still counts on the deposit of a line: it waits, or the customer has its goods. */
const isCountedOn =
  ({ orders }: Merchant) =>
  ({ saleId, cancelled }: DepositLine) =>
    !cancelled && (!saleId || isKept(orders.find(({ id }) => id === saleId)!))
/** Whether all goods of a reservation or sourcing order are cancelled or have come back. */
export const isOver = (merchant: Merchant, deposit: Deposit) =>
  stateOf(deposit) === 4 || (deposit.lines.length > 0 && !deposit.lines.some(isCountedOn(merchant)))

const depositFor = ({ deposits }: Merchant, saleId: string) =>
  deposits.find(({ lines }) => lines.some((line) => line.saleId === saleId))
const documentFor = (deposit: Deposit): OpenMoney => ({
  open: depositDue(deposit).minus(paidOf(deposit.collection)),
  collection: deposit.collection,
  waive: (amount) => void (deposit.returned = Big(deposit.returned).minus(amount).toFixed()),
})
/** What the customer pays for: the deposit, and each of its sales, of which one may be left out. */
export const partsOf = ({ orders }: Merchant, deposit: Deposit, without?: string) =>
  [
    { id: undefined, documents: [documentFor(deposit)] },
    ...orders
      .filter((order) => order.id !== without && !isCancelled(order))
      .filter((order) => deposit.lines.some(({ saleId }) => saleId === order.id))
      .map((order) => ({ id: order.id, documents: ownDocuments(order) })),
  ].map((part) => ({ ...part, open: openOfAll(part.documents).toFixed() }))
/** What is open of the deposit, or of one of its sales, once what was paid too much for the others counts, too. */
const shareFor = (merchant: Merchant, deposit: Deposit, saleId?: string) =>
  Big(shareOf(partsOf(merchant, deposit), saleId).open)
/**
 * What is missing of the deposit for these lines: other goods that still wait come first. `open` is what is open of the
 * whole deposit: without what was paid too much for its sales, unless it says so.
 */
function missingFor(merchant: Merchant, deposit: Deposit, lines: DepositLine[], open = shareFor(merchant, deposit)) {
  const others = deposit.lines.filter((line) => isWaiting(line) && !lines.includes(line))
  return atMost(open.minus(dueFor(others)), dueFor(lines))
}
/** As much of what was paid too much for these documents as makes up an amount. */
function tooMuchIn(documents: OpenMoney[], amount: Big) {
  let left = amount
  return documents.flatMap((one) => {
    const part = atMost(left, Big(0).minus(one.open))
    left = left.minus(part)
    return part.gt(0) ? { ...one, open: Big(0).minus(part) } : []
  })
}

const linesFor = ({ lines }: Deposit, saleId: string) =>
  lines.filter((line) => line.saleId === saleId && !line.cancelled)
/** What is missing of the deposit for a sale. */
export function missingDeposit(merchant: Merchant, { id }: Pick<Order, 'id'>) {
  const deposit = depositFor(merchant, id)
  return deposit ? missingFor(merchant, deposit, linesFor(deposit, id)) : Big(0)
}
/** All that is open of a sale, with what was paid too much for others and counts for it. */
export function documentsOf(merchant: Merchant, order: Order): OpenMoney[] {
  const own = ownDocuments(order)
  const deposit = depositFor(merchant, order.id)
  if (!deposit) return own
  const owed = own.filter(({ open }) => open.gt(0))
  const others = partsOf(merchant, deposit, order.id).flatMap(({ documents }) => documents)
  const lines = linesFor(deposit, order.id)
  const missing = missingFor(merchant, deposit, lines, documentFor(deposit).open)
  const open = shareFor(merchant, deposit, order.id).plus(missingFor(merchant, deposit, lines))
  return [
    ...tooMuchIn([...own, ...others], openOfAll(owed).plus(missing).minus(open)),
    ...owed,
    { open: missing, collection: deposit.collection, waive: (amount) => waive(lines, amount) },
  ]
}

/** How much of what is paid back the wallet gets in any case, because it has paid that. */
const ofWallet = ({ collection, returned }: Deposit, back: Big) =>
  atMost(back, Big(collection.walletAmount).minus(returned))
/** What the customer gets back for the deposit of these lines, with what nobody needs of all that he has paid. */
function backFor(merchant: Merchant, deposit: Deposit, lines: DepositLine[]) {
  const share = shareFor(merchant, deposit)
  const back = dueFor(lines).minus(missingFor(merchant, deposit, lines))
  return share.lt(0) ? back.minus(share) : back
}
/** Cancels these lines. Their deposit had been due: it is paid back. */
function cancelLines(deposit: Deposit, lines: DepositLine[]) {
  deposit.returned = dueFor(lines).plus(deposit.returned).toFixed()
  for (const line of lines) line.cancelled = true
}

/** The deposit for a sale, and how much of it the wallet gets back. */
export function depositOfSale(merchant: Merchant, { id }: Pick<Order, 'id'>) {
  const deposit = depositFor(merchant, id)
  if (!deposit) return { due: Big(0), ofWallet: Big(0) }
  const lines = linesFor(deposit, id)
  return { due: dueFor(lines), ofWallet: ofWallet(deposit, backFor(merchant, deposit, lines)) }
}
/** Cancels the deposit for the goods of a cancelled sale. What was paid with it for other sales stays paid. */
export function unbill(merchant: Merchant, order: Order) {
  const deposit = depositFor(merchant, order.id)
  if (!deposit) return
  cancelLines(deposit, linesFor(deposit, order.id))
  const others = inTurn(partsOf(merchant, deposit, order.id)).flatMap(({ documents }) => documents)
  let left = Big(0).minus(openOfAll(ownDocuments(order)))
  for (const { open, waive } of others) {
    const part = atMost(left, open)
    waive(part)
    left = left.minus(part)
  }
  if (isOver(merchant, deposit)) voidOpenCodes(deposit.collection)
  if (stateOf(deposit) === 4) deposit.cancelTime = stamp()
}

/** Cancels what isn't sold yet. What the wallet has paid goes back into it; the user decides about the rest. */
export function cancelDeposit(
  context: Context,
  deposit: Deposit,
  {
    isDeposit,
    account = '',
    cancelMemo = '',
    cancelReason,
  }: { isDeposit: number; account?: string; cancelMemo?: string; cancelReason?: number },
) {
  const state = stateOf(deposit)
  if (state > 2) refuse(state === 4 ? '该订单已取消' : '该订单已开单，不可取消')
  const waiting = deposit.lines.filter(isWaiting)
  for (const line of waiting) letGo(line)
  const { customerId, collection } = deposit
  voidOpenCodes(collection)
  const { merchant } = context
  const back = deposit.lines.length ? backFor(merchant, deposit, waiting) : paidOf(collection)
  const intoWallet = isDeposit === 1 ? back : ofWallet(deposit, back)
  if (deposit.lines.length) {
    const documents = partsOf(merchant, deposit).flatMap((part) => part.documents)
    for (const { open, waive } of tooMuchIn(documents, Big(0).minus(shareFor(merchant, deposit)))) waive(open)
    waive(waiting, missingFor(merchant, deposit, waiting))
    cancelLines(deposit, waiting)
  } else deposit.returned = back.plus(deposit.returned).toFixed()
  changeWallet(context, {
    customerId,
    amount: intoWallet.toFixed(),
    cause: depositKinds[deposit.kind].cancelled,
    document: documentOf(deposit),
  })
  if (back.gt(0)) deposit.refund = giveBack(context, back, intoWallet, account)
  Object.assign(deposit, { cancelTime: stamp(), cancelReason, cancelMemo })
  note(context, deposit, 2, `取消${depositKinds[deposit.kind].name}`, {
    ...(cancelReason && { 取消原因: getDicName(cancelReasons, cancelReason) }),
    ...(account && { 客户收款账户: account }),
    ...(cancelMemo && { 取消备注: cancelMemo }),
  })
}
