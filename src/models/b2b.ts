import Big from 'big.js'
import type { Price } from './good/record'
import { isHidden } from './hidden'
import type { Named } from './named'
import type { SourceItem } from './source-item'

/** What peers search for. */
export const B2BSearchType: SourceItem<number>[] = [
  { id: 1, name: '商品' },
  { id: 2, name: '商户' },
]
export const B2BCategoryTabs: SourceItem<number | ''>[] = [
  { id: '', name: '全部' },
  { id: 1, name: '箱包' },
  { id: 7, name: '首饰' },
  { id: 4, name: '腕表' },
  { id: 10, name: '其他' },
]
export const B2BPriceSort: SourceItem<number>[] = [
  { id: 0, name: '最近更新' },
  { id: 1, name: '价格最低' },
  { id: 2, name: '价格最高' },
]
/** The options differ from those of goods records: see `GoodTargetType`. */
export const B2BTargetType: SourceItem<number>[] = [
  { id: 3, name: '通用' },
  { id: 2, name: '女' },
  { id: 1, name: '男' },
]

/** What a dealer did with a peer's item. */
export const B2BVisitDetailType = { share: 3, save: 4, contact: 5 } as const

/** Where an own item stands: not offered yet, its upload failed (mostly because it was too cheap), seen by peers. */
export const B2BUploadStatus = { waiting: 1, failed: 2, uploaded: 3 } as const

/** The marketplace's own option lists. */
export type B2bDictionary = Record<
  'attachments' | 'category' | 'models' | 'useBrands' | 'conditionType' | 'imgBrands' | 'source',
  Named[]
>

/** A contact of the shop, whom peers can ask for its goods. */
export interface LinkmanInfo {
  name: string
  tel: string
  weChat: string
  /** The contact's task. */
  duty: string
  /** A picture of his WeChat QR code. */
  oRCode: string
}
/** The same as the server answers it, with other spellings of some keys. */
export type AnsweredLinkman = Partial<LinkmanInfo> & { id?: string; weChant?: string; orCode?: string }
export const linkmanOf = ({
  name = '',
  tel = '',
  duty = '',
  weChat,
  weChant = '',
  oRCode,
  orCode = '',
}: AnsweredLinkman): LinkmanInfo => ({ name, tel, duty, weChat: weChat || weChant, oRCode: oRCode || orCode })

export interface B2BSetting {
  /** Whether the shop's goods go onto the marketplace: 1 on, 2 off. */
  syncInformation: 1 | 2
  /** Whether new goods are offered on the marketplace by default. */
  defaultUpload: 1 | 2
  list?: (AnsweredLinkman & Pick<Named, 'id'>)[]
}

/** An item of the marketplace, with the values that all lists and pages have. */
export interface B2BItem {
  productId: string
  productName: string
  productImg?: string
  peerPrice?: Price
  /** The condition's name. */
  conditionType?: string
}
/** An item among those of all peers, or of one shop. */
export interface B2BProduct extends B2BItem {
  /** The name of the model, which is shown in place of the item's name. */
  market?: string
  /** The same picture in full size. */
  productMaxImg?: string
  productImgList?: string[]
  updateDate?: string
  onlineDate?: string
  shopId: string | number
  shopName: string
  shopLogo?: string
  /** 2 is sold out. */
  productStatus: number
}
export const isSoldOut = ({ productStatus }: Pick<B2BProduct, 'productStatus'>) => productStatus === 2
export const titleOf = ({ market, productName }: Pick<B2BProduct, 'market' | 'productName'>) => market || productName

/** An item on a page of its own. */
export interface B2BProductDetail extends B2BItem, Pick<B2BProduct, 'market'> {
  /** Missing, or 0, where no shop is known. */
  shopId?: string | number
  imgs?: string[]
  videoKey?: string
  categoryName?: string
  brandName?: string
  originalNo?: string
  showNo?: string
  skuName?: string
  skuNo?: string
  laserEngraving?: string
  productYear?: string
  producer?: string
  /** 现代 or 中古. */
  modelName?: string
  materialInfo?: string
  specifications?: string
  suitableCrowdName?: string
  /** The names of the accessories, separated by commas. */
  strattachments?: string
}

/** An item that the marketplace recommends. */
export interface B2BRecommendation extends B2BItem, Pick<B2BProduct, 'productStatus'> {
  /** "热门款", "畅销款" or another. */
  heatTag?: string
  attachments?: string[]
  linkmanList?: AnsweredLinkman[]
}

/** A shop as its peers see it. */
export interface B2BShop {
  shop_id: string
  name: string
  logo?: string
  mobile?: string
  wx_no?: string
  shopShare?: string
  shopVip: boolean
  new_quantity: number
  on_shelf: number
  off_shelf: number
  linkmanList?: AnsweredLinkman[]
}

export interface B2BSearchQuery {
  page_index: number
  page_size: number
  resultId?: string
  listTotal: boolean
  /** The layout that the user has chosen: 0 tiles, 1 cards. */
  viewType?: 0 | 1
  /** The goods of this shop only, or of the one that `searchType` names. */
  shop_id?: string
  searchType?: number
  keyWords: string
  category_id: number[]
  priceSort: number
  brand_id: string[]
  conditionType_id: string[]
  minPrice?: string
  maxPrice?: string
  model_id?: number
  suitableCrowd_id: number[]
  isMyselfShop?: 1
}
/** The query for goods that look like a photo. */
export interface B2BImageQuery {
  page_index: number
  page_size: number
  imgUrl: string
  /** The result set of the same photo, within which filters and sort orders apply. */
  resultId: string
  dateSort?: number
  priceSort?: number
  conditionType_id: string[]
  /** The item that the results are compared with. */
  productId: string
}

/** An own item, as the marketplace lists it. */
export interface B2BOwnProduct {
  id: string
  showCode: string
  name: string
  imgUrl?: string
  peerPrice?: Price
  productCount: number
  wareHouse: string
  stockInDate: string
  /** `GoodStatus` */
  status: number
  overdue?: number
  dd?: number
  fen?: number
  feiyu?: number
  kwai?: number
  b2BOnSaleDate?: string
}
export interface B2BOwnQuery {
  keyWords: string
  /** 1 the latest first, 2 the oldest. */
  timeSort: number
  /** `B2BUploadStatus` */
  status: number
  select: {
    stockInStartDate?: string
    stockInEndDate?: string
    category: { parentCategoryId: string; children: string[] }[]
    tagList: { lookList?: string[]; lookNotList: string[] }
    brand: string[]
    source: string[]
    wareHousrList: string[]
    /** 1 overdue, 2 not. */
    overdue?: number
  }
}
export interface B2BOwnStats {
  failCount: number
  onSaleCount: number
}

/** The marketplace takes only goods whose peer price is above this one, in yuan. */
const LOWEST = 100
/** Whether the marketplace takes an item at its peer price; undefined if the user may not see the price. */
export const reachesMinimumPrice = (peerPrice: Price | null | undefined) =>
  isHidden(peerPrice ?? undefined) ? undefined : Number(peerPrice) > LOWEST

/**
 * The entered peer price as it is saved, with two decimals at most; undefined if the marketplace doesn't take the item
 * at this price.
 */
export function toMarketPrice(text: string) {
  const amount = Number.parseFloat(text)
  if (!Number.isFinite(amount)) return
  const price = new Big(amount).round(2)
  return price.gt(LOWEST) ? price.toFixed() : undefined
}

/** How many yuan another item costs more, rounded; undefined without a price to compare with. */
export function priceGap(peerPrice: Price | undefined, origin: number) {
  const gap = Number(peerPrice ?? origin) - origin
  return origin && gap ? Math.sign(gap) * Math.round(Math.abs(gap)) : 0
}
