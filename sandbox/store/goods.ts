import type { Context } from '../operations.ts'
import { stamp } from '../time.ts'
import { addRecord } from './records.ts'

/** Money is decimal text. */
export interface Good {
  id: string; name: string; showCode: string; shopGoodNo: string; memo: string
  /** Addresses of the pictures, the main one first. */
  pictures: string[]
  brandId: string; categoryId: string; shopId: string; warehouseId: string
  /** Ids of the dictionaries `ProductSource` and `ProductNewOrOld`. */
  source: string; newOrOld: string
  /** `GoodStatus` */
  status: number
  productCount: number
  costPrice: string; sellPrice: string; peerPrice: string; livePrice: string; shoppePrice: string
  /** The employee who bought it. */
  buyerId: string
  stockInDate: string
  /** When it went to the recycle bin. */
  deleteTime?: string
}

// Goods enter, leave, change state and are locked here and nowhere else.

export function stockIn({ world, merchant, user }: Pick<Context, 'world' | 'merchant' | 'user'>, item: Omit<Good, 'id' | 'showCode'>) {
  const id = world.newId()
  const good: Good = { ...item, id, showCode: `${merchant.shareId}${id.padStart(6, '0')}` }
  merchant.goods.push(good)
  addRecord(merchant, 'stockIn', user, { 商品: good.name, 商品编号: good.showCode, 数量: `${good.productCount}` }, good.stockInDate)
  return good
}

/** Sold or returned pieces leave the stock; with the last one the item leaves the shelf. */
export function takeOut(good: Good, count = 1) {
  good.productCount -= count
  if (good.productCount === 0) good.status = 4
}

/** Deleted goods stay in the recycle bin, from where they come back as they were. */
export const remove = (good: Good, deleteTime = stamp()) => void (good.deleteTime = deleteTime)
export const restore = (good: Good) => void delete good.deleteTime

/** What the merchant has, the recycle bin left out. */
export const goodsOf = ({ goods }: Context['merchant']) => goods.filter(({ deleteTime }) => !deleteTime)
