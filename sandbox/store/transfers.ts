import type { NewTransfer, TransferBack } from '@/models/transfer'
import { isInTransit, isOffShelf, GoodStatusCode } from '@/models/good/states'
import { stamp } from '../utils/time.ts'
import { type Asker, type Context, refuse } from './context.ts'
import { type Good, noteOperation, checkUnheld, noteHistory, setApart, shelve } from './goods.ts'
import type { Merchant } from './merchant.ts'
import { type Parcel, type Shipment, newShipment, parcelOf, settleParcel } from './parcels.ts'
import { addRecord, inLog } from './records.ts'
import { check, findGood, seesGood, seesMove } from './rights.ts'

/** Pieces of the item `itemId`. If not all of its pieces are moved, `good` is a new record for the moved ones. */
interface TransferLine {
  itemId: string
  good: Good
  count: number
  from: { id: string; name: string }
  arrived: boolean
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
export const isArrived = ({ lines }: Transfer) => lines.every(({ arrived }) => arrived)
/** Who sees only some warehouses also sees what is on its way there. */
function seesTransfer(asker: Asker): (transfer: Transfer) => boolean {
  const [seesOne, sees] = [seesMove(asker), seesGood(asker)]
  return (transfer) =>
    seesOne(transfer) || transfer.lines.some(({ good }) => sees({ ...good, wareHouseId: transfer.to.id }))
}
export const visibleTransfers = (asker: Asker) => asker.merchant.transfers.filter(seesTransfer(asker))
export function findTransfer(asker: Asker, id: string) {
  const transfer = asker.merchant.transfers.find((one) => one.id === id) ?? refuse('移库单不存在')
  check(seesTransfer(asker)(transfer))
  return transfer
}
/** The transfer by which an item is in transit. */
export const transferOf = ({ transfers }: Merchant, good: Good) =>
  transfers.find(({ lines }) => lines.some((line) => line.good === good && !line.arrived))

const place = ({ warehouses }: Merchant, id: string) => warehouses.find(({ warehouseId }) => warehouseId === id)
function put(merchant: Merchant, good: Good, warehouseId: string) {
  Object.assign(good, { wareHouseId: warehouseId, shopId: place(merchant, warehouseId)?.shopId ?? good.shopId })
}
function note(
  context: Asker,
  { id, showCode, to }: Transfer,
  type: 'addTransfer' | 'arriveTransfer' | 'returnTransfer',
  goods: Good[],
  time: string,
) {
  const name = { addTransfer: '批量移库', arriveTransfer: '移库到货', returnTransfer: '移回原库' }[type]
  for (const good of goods) {
    noteHistory(
      good,
      context,
      { businessType: name, type: 21, businessId: id, contents: [{ label: '目标仓库', content: to.name }] },
      time,
    )
    noteOperation(good, context, name, `移库单号 ${showCode}`, time)
  }
  addRecord(context.merchant, type, context.user, { 移库单号: showCode, 目标仓库: to.name, ...inLog(goods) }, time)
}
export const checkCount = (good: Good) => (good.holds.has('counting') ? refuse(`「${good.name}」盘点锁定中`) : good)

/** Sends goods to another warehouse: all of them, or none if one is refused. They can't be sold before they arrive. */
export function createTransfer(
  context: Context,
  { warehouseId, memo, shipment, products }: NewTransfer,
  time = stamp(),
) {
  const { world, merchant, user } = context
  const to = place(merchant, warehouseId)
  if (to?.status !== 1) refuse(to ? '目标仓库已停用' : '请选择目标仓库')
  if (!products.length) refuse('请选择商品')
  const items = products.map((product) => {
    const [good, count] = [findGood(context, product.id), Number(product.count)]
    if (isOffShelf(good)) refuse(`「${good.name}」已售出`)
    if (good.wareHouseId === warehouseId && !isInTransit(good)) refuse(`「${good.name}」已在目标仓库`)
    if (isInTransit(good)) refuse(`「${good.name}」已在途`)
    if (!Number.isInteger(count) || count < 1) refuse(`「${good.name}」移库数量有误`)
    // Reserved pieces can be moved only together with all others.
    return { good: count === good.productCount ? checkCount(good) : checkUnheld(good, count), count }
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
  merchant.transfers.push(transfer)
  // Noted before pieces are split off, so that both records have it in their history.
  note(
    context,
    transfer,
    'addTransfer',
    items.map(({ good }) => good),
    time,
  )
  transfer.lines = items.map(({ good, count }) => ({
    itemId: good.id,
    good: count < good.productCount ? setApart(context, good, count) : good,
    count,
    from: { id: good.wareHouseId, name: place(merchant, good.wareHouseId)!.name },
    arrived: false,
  }))
  for (const { good } of transfer.lines) good.status = GoodStatusCode.IN_TRANSIT
  return transfer
}

/** Takes an item in transit into the stock of the warehouse that it was sent to. */
export function takeIn(context: Asker, good: Good, status: 1 | 3, time = stamp()) {
  const { merchant } = context
  const transfer = transferOf(merchant, good)
  if (transfer) {
    transfer.lines.find((line) => line.good === good)!.arrived = true
    put(merchant, good, transfer.to.id)
    note(context, transfer, 'arriveTransfer', [good], time)
  }
  const parcel = parcelOf(merchant, good)
  shelve(good, status, context)
  if (parcel?.lines.every((line) => !isInTransit(line.good))) settleParcel(context, parcel, true, time)
}
export function arrive(context: Asker, transfer: Transfer, status: 1 | 3, time = stamp()) {
  if (isArrived(transfer)) refuse('该移库单已到货')
  for (const line of transfer.lines.filter(({ arrived }) => !arrived)) {
    // It may have gone back to its provider on the way.
    if (isOffShelf(line.good)) line.arrived = true
    else takeIn(context, line.good, status, time)
  }
}
/** Undoes the arrival of a parcel's goods, unless they were sold or locked since. */
export function undoArrival(context: Asker, parcel: Parcel) {
  for (const { good } of parcel.lines) {
    if (isOffShelf(good)) refuse(`「${good.name}」已售出，不可取消收货`)
    if (good.holds.size) refuse(`「${good.name}」已被锁定，不可取消收货`)
    if (isInTransit(good)) refuse(`「${good.name}」已在途`)
  }
  for (const { good } of parcel.lines) {
    const line = context.merchant.transfers
      .filter(({ to, isBack }) => !isBack && to.id === good.wareHouseId)
      .flatMap(({ lines }) => lines)
      .findLast((one) => one.good === good)
    if (line) {
      line.arrived = false
      put(context.merchant, good, line.from.id)
    }
    Object.assign(good, { status: GoodStatusCode.IN_TRANSIT, onSaleDate: '' })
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
  const left = transfer.lines.filter(
    ({ good, from }) =>
      !isOffShelf(good) &&
      !isInTransit(good) &&
      !good.deleteTime &&
      good.wareHouseId === transfer.to.id &&
      place(merchant, from.id)?.status === 1,
  )
  for (const { good } of left) checkCount(good)
  for (const { good, from } of left) put(merchant, good, from.id)
  transfer.isBack = true
  if (shipment) transfer.shipment = newShipment(context, shipment, time)
  note(
    context,
    transfer,
    'returnTransfer',
    left.map(({ good }) => good),
    time,
  )
}
