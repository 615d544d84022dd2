import type { ChannelKey } from './channels'
import type { KeyedValue, Price } from './record'
import type { GoodMarks } from './states'
import type { Named } from '../named'
import type { SourceItem } from '../source-item'

/** Time sorts (`timeSort`), price sorts (`priceSort`) and price drops. -1 stands for no order. */
export const InstoreList: SourceItem<number>[] = [
  { id: 1, name: '最近入库' },
  { id: 2, name: '最早入库' },
  { id: 3, name: '最近到货' },
  { id: 4, name: '最早到货' },
]
export const PriceSecondaryList: SourceItem<string | number>[] = [
  { id: 'costPrice', name: '成本价' },
  { id: 'sellPrice', name: '销售价' },
  { id: 'peerPrice', name: '同行价' },
  { id: 'livePrice', name: '直播价' },
].map((kind, at) => ({
  ...kind,
  children: [
    { id: 2 * at + 1, name: '从高到低' },
    { id: 2 * at + 2, name: '从低到高' },
  ],
}))
/** The same sort orders with the names that lists show. */
export const PriceList: SourceItem<number>[] = PriceSecondaryList.flatMap(({ name, children }) =>
  children!.map(({ id }, at) => ({ id: Number(id), name: name + ['最高', '最低'][at] })),
)
export const PriceDownList: SourceItem<number>[] = [
  { id: 1, name: '销售价降价' },
  { id: 2, name: '同行价降价' },
  { id: 3, name: '直播价降价' },
]
/** The prices that can be sorted by their fall. */
export const priceDownKeys = ['sellPrice', 'peerPrice', 'livePrice'] as const
export const PriceDownDetailList: SourceItem<number>[] = [
  { id: 1, name: '不变更原排序' },
  { id: 2, name: '最近降价' },
  { id: 3, name: '降价最多' },
  { id: 4, name: '降幅最大' },
]

export interface PriceDownSort {
  priceDown?: number
  priceDownDetail?: number
  /** The first and the last day; an open end is empty. */
  priceDownStartTime: string
  priceDownEndTime: string
}
export const noPriceDown: PriceDownSort = { priceDownStartTime: '', priceDownEndTime: '' }
/** The first values of the filter for fallen prices. */
export const firstPriceDown: PriceDownSort = { ...noPriceDown, priceDown: 1, priceDownDetail: 2 }

/** The chosen sort orders of a list of goods. */
export interface GoodSorts {
  warehouse: string[]
  depreciate: PriceDownSort
  instore: number
  price: number
}
export const firstSorts = (warehouse: string[] = []): GoodSorts => ({
  warehouse,
  depreciate: noPriceDown,
  instore: 1,
  price: -1,
})

/** A list has one sort order: a new one resets the others. */
export function sortedBy<Key extends keyof GoodSorts>(sorts: GoodSorts, key: Key, value: GoodSorts[Key]): GoodSorts {
  const next = { ...sorts, [key]: value }
  const { priceDown, priceDownDetail } = next.depreciate
  const keepOrder = { ...next.depreciate, ...(priceDown && { priceDownDetail: 1 }) }
  if (key === 'price') return { ...next, instore: -1, depreciate: keepOrder }
  if (key === 'instore') return { ...next, price: -1, depreciate: keepOrder }
  if (key === 'warehouse') return next
  if (priceDownDetail && priceDownDetail !== 1) return { ...next, instore: -1, price: -1 }
  return next.instore === -1 && next.price === -1 ? { ...next, instore: 1 } : next
}

interface GoodShortcut extends Partial<PriceDownSort> {
  wareHousrList?: string[]
  timeSort?: number
  priceSort?: number
}
export function toShortcut({ warehouse, depreciate, instore, price }: GoodSorts): GoodShortcut {
  const { priceDownStartTime, priceDownEndTime, ...drop } = depreciate
  return {
    wareHousrList: warehouse,
    timeSort: instore,
    priceSort: price,
    ...drop,
    ...(priceDownStartTime && { priceDownStartTime }),
    ...(priceDownEndTime && { priceDownEndTime }),
  }
}

type Bound<Key extends string> = Partial<Record<Key, string>>

/** The filter of a list of goods, as its filter page answers it. */
export interface GoodFilterAnswer extends Bound<
  | 'stockInStartDate'
  | 'stockInEndDate'
  | 'arrivalStartDate'
  | 'arrivalEndDate'
  | 'onSaleStartDate'
  | 'onSaleEndDate'
  | 'minCostPrice'
  | 'maxCostPrice'
  | 'minSellPrice'
  | 'maxSellPrice'
  | 'minPeerPrice'
  | 'maxPeerPrice'
> {
  buyer?: Named[]
  identifierCode?: Named[]
  maintainerCode?: Named[]
  provider?: { customerId: string; name: string }[]
  /** Type 1: goods with the tag, otherwise goods without it. */
  tagList?: (Named & { type: number })[]
  status?: number[]
  brand?: Named[]
  /** First level. */
  category?: string[]
  /** Second level. */
  childCategory?: string[]
  source?: string[]
  /** `GoodType` */
  type?: number
  targetUserType?: number[]
  identifyStatus?: number[]
  maintainStatus?: number[]
  businessType?: number[]
  /** 1 overdue, 2 not. */
  overdue?: number
  newOrOld?: string[]
  lockStatus?: number
  providerType?: number
  payment?: number
}

/** What a page chooses goods for. The filter page leaves out the sections that the task has settled. */
export const GoodTask = {
  PUT_ON_SHELF: 1,
  TAKE_OFF_SHELF: 2,
  LOCK: 3,
  UNLOCK: 4,
  APPRAISE: 5,
  RETURN_TO_SUPPLIER: 6,
  SETTLE_CONSIGNMENT: 7,
  MAINTAIN: 8,
  MOVE: 9,
} as const

/**
 * Conditions that leave out goods: reserved and sourced ones, those in a stock count, and those that a sales channel
 * has locked.
 */
export interface GoodConditions {
  isDeposit?: 2
  checkStatusType?: 2
  checkStatus?: 2
  is_dd?: 0
  isFilterOutDd?: 0 | 1
  isFilterOutFen?: 0 | 1
  isFilterOutXy?: 0 | 1
}

type Picked = 'buyer' | 'identifierCode' | 'maintainerCode' | 'provider' | 'brand'
/** The filter as the server takes it: ids in place of picked records. */
export interface GoodSelect
  extends
    Omit<GoodFilterAnswer, Picked | 'tagList' | 'category' | 'childCategory'>,
    Partial<Record<Picked, string[]>>,
    GoodConditions {
  tagList?: { lookList?: string[]; lookNotList: string[] }
  category?: { parentCategoryId: string; children: string[] }[]
  shopList?: string[]
}

/** The query of a list of goods; the list itself adds the page. */
export interface GoodListQuery {
  shortcut?: GoodShortcut
  select?: GoodSelect
  keyWords?: string
  /** `LogType`: where the words are looked for. */
  type?: number
  /** 1: the words are a scanned code. */
  richScan?: 1
  /** The numbers of the goods that look like a photo. */
  productShowCode?: string[]
  /** Only the goods with these ids. */
  productId?: string[]
  /** 1 while a photo is searched for, 2 otherwise. */
  isUseImg?: 1 | 2
}

type PriceKey = 'sellPrice' | 'costPrice' | 'peerPrice' | 'livePrice' | 'shoppePrice'
/** The values of an item that all lists have. */
export interface GoodRow extends Partial<Record<ChannelKey, number>> {
  id: string
  imgUrl: string
  name: string
  showCode: string
  source: string
  provider?: string
  shopName: string
  wareHouse: string
  productCount: number
  status: number
  sellPrice?: Price
  costPrice?: Price
  stockInDate?: string
}
/** A row of the list of goods. A `…PriceUp` of 1 is a raised price, of 2 a lowered one. */
export interface GoodListItem
  extends
    GoodRow,
    Omit<GoodMarks, 'is_xy'>,
    Partial<Record<PriceKey, Price>>,
    Partial<Record<`${PriceKey}Up`, number>> {
  /** How often it was appraised. */
  identifyCount?: number
  priceList?: KeyedValue<Price>[]
  b2BStatus?: number
  /** The sale price as a plain number. */
  sellShowPrice?: Price
}
/** An item in any list: some of them have no further values. */
export type ShownGood = GoodRow & Partial<GoodListItem>
/** Whether a row has enough values to be shown as its item on the item's own page. */
export const isWhole = (good?: ShownGood): good is GoodListItem => good?.lockStatus !== undefined
/** A row that also has the day on which each price was last changed. */
export type PricedGood = GoodListItem &
  Partial<Record<'sellSaveTime' | 'costSaveTime' | 'peerSaveTime' | 'liveSaveTime' | 'shoppeSaveTime', string>>

/** The figures over a list: each a number, a slash and a unit. */
export type GoodListSummary = Record<'stockCount' | 'cost' | 'totalHistory' | 'overdueCount', string>
export type GoodStocksStats = Record<'stocks' | 'transit' | 'waitSale' | 'onSale', number>
type Kind =
  | 'newProduct'
  | 'recycle'
  | 'customerRecycle'
  | 'peerRecycle'
  | 'consignment'
  | 'customerConsignment'
  | 'peerConsignment'
export type GoodStockCostStats = Record<'cost' | Kind, Price>
export type GoodHistoryStats = Record<
  'totalHistory' | 'stock' | 'book' | 'sale' | 'saveStorage' | 'refund' | 'other' | 'historyStock',
  number
>
export type GoodOverdueStats = Record<'overdueCount' | Kind, Price> & Record<'overduePiece' | `${Kind}Piece`, number>

/** A warehouse with the pieces that the current query finds in it. */
export interface StockedWarehouse {
  id: string
  name: string
  stock: number
  /** 1: in use. */
  status: number
}
