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
  /** The number of goods with the tag. */
  inventory: number
  /** 1 enabled, 2 stopped. */
  status: number
}
export interface ProductTagGroup {
  id: string
  name: string
  /** The number of tags in the group. */
  tgCount: number
}

/** Whether goods with the tag are shown, or left out. */
export const TagLook = { show: 1, hide: 2 } as const
/** A tag in a filter. */
export interface TagFilterPickItem extends ProductTag {
  type: (typeof TagLook)[keyof typeof TagLook]
}

/** The directions for moving goods and tags: `out` of a tag or group, or `in`. */
export const TagMove = { out: 1, in: 2 } as const
export type TagMoveType = (typeof TagMove)[keyof typeof TagMove]

/** A change of a tag or a group. */
export interface TagOperationRecord {
  /** A code, or a name, for `tagRecordTitle`. */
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

/** Goods that were moved together into a tag or out of it. The keys are spelt like the server's. */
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

/** The sort orders by time for the goods of a tag. Goods to add have only the first two. */
export const TagTimes: SourceItem<number>[] = [
  { id: 1, name: '最近入库' },
  { id: 2, name: '最早入库' },
  { id: 3, name: '最近添加' },
  { id: 4, name: '最早添加' },
]

/** The sort order in the server's terms, by default the latest stock-in first. */
export function tagOrder({ instore, price }: { instore: number; price: number }) {
  if (instore > 0) return { sortType: instore < 3 ? 1 : 2, isDesc: instore % 2 === 1 }
  return price > 0 ? { sortType: 2 + Math.ceil(price / 2), isDesc: price % 2 === 1 } : { sortType: 1, isDesc: true }
}

type Bounds<Key extends string> = Partial<Record<Key, string>>
/** The filter for goods, in the spelling of the operations for tags. */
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
  /** `category` for the goods of a tag, `categorys` for goods to move. */
  category?: { parentCategoryId: string; children: string[] }[]
  categorys?: { parentCategoryId: string; children: string[] }[]
  brands?: string[]
  buyers?: string[]
  identifierCodes?: string[]
  maintainerCodes?: string[]
  providers?: string[]
  /** The employees who have added the tag. */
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

/** An item with the tag: `operator` has added it, on the day in `stockInDate`. */
export interface TagGood extends GoodRow {
  operator?: string
  /** Names of all its tags. */
  tagList?: string[]
}
/** An item that can move into a tag, or out of it. */
export type MovableGood = GoodRow &
  Pick<GoodMarks, 'costPaymentStatus' | 'isMatched' | 'isBooked' | 'identifyStatus' | 'maintainStatus' | 'checkStatus'>
