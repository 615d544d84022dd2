import { isInTransit, isOffShelf } from '@/models/good/states'
import { momentOf } from '../utils/time.ts'
import type { Allocation } from './allocations.ts'
import { type Asker, type Context, refuse } from './context.ts'
import { type Good, called, checkInStock, checkUnheld, isHeld } from './goods.ts'
import type { Merchant } from './merchant.ts'
import { type Parcel, comingWith, dropParcel, settleParcel } from './parcels.ts'

// Whatever moves, lends, returns or deletes goods asks here first, and refuses with the name of what is in the way. Each
// record says where it is and which documents have it.

export type Shop = Pick<Context, 'world' | 'merchant'>

const DAY = 86_400_000
/** A code can be used for a day, and whoever has fetched the batch has a day to take it in. */
export const isExpired = ({ codeTime, extractTime = codeTime }: Pick<Allocation, 'codeTime' | 'extractTime'>) =>
  Date.now() - momentOf(extractTime) > DAY
/** The batch with which a peer can get an item, or has got it. A code that nobody has used in time is forgotten. */
function loanOf({ documents: { loan } }: Good) {
  return loan && (loan.receiver || !isExpired(loan)) ? loan : undefined
}
const nameOfLoan = ({ receiver, code }: Allocation) =>
  receiver ? `已调拨给「${receiver.name}」` : `已在调拨中（取件码 ${code}）`
export const isLendable = (good: Good) => !isOffShelf(good) && !isHeld(good) && !loanOf(good)
/** Refuses an item that can't be lent, because somebody keeps, borrows or has bought it. */
export function checkLendable(good: Good, except?: Allocation) {
  checkInStock(good)
  checkUnheld(good)
  const loan = loanOf(good)
  if (loan && loan !== except) refuse(`${called(good)}${nameOfLoan(loan)}`)
}
/** Whether the shop has an item itself, and no peer has it. */
export const isHere = (good: Good) => !isOffShelf(good) && !good.documents.loan?.receiver
/** Refuses what needs the item itself, if a peer has it. */
export const checkHere = (good: Good) =>
  isHere(good) || isOffShelf(good) || refuse(`${called(good)}${nameOfLoan(good.documents.loan!)}`)

/** Refuses to promise a customer what a peer has taken in and sells himself. Peers are billed for it. */
export function checkBuyer({ customers }: Merchant, good: Good, buyer: string) {
  const { loan } = good.documents
  const isPeer = () => customers.find(({ customerId }) => customerId === buyer)?.customerType === 2
  return loan?.stored && !isPeer() ? refuse(`${called(good)}${nameOfLoan(loan)}，只能销售给同行`) : good
}

/** Whether a peer has an item from this shop, perhaps through others. What he has bought is his own. */
const isFrom = (shop: Shop, peer: Merchant, { showCode }: Good): boolean =>
  shop.world.allocations.some(
    (loan) =>
      loan.receiver === peer &&
      loan.lines.some(
        ({ good, received }) =>
          received?.showCode === showCode &&
          loan.sender.goods.some(
            (one) => one.showCode === good.showCode && one.documents.loan === loan && !isOffShelf(one),
          ) &&
          (loan.sender === shop.merchant || isFrom(shop, loan.sender, good)),
      ),
  )
/** Refuses goods that a peer has from this shop: they would be in stock twice. He can only return them. */
export function checkNotOwn(shop: Shop, { sender, lines }: Allocation) {
  const own = lines.filter(({ good }) => isFrom(shop, sender, good))
  if (own.length)
    refuse(`${own.map(({ good }) => `「${good.name}」`).join('')}是本店调出的商品，请对方用「退回未售商品」退回`)
}

/** Refuses a warehouse that a colleague has deleted while a form with it was open: what lies nowhere is lost. */
export const checkPlace = ({ warehouses }: Merchant, id?: string) =>
  void (warehouses.some(({ warehouseId }) => warehouseId === id) || refuse('所选仓库已被删除，请重新选择'))
/**
 * Refuses to change the place of an item that is on its way from one, that is being counted, or that a peer has. What the
 * shop has bought and not received yet can be sent elsewhere.
 */
export function checkMovable(good: Good) {
  if (good.documents.transfer) refuse(`${called(good)}移库在途，不能更换仓库`)
  if (good.documents.count?.locks) refuse(`${called(good)}盘点锁定中，不能更换仓库`)
  checkHere(good)
}
/** Puts an item into a warehouse. What has gone elsewhere isn't counted any more where it was. */
export function put({ warehouses }: Merchant, good: Good, warehouseId: string) {
  if (warehouseId === good.wareHouseId) return
  const { shopId } = warehouses.find((one) => one.warehouseId === warehouseId) ?? good
  Object.assign(good, { wareHouseId: warehouseId, shopId, arrival: undefined })
  good.documents.count = undefined
}

/** Settles an incoming parcel once its last item has arrived. */
export function settleArrived(context: Asker, parcel: Parcel, time?: string) {
  if (!comingWith(parcel).length) settleParcel(context, parcel, true, time)
}
/** Takes an item that won't arrive any more out of its transfer and its parcel. */
export function endTravel(context: Asker, good: Good) {
  const { parcel } = good.documents
  Object.assign(good.documents, { transfer: undefined, parcel: undefined })
  if (!parcel) return
  parcel.lines = parcel.lines.filter((line) => line.good !== good)
  if (parcel.lines.length) settleArrived(context, parcel)
  else dropParcel(context.merchant, parcel)
}

/** Refuses to undo the arrival of an item that has gone on since. */
export function checkArrival(good: Good, parcel: Parcel) {
  const no = (reason: string) => refuse(`${called(good)}${reason}，不可取消收货`)
  if (good.deleteTime) no('已被删除')
  if (isOffShelf(good)) no('已售出或退回')
  if (isInTransit(good)) no('已在途')
  if (isHeld(good)) no('已被锁定')
  checkHere(good)
  if (good.arrival !== parcel) no('已移到其他仓库')
}

/** The business that an item belongs to, in words; undefined if there is none. */
function businessOf(good: Good) {
  const { transfer, parcel, order, purchaseReturn, appraisal, maintenance, count } = good.documents
  if (transfer) return `正在移库（${transfer.showCode}）`
  if (parcel) return '有未收货的物流单'
  if ([order, purchaseReturn].some((one) => one && !one.parcel.done)) return '有未发货的物流单'
  const loan = loanOf(good)
  if (loan) return nameOfLoan(loan)
  if (appraisal) return `正在鉴定（${appraisal.showCode}）`
  if (maintenance) return `正在养护（${maintenance.showCode}）`
  if (count && !count.locks) return '正在盘点'
  if (isOffShelf(good)) return '已发生业务'
  return good.payment && '已付款'
}
/** Refuses to delete an item with which anything has been done. */
export function checkUnused(good: Good) {
  const business = businessOf(good)
  if (business) refuse(`${called(good)}${business}，不支持删除`)
  checkUnheld(good)
}
