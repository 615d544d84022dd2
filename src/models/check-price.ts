import { type BoundSku, NewConditionId } from './good/record'

/** The categories of the official-price service, with the numbers of our own categories. */
export const officialCategories = [
  { id: 1, name: '箱包', goods: '10001' },
  { id: 4, name: '钟表', goods: '10025' },
  { id: 7, name: '首饰', goods: '10029' },
]

/** What an item costs in one country. */
export interface OfficialPrice {
  id: string | number
  country?: string
  /** "CNY" marks the mainland's price. */
  priceTag?: string
  /** In the country's own money. */
  originPrice?: string | number
  /** In yuan; 0 is none. */
  cnPrice?: number
  countryIcon?: string
}

/** An item as the brand sells it. */
export interface OfficialProduct {
  productName: string
  /** The maker's model number. */
  skuNo?: string
  brandId?: string | number
  brandName?: string
  /** See `officialCategories`. */
  categoryId: number
  categoryName?: string
  color?: string
  size?: string
  /** The material. */
  spec?: string
  productMarket?: string
  productNote?: string
  /** -1 unknown, 0 no longer sold, any other number: on sale. */
  status: number
  /** The number of the same style in our library, if it is there. */
  skuInfoNO?: string
  skuInfoName?: string
  /** The first with a type is the main one. */
  productImageList?: { imageUrl: string; type: number }[]
  productPriceList?: OfficialPrice[]
}

/** An item in the results of a search. */
export interface OfficialResultRow {
  productId: number
  imageUrl?: string
  productName: string
  skuNo?: string
  series?: string
  brandId: string | number
  categoryId: number
  price: number
}

/** An item in a ranking. The rankings use different keys for number and picture. */
export interface LeaderboardRow {
  productId: number
  productName: string
  brandName?: string
  price: number
  officialSkuNo?: string
  skuNo?: string
  mainImageLocalUrl?: string
  imageUrl?: string
  /** The rise of the price in percent. */
  rate?: number
  onlineYear?: string
  onlineAt?: string
}
export interface RankBrandGroup {
  category: number
  data?: { brandId: number; brandName: string }[]
}
/** The chip for all brands. With it a request names no brand. */
export const allBrands = { id: 1, name: '全部品牌' }
export const askedBrand = (id: number) => (id === allBrands.id ? undefined : id)
export const brandChips = (groups: RankBrandGroup[], category: number) =>
  groups
    .filter((group) => group.category === category)
    .flatMap(({ data = [] }) => data.map(({ brandId, brandName }) => ({ id: brandId, name: brandName })))

/** An item that somebody looked up. A list may have it several times. */
export interface OfficialViewItem {
  productId: number
  mainImageLocalUrl?: string
  price?: number
  /** How long ago. */
  dateDifferenceDescribe?: string
}
/** A photo that the user searched for, perhaps several times. */
export interface OfficialUploadRecord {
  imageUrl: string
  category?: number
}

export interface OfficialFeedbackType {
  id: number
  name: string
}
/** A complaint about a wrong result: 0 of a photo search, 1 of an item. */
export interface OfficialFeedback {
  feedbackType: 0 | 1
  questionType: number
  otherContext?: string
  imageUrl?: string
  keyword?: string
  productId?: string
}

const MAINLAND = '中国大陆'

/** The reference price of an item: that of the mainland, or else the highest one. */
function referencePrice(prices: readonly OfficialPrice[] = []): { price?: number; country: string } {
  const mainland = prices.find(({ priceTag }) => priceTag === 'CNY')
  return mainland
    ? { price: mainland.cnPrice || undefined, country: MAINLAND }
    : (largestPrice(prices) ?? { price: 0, country: '' })
}
function largestPrice(prices: readonly OfficialPrice[] = []) {
  const [first] = prices.filter(({ cnPrice }) => cnPrice).toSorted((one, other) => other.cnPrice! - one.cnPrice!)
  return first && { price: first.cnPrice!, country: first.country ?? '' }
}
/** The price that is shown for an item, 0 if there is none. */
export function shownPrice(prices?: readonly OfficialPrice[]): { price: number; country: string } {
  const { price, country } = referencePrice(prices)
  return price ? { price, country } : (largestPrice(prices) ?? { price: 0, country: MAINLAND })
}

const mainPicture = ({ productImageList = [] }: OfficialProduct) => productImageList.find(({ type }) => type)?.imageUrl

/** The values that the stock-in form takes over. */
export interface OfficialGoodDraft {
  productType: number
  name: string
  productNewOrOld: string
  brandId: { id: string; name: string }
  productCategoryId: string
  dimension?: string
  materialDescription?: string
  color?: string
  shoppePrice?: string
  articleContent?: string
  pictures?: string[]
  sku?: BoundSku
}

export function goodDraft(item: OfficialProduct): OfficialGoodDraft {
  const {
    skuInfoName,
    skuInfoNO,
    productName,
    brandId,
    brandName,
    size,
    spec,
    color,
    productMarket,
    categoryId,
    productImageList = [],
    productPriceList,
  } = item
  return {
    productType: 1,
    productNewOrOld: NewConditionId,
    name: skuInfoName || productName,
    brandId: { id: String(brandId), name: brandName ?? '' },
    productCategoryId: (officialCategories.find(({ id }) => id === categoryId) ?? officialCategories[2]!).goods,
    dimension: size || undefined,
    materialDescription: spec || undefined,
    color: color || undefined,
    articleContent: productMarket || undefined,
    shoppePrice: referencePrice(productPriceList).price?.toString(),
    pictures: productImageList.map(({ imageUrl }) => imageUrl),
    sku: skuInfoNO ? { id: skuInfoNO, name: skuInfoName ?? '', type: 1, imgUrl: mainPicture(item) ?? '' } : undefined,
  }
}

/** The item to purchase. */
export interface OfficialPurchaseProduct {
  productId: string
  price: number
  area?: string
  imgUrl?: string
  productName: string
  skuNo?: string
  brandId?: string | number
  brandName?: string
  categoryId: number
  categoryName?: string
}

const OfficialCountryNames: Record<string, string> = {
  AUD: '澳大利亚',
  CAN: '加拿大',
  FR: '法国',
  FRF: '法国',
  KRW: '韩国',
  KR: '韩国',
  GBP: '英国',
  UK: '英国',
  JPY: '日本',
  HKD: '中国香港',
  HK: '中国香港',
  USA: '美国',
  CHN: '中国',
  BEL: '比利时',
  DEN: '丹麦',
  GER: '德国',
  IRL: '爱尔兰',
  ITA: '意大利',
  LUX: '卢森堡',
  MON: '摩纳哥',
  ESP: '西班牙',
  EU: '欧洲',
}

export function purchaseProduct(item: OfficialProduct, productId: string): OfficialPurchaseProduct {
  const {
    skuNo,
    productName,
    brandId,
    brandName,
    categoryId,
    categoryName,
    productImageList = [],
    productPriceList,
  } = item
  const { price = 0, country } = referencePrice(productPriceList)
  return {
    productId,
    price,
    area: country === MAINLAND || !country ? country : OfficialCountryNames[country],
    imgUrl: mainPicture(item) ?? productImageList[0]?.imageUrl,
    skuNo,
    productName,
    brandId,
    brandName,
    categoryId,
    categoryName,
  }
}

/** A request to the official-price service to find an item. */
export interface OfficialPurchase {
  productId?: string
  /** A condition. */
  fineness: string
  unitPrice: string
  quantity: string
  cutOffTime?: string
  remark: string
}
