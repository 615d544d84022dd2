/*
 * Consignors are paid for their sold goods through settlements, which start from the sold lines
 * that waitingItems offers. Two marks keep a line from being offered again: `settled` on the order
 * line while it is in a settlement, and `payment` on the good once the consignor has been paid.
 * Removing goods clears the first mark and lowers the amount owed, which is possible only until
 * the settlement is paid. Lines refer to the live order lines and goods, so these marks are shared
 * with the orders.
 */
import Big from 'big.js'
import { sources } from '@/models/customer/business'
import { GoodBusinessRecordType } from '@/models/good/record'
import type { NewSettlement, SettlementForm } from '@/models/settlement'
import type { ChangeRecord } from '@/models/operate-log'
import { stamp } from '../utils/time.ts'
import { type Asker, type Context, refuse } from './context.ts'
import { type Good, called, noteHistory } from './goods.ts'
import type { Merchant } from './merchant.ts'
import { type Refund, giveBack, refundState } from './money.ts'
import { type Order, type OrderLine, soldItems } from './orders.ts'
import { addRecord, inLog, noteChange } from './records.ts'
import { check, seesMove } from './rights.ts'

/** `count` is the number of pieces that are paid for, `cost` the cost of one when it was settled. */
interface SettlementLine {
  order: Order
  line: OrderLine
  count: number
  cost: string
  /**
   * A removed line stays in the list as a record; activeLines leaves it out of amounts and checks.
   */
  cancelled?: boolean
}
export interface Settlement {
  id: string
  showCode: string
  creatorId: string
  operatorId: string
  /** The consignor. */
  customerId: string
  day: string
  time: string
  memo: string
  lines: SettlementLine[]
  payment: Refund
  log: ChangeRecord[]
}
export const activeLines = ({ lines }: Settlement) => lines.filter(({ cancelled }) => !cancelled)
/** Whether the item is in a settlement, paid or not. Its cost can't be changed then, unless that is cancelled. */
export const isSettled = ({ settlements }: Merchant, good: Good) =>
  settlements.some((one) => activeLines(one).some(({ line }) => line.good === good))
export const piecesOf = (lines: Pick<SettlementLine, 'count'>[]) => lines.reduce((sum, { count }) => sum + count, 0)
/**
 * Two pieces at 12.5 and one at 30 make 55; no lines make 0.
 */
export const owedFor = (lines: Pick<SettlementLine, 'cost' | 'count'>[]) =>
  lines.reduce((sum, { cost, count }) => sum.plus(Big(cost).times(count)), Big(0))
/** 2: all goods were removed from it. */
export const stateOf = (settlement: Settlement) =>
  settlement.payment.accounts.length || activeLines(settlement).length ? 1 : 2
/**
 * The state is checked too, so a settlement emptied of its goods doesn't pass as paid, whatever
 * refundState makes of the 0 it then owes.
 */
export const isPaid = (settlement: Settlement) => stateOf(settlement) === 1 && refundState(settlement.payment) === 2

/** The sold goods that have to be settled with their consignors. Once these were paid, the goods belong to the shop. */
export const waitingItems = (merchant: Merchant) =>
  soldItems(merchant)
    .filter(({ good, line }) => sources.consigned.includes(good.productSource) && !line.settled && !good.payment)
    .map((item) => ({ ...item, count: item.line.count }))

/**
 * Rights are judged by all lines, including removed ones, so removing goods doesn't change who may
 * see the settlement.
 */
const seesSettlement = (asker: Asker) => {
  const sees = seesMove(asker)
  return ({ creatorId, lines }: Settlement) => sees({ creatorId, lines: lines.map(({ line }) => line) })
}
export const visibleSettlements = (asker: Asker) => asker.merchant.settlements.filter(seesSettlement(asker))
export function findSettlement(asker: Asker, id: string) {
  const settlement = asker.merchant.settlements.find((one) => one.id === id) ?? refuse('结款单不存在')
  check(seesSettlement(asker)(settlement))
  return settlement
}
/**
 * Returns the settlement so that a caller can go straight on with it, as cancelSettlement does.
 */
function open(settlement: Settlement) {
  if (isPaid(settlement)) refuse('该结款单已付款，不可修改或取消')
  return stateOf(settlement) === 2 ? refuse('该结款单已取消') : settlement
}
/** Removes goods from a settlement that isn't paid, and lowers its amount. */
function release(settlement: Settlement, lines: SettlementLine[]) {
  for (const one of lines) {
    one.cancelled = true
    one.line.settled = false
  }
  // Runs after the loop because it counts only lines that are still active. Removing 60 from lines
  // of 100 and 60 leaves 100 to pay.
  settlement.payment.receivable = owedFor(activeLines(settlement)).toFixed()
}
/** Removes returned goods from the settlements that aren't paid. */
export function dropReturned({ settlements }: Merchant, line: OrderLine) {
  // Settlements without this line get an empty list, which only recalculates the same amount. Paid
  // ones keep the returned goods.
  for (const settlement of settlements.filter((one) => !isPaid(one)))
    release(
      settlement,
      activeLines(settlement).filter((one) => one.line === line),
    )
}
/** Notes that the consignor has been paid for these goods. */
export function markPaid(settlement: Settlement) {
  // The goods share the settlement's payment object, and having one keeps them out of waitingItems
  // even if they are sold again.
  for (const { line } of activeLines(settlement)) line.good.payment = settlement.payment
}

export function createSettlement(
  context: Context,
  { customerId, products, settlementAmount, operateId, settlementDate, customerAccount = '', memo }: NewSettlement,
  time = stamp(),
): Settlement {
  const { world, merchant, user } = context
  // A fresh array, so taking items out of it below doesn't touch the orders.
  const waiting = waitingItems(merchant)
  if (!products.length) refuse('请选择结款商品')
  const lines = products.map(({ id, orderNo, count }): SettlementLine => {
    // The order may be named by its id or its show code. The count must equal that of the whole
    // line, so part of a line can't be settled.
    const at = waiting.findIndex(
      (item) =>
        item.good.id === id && [item.order.id, item.order.showCode].includes(orderNo) && item.count === Number(count),
    )
    if (at < 0) {
      const settled = merchant.goods.find((good) => good.id === id)
      refuse(`${settled ? called(settled) : '商品'}已结款或已退货`)
    }
    // Taking the match out also means that a product listed twice is refused the second time,
    // unless it really waits twice.
    const [item] = waiting.splice(at, 1) // an exchange may have given out the same item again
    const { order, line, good, count: pieces } = item!
    // The cost is copied at this moment, with 0 for a good that has none, and the amount owed is
    // worked out from the copy.
    return good.productProvider === customerId
      ? { order, line, count: pieces, cost: good.costPrice || '0' }
      : refuse(`${called(good)}不属于该客户`)
  })
  const owed = owedFor(lines)
  // Compared as numbers, so 100 and 100.00 agree. A cost that changed after the form was filled in
  // is caught here.
  if (!owed.eq(settlementAmount)) refuse('结款金额合计有误，请重新确认')
  const id = world.newId('settlement')
  const settlement: Settlement = {
    id,
    showCode: `JK${id}`,
    creatorId: user.userId,
    operatorId: operateId ?? user.userId,
    customerId,
    day: settlementDate ?? time.slice(0, 10),
    time,
    memo,
    lines,
    payment: giveBack(context, owed, Big(0), customerAccount),
    log: [],
  }
  merchant.settlements.push(settlement)
  // The lines are marked only now, after the checks above, so a refused request leaves them
  // waiting.
  for (const { line } of lines) {
    line.settled = true
    noteHistory(
      line.good,
      context,
      { businessType: '寄卖结款', type: GoodBusinessRecordType.SETTLEMENT, businessId: id },
      time,
    )
  }
  // Covers a settlement that counts as paid from the start; otherwise the goods get no payment
  // yet.
  if (isPaid(settlement)) markPaid(settlement)
  noteChange(settlement.log, context, '新增结款单', { 结款金额: owed.toFixed() }, time)
  addRecord(
    merchant,
    'addSettlement',
    user,
    { 结款单号: settlement.showCode, ...inLog(lines.map(({ line }) => line.good)) },
    time,
  )
  return settlement
}
export function changeSettlement(
  context: Context,
  settlement: Settlement,
  { settlementDate, customerAccount, memo }: SettlementForm,
) {
  open(settlement)
  Object.assign(settlement, { day: settlementDate, memo })
  // Leaving the account out keeps the present one.
  if (customerAccount !== undefined) settlement.payment.account = customerAccount
  noteChange(settlement.log, context, '修改结款单')
  addRecord(context.merchant, 'changeSettlement', context.user, { 结款单号: settlement.showCode })
}
/** Removes the chosen goods from a settlement, so that they can be settled again. */
export function cancelSettlement(context: Context, settlement: Settlement, ids: string[], memo = '') {
  // The ids are those of goods, so a good that stands in two active lines is removed from both.
  const chosen = activeLines(open(settlement)).filter(({ line }) => ids.includes(line.good.id))
  if (!chosen.length) refuse('请选择要取消结款的商品')
  release(settlement, chosen)
  noteChange(settlement.log, context, '取消结款', {
    商品: chosen.map(({ line }) => line.good.name).join('、'),
    ...(memo && { 备注: memo }),
  })
  addRecord(context.merchant, 'cancelSettlement', context.user, {
    结款单号: settlement.showCode,
    ...inLog(chosen.map(({ line }) => line.good)),
  })
}
