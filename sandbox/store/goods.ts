import Big from 'big.js'
import { reachesMinimumPrice } from '@/models/b2b'
import type { ChannelKey } from '@/models/good/channels'
import type { PriceKey } from '@/models/good/price'
import type { OtherCostForm } from '@/models/good/other-cost'
import {
  type BusinessRecord,
  type GoodRecord,
  type OperationRecord,
  GoodBusinessRecordType,
} from '@/models/good/record'
import { type GoodMarks, GoodStatusCode, isInTransit, isOffShelf, isOnShelf } from '@/models/good/states'
import type { ChangeRecord } from '@/models/operate-log'
import { stamp } from '../utils/time.ts'
import type { Allocation } from './allocations.ts'
import { type Asker, type Context, refuse } from './context.ts'
import type { CountPlan } from './counts.ts'
import type { Deposit } from './deposits.ts'
import type { Merchant } from './merchant.ts'
import type { Refund } from './money.ts'
import type { Order } from './orders.ts'
import type { Employee } from './organisation.ts'
import type { Parcel } from './parcels.ts'
import type { PurchaseReturn } from './purchase-returns.ts'
import type { Quality } from './quality.ts'
import { addRecord, inLog } from './records.ts'
import type { ServiceOrder } from './services.ts'
import type { Transfer } from './transfers.ts'

type Memo = 'costMemo' | 'sellMemo' | 'peerMemo' | 'liveMemo' | 'shoppeMemo'
/** The values of an item's form. Money is decimal text. */
export type GoodValues = Required<
  Omit<GoodRecord, Memo | 'id' | 'updateTime' | 'status' | 'productCount' | 'productSource'>
> & { productSource: string }

/** The channels that lock what they have sold: 抖店, 95分 and 闲鱼. */
type SellingChannel = 'dd' | 'fen' | 'xy'
/** The reasons why goods can't be sold or moved: reserved, sourced for a customer, being counted, or sold on a channel. */
export type Hold = Deposit['kind'] | 'counting' | SellingChannel
/** Type 1 was entered by hand, 2 comes from an appraisal, 3 from maintenance. */
export interface OtherCost extends Omit<OtherCostForm, 'productId'> {
  id: string
  type: 1 | 2 | 3
  name: string
  payment: Refund
  creator: string
  records: ChangeRecord[]
}

/** The documents that have a record now. Several can: what is sold may still be in repair. */
interface DocumentsNow {
  /** With these it is on its way: to another warehouse, or to the shop from its provider or from a customer. */
  transfer?: Transfer
  parcel?: Parcel
  /** A peer can fetch it, or has it. */
  loan?: Allocation
  /** It is kept for a customer. */
  deposit?: Deposit
  /** A customer has it. */
  order?: Order
  /** Its provider has got it back. */
  purchaseReturn?: PurchaseReturn
  appraisal?: ServiceOrder
  maintenance?: ServiceOrder
  count?: CountPlan
}

/**
 * Pieces of an item that share whatever happens to them. When a document takes only some of them, these become a record of
 * their own with the same number (`take`). Records never join again.
 */
export interface Good extends GoodValues {
  id: string
  showCode: string
  shopId: string
  /** The employee who added it to the stock. */
  creatorId: string
  /** `GoodStatus` */
  status: number
  /** The pieces of the record, wherever they are: `inStock` counts only those that the shop has. */
  productCount: number
  /** With which the provider was paid: bought goods by themselves, consigned ones with their settlement. */
  payment?: Refund
  locked: boolean
  /** Where it was sold, until that is billed. */
  soldOn: Set<SellingChannel>
  documents: DocumentsNow
  /** The parcel with which it has come to where it is. */
  arrival?: Parcel
  /** Who has added each tag, and when. */
  tagged: Record<string, { userId: string; time: string }>
  /**
   * The result of the last appraisal; 4 during one, 5 before the first. Then the numbers of appraisals and of
   * maintenance.
   */
  identifyStatus: number
  identifyCount: number
  maintainCount: number
  quality?: Quality
  /** The sales channels where the item is on sale. */
  offeredOn: ChannelKey[]
  /** When somebody offered it on the marketplace by hand. */
  offeredToPeers?: string
  otherCosts: OtherCost[]
  onSaleDate: string
  offSaleDate: string
  priceChanges: { key: PriceKey; from: number; to: number; time: string }[]
  /** The last change. Whoever has loaded the item before can't save it. */
  changed: { time: number; userId: string }
  events: BusinessRecord[]
  /** The history of changes. `price` marks entries that contain a price, which not everybody may see. */
  operations: (OperationRecord & { price?: PriceKey | 'otherPrice' })[]
  /** When it was moved to the recycle bin. */
  deleteTime?: string
}

/**
 * All fields stand in one literal, so that the engine gives all goods the same shape. That makes searching thousands of
 * them twenty times faster.
 */
const blankGood = (): Good => ({
  name: '',
  productCategoryId: '',
  parentCategoryId: 0,
  brandId: '',
  productNewOrOld: '',
  productSource: '0',
  productProvider: '',
  wareHouseId: '',
  shopGoodNo: '',
  costPrice: '0',
  sellPrice: '0',
  peerPrice: '0',
  livePrice: '0',
  shoppePrice: '0',
  priceList: [],
  choosable: [],
  clockList: [],
  payAccount: '',
  isB2BSync: 0,
  sku: { id: '', name: '', type: 1, imgUrl: '' },
  productType: 2,
  size: '',
  dimension: '',
  materialDescription: '',
  color: '',
  material: [],
  arrivalDate: '',
  stockInDate: '',
  buyerId: '',
  identifierIds: [],
  maintainerIds: [],
  maintainStatus: 2,
  tagList: [],
  annexList: [],
  articleContent: '',
  memo: '',
  imgUrlList: [],
  showimgUrlList: [],
  isExternalShow: 2,
  id: '',
  showCode: '',
  shopId: '',
  creatorId: '',
  status: 0,
  productCount: 1,
  payment: undefined,
  locked: false,
  soldOn: new Set(),
  documents: {},
  arrival: undefined,
  tagged: {},
  identifyStatus: 5,
  identifyCount: 0,
  maintainCount: 0,
  offeredOn: [],
  otherCosts: [],
  priceChanges: [],
  onSaleDate: '',
  offSaleDate: '',
  changed: { time: 0, userId: '' },
  events: [],
  operations: [],
  quality: undefined,
  offeredToPeers: undefined,
  deleteTime: undefined,
})

/** Adds a change to the item's history, and notes that forms have to load it again. */
export function noteOperation(
  good: Good,
  { user }: Asker,
  operateName: string,
  content: string,
  operateTime = stamp(),
  price?: PriceKey | 'otherPrice',
) {
  good.changed = { time: Date.now(), userId: user.userId }
  good.operations.unshift({ operateName, operateTime, operator: user.userName, content, price })
}
/** Adds a business, such as a sale, to the item's history. */
export function noteHistory(
  good: Good,
  { user }: Pick<Context, 'user'>,
  {
    contents = [],
    ...event
  }: Omit<BusinessRecord, 'operateTime' | 'contents'> & Partial<Pick<BusinessRecord, 'contents'>>,
  operateTime = stamp(),
) {
  good.events.unshift({ ...event, contents: [...contents, { label: '操作人', content: user.userName }], operateTime })
}
/** Once a document is deleted, its entries in the histories of goods lead nowhere. */
export function unlinkHistory({ goods }: Merchant, documentId: string) {
  for (const event of goods.flatMap(({ events }) => events))
    if (event.businessId === documentId) event.businessId = undefined
}

// The functions below are the only ones that change stock, states and tags of goods.

/** Replaces the item's tags. Tags that stay keep the note who has added them, and when. */
export function setTags(good: Good, ids: readonly string[], { userId }: Pick<Employee, 'userId'>, time = stamp()) {
  good.tagList = [...new Set(ids)]
  good.tagged = Object.fromEntries(good.tagList.map((id) => [id, good.tagged[id] ?? { userId, time }]))
}

export function stockIn(
  { world, merchant, user }: Pick<Context, 'world' | 'merchant' | 'user'>,
  values: Partial<GoodValues>,
  status: number,
  time = stamp(),
  count = 1,
) {
  const id = world.newId('good')
  const { shopId } = merchant.warehouses.find(({ warehouseId }) => warehouseId === values.wareHouseId)!
  const good = Object.assign(blankGood(), values, {
    id,
    showCode: `${merchant.shareId}${id}`,
    shopId,
    creatorId: user.userId,
    status,
    productCount: count,
    onSaleDate: isOnShelf({ status }) ? time : '',
  })
  if (!sharesGoods(merchant)) good.isB2BSync = 0
  setTags(good, good.tagList, user, time)
  merchant.goods.push(good)
  const kind = isInTransit({ status }) ? '在途入库' : '到货入库'
  noteHistory(good, { user }, { businessType: kind, type: GoodBusinessRecordType.STOCK_IN }, time)
  noteOperation(good, { merchant, user }, kind, `商品编号 ${good.showCode}`, time)
  addRecord(merchant, 'stockIn', user, { ...inLog([good]), 数量: String(count) }, time)
  return good
}

export function reprice(good: Good, key: PriceKey, price: string, time = stamp()) {
  if (Number(good[key]) !== Number(price))
    good.priceChanges.push({ key, from: Number(good[key]), to: Number(price), time })
  good[key] = price
}

/** Adds a new price to the operation log. The item's own history has it together with the other changes. */
export const notePrice = (
  { merchant, user }: Asker,
  good: Good,
  { key, name, from, to }: { key: PriceKey | 'otherPrice'; name: string; from?: string; to: string },
) =>
  addRecord(merchant, 'changePrice', user, { ...inLog([good]), 价格: `${name}由${from || 0}改为${to}` }, undefined, {
    good,
    key,
  })

/** Puts an item on the shelf (3), or into the stock without that (1). */
export function shelve(good: Good, status: 1 | 3, asker: Asker) {
  good.status = status
  if (isOnShelf(good)) good.onSaleDate = stamp()
  noteOperation(good, asker, isOnShelf(good) ? '商品上架' : '商品入库', isOnShelf(good) ? '商品已上架' : '商品待上架')
}

/** Removes what is sold or returned from the stock. */
export const takeOut = (good: Good, time = stamp()) =>
  void Object.assign(good, { status: GoodStatusCode.OFF_SHELF, offSaleDate: time })
/** Takes back what had been sold, onto the shelf (3) or not yet (1). */
export function takeBack(good: Good, status: 1 | 3) {
  Object.assign(good, { status, offSaleDate: '' })
  Object.assign(good.documents, { order: undefined, parcel: undefined })
}
/** The number of pieces that the shop has. */
export const inStock = (good: Good) => (isOffShelf(good) ? 0 : good.productCount)

/** An item in a message, with the number that lists show: several may have the same name. */
export const called = ({ name, shopGoodNo, showCode }: Good) => `${shopGoodNo || showCode}「${name}」`
const obstacles: Record<Hold, string> = {
  booked: '已被预订',
  matched: '已关联定金找货',
  counting: '盘点锁定中',
  dd: '已被抖店锁定',
  fen: '已被95分锁定',
  xy: '已被闲鱼锁定',
}
export const holdsOf = ({ documents: { deposit, count }, soldOn }: Good): Hold[] => [
  ...(deposit ? [deposit.kind] : []),
  ...(count?.locks ? ['counting' as const] : []),
  ...soldOn,
]
export const isHeld = (good: Good) => holdsOf(good).length > 0
/** Whether an item is on the shelf and nothing holds it. */
export const isFree = (good: Good) => isOnShelf(good) && !good.deleteTime && !isHeld(good)
/** Refuses pieces that something holds, or that aren't there any more; `own` is a reason that doesn't count. */
export function checkUnheld(good: Good, count = 1, own?: Hold) {
  const reason = holdsOf(good).find((one) => one !== own)
  if (reason) refuse(`${called(good)}${obstacles[reason]}`)
  return count > inStock(good) ? refuse(`${called(good)}库存不足`) : good
}
/** Refuses an item that isn't in stock any more. */
export function checkInStock(good: Good) {
  if (!isOffShelf(good)) return
  const { parcel, purchaseReturn, order } = good.documents
  refuse(
    `${called(good)}${parcel ? '正在退回，请收货后再试' : purchaseReturn ? '已退给来源方' : order ? '已售出' : '已下架'}`,
  )
}
/** Refuses an item that can't be sold or reserved; `own` is a reason that doesn't count. */
export function checkFree(good: Good, count = 1, own?: Hold) {
  checkInStock(good)
  if (!isOnShelf(good)) refuse(`${called(good)}${isInTransit(good) ? '在途，请到货入库后再试' : '未上架'}`)
  return checkUnheld(good, count, own)
}

/** Gives pieces that were taken out of a record a line of their own. */
function partLines<Line extends { good: Good; count: number }>(lines: Line[], good: Good, taken: Good) {
  for (const line of lines.filter((one) => one.good === good)) {
    line.count -= taken.productCount
    lines.push({ ...line, good: taken, count: taken.productCount })
  }
}
/** The same in a count. What was found is divided, too. */
function partCount({ lines }: CountPlan, good: Good, taken: Good) {
  for (const line of lines.filter((one) => one.good === good)) {
    const part = (pieces: number) => Math.min(pieces, taken.productCount)
    const [quantity, found] = [part(line.quantity), line.found && part(line.found)]
    lines.push({ ...line, good: taken, quantity, found })
    line.quantity -= quantity
    if (found) line.found! -= found
  }
}
/**
 * The record of as many pieces for a document: all of them, or a new one. Then the others keep the id, because open pages
 * know it, and whatever document has had them all has both records.
 */
export function take({ world, merchant }: Pick<Context, 'world' | 'merchant'>, good: Good, count: number): Good {
  if (count === good.productCount) return good
  const taken: Good = {
    ...good,
    id: world.newId('good'),
    productCount: count,
    soldOn: new Set(good.soldOn),
    documents: { ...good.documents },
    otherCosts: [], // they stay with the others, so that they count once
    offeredOn: [],
    priceChanges: [...good.priceChanges],
    events: [...good.events],
    operations: [...good.operations],
    quality: good.quality && { ...structuredClone(good.quality), id: world.newId('quality') },
  }
  good.productCount -= count
  merchant.goods.push(taken)

  const { deposit, loan, count: plan } = good.documents
  for (const { lines } of merchant.transfers) partLines(lines, good, taken)
  for (const { side, lines } of merchant.parcels) if (side === 2) partLines(lines, good, taken)
  if (deposit) partLines(deposit.lines, good, taken)
  if (loan && !loan.stored) partLines(loan.lines, good, taken)
  if (plan) partCount(plan, good, taken)
  for (const item of merchant.services.flatMap(({ items }) => items))
    if (item.good === good || item.taken.includes(good)) item.taken.push(taken)
  return taken
}

/** Whether the merchant takes part in the marketplace. */
export const sharesGoods = ({ b2b }: Merchant) => b2b.syncInformation === 1
/** The state on the marketplace, a `B2BUploadStatus`. */
export const marketState = ({ isB2BSync, peerPrice }: Good) =>
  isB2BSync !== 1 ? 1 : reachesMinimumPrice(peerPrice) ? 3 : 2
/** Whether other merchants see the item. While a peer has it, they don't. */
export const isOnMarketplace = (good: Good) =>
  marketState(good) === 3 && !isOffShelf(good) && !good.deleteTime && !good.documents.loan?.receiver
/** The pictures and videos for outsiders. Only an item without any is shown with the merchant's own. */
export const mediaForPeers = ({ imgUrlList, showimgUrlList, isExternalShow }: Good) =>
  isExternalShow === 1 && showimgUrlList.length ? showimgUrlList : imgUrlList
export const offerToPeers = (good: Good, offered: boolean) =>
  void Object.assign(good, { isB2BSync: offered ? 1 : 0, offeredToPeers: offered ? stamp() : undefined })

/** Whether the provider has been paid. */
export const isPaidFor = ({ payment }: Good) => !!payment

/** The item's states, as all answers have them. */
export function marksOf(good: Good): GoodMarks {
  const { status, locked, soldOn, documents, identifyStatus, maintainStatus } = good
  const { deposit, count } = documents
  const is = (state: boolean) => (state ? 1 : 2)
  return {
    status,
    lockStatus: is(locked),
    checkStatus: count ? (count.locks ? 1 : 2) : 3,
    isMatched: is(deposit?.kind === 'matched'),
    isBooked: is(deposit?.kind === 'booked'),
    is_dd: is(soldOn.has('dd')),
    is_fen: is(soldOn.has('fen')),
    is_xy: is(soldOn.has('xy')),
    costPaymentStatus: isPaidFor(good) ? 2 : 1,
    identifyStatus,
    maintainStatus,
  }
}

/** The sales channels that offer the item, as all answers have them. */
export const channelsOf = ({ offeredOn }: Good): Partial<Record<ChannelKey, number>> =>
  Object.fromEntries(offeredOn.map((channel) => [channel, 1]))

/** Moves an item to the recycle bin, from where it can be restored. Nobody has fetched it, if it was offered to a peer. */
export function moveToRecycleBin(good: Good, deleteTime = stamp()) {
  good.deleteTime = deleteTime
  good.documents.loan = undefined
}

/** The number of pieces that are in stock, and of those that were added to it. */
export const countInStock = (goods: Good[]) => goods.reduce((sum, good) => sum + inStock(good), 0)
export const countStockedIn = (goods: Good[]) => goods.reduce((sum, { productCount }) => sum + productCount, 0)
/** The cost of all pieces that were added to the stock. */
export const costOfStockedIn = (goods: Good[]) =>
  goods.reduce((sum, { costPrice, productCount }) => sum.plus(Big(costPrice || 0).times(productCount)), Big(0))
/** The texts that a search looks in. */
export const searchedTexts = ({ name, showCode, shopGoodNo }: Good) => [name, showCode, shopGoodNo]
/** All goods of a merchant, without those in the recycle bin. */
export const goodsOf = ({ goods }: Merchant) => goods.filter(({ deleteTime }) => !deleteTime)
