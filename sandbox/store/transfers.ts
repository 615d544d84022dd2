import { GoodBusinessRecordType } from '@/models/good/record'
import type { NewTransfer, TransferBack } from '@/models/transfer'
import { isInTransit, isOffShelf, GoodStatusCode } from '@/models/good/states'
import { isInUse } from '@/models/in-use'
import { stamp } from '../utils/time.ts'
import { type Asker, type Context, refuse } from './context.ts'
import { type Good, called, checkInStock, checkUnheld, noteHistory, noteOperation, shelve, take } from './goods.ts'
import type { Merchant } from './merchant.ts'
import { type Parcel, type Shipment, lastTrack, newShipment, settleParcel } from './parcels.ts'
import { addRecord, inLog } from './records.ts'
import { check, chosenGood, seesGood, seesMove } from './rights.ts'
import { checkArrival, checkHere, checkMovable, isHere, put, settleArrived } from './whereabouts.ts'

interface TransferLine {
  good: Good
  count: number
  from: { id: string; name: string }
}
export interface Transfer {
  id: string
  showCode: string
  creatorId: string
  time: string
  memo: string
  to: { id: string; name: string }
  lines: TransferLine[]
  shipment?: Shipment
  /** Whether the goods were moved back. */
  isBack: boolean
}
/** The lines that are still on their way. */
export const comingLines = (transfer: Transfer) =>
  transfer.lines.filter(({ good }) => good.documents.transfer === transfer)
export const isArrived = (transfer: Transfer) => !comingLines(transfer).length
/** The line of an item that was sent with a transfer. */
export const lineIn = ({ lines }: Transfer, good: Good) => lines.find((line) => line.good === good)!
/** Who sees only some warehouses also sees what is on its way there, and what went from there. */
function seesTransfer(asker: Asker): (transfer: Transfer) => boolean {
  const [seesOne, sees] = [seesMove(asker), seesGood(asker)]
  return (transfer) =>
    seesOne(transfer) ||
    transfer.lines.some(({ good, from }) => [transfer.to, from].some(({ id }) => sees({ ...good, wareHouseId: id })))
}
export const visibleTransfers = (asker: Asker) => asker.merchant.transfers.filter(seesTransfer(asker))
export function findTransfer(asker: Asker, id: string) {
  const transfer = asker.merchant.transfers.find((one) => one.id === id) ?? refuse('移库单不存在')
  check(seesTransfer(asker)(transfer))
  return transfer
}

const place = ({ warehouses }: Merchant, id: string) => warehouses.find(({ warehouseId }) => warehouseId === id)
/** The present name of a transfer's warehouse, or the last one if it was deleted. */
export const placeName = (merchant: Merchant, { id, name }: Transfer['to']) => place(merchant, id)?.name ?? name
/** Notes in the goods' histories, and in the log, where they go. */
function note(
  context: Asker,
  { id, showCode }: Transfer,
  type: 'addTransfer' | 'arriveTransfer' | 'returnTransfer',
  moves: { good: Good; to: Transfer['to'] }[],
  time: string,
) {
  const name = { addTransfer: '批量移库', arriveTransfer: '移库到货', returnTransfer: '移回原库' }[type]
  for (const { good, to } of moves) {
    noteHistory(
      good,
      context,
      {
        businessType: name,
        type: GoodBusinessRecordType.TRANSFER,
        businessId: id,
        contents: [{ label: '目标仓库', content: to.name }],
      },
      time,
    )
    noteOperation(good, context, name, `移库单号 ${showCode}`, time)
  }
  const places = [...new Set(moves.map(({ to }) => to.name))].join('、')
  const goods = moves.map(({ good }) => good)
  addRecord(context.merchant, type, context.user, { 移库单号: showCode, 目标仓库: places, ...inLog(goods) }, time)
}

/** Puts an item into another warehouse at once. */
export function relocate(context: Context, good: Good, warehouseId: string) {
  const [from, to] = [good.wareHouseId, warehouseId].map((id) => place(context.merchant, id)!.name)
  noteOperation(good, context, '更换仓库', `由${from}移到${to}`)
  put(context.merchant, good, warehouseId)
}

/** Sends goods to another warehouse: all of them, or none if one is refused. They can't be sold before they arrive. */
export function createTransfer(
  context: Context,
  { warehouseId, memo, shipment, products }: NewTransfer,
  time = stamp(),
) {
  const { world, merchant, user } = context
  const to = place(merchant, warehouseId)
  if (!to || !isInUse(to)) refuse(to ? '目标仓库已停用' : '请选择目标仓库')
  if (!products.length) refuse('请选择商品')
  const items = products.map((product) => {
    const [good, count] = [chosenGood(context, product.id), Number(product.count)]
    checkInStock(good)
    if (good.wareHouseId === warehouseId && !isInTransit(good)) refuse(`${called(good)}已在目标仓库`)
    if (isInTransit(good)) refuse(`${called(good)}已在途`)
    if (!Number.isInteger(count) || count < 1) refuse(`${called(good)}移库数量有误`)
    checkMovable(good)
    // What is reserved can be moved only as a whole.
    return { good: count === good.productCount ? good : checkUnheld(good, count), count }
  })
  if (new Set(items.map(({ good }) => good)).size < items.length) refuse('商品重复')
  // All checks are done: nothing may be refused from here on.
  const id = world.newId('transfer')
  const transfer: Transfer = {
    id,
    showCode: `YK${id}`,
    creatorId: user.userId,
    time,
    memo,
    to: { id: warehouseId, name: to!.name },
    isBack: false,
    ...(shipment && { shipment: newShipment(context, shipment, time) }),
    lines: [],
  }
  transfer.lines = items.map(({ good, count }) => ({
    good: take(context, good, count),
    count,
    from: { id: good.wareHouseId, name: place(merchant, good.wareHouseId)!.name },
  }))
  merchant.transfers.push(transfer)
  for (const { good } of transfer.lines) {
    Object.assign(good, { status: GoodStatusCode.IN_TRANSIT, arrival: undefined })
    Object.assign(good.documents, { transfer, count: undefined })
  }
  note(
    context,
    transfer,
    'addTransfer',
    transfer.lines.map(({ good }) => ({ good, to: transfer.to })),
    time,
  )
  return transfer
}

/** Takes an item in transit into the stock of the warehouse that it was sent to. */
export function takeIn(context: Asker, good: Good, status: 1 | 3, time = stamp()) {
  const { transfer, parcel } = good.documents
  if (transfer) note(context, transfer, 'arriveTransfer', [{ good, to: transfer.to }], time)
  else {
    // Goods from outside reach the shop only now.
    const track = parcel?.countsFromDelivery ? lastTrack(parcel.shipment) : undefined
    good.arrivalDate = ((track?.status === 2 && track.updateTime) || time).slice(0, 10)
    if (!parcel) noteHistory(good, context, { businessType: '到货入库', type: GoodBusinessRecordType.STOCK_IN }, time)
  }
  shelve(good, status, context)
  Object.assign(good.documents, { transfer: undefined, parcel: undefined })
  if (transfer) put(context.merchant, good, transfer.to.id)
  good.arrival = parcel
  if (!parcel) return
  parcel.lines.find((line) => line.good === good)!.transfer = transfer
  settleArrived(context, parcel, time)
}
export function arrive(context: Asker, transfer: Transfer, status: 1 | 3, time = stamp()) {
  if (isArrived(transfer)) refuse('该移库单已到货')
  for (const { good } of comingLines(transfer)) takeIn(context, good, status, time)
}
/** Undoes the arrival of a parcel's goods, unless they were sold, locked or moved on since. */
export function undoArrival(context: Context, parcel: Parcel) {
  const { merchant } = context
  for (const { good, transfer } of parcel.lines) {
    checkArrival(good, parcel)
    if (transfer && !place(merchant, lineIn(transfer, good).from.id))
      refuse(`${called(good)}的起始仓库已被删除，不可取消收货`)
  }
  for (const line of parcel.lines) {
    const { good, transfer } = line
    Object.assign(good, { status: GoodStatusCode.IN_TRANSIT, onSaleDate: '' })
    if (transfer) put(merchant, good, lineIn(transfer, good).from.id)
    else good.arrivalDate = ''
    Object.assign(good.documents, { transfer, parcel })
    line.transfer = undefined
    noteOperation(good, context, '取消收货', '商品恢复为在途')
  }
  settleParcel(context, parcel, false)
}

/**
 * Moves the goods of a transfer back, which can be done once. Goods that have left the warehouse stay where they are,
 * and so do those whose former warehouse is closed.
 */
export function moveBack(
  context: Context,
  transfer: Transfer,
  { shipment }: Pick<TransferBack, 'shipment'>,
  time = stamp(),
) {
  const { merchant } = context
  if (!isArrived(transfer)) refuse('移库在途，到货后才可移回')
  if (transfer.isBack) refuse('该移库单已移回原库')
  const there = transfer.lines.filter(
    ({ good, from }) =>
      !isOffShelf(good) &&
      !isInTransit(good) &&
      !good.deleteTime &&
      good.wareHouseId === transfer.to.id &&
      isInUse(place(merchant, from.id)),
  )
  const back = there.filter(({ good }) => isHere(good))
  if (!back.length) for (const { good } of there) checkHere(good)
  if (!back.length) refuse('没有可移回的商品：已离开目标仓库，或起始仓库已停用')
  for (const { good } of back) checkMovable(good)
  transfer.isBack = true
  if (shipment) transfer.shipment = newShipment(context, shipment, time)
  note(
    context,
    transfer,
    'returnTransfer',
    back.map(({ good, from }) => ({ good, to: from })),
    time,
  )
  for (const { good, from } of back) put(merchant, good, from.id)
}
