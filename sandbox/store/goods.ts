import Big from 'big.js'
import { reachesMinimumPrice } from '@/models/b2b'
import type { ChannelKey } from '@/models/good/channels'
import type { BusinessRecord, GoodRecord, OperationRecord } from '@/models/good/record'
import type { PriceKey } from '@/models/good/price'
import type { OtherCostForm } from '@/models/good/other-cost'
import {
  type GoodMarks,
  GoodStatusCode,
  isAtAppraisal,
  isAtMaintenance,
  isInTransit,
  isOffShelf,
  isOnShelf,
} from '@/models/good/states'
import type { ChangeRecord } from '@/models/operate-log'
import { stamp } from '../utils/time.ts'
import { type Asker, type Context, refuse } from './context.ts'
import type { Merchant } from './merchant.ts'
import type { Refund } from './money.ts'
import type { Employee } from './organisation.ts'
import type { Quality } from './quality.ts'
import { addRecord, inLog } from './records.ts'

type Memo = 'costMemo' | 'sellMemo' | 'peerMemo' | 'liveMemo' | 'shoppeMemo'
/** The values of an item's form. Money is decimal text. */
export type GoodValues = Required<
  Omit<GoodRecord, Memo | 'id' | 'updateTime' | 'status' | 'productCount' | 'productSource'>
> & { productSource: string }

/**
 * The reasons why pieces can't be sold or moved: reserved, sourced for a customer, being counted, or sold on a channel
 * (抖店, 95分, 闲鱼).
 */
export type Hold = 'booked' | 'matched' | 'counting' | 'dd' | 'fen' | 'xy'
/** Type 1 was entered by hand, 2 comes from an appraisal, 3 from maintenance. */
export interface OtherCost extends Omit<OtherCostForm, 'productId'> {
  id: string
  type: 1 | 2 | 3
  name: string
  payment: Refund
  creator: string
  records: ChangeRecord[]
}

/**
 * The pieces of an item in one place. Pieces that are moved elsewhere become a record of their own with the same number
 * (`showCode`).
 */
export interface Good extends GoodValues {
  id: string
  showCode: string
  shopId: string
  /** The employee who added it to the stock. */
  creatorId: string
  /** `GoodStatus` */
  status: number
  /**
   * The pieces in stock, those that were added to it, those whose provider has been paid, and those that he got back
   * without having been paid.
   */
  productCount: number
  stockInCount: number
  paidCount: number
  unpaidBack: number
  /** The payments to the provider. Consigned goods have settlements instead. */
  payments: Refund[]
  locked: boolean
  /** How many pieces are held for each reason. */
  holds: Map<Hold, number>
  /** The item is in a stock count that doesn't lock it. */
  counted?: boolean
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
  stockInCount: 1,
  paidCount: 0,
  unpaidBack: 0,
  locked: false,
  holds: new Map(),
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
  payments: [],
  counted: undefined,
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

// The functions below are the only ones that change stock, states, holds and tags of goods.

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
    stockInCount: count,
    onSaleDate: isOnShelf({ status }) ? time : '',
  })
  if (!sharesGoods(merchant)) good.isB2BSync = 0
  setTags(good, good.tagList, user, time)
  merchant.goods.push(good)
  const kind = isInTransit({ status }) ? '在途入库' : '到货入库'
  noteHistory(good, { user }, { businessType: kind, type: 1 }, time)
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

/** Removes sold or returned pieces from the stock. With the last one the item leaves the shelf. */
export function takeOut(good: Good, count = 1, time = stamp()) {
  good.productCount -= count
  if (good.productCount === 0) Object.assign(good, { status: GoodStatusCode.OFF_SHELF, offSaleDate: time })
}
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
/** The pieces that nothing holds; `own` is a reason that doesn't count. */
export const freePieces = ({ productCount, holds }: Good, own?: Hold) =>
  [...holds].reduce((free, [reason, count]) => (reason === own ? free : free - count), productCount)
/** Whether an item is on the shelf and nothing holds any of its pieces. */
export const isFree = (good: Good) => isOnShelf(good) && !good.deleteTime && !good.holds.size
/** Whether all pieces are held and this is one of the reasons. */
export const isHeld = (good: Good, reason: Hold) => good.holds.has(reason) && freePieces(good) <= 0
export function checkUnheld(good: Good, count = 1, own?: Hold) {
  if (freePieces(good, own) >= count) return good
  const [reason, kept] = [...good.holds].find(([one]) => one !== own) ?? []
  if (!reason) refuse(`${called(good)}库存不足`)
  return refuse(`${called(good)}${kept! < good.productCount ? `有${kept}件` : ''}${obstacles[reason]}`)
}
/** What has happened to the last pieces, by the `type` of the business in the item's history. */
const waysOut: Record<number, string> = { 8: '已售出', 14: '已售出', 15: '已退给来源方', 21: '已移走' }
/** Refuses an item of which no piece is left. */
export function checkInStock(good: Good) {
  if (!isOffShelf(good)) return
  const last = good.events.find(({ type }) => type in waysOut)
  refuse(`${called(good)}${last ? waysOut[last.type] : '已下架'}`)
}
/** Refuses an item that can't be sold or reserved; `own` is a reason that doesn't count. */
export function checkFree(good: Good, count = 1, own?: Hold) {
  checkInStock(good)
  if (!isOnShelf(good)) refuse(`${called(good)}${isInTransit(good) ? '在途，请到货入库后再试' : '未上架'}`)
  return checkUnheld(good, count, own)
}
/** Holds some pieces, or all of them. */
export const hold = (good: Good, reason: Hold, count = Infinity) =>
  void good.holds.set(reason, (good.holds.get(reason) ?? 0) + count)
export function release(good: Good, reason: Hold, count = Infinity) {
  const left = (good.holds.get(reason) ?? 0) - count
  if (left > 0) good.holds.set(reason, left)
  else good.holds.delete(reason)
}

/**
 * Makes a new record of some pieces, with their share of what was paid. Running work on the item and its costs stay
 * with the others.
 */
export function setApart({ world, merchant }: Pick<Context, 'world' | 'merchant'>, good: Good, count: number): Good {
  const paidCount = Math.max(0, count - (good.stockInCount - good.paidCount - good.unpaidBack))
  const apart: Good = {
    ...structuredClone(good),
    id: world.newId('good'),
    productCount: count,
    stockInCount: count,
    paidCount,
    unpaidBack: 0,
    payments: [],
    holds: new Map(),
    counted: undefined,
    otherCosts: [],
    offeredOn: [],
    ...(isAtAppraisal(good) && { identifyStatus: 5 }),
    ...(isAtMaintenance(good) && { maintainStatus: 2 }),
  }
  takeOut(good, count)
  good.stockInCount -= count
  good.paidCount -= paidCount
  merchant.goods.push(apart)
  return apart
}

/** The records that have taken in the pieces of others. */
const joined = new WeakMap<object, Good>()
/** The record that has the pieces by now: documents may know them by a former one. */
export function recordOf(good: Good): Good {
  const other = joined.get(good)
  return other ? recordOf(other) : good
}
/** The transfer by which an item is in transit. */
export const transferOf = ({ transfers }: Merchant, good: Good) =>
  transfers.find(({ lines }) => lines.some((line) => !line.arrived && recordOf(line.good) === good))
/** All records of goods, also former ones, for finding documents by their goods. */
export const everyRecord = ({ goods, formerGoods }: Merchant) => [...goods, ...formerGoods]

/**
 * What pieces must have in common to be one record: one with a scratch may have got a price and photos of its own. Whatever
 * else differs, those that lie there are right.
 */
const common = [
  ...(['showCode', 'shopGoodNo', 'wareHouseId', 'costPrice', 'productSource', 'productProvider'] as const),
  ...(['sellPrice', 'peerPrice', 'livePrice', 'memo', 'tagList', 'imgUrlList'] as const),
]
/** The result of the appraisal: one that runs has none yet. */
const resultOf = (good: Good) => (isAtAppraisal(good) ? 5 : good.identifyStatus)
const areAlike = (one: Good, other: Good) =>
  resultOf(one) === resultOf(other) &&
  common.every((key) => one[key] === other[key] || JSON.stringify(one[key]) === JSON.stringify(other[key]))
/** Pieces at work are a record of their own: it goes elsewhere for its work, and comes back without the others. */
const isAtWork = (good: Good) => isAtAppraisal(good) || isAtMaintenance(good)
const without = <Entry>(entries: Entry[], known: Entry[]) => {
  const texts = new Set(known.map((entry) => JSON.stringify(entry)))
  return entries.filter((entry) => !texts.has(JSON.stringify(entry)))
}
/** Adds pieces to those that lie there, with their share of what was paid, their holds, costs and history. */
function join(merchant: Merchant, good: Good, there: Good) {
  for (const one of [there, good])
    for (const [reason, count] of one.holds)
      if (reason !== 'counting') one.holds.set(reason, Math.min(count, one.productCount))
  for (const [reason, count] of good.holds) hold(there, reason, count)
  if (isOffShelf(there) || isOnShelf(good))
    Object.assign(there, { status: good.status, onSaleDate: good.onSaleDate, offSaleDate: '' })
  Object.assign(there, {
    productCount: there.productCount + good.productCount,
    stockInCount: there.stockInCount + good.stockInCount,
    paidCount: there.paidCount + good.paidCount,
    unpaidBack: there.unpaidBack + good.unpaidBack,
    payments: [...there.payments, ...good.payments],
    otherCosts: [...there.otherCosts, ...good.otherCosts],
    offeredOn: [...new Set([...there.offeredOn, ...good.offeredOn])],
    events: [...without(good.events, there.events), ...there.events],
    operations: [...without(good.operations, there.operations), ...there.operations],
    changed: good.changed,
    ...(isAtAppraisal(good) && { identifyStatus: good.identifyStatus }),
    ...(isAtMaintenance(good) && { maintainStatus: good.maintainStatus }),
  })
  // Documents that know the pieces by their former record see and change the new one.
  for (const key of Object.keys(there) as (keyof Good)[])
    if (key !== 'id')
      Object.defineProperty(good, key, {
        get: () => there[key],
        set: (value: never) => void (there[key] = value),
        enumerable: true,
      })
  joined.set(good, there)
  merchant.goods.splice(merchant.goods.indexOf(good), 1)
  merchant.formerGoods.push(good)
  return there
}
/** Puts pieces into a warehouse, beside others of the item. */
export function putBeside(merchant: Merchant, good: Good, warehouseId: string) {
  const { shopId } = merchant.warehouses.find((one) => one.warehouseId === warehouseId) ?? good
  if (warehouseId !== good.wareHouseId) good.counted = undefined
  Object.assign(good, { wareHouseId: warehouseId, shopId })
}
/** Puts pieces into a warehouse. Where others of the item lie, they become one record, which is answered. */
export function put(merchant: Merchant, good: Good, warehouseId = good.wareHouseId) {
  putBeside(merchant, good, warehouseId)
  if (isInTransit(good) || !good.productCount || isAtWork(good)) return good
  const others = merchant.goods.filter(
    (one) => one !== good && areAlike(one, good) && !one.deleteTime && !isInTransit(one),
  )
  const there = others.find((one) => !isAtWork(one)) ?? others[0]
  if (!there) return good
  // Where all have been sold, those that come are right.
  return there.productCount ? join(merchant, good, there) : join(merchant, there, good)
}

/**
 * Takes sold pieces back, onto the shelf (3) or not yet (1). While the others are on their way, these stay behind in a
 * record of their own.
 */
export function takeBack(context: Pick<Context, 'world' | 'merchant'>, sold: Good, count: number, status: 1 | 3) {
  const good = recordOf(sold)
  good.productCount += count
  const isLeftBehind = isInTransit(good)
  const back = isLeftBehind ? setApart(context, good, count) : good
  if (isLeftBehind || isOffShelf(back)) Object.assign(back, { status, offSaleDate: '' })
  return put(context.merchant, back)
}

/** Whether the merchant takes part in the marketplace. */
export const sharesGoods = ({ b2b }: Merchant) => b2b.syncInformation === 1
/** The state on the marketplace, a `B2BUploadStatus`. */
export const marketState = ({ isB2BSync, peerPrice }: Good) =>
  isB2BSync !== 1 ? 1 : reachesMinimumPrice(peerPrice) ? 3 : 2
/** Whether other merchants see the item. */
export const isOnMarketplace = (good: Good) => marketState(good) === 3 && !isOffShelf(good) && !good.deleteTime
/** The pictures and videos for outsiders. Only an item without any is shown with the merchant's own. */
export const mediaForPeers = ({ imgUrlList, showimgUrlList, isExternalShow }: Good) =>
  isExternalShow === 1 && showimgUrlList.length ? showimgUrlList : imgUrlList
export const offerToPeers = (good: Good, offered: boolean) =>
  void Object.assign(good, { isB2BSync: offered ? 1 : 0, offeredToPeers: offered ? stamp() : undefined })

/** Whether the provider has been paid for all pieces that he hasn't got back. */
export const isPaidFor = ({ paidCount, unpaidBack, stockInCount }: Good) =>
  paidCount > 0 && paidCount + unpaidBack >= stockInCount

/** The item's states, as all answers have them. */
export function marksOf(good: Good): GoodMarks {
  const { status, locked, counted, identifyStatus, maintainStatus } = good
  const is = (state: boolean) => (state ? 1 : 2)
  return {
    status,
    lockStatus: is(locked),
    checkStatus: isHeld(good, 'counting') ? 1 : counted ? 2 : 3,
    isMatched: is(isHeld(good, 'matched')),
    isBooked: is(isHeld(good, 'booked')),
    is_dd: is(isHeld(good, 'dd')),
    is_fen: is(isHeld(good, 'fen')),
    is_xy: is(isHeld(good, 'xy')),
    costPaymentStatus: isPaidFor(good) ? 2 : 1,
    identifyStatus,
    maintainStatus,
  }
}

/** The sales channels that offer the item, as all answers have them. */
export const channelsOf = ({ offeredOn }: Good): Partial<Record<ChannelKey, number>> =>
  Object.fromEntries(offeredOn.map((channel) => [channel, 1]))

/** Moves an item to the recycle bin, from where it can be restored. */
export const moveToRecycleBin = (good: Good, deleteTime = stamp()) => void (good.deleteTime = deleteTime)
export function restoreFromRecycleBin(merchant: Merchant, good: Good) {
  good.deleteTime = undefined
  put(merchant, good)
}

/** The number of pieces that are in stock, and of those that were added to it. */
export const countInStock = (goods: Good[]) => goods.reduce((sum, { productCount }) => sum + productCount, 0)
export const countStockedIn = (goods: Good[]) => goods.reduce((sum, { stockInCount }) => sum + stockInCount, 0)
/** The cost of all pieces that were added to the stock. */
export const costOfStockedIn = (goods: Good[]) =>
  goods.reduce((sum, { costPrice, stockInCount }) => sum.plus(Big(costPrice || 0).times(stockInCount)), Big(0))
/** The texts that a search looks in. */
export const searchedTexts = ({ name, showCode, shopGoodNo }: Good) => [name, showCode, shopGoodNo]
/** All goods of a merchant, without those in the recycle bin. */
export const goodsOf = ({ goods }: Merchant) => goods.filter(({ deleteTime }) => !deleteTime)
/** The same with their former records, whose ids labels and tags may still have. */
export const knownGoods = (merchant: Merchant) => everyRecord(merchant).filter(({ deleteTime }) => !deleteTime)
