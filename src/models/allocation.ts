import type { GoodListItem } from './good/list'
import type { Price } from './good/record'
import type { Days } from './order/list'
import type { PermissionCode } from './rights'
import type { SourceItem } from './source-item'

// Batches of goods that a merchant lends to another, who takes them into stock with a code.

/** The state of a batch for its sender: not fetched yet, code expired, fetched, some goods returned. */
export const AllocationType = { allocating: 1, overtime: 2, allocated: 3, hasBack: 4 } as const
/** The state of a batch for its receiver: not in stock yet, in stock, some goods returned. */
export const ExtractState = { waiting: 1, stocked: 2, hasBack: 3 } as const
/** States of goods lines received from peer shops. */
export const AllocationProductType = { sold: 1, unsold: 2, hasBack: 3 } as const

/** 1: batches that were sent. 2: batches that were fetched. */
export type AllocationSide = 1 | 2
/** The states that each side can be filtered by, in their order. */
export const allocationStates: Record<AllocationSide, SourceItem<number>[]> = {
  1: [
    { id: 1, name: '待提取' },
    { id: 3, name: '已提取' },
    { id: 2, name: '已过期' },
    { id: 4, name: '有退回' },
  ],
  2: [
    { id: 1, name: '待入库' },
    { id: 2, name: '已入库' },
    { id: 3, name: '有退货' },
  ],
}

export interface PeerAllocation {
  id: string
  type: AllocationSide
  /** The code with which the peer fetches the batch. */
  fetchCode?: string
  sendStatus: number
  extractStatus: number
  count: number
  price: string | number
  returnCount: number
  /** For the receiver only: how many goods he has sold, and who has sent the batch. */
  salesCount?: number
  merchantName?: string
  remark?: string
  allocationInfoList?: { status: string; user?: string; dateTime: string }[]
}
/** The query of the list of batches. */
export interface AllocationQuery {
  type: AllocationSide
  status: number[]
  select: {
    sender: string[]
    extractor: string[]
    stockInUser: string[]
    sendMerchant: string[]
    extractMerchant: string[]
    createTimeRange?: Days
    extractionTimeRange?: Days
  }
  keyWords: string
}
/** The query for the goods of a batch. */
export interface BatchQuery {
  id: string
  /** What has become of them; 0 or nothing: all. */
  status?: number
  keyWords?: string
}
export interface PeerMerchantItem {
  id: string
  name: string
}

type OwnPriceKey = `otherPrice${1 | 2 | 3 | 4}`
/** An item that can be given to a peer, with the prices that only this shop has. */
export type AllocatableGood = GoodListItem & Partial<Record<OwnPriceKey, Price>>

/** The kinds of prices that the receiver may see: the item's key, and the right that the sender needs. */
export const AllocationPriceType: (SourceItem<number> & {
  key: keyof AllocatableGood
  permission: PermissionCode
})[] = [
  { id: 1, name: '成本价', key: 'costPrice', permission: 'products_manage_costprice' },
  { id: 2, name: '销售价', key: 'sellPrice', permission: 'products_manage_sellprice' },
  { id: 3, name: '同行价', key: 'peerPrice', permission: 'products_manage_peerprice' },
  { id: 4, name: '直播价', key: 'livePrice', permission: 'products_manage_liveprice' },
  ...([1, 2, 3, 4] as const).map((number) => ({
    id: 4 + number,
    name: `其他价格${number}`,
    key: `otherPrice${number}` as const,
    permission: 'products_manage_otherprice' as const,
  })),
]
/** The merchant's own price kinds, numbered by their key: "OtherPrice1" is 5. */
export const ownPriceTypes = (kinds: readonly { groupKey?: string; groupName: string }[]): SourceItem<number>[] =>
  kinds.flatMap(({ groupKey, groupName }) => {
    const number = /^OtherPrice([1-4])$/.exec(groupKey ?? '')?.[1]
    return number ? [{ id: 4 + Number(number), name: groupName }] : []
  })
export const AllocationImageType: SourceItem<number>[] = [
  { id: 1, name: '全部' },
  { id: 2, name: '对外展示图' },
  { id: 3, name: '仅商品主图' },
  { id: 4, name: '商品图片' },
]
/** The sources under which a peer's goods are taken into stock; the server has the ids as texts. */
export const AllocationSource: SourceItem<string>[] = [
  { id: '4', name: '同行寄卖' },
  { id: '5', name: '同行回收' },
]

export interface AllocationSetting {
  priceType: number
  imgType: number
  /** 1: the receiver's remark shows the sender's number of the item. */
  hasOldProductShowCode: 1 | 2
  /** For the sender only. */
  remark: string
}
export type NewAllocation = AllocationSetting & { products: string[] }

/** An item of a batch, in the sender's stock. */
export interface AllocationGoodsLine {
  productCode: string
  imgUrl: string
  /** 4: off the shelf. */
  storageStatus: number
  name: string
  /** 4: sent back. */
  status: number
  showCode?: string
  price: string | number
  count: number
}
export interface AllocationDetail {
  list: AllocationGoodsLine[]
  total: number
  allTotal: number
  returnTotal: number
  totalAmount: string | number
  fetchCode?: string
  setting: Omit<AllocationSetting, 'remark'> & { remark?: string }
}

/** Why a batch can't be fetched with a code; any other result is a success. */
export const ExtractFailure = { wrong: 2, blocked: 3, used: 4, expired: 5 } as const
export interface ExtractResult {
  result: number
  remainNumber?: number
  riskTime?: string
  id?: string
}

/** How a fetched batch is taken into stock. */
export interface StorageSetting {
  id: string
  provider: string
  payAccount: string
  warehouse: string
  tag: string[]
  priceType?: number
  source: string
  remark: string
  /** 1 on the shelf at once, 2 not yet. */
  storageStatus: 1 | 2
}
/** The same settings as the server answers them afterwards. */
export interface StoredSetting {
  provider: { id: string; codeName: string; name: string }
  payAccount?: string
  warehouse: string
  tag?: string[]
  priceType: number
  storageStatus: number
  source: string | number
  remark?: string
}

/** An item of a batch, in the receiver's stock. */
export interface ReceivedGoodsLine {
  id: string
  img: string
  /** 1: off the shelf. */
  offStatus: number
  name: string
  /** 1: some came back. */
  returnStatus: number
  showNo: string
  price: string | number
  count: number
  returnCount: number
  soldCount: number
  source?: { name: string }
  shop?: { name: string }
  warehouse?: { name: string }
  costShowPrice: string | number
}
export interface ReceivedGoods {
  list: ReceivedGoodsLine[]
  total: number
  amount: string | number
  sold: number
  unsold: number
  return: number
  priceType: number
}
/** How many pieces can still be returned to the sender. */
const piecesLeft = ({
  count,
  returnCount,
  soldCount,
}: Pick<ReceivedGoodsLine, 'count' | 'returnCount' | 'soldCount'>) => count - returnCount - soldCount

/** Whether the shop has bought an item of a peer, while it only sells the others of the batch for him. */
const isOwn = ({ source }: ReceivedGoodsLine, batch: Pick<StoredSetting, 'source'>) => {
  const [consigned, bought] = AllocationSource
  return String(batch.source) === consigned!.id && source?.name === bought!.name
}
/** The remaining goods of a batch, for the form that returns them to the sender. */
export const toReturnLines = (lines: readonly ReceivedGoodsLine[], batch: Pick<StoredSetting, 'source'>) =>
  lines
    .filter((line) => piecesLeft(line) > 0 && !isOwn(line, batch))
    .map((line) => ({
      id: line.id,
      showCode: line.showNo,
      source: line.source?.name ?? '',
      shopName: line.shop?.name ?? '',
      imgUrl: line.img,
      count: String(piecesLeft(line)),
      productCount: piecesLeft(line),
      isBooked: 2,
      isPayDeposit: 2,
      name: line.name,
      costPrice: line.costShowPrice,
      dealPrice: '',
      sellPrice: '',
      wareHouse: line.warehouse?.name ?? '',
    }))
