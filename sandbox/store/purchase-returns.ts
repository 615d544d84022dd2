import Big from 'big.js'
import { AdjustType } from '@/models/customer/ledger'
import { ReceiptType } from '@/models/finance'
import { GoodBusinessRecordType } from '@/models/good/record'
import type { ShipmentInfo } from '@/models/logistics'
import { receiptStatusOf } from '@/models/open-money'
import type { ChangeRecord } from '@/models/operate-log'
import type { PurchaseReturnEditPayload, PurchaseReturnPayload } from '@/models/purchase-return'
import { stamp } from '../utils/time.ts'
import { isLent, noteSentBack } from './allocations.ts'
import { type Asker, type Context, refuse } from './context.ts'
import { type Good, called, checkInStock, checkUnheld, noteHistory, noteOperation, take, takeOut } from './goods.ts'
import type { Merchant } from './merchant.ts'
import { type Collection, type GivenCollection, collect, collectAnew, documentOf, paidOf } from './money.ts'
import { PURCHASE_RETURN, type Parcel, addParcel, newShipment, settleParcel } from './parcels.ts'
import { addRecord, inLog, noteChange } from './records.ts'
import { check, chosenOrDeleted, need, seesMove } from './rights.ts'
import { checkHere, endTravel } from './whereabouts.ts'

/** Goods that were returned to their provider. If he has been paid for them, he owes their cost. */
export interface PurchaseReturn {
  id: string
  showCode: string
  customerId: string
  creatorId: string
  /** The date that the user has chosen, and the time when the return was created. */
  day: string
  time: string
  reason?: number
  memo: string
  /** `cost` is the cost of one piece at that time, `paid` the number of those that the provider had been paid for. */
  lines: { good: Good; count: number; cost: string; paid: number }[]
  /** The amount that the provider owes. */
  due: string
  collection: Collection
  /** `done` tells whether the goods were sent. */
  parcel: Parcel
  log: ChangeRecord[]
}
export const visibleReturns = (asker: Asker) => asker.merchant.purchaseReturns.filter(seesMove(asker))
export function findReturn(asker: Asker, id: string) {
  const found = asker.merchant.purchaseReturns.find((one) => one.id === id) ?? refuse('采购退货单不存在')
  check(seesMove(asker)(found))
  return found
}
/** Whether the provider has refunded the cost: a `ReceiptType`. */
export function refundStateOf({ collection, due }: PurchaseReturn) {
  if (Big(due).lte(0) && paidOf(collection).gt(0)) return ReceiptType.Get
  const state = receiptStatusOf(collection.accounts, collection.walletAmount, due)
  return state === ReceiptType.PortionGet ? ReceiptType.UnGet : state
}

/** The number of returned pieces, of the goods and days that `counts` accepts. */
export const sentBack = ({ purchaseReturns }: Merchant, counts: (good: Good, day: string) => boolean) =>
  purchaseReturns
    .flatMap(({ lines, day }) => lines.filter(({ good }) => counts(good, day)))
    .reduce((sum, { count }) => sum + count, 0)

/** Returns goods to their provider: all of them, or none if one is refused. */
export function returnGoods(
  context: Context,
  given: Pick<
    PurchaseReturnPayload,
    'customerId' | 'returnTime' | 'reason' | 'memo' | 'products' | 'shipmentStatus' | 'shipment'
  > & { receivablesInfo?: GivenCollection },
  time = stamp(),
): PurchaseReturn {
  const { world, merchant, user } = context
  need(context, 'products_purchasereturn')
  if (!merchant.customers.some(({ customerId }) => customerId === given.customerId)) refuse('请选择商品来源方')
  if (!given.products.length) refuse('最少需选择一个商品')
  const lines = given.products.map(({ id, count }) => {
    const good = chosenOrDeleted(context, id)
    if (good.deleteTime && !isLent(context, good)) refuse(`${called(good)}已被删除`) // deleted goods can be returned if they came from a peer's batch
    const pieces = Number(count)
    checkInStock(good)
    if (good.productProvider !== given.customerId) refuse(`${called(good)}不属于该来源方`)
    if (!Number.isInteger(pieces) || pieces < 1) refuse(`${called(good)}退货数量有误`)
    checkUnheld(good, pieces)
    checkHere(good)
    return { good, count: pieces, cost: good.costPrice || '0', paid: good.payment ? pieces : 0 }
  })
  if (new Set(lines.map(({ good }) => good)).size < lines.length) refuse('商品重复')

  const id = world.newId('purchase-return')
  const document = { id, showCode: `CT${id}` }
  const due = lines.reduce((sum, { cost, paid }) => sum.plus(Big(cost).times(paid)), Big(0)).toFixed()
  const collection = {
    ...collect(context, given.receivablesInfo ?? {}, given.customerId, { ...document, cause: AdjustType.buyReturn }),
    operatorDate: time,
  }
  // All checks are done: nothing may be refused from here on.
  for (const line of lines) line.good = take(context, line.good, line.count)
  const parcel = addParcel(context, {
    side: 1,
    business: PURCHASE_RETURN,
    customerId: given.customerId,
    document,
    time,
    lines: lines.map(({ good, count }) => ({ good, count })),
  })
  const purchaseReturn: PurchaseReturn = {
    ...document,
    customerId: given.customerId,
    creatorId: user.userId,
    day: given.returnTime,
    time,
    reason: given.reason,
    memo: given.memo ?? '',
    lines,
    due,
    collection,
    parcel,
    log: [],
  }
  merchant.purchaseReturns.push(purchaseReturn)
  for (const { good } of lines) {
    takeOut(good, time)
    endTravel(context, good)
    good.documents.purchaseReturn = purchaseReturn
    noteHistory(
      good,
      context,
      { businessType: '采购退货', type: GoodBusinessRecordType.PURCHASE_RETURN, businessId: id },
      time,
    )
    noteOperation(good, context, '采购退货', `采购退货单号 ${document.showCode}`, time)
  }
  noteSentBack(context, lines, time)
  const goods = lines.map(({ good }) => good.name).join('、')
  noteChange(purchaseReturn.log, context, '新增采购退货', { 商品: goods }, time)
  addRecord(
    merchant,
    'addPurchaseReturn',
    user,
    { 采购退货单号: purchaseReturn.showCode, ...inLog(lines.map(({ good }) => good)) },
    time,
  )
  if (given.shipmentStatus === 1) sendReturn(context, purchaseReturn, given.shipment!, time)
  return purchaseReturn
}

export function sendReturn(context: Context, purchaseReturn: PurchaseReturn, shipment: ShipmentInfo, time = stamp()) {
  if (purchaseReturn.parcel.done) refuse('该采购退货单已发货')
  purchaseReturn.parcel.shipment = newShipment(context, shipment, time)
  settleReturn(context, purchaseReturn, true, time)
}
/** Marks the returned goods as sent, or undoes that. */
export function settleReturn(context: Context, { parcel, log }: PurchaseReturn, done: boolean, time = stamp()) {
  settleParcel(context, parcel, done, time)
  const number = parcel.shipment?.expressNo
  noteChange(log, context, done ? '采购退货发货' : '取消发货', done && number ? { 快递单号: number } : {}, time)
}

/** Changes the date, reason, remark and money, as long as the goods weren't sent and nothing was refunded. */
export function changeReturn(
  context: Context,
  { id, returnTime, reason, memo, receivablesInfo }: PurchaseReturnEditPayload & { receivablesInfo: GivenCollection },
) {
  const purchaseReturn = findReturn(context, id)
  if (purchaseReturn.parcel.done) refuse('该采购退货单已发货，不可修改')
  if (refundStateOf(purchaseReturn) === ReceiptType.Get) refuse('该采购退货单已收款，不可修改')
  purchaseReturn.collection = collectAnew(
    context,
    receivablesInfo,
    purchaseReturn.customerId,
    { ...documentOf(purchaseReturn), cause: AdjustType.buyReturn },
    purchaseReturn.collection,
  )
  Object.assign(purchaseReturn, { day: returnTime, reason, memo })
  noteChange(purchaseReturn.log, context, '编辑采购退货', { 备注: memo })
  addRecord(context.merchant, 'changePurchaseReturn', context.user, { 采购退货单号: purchaseReturn.showCode })
}
