import type { SourceItem } from '../source-item'
import type { GoodRow } from './list'
import type { GoodMarks } from './states'

/** A tag that the merchant puts on goods. */
export interface ProductTag {
  id: string
  name: string
  /** The group that it belongs to, if any. */
  groupId?: string
  groupName?: string
  /** The goods that carry it. */
  inventory: number
  /** 1 enabled, 2 stopped. */
  status: number
}
export interface ProductTagGroup {
  id: string
  name: string
  /** The tags in it. */
  tgCount: number
}

/** Goods with the tag are shown, or kept out. */
export const TagLook = { show: 1, hide: 2 } as const
/** A tag in a filter. */
export interface TagFilterPickItem extends ProductTag {
  type: (typeof TagLook)[keyof typeof TagLook]
}

/** Goods move out of a tag or into it, and so do tags with groups. */
export const TagMove = { out: 1, in: 2 } as const
export type TagMoveType = (typeof TagMove)[keyof typeof TagMove]

/** A change of a tag or a group. */
export interface TagOperationRecord {
  /** What `tagRecordTitle` calls it. */
  tagRecordType: number | string
  operateTime: string
  operator?: string
  specificContent?: string
}
const titles = [
  '新增标签',
  '删除标签',
  '编辑标签',
  '冻结标签',
  '解除标签',
  '新增标签组',
  '删除标签组',
  '编辑标签组',
  '冻结标签组',
  '解冻标签组',
]
export const tagRecordTitle = ({ tagRecordType }: Pick<TagOperationRecord, 'tagRecordType'>) =>
  titles[Number(tagRecordType) - 1] ?? ''

/** Goods that moved into a tag or out of it at once; the server spells the keys so. */
export interface TagGoodsMoveRecord {
  tagname?: string
  prouctnum?: number
  operator?: string
  productIds?: string[]
  /** 1 moved in, 2 out. */
  productType: number | string
  operateTime: string
}
export const isMovedIn = ({ productType }: Pick<TagGoodsMoveRecord, 'productType'>) => Number(productType) === 1

/** Orders of a tag's goods by time; goods that may move in know only the first two. */
export const TagTimes: SourceItem<number>[] = [
  { id: 1, name: '最近入库' },
  { id: 2, name: '最早入库' },
  { id: 3, name: '最近添加' },
  { id: 4, name: '最早添加' },
]

/** The order that the sort cells show, in the server's terms. Without one the latest stock-in comes first. */
export function tagOrder({ instore, price }: { instore: number; price: number }) {
  if (instore > 0) return { sortType: instore < 3 ? 1 : 2, isDesc: instore % 2 === 1 }
  return price > 0 ? { sortType: 2 + Math.ceil(price / 2), isDesc: price % 2 === 1 } : { sortType: 1, isDesc: true }
}

type Bounds<Key extends string> = Partial<Record<Key, string>>
/** The usual filter of goods as the tag pages spell it. */
export interface TagGoodsSelect extends Bounds<
  | 'operateStartDate'
  | 'operateEndDate'
  | 'stockInStartDate'
  | 'stockInEndDate'
  | 'arrivalStartDate'
  | 'arrivalEndDate'
  | 'arrivalDateStartDate'
  | 'arrivalDateEndDate'
  | 'onSaleStartDate'
  | 'onSaleEndDate'
  | 'minCostPrice'
  | 'maxCostPrice'
  | 'minSellPrice'
  | 'maxSellPrice'
  | 'minPeerPrice'
  | 'maxPeerPrice'
> {
  /** 1 stock-in, 2 the day the tag was put on, 3 to 6 cost, sale, peer and live price. */
  sortType: number
  isDesc: boolean
  tagLookList?: string[]
  tagNotLookList?: string[]
  status?: number[]
  shopList?: string[]
  wareHouses?: string[]
  /** The goods of a tag say `category`, those that move `categorys`. */
  category?: { parentCategoryId: string; children: string[] }[]
  categorys?: { parentCategoryId: string; children: string[] }[]
  brands?: string[]
  buyers?: string[]
  identifierCodes?: string[]
  maintainerCodes?: string[]
  providers?: string[]
  /** Who put the tag on. */
  operators?: string[]
  sources?: string[]
  newOrOlds?: string[]
  identifyStatus?: number[]
  maintainStatus?: number[]
  targetUserTypes?: number[]
  lockStatus?: number
  providerType?: number
  payment?: number
  overdue?: number
  type?: number
}
export interface TagGoodsQuery {
  tagId: string
  keyWords?: string
  select: TagGoodsSelect
}
/** Goods that can move into a tag, or out of it. */
export interface TagMoveQuery extends TagGoodsQuery {
  moveType: TagMoveType
  /** `LogType` */
  type?: number
  wareHousrList?: string[]
}

/** An item in a tag: who put it there, and when, stand in `operator` and `stockInDate`. */
export interface TagGood extends GoodRow {
  operator?: string
  /** Names of all its tags. */
  tagList?: string[]
}
/** An item that can move into a tag, or out of it. */
export type MovableGood = GoodRow &
  Pick<GoodMarks, 'costPaymentStatus' | 'isMatched' | 'isBooked' | 'identifyStatus' | 'maintainStatus' | 'checkStatus'>
