import Big from 'big.js'
import { sources } from '@/models/customer/business'
import type { NewSettlement, SettlementForm } from '@/models/settlement'
import type { ChangeRecord } from '@/models/operate-log'
import { isStillSold } from '@/models/order/states'
import { stamp } from '../utils/time.ts'
import { type Asker, type Context, refuse } from './context.ts'
import { noteHistory } from './goods.ts'
import type { Merchant } from './merchant.ts'
import { type Refund, giveBack, refundState } from './money.ts'
import { type Order, type OrderLine, isCancelled, soldItems, visibleOrders } from './orders.ts'
import { addRecord, inLog, noteChange } from './records.ts'
import { check, seesMove } from './rights.ts'

/** `cost` is the cost of one piece when it was settled. */
interface SettlementLine {
  order: Order
  line: OrderLine
  cost: string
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
export const owedFor = (lines: Pick<SettlementLine, 'cost' | 'line'>[]) =>
  lines.reduce((sum, { cost, line }) => sum.plus(Big(cost).times(line.count)), Big(0))
/** 2: all goods were removed from it. */
export const stateOf = (settlement: Settlement) =>
  settlement.payment.accounts.length || activeLines(settlement).length ? 1 : 2
export const isPaid = (settlement: Settlement) => stateOf(settlement) === 1 && refundState(settlement.payment) === 2

/**
 * The number of pieces, by item, that were returned after their consignor had been paid. They belong to the shop now.
 */
function ownPieces({ settlements }: Merchant) {
  const own = new Map<string, number>()
  for (const { order, line } of settlements.filter(isPaid).flatMap(activeLines)) {
    const { showCode } = line.good
    if (isCancelled(order) || !isStillSold(line)) own.set(showCode, (own.get(showCode) ?? 0) + line.count)
  }
  return own
}
/** The sold goods that have to be settled with their consignors. Pieces that belong to the shop are left out. */
export function waitingItems(context: Asker) {
  const own = ownPieces(context.merchant)
  return soldItems(context.merchant, visibleOrders(context)).filter(({ good, line }) => {
    if (!sources.consigned.includes(good.productSource) || line.settled) return false
    const left = own.get(good.showCode) ?? 0
    if (left >= line.count) own.set(good.showCode, left - line.count)
    return left < line.count
  })
}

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
  settlement.payment.receivable = owedFor(activeLines(settlement)).toFixed()
}
/** Removes returned goods from the settlements that aren't paid. */
export function dropReturned({ settlements }: Merchant, line: OrderLine) {
  for (const settlement of settlements.filter((one) => !isPaid(one)))
    release(
      settlement,
      activeLines(settlement).filter((one) => one.line === line),
    )
}
/** Notes that the consignor has been paid for these pieces. */
export function markPaid(settlement: Settlement) {
  for (const { line } of activeLines(settlement)) line.good.paidCount += line.count
}

export function createSettlement(
  context: Context,
  { customerId, products, settlementAmount, operateId, settlementDate, customerAccount, memo }: NewSettlement,
  time = stamp(),
): Settlement {
  const { world, merchant, user } = context
  const waiting = waitingItems(context)
  if (!products.length) refuse('请选择结款商品')
  const lines = products.map(({ id, orderNo }): SettlementLine => {
    const item =
      waiting.find(({ good, order }) => good.id === id && (order.id === orderNo || order.showCode === orderNo)) ??
      refuse(`「${merchant.goods.find((good) => good.id === id)?.name ?? '商品'}」已结款或已退货`)
    return item.good.productProvider === customerId
      ? { order: item.order, line: item.line, cost: item.good.costPrice || '0' }
      : refuse(`「${item.good.name}」不属于该客户`)
  })
  if (new Set(lines.map(({ line }) => line)).size < lines.length) refuse('商品重复')
  const owed = owedFor(lines)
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
  for (const { line } of lines) {
    line.settled = true
    noteHistory(line.good, context, { businessType: '寄卖结款', type: 16, businessId: id }, time)
  }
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
  settlement.payment.account = customerAccount
  noteChange(settlement.log, context, '修改结款单')
  addRecord(context.merchant, 'changeSettlement', context.user, { 结款单号: settlement.showCode })
}
/** Removes the chosen goods from a settlement, so that they can be settled again. */
export function cancelSettlement(context: Context, settlement: Settlement, ids: string[], memo = '') {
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
