import type { FormField } from '../form-fields'
import type { Named } from '../named'
import type { ChannelKey } from './channels'
import type { GoodMarks } from './states'

/** One item of the stock, as its pages read it. A price that the user may not see is "***". */
export type Price = string | number

/** Type 1 is a picture, 3 a video. */
export interface Media {
  url: string
  type: 1 | 3
}
export const picturesOf = (media: readonly Media[] | undefined) =>
  (media ?? []).filter(({ type }) => type === 1).map(({ url }) => url)
/** Tells pictures apart: a server may answer them with another address than was sent. */
export const fileNameOf = (address: string) => address.split(/[?#]/)[0]!.split('/').at(-1)
export const videoOf = (media: readonly Media[] | undefined) => media?.find(({ type }) => type === 3)?.url

/** The person who has sold or consigned the item. */
export interface Provider extends Named {
  codeName?: string
}

/** Whether the goods of a source are consigned; the others were bought. */
export const isConsigned = (sourceId?: string | number) => ['3', '4'].includes(String(sourceId))
export const isRecycled = (sourceId?: string | number) => ['2', '5'].includes(String(sourceId))

/** Watches have attributes of their own. */
export const clockCategoryId = '4'
/** Only new goods come in more than one piece. */
export const NewConditionId = '10002001'

/**
 * The value of a field that the merchant has set up. Its key is the field's id in forms, and its name on the detail
 * page.
 */
export interface KeyedValue<Value = string | string[]> {
  key: string
  value: Value
}

/** A field that the merchant has set up: 1 text, 2 single choice, 3 multiple choice, 4 date, 5 long text. */
export interface ConfigGroup {
  id: string
  groupName: string
  formType: 1 | 2 | 3 | 4 | 5
  optionList?: { id: string; optionName: string }[]
  sort: number
  /** Set for fields that can be filled in from an item's name. */
  groupKey?: string
}

/** A price kind of the merchant's own; `groupKey` is "OtherPrice1" to "OtherPrice4", whatever it is called. */
export interface PriceKind {
  id: string
  groupName: string
  groupKey?: string
}

/** The fields of the stock-in form. */
export interface GoodForm {
  /** 1: the form asks for the shop's own number. */
  shopGoodNoStatus?: number
  priceTypeStatus?: number
  priceList: PriceKind[]
  list: ConfigGroup[]
  clockList: Record<'apperance' | 'material' | 'movement', ConfigGroup[]>
}

/** The form's settings as the server answers them: a missing list is an empty one. */
export interface AnsweredForm extends Omit<GoodForm, 'priceList' | 'list' | 'clockList'> {
  priceList?: PriceKind[]
  list?: ConfigGroup[]
  clockList?: Partial<GoodForm['clockList']>
}
export function withGroups({ priceList = [], list = [], clockList = {}, ...form }: AnsweredForm): GoodForm {
  const { apperance = [], material = [], movement = [] } = clockList
  return { ...form, priceList, list, clockList: { apperance, material, movement } }
}

/** The settings as their page shows them, with all possible fields; `checked` 1 is chosen. */
export interface FormConfig {
  shopGoodNoStatus?: number
  priceTypeStatus?: number
  list?: (FormField & { groupName: string })[]
  priceList?: { id: string; groupName: string; checked: number }[]
}

export interface BoundSku {
  id: string
  name: string
  type: number
  imgUrl: string
}

/** The values that the server recognises in an item's name. */
export interface RecognisedGood {
  brand?: Named
  category?: { id: string }
  quality?: { id: string }
  size?: string
  material?: Named[]
  productType?: number
  engraving?: string
  targetUserType?: string
  year?: string
}

/** The common values of a new and an edited item, as they are sent. */
export interface GoodRecord {
  id?: string
  name: string
  productCategoryId: string
  parentCategoryId: string | 0
  brandId: string
  productNewOrOld: string
  /** Null leaves the source unchanged. */
  productSource?: string | null
  productProvider: string
  wareHouseId: string
  shopGoodNo?: string
  costPrice?: string
  sellPrice?: string
  peerPrice?: string
  livePrice?: string
  shoppePrice?: string
  priceList?: KeyedValue<string>[]
  choosable: KeyedValue[]
  clockList: KeyedValue[]
  payAccount?: string
  isB2BSync: 0 | 1
  sku: BoundSku
  productType: number
  size?: string
  dimension: string
  materialDescription: string
  color: string
  material?: string[]
  productCount?: string
  arrivalDate?: string
  stockInDate: string
  buyerId: string
  identifierIds?: string[]
  maintainerIds?: string[]
  maintainStatus: number
  tagList?: string[]
  annexList?: string[]
  articleContent: string
  memo: string
  imgUrlList: Media[]
  showimgUrlList: Media[]
  isExternalShow: 1 | 2
  /** The stock-in button that was pressed. */
  status?: 1 | 2 | 3
  costMemo?: string
  sellMemo?: string
  peerMemo?: string
  liveMemo?: string
  shoppeMemo?: string
  /** When the record that is being edited was loaded, in milliseconds. */
  updateTime?: number
}

/** An item as its form loads it. Empty values may be missing. */
export interface LoadedGood
  extends
    Partial<
      Pick<
        GoodRecord,
        | 'parentCategoryId'
        | 'shopGoodNo'
        | 'choosable'
        | 'clockList'
        | 'payAccount'
        | 'isB2BSync'
        | 'sku'
        | 'productType'
        | 'dimension'
        | 'materialDescription'
        | 'color'
        | 'arrivalDate'
        | 'stockInDate'
        | 'maintainStatus'
        | 'articleContent'
        | 'memo'
        | 'imgUrlList'
        | 'showimgUrlList'
      >
    >,
    Partial<Record<'costPrice' | 'sellPrice' | 'peerPrice' | 'livePrice' | 'shoppePrice', Price>>,
    Pick<GoodMarks, 'status' | 'lockStatus' | 'costPaymentStatus'> {
  id: string
  name: string
  brand?: Named
  productCategory?: { id: string }
  productSource?: Named
  productNewOrOld?: { id: string }
  productProvider?: Provider
  wareHouse?: Named
  buyer?: Named
  identifier?: Named[]
  maintainer?: Named[]
  size?: { id?: string }
  material?: Named[]
  tagList?: Named[]
  annexList?: Named[]
  priceList?: KeyedValue<Price>[]
  productCount?: string | number
  /** 1 once the consignment has been settled. */
  settlemenStauts?: number
}

export interface PriceInfo {
  costPrice?: Price
  sellPrice?: Price
  peerPrice?: Price
  livePrice?: Price
  shoppePrice?: Price
  /** The price of the order, and the amount received after points and refunds. Lists have neither. */
  dealPrice?: Price
  salePrice?: Price
  /** The price as sales forms show it. */
  sellShowPrice?: Price
  /** 1 raised, 2 lowered, 3 unchanged. */
  costPriceUp?: number
  sellPriceUp?: number
  peerPriceUp?: number
  livePriceUp?: number
  ddPrice?: Price
  kwaiPrice?: Price
  fenPrice?: Price
  feiYuPrice?: Price
  xianyuPrice?: Price
}

/** The states and prices of an item. If it is on sale on a channel, the channel's key has its number there. */
export interface ProductDetails extends GoodMarks, Partial<Record<ChannelKey, string | number>> {
  /** The item's number on web pages outside the shop. */
  productId: string | number
  name: string
  showCode: string
  whName: string
  shopName?: string
  productCount: number
  imgUrlList?: Media[]
  priceInfo: PriceInfo
  priceList?: KeyedValue<Price>[]
  settlemenStauts?: number
  identifyCount: number
  b2BStatus?: number
  logisticsId?: string
  /** Set if the customer has to confirm a price. */
  confirmStatus?: number
  /** The user may edit this item. */
  editStatus: boolean
  qualityRemark?: string
  qualityId?: string
}

interface BaseLists {
  identifierList: { name: string }[]
  maintainerList: { name: string }[]
  material: { name: string }[]
  choosable: KeyedValue<string>[]
  clockList: KeyedValue<string>[]
  annexTag: Named[]
  tagList: Named[]
  imgUrlList: Media[]
  showimgUrlList: Media[]
}
/** The values of an item. */
export interface ProductBase extends BaseLists {
  showCode: string
  source?: Named
  provider?: Provider
  buyer?: Named
  brand?: Named
  category?: Named
  parentCategory?: Named
  newOrOld?: Named
  sku?: Named
  productType?: string
  size?: { name: string }
  dimension?: string
  materialDescription?: string
  color?: string
  memo?: string
  arrivalDate?: string
  stockInDate?: string
  onSaleDate?: string
  offSaleDate?: string
  /** 1: pictures for outsiders exist. */
  isExternalShow?: number
  marketDescription?: string
  overview?: string
}

const noLists: BaseLists = {
  identifierList: [],
  maintainerList: [],
  material: [],
  choosable: [],
  clockList: [],
  annexTag: [],
  tagList: [],
  imgUrlList: [],
  showimgUrlList: [],
}
/** The values as the server answers them: a missing list is an empty one. */
export type AnsweredBase = Omit<ProductBase, keyof BaseLists> & Partial<BaseLists>
export const withLists = (base: AnsweredBase): ProductBase => ({
  ...base,
  ...(Object.fromEntries(
    Object.entries(noLists).map(([key, none]) => [key, base[key as keyof BaseLists] ?? none]),
  ) as unknown as BaseLists),
})

/**
 * What has happened to an item, in `BusinessRecord`. The server has several codes for some kinds; they lead to the same
 * page.
 */
export const GoodBusinessRecordType = {
  /** Has no page. */
  OTHER: 0,
  STOCK_IN: 1,
  PARCEL: 2,
  SALE: 8,
  SALE_9: 9,
  SALE_12: 12,
  SALE_44: 44,
  SALE_RETURN: 10,
  RESERVATION: 11,
  RESERVATION_13: 13,
  EXCHANGE: 14,
  PURCHASE_RETURN: 15,
  SETTLEMENT: 16,
  COUNT: 18,
  MAINTENANCE: 19,
  APPRAISAL: 20,
  TRANSFER: 21,
  SOURCING: 43,
  SOURCING_45: 45,
} as const
/** An event in the life of an item, which leads to its own page. */
export interface BusinessRecord {
  businessType: string
  operateTime: string
  contents?: { label: string; content: string }[]
  /** `GoodBusinessRecordType` */
  type: number
  businessId?: string
  /** `ReceiptType` */
  receiptStatus?: number
  paymentStatus?: number
  orderStatus?: number
}
/** A change of an item, and who made it. */
export interface OperationRecord {
  operateName: string
  operateTime: string
  operator?: string
  content?: string
}

/** The total cost of an item. */
export interface ComprehensiveCost {
  comprehensiveCost: Price
  productCost: Price
  otherCost: Price
  /** Type 1 was entered by hand, 2 comes from an appraisal, 3 from maintenance. */
  otherCostData?: { id: string; name: string; type: 1 | 2 | 3; payStatus: number; amount: Price }[]
}

/** What has changed of an item, so that lists change its row instead of loading again. */
export interface GoodRefreshPayload {
  type: 'create-good' | 'update-good' | 'remove'
  /** `more`: besides these values others may have changed, so the row is read again. */
  detail: { id: string; item?: Record<string, unknown>; more?: boolean }
}
