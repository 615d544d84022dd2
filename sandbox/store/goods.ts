import Big from 'big.js'
import { sources } from '@/models/customer/business'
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
import type { Refund } from './money.ts'
import type { Employee } from './organisation.ts'
import type { Quality } from './quality.ts'
import { addRecord, inLog } from './records.ts'

type Memo = 'costMemo' | 'sellMemo' | 'peerMemo' | 'liveMemo' | 'shoppeMemo'
/** What a form says about an item; money is decimal text. */
export type GoodValues = Required<
  Omit<GoodRecord, Memo | 'id' | 'updateTime' | 'status' | 'productCount' | 'productSource'>
> & { productSource: string }

/** What keeps pieces from being sold or moved: a customer, a count, or a channel that has sold them: 抖店, 95分, 闲鱼. */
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

/** Pieces of one item that lie in one place. Those that go elsewhere are a record of their own, under the same number. */
export interface Good extends GoodValues {
  id: string
  showCode: string
  shopId: string
  /** Who took it into stock. */
  creatorId: string
  /** `GoodStatus` */
  status: number
  /** Pieces in stock, of those that once came in, and for how many of these the provider has his money. */
  productCount: number
  stockInCount: number
  paidCount: number
  /** How the shop paid for what it has bought. Goods on consignment have settlements. */
  payment?: Refund
  locked: boolean
  /** How many pieces each keeps. */
  holds: Map<Hold, number>
  /** A count is looking for it that lets it be sold. */
  counted?: boolean
  /** Who put each of its tags on it, and when. */
  tagged: Record<string, { userId: string; time: string }>
  /** What appraisal has come to; 4 while it lasts, 5 before. How often it was done, and maintenance. */
  identifyStatus: number
  identifyCount: number
  maintainCount: number
  quality?: Quality
  /** The sales channels that show it. */
  offeredOn: ChannelKey[]
  /** When it was offered to other merchants by hand. */
  offeredToPeers?: string
  otherCosts: OtherCost[]
  onSaleDate: string
  offSaleDate: string
  priceChanges: { key: PriceKey; from: number; to: number; time: string }[]
  /** Whoever opened it before must load it anew. */
  changed: { time: number; userId: string }
  events: BusinessRecord[]
  /** What tells a price is for those who see it. */
  operations: (OperationRecord & { price?: PriceKey | 'otherPrice' })[]
  /** When it went to the recycle bin. */
  deleteTime?: string
}

/** One literal with all fields, so that the engine gives all goods one shape: it looks through thousands of those twenty times faster. */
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
})

/** Writes down who did what to an item, and that others must load it anew. */
export function changed(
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
/** Tells in an item's history what became of it, and who did it. */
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

// Goods enter, leave, change state, are held, released and tagged here and nowhere else.

/** Gives an item these tags and no others. Who put each on it, and when, is kept as long as it stays. */
export function putTags(good: Good, ids: readonly string[], { userId }: Pick<Employee, 'userId'>, time = stamp()) {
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
  putTags(good, good.tagList, user, time)
  merchant.goods.push(good)
  const kind = isInTransit({ status }) ? '在途入库' : '到货入库'
  noteHistory(good, { user }, { businessType: kind, type: 1 }, time)
  changed(good, { merchant, user }, kind, `商品编号 ${good.showCode}`, time)
  addRecord(merchant, 'stockIn', user, { ...inLog([good]), 数量: String(count) }, time)
  return good
}

export function reprice(good: Good, key: PriceKey, price: string, time = stamp()) {
  if (Number(good[key]) !== Number(price))
    good.priceChanges.push({ key, from: Number(good[key]), to: Number(price), time })
  good[key] = price
}

/** Tells the log of a new price: the item's own history has it beside all else that changed. */
export const notePrice = (
  { merchant, user }: Asker,
  good: Good,
  { key, name, from, to }: { key: PriceKey | 'otherPrice'; name: string; from?: string; to: string },
) =>
  addRecord(merchant, 'changePrice', user, { ...inLog([good]), 价格: `${name}由${from || 0}改为${to}` }, undefined, {
    good,
    key,
  })

/** 1 waits for the shelf, 3 is on it. */
export function shelve(good: Good, status: 1 | 3, asker: Asker) {
  good.status = status
  if (isOnShelf(good)) good.onSaleDate = stamp()
  changed(good, asker, isOnShelf(good) ? '商品上架' : '商品入库', isOnShelf(good) ? '商品已上架' : '商品待上架')
}

/** Sold or returned pieces leave the stock; with the last one the item leaves the shelf. */
export function takeOut(good: Good, count = 1, time = stamp()) {
  good.productCount -= count
  if (good.productCount === 0) Object.assign(good, { status: GoodStatusCode.OFF_SHELF, offSaleDate: time })
}
/** What was sold and comes back is for sale again. */
export function putBack(good: Good, count: number) {
  good.productCount += count
  if (isOffShelf(good)) Object.assign(good, { status: GoodStatusCode.ON_SHELF, offSaleDate: '' })
}
const obstacles: Record<Hold, string> = {
  booked: '已被预订',
  matched: '已关联定金找货',
  counting: '盘点锁定中',
  dd: '已被抖店锁定',
  fen: '已被95分锁定',
  xy: '已被闲鱼锁定',
}
/** Pieces that nobody keeps: `own` is a hold that doesn't count. */
export const freePieces = ({ productCount, holds }: Good, own?: Hold) =>
  [...holds].reduce((free, [reason, count]) => (reason === own ? free : free - count), productCount)
/** Whether this keeps an item from being sold, and not only some pieces of it. */
export const isHeld = (good: Good, reason: Hold) => good.holds.has(reason) && freePieces(good) <= 0
export function checkUnheld(good: Good, count = 1, own?: Hold) {
  if (freePieces(good, own) >= count) return good
  const [reason, kept] = [...good.holds].find(([one]) => one !== own) ?? []
  if (!reason) refuse(`「${good.name}」库存不足`)
  return refuse(`「${good.name}」${kept! < good.productCount ? `有${kept}件` : ''}${obstacles[reason]}`)
}
/** Refuses what can't be sold or put aside: `own` is a hold that doesn't count. */
export function checkFree(good: Good, count = 1, own?: Hold) {
  if (!isOnShelf(good)) refuse(isOffShelf(good) ? `「${good.name}」已售出` : `「${good.name}」未上架`)
  return checkUnheld(good, count, own)
}
/** Keeps some pieces, or all that there ever are. */
export const hold = (good: Good, reason: Hold, count = Infinity) =>
  void good.holds.set(reason, (good.holds.get(reason) ?? 0) + count)
export function release(good: Good, reason: Hold, count = Infinity) {
  const left = (good.holds.get(reason) ?? 0) - count
  if (left > 0) good.holds.set(reason, left)
  else good.holds.delete(reason)
}

/** Some free pieces go their own way: with their part of what was paid, and without the work and the costs that go on with the others. */
export function setApart({ world, merchant }: Pick<Context, 'world' | 'merchant'>, good: Good, count: number): Good {
  const paidCount = Math.max(0, count - (good.stockInCount - good.paidCount))
  const apart: Good = {
    ...structuredClone(good),
    id: world.newId('good'),
    productCount: count,
    stockInCount: count,
    paidCount,
    payment: undefined,
    holds: new Map(),
    counted: undefined,
    otherCosts: [],
    offeredOn: [],
    ...(isAtAppraisal(good) && { identifyStatus: 5 }),
    ...(isAtMaintenance(good) && { maintainStatus: 2 }),
  }
  good.productCount -= count
  good.stockInCount -= count
  good.paidCount -= paidCount
  merchant.goods.push(apart)
  return apart
}

/** Whether the merchant takes part in the marketplace. */
export const sharesGoods = ({ b2b }: Context['merchant']) => b2b.syncInformation === 1
/** `B2BUploadStatus` */
export const marketState = ({ isB2BSync, peerPrice }: Good) => (isB2BSync !== 1 ? 1 : Number(peerPrice) > 100 ? 3 : 2)
/** Whether other merchants see it. */
export const isOnMarketplace = (good: Good) => marketState(good) === 3 && !isOffShelf(good) && !good.deleteTime
export const offerToPeers = (good: Good, offered: boolean) =>
  void Object.assign(good, { isB2BSync: offered ? 1 : 0, offeredToPeers: offered ? stamp() : undefined })

/** The provider has his money for all pieces. */
export const isPaidFor = ({ paidCount, stockInCount }: Good) => paidCount >= stockInCount
/** The owner has his money for pieces that the shop has sold for him: their cost stays. */
export const isSettled = ({ paidCount, productSource }: Good) =>
  paidCount > 0 && sources.consigned.includes(productSource)

/** What is going on with an item, as every answer tells it. */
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

/** Deleted goods stay in the recycle bin, from where they come back as they were. */
export const remove = (good: Good, deleteTime = stamp()) => void (good.deleteTime = deleteTime)
export const restore = (good: Good) => void delete good.deleteTime

/** Pieces that are left of some goods, and those that came in. */
export const pieces = (goods: Good[]) => goods.reduce((sum, { productCount }) => sum + productCount, 0)
export const piecesIn = (goods: Good[]) => goods.reduce((sum, { stockInCount }) => sum + stockInCount, 0)
/** What those that came in have cost. */
export const costIn = (goods: Good[]) =>
  goods.reduce((sum, { costPrice, stockInCount }) => sum.plus(Big(costPrice || 0).times(stockInCount)), Big(0))
/** What an item is searched by. */
export const wordsOf = ({ name, showCode, shopGoodNo }: Good) => [name, showCode, shopGoodNo]
/** What the merchant has, the recycle bin left out. */
export const goodsOf = ({ goods }: Context['merchant']) => goods.filter(({ deleteTime }) => !deleteTime)
