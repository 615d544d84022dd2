import { isInTransit, isOffShelf } from '@/models/good/states'
import { isStillSold } from '@/models/order/states'
import { momentOf } from '../utils/time.ts'
import type { Allocation } from './allocations.ts'
import { type Context, refuse } from './context.ts'
import { type Good, called, checkInStock, checkUnheld, freePieces, recordOf, transferOf } from './goods.ts'
import type { Merchant } from './merchant.ts'
import { type Order, givenOut, isCancelled } from './orders.ts'
import { IN_TRANSIT, dropParcel } from './parcels.ts'
import type { ServiceKind } from './services.ts'

// Where goods are, and which open documents have them. Whatever moves, lends, returns or deletes goods asks here first,
// and refuses with the name of what is in the way.

export type Shop = Pick<Context, 'world' | 'merchant'>
const contains =
  (good: Good) =>
  ({ lines }: { lines: { good: Good }[] }) =>
    lines.some((line) => recordOf(line.good) === good)

/** The parcel with which an item in transit will arrive. */
export const parcelOf = ({ parcels }: Merchant, good: Good) =>
  parcels.find((parcel) => parcel.business === IN_TRANSIT && !parcel.done && contains(good)(parcel))
const workNames: Record<ServiceKind, string> = { appraisal: '鉴定', maintenance: '养护' }
/** The appraisal or the maintenance that hasn't ended. */
export const workOn = ({ services }: Merchant, good: Good, ...kinds: ServiceKind[]) =>
  services.find(
    ({ kind, state, items }) =>
      kinds.includes(kind) &&
      (state === 'waiting' || state === 'running') &&
      items.some((item) => item.good && recordOf(item.good) === good),
  )

const DAY = 86_400_000
/** A code can be used for a day, and whoever has fetched the batch has a day to take it in. */
export const isExpired = ({ codeTime, extractTime = codeTime }: Pick<Allocation, 'codeTime' | 'extractTime'>) =>
  Date.now() - momentOf(extractTime) > DAY
/** What customers have kept of these orders. */
const soldLines = (orders: Order[]) =>
  orders
    .filter((order) => !isCancelled(order))
    .flatMap((order) => [...order.lines, ...givenOut(order)])
    .filter(isStillSold)
const soldSince = ({ orders }: Merchant, good: Good, since: string) =>
  soldLines(orders.filter(({ time }) => time >= since))
    .filter((line) => recordOf(line.good) === good)
    .reduce((sum, { count }) => sum + count, 0)
/** The lines of an item's pieces that customers have, or that are on their way back: these return to where they were sold. */
export const linesAway = ({ orders, afterSales }: Merchant, good: Good) =>
  [...soldLines(orders), ...afterSales.flatMap(({ parcel }) => (parcel && !parcel.done ? parcel.lines : []))].filter(
    (line) => recordOf(line.good) === good,
  )
/** The pieces of an item that wait for a peer, or that he has. Those that were sold since count for these first. */
function piecesIn(batch: Allocation, good: Good) {
  const { sender, receiver, extractTime, codeTime, stored, lines } = batch
  if (!receiver && isExpired(batch)) return 0
  const lent = lines
    .filter((line) => recordOf(line.good) === good && !line.isBought && (!stored || line.received))
    .reduce((sum, { count, returned }) => sum + count - returned, 0)
  return lent && Math.max(lent - soldSince(sender, good, extractTime ?? codeTime), 0)
}
const loansOf = ({ world, merchant }: Shop, good: Good) =>
  world.allocations.filter((batch) => batch.sender === merchant && piecesIn(batch, good) > 0)
/** The pieces that could be lent: nobody has reserved or borrowed them. */
export const lendable = (shop: Shop, good: Good, except?: Allocation) =>
  loansOf(shop, good).reduce(
    (left, batch) => (batch === except ? left : left - piecesIn(batch, good)),
    freePieces(good),
  )
const nameOfLoan = ({ receiver, code }: Allocation) =>
  receiver ? `已调拨给「${receiver.name}」` : `已在调拨中（取件码 ${code}）`

/** Refuses to lend an item of which no piece is left for that. */
export function checkLendable(shop: Shop, good: Good, except?: Allocation) {
  checkInStock(good)
  checkUnheld(good)
  if (lendable(shop, good, except) > 0) return
  refuse(`${called(good)}${nameOfLoan(loansOf(shop, good).find((batch) => batch !== except)!)}`)
}

const borrowed = (shop: Shop, good: Good) => loansOf(shop, good).filter(({ receiver }) => receiver)
/** The pieces of an item that no peer has. */
export const piecesHere = (shop: Shop, good: Good) =>
  Math.max(
    borrowed(shop, good).reduce((left, batch) => left - piecesIn(batch, good), good.productCount),
    0,
  )
/** Whether a peer has an item from this shop, perhaps through others. */
const isFrom = ({ world, merchant }: Shop, peer: Merchant, { showCode }: Good): boolean =>
  world.allocations.some(
    (loan) =>
      loan.receiver === peer &&
      loan.lines.some(
        ({ good, received }) =>
          received?.showCode === showCode &&
          piecesIn(loan, recordOf(good)) > 0 &&
          (loan.sender === merchant || isFrom({ world, merchant }, loan.sender, recordOf(good))),
      ),
  )
/** Refuses goods that a peer has from this shop: they would be in stock twice. He can only return them. */
export function checkNotOwn(shop: Shop, { sender, lines }: Allocation) {
  const own = lines.filter(({ good }) => isFrom(shop, sender, good))
  if (own.length)
    refuse(`${own.map(({ good }) => `「${good.name}」`).join('')}是本店调出的商品，请对方用「退回未售商品」退回`)
}
/** Refuses what needs the pieces themselves, if a peer has them. */
export const checkHere = (shop: Shop, good: Good, count: number) =>
  count <= piecesHere(shop, good) || refuse(`${called(good)}${nameOfLoan(borrowed(shop, good)[0]!)}`)
/** Refuses to take away pieces that a peer has, or that are kept for a customer: reserved ones are among those here. */
export function checkFreeHere(shop: Shop, good: Good, count: number) {
  checkUnheld(good, count)
  checkHere(shop, good, count)
  return checkUnheld(good, count + good.productCount - piecesHere(shop, good))
}
/** Refuses a warehouse that a colleague has deleted while a form with it was open: what lies nowhere is lost. */
export const checkPlace = ({ warehouses }: Merchant, id?: string) =>
  void (warehouses.some(({ warehouseId }) => warehouseId === id) || refuse('所选仓库已被删除，请重新选择'))
/**
 * Refuses to change the place of an item that is on its way from one, that is being counted, or that a peer has. What the
 * shop has bought and not received yet can be sent elsewhere.
 */
export function checkMovable(shop: Shop, good: Good, count = good.productCount) {
  if (transferOf(shop.merchant, good)) refuse(`${called(good)}移库在途，不能更换仓库`)
  if (good.holds.has('counting')) refuse(`${called(good)}盘点锁定中，不能更换仓库`)
  if (count <= good.productCount) checkHere(shop, good, count)
}

/** Takes an item that won't arrive any more out of its transfer and its parcel. */
export function endTravel(merchant: Merchant, good: Good) {
  for (const line of transferOf(merchant, good)?.lines ?? []) if (recordOf(line.good) === good) line.arrived = true
  const parcel = parcelOf(merchant, good)
  if (!parcel) return
  parcel.lines = parcel.lines.filter((line) => recordOf(line.good) !== good)
  if (!parcel.lines.length) dropParcel(merchant, parcel)
}

/** Refuses to undo the arrival of pieces that have gone on since. */
export function checkArrival(shop: Shop, good: Good, count: number) {
  const no = (reason: string) => refuse(`${called(good)}${reason}，不可取消收货`)
  if (good.deleteTime) no('已被删除')
  if (good.productCount < count) no('已售出或移走')
  if (isInTransit(good)) no('已在途')
  if (freePieces(good) < count) no('已被锁定')
  checkHere(shop, good, count)
}

/** The business that an item belongs to, in words; undefined if there is none. */
function businessOf(shop: Shop, good: Good) {
  const { merchant } = shop
  const has = contains(good)
  const transfer = transferOf(merchant, good)
  if (transfer) return `正在移库（${transfer.showCode}）`
  const parcel = merchant.parcels.find((one) => !one.done && has(one))
  if (parcel) return parcel.side === 1 ? '有未发货的物流单' : '有未收货的物流单'
  const [loan] = loansOf(shop, good)
  if (loan) return nameOfLoan(loan)
  const work = workOn(merchant, good, 'appraisal', 'maintenance')
  if (work) return `正在${workNames[work.kind]}（${work.showCode}）`
  if (good.counted) return '正在盘点'
  if (isOffShelf(good) || has({ lines: soldLines(merchant.orders) })) return '已发生业务'
  return good.paidCount ? '已付款' : undefined
}
/** Refuses to delete an item with which anything has been done. */
export function checkUnused(shop: Shop, good: Good) {
  const business = businessOf(shop, good)
  if (business) refuse(`${called(good)}${business}，不支持删除`)
  checkUnheld(good, good.productCount)
}
