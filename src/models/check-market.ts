import { serverNow } from '@/utils/clock'
import type { OfficialPrice } from './check-price'

/** A style of the second-hand market. */
export interface MarketSku {
  skuNo: string
  skuName: string
  imgUrl?: string
  /** The condition that the price is for. */
  condition?: string
  /** The average; 0 is none. */
  price?: number
  /** How long ago somebody looked up the style. */
  content?: string
}

/** All that is known of a style. */
export interface MarketSkuArchive {
  skuNo: string
  skuName: string
  imgUrl?: string
  /** The official price; 0 is none. */
  price?: number
  categoryName?: string
  brandName?: string
  color?: string
  skuPattern?: string
  material?: string
  /** The size in the maker's words, and as measured. */
  skuMeasure?: string
  size?: string
  officialNo?: string | number
  remark?: string
  imgList?: { imageUrl: string }[]
  priceList?: OfficialPrice[]
}

/** The second-hand prices of a style, by condition. */
export interface MarketAnalysis {
  /** The size of the sample, from "A" to "D"; empty if nothing was sold. */
  levelName?: string
  marketList?: {
    conditionName?: string
    avgPrice: number
    /** The share of sales between both prices: "1200~1500". */
    productPercent: string | number
    intervalPrice?: string
  }[]
}
/** Four marks for the size of the sample, filled or empty. */
export const sampleMarks = (level: string) => {
  const filled = 4 - 'ABCD'.indexOf(level)
  return level && filled <= 4 ? [1, 2, 3, 4].map((mark) => mark <= filled) : []
}

/** A peer's item on the marketplace. */
export interface MarketShowcaseItem {
  productId: string
  imgUrl?: string
  conditionName?: string
  productName: string
  /** The peer price. */
  sellPrice: number
  onlineDate?: string
}

/** A picture that a dealer has sent to the group. */
export interface ChatImageHit {
  imgUrl: string
  userId: string
  userName?: string
  portraitUri?: string
  msgTimestamp: number
  msgUid: string
}
export interface ChatImageSearch {
  imgUrl: string
  /** The style's page and the gallery spell it differently. */
  KeyWords?: string
  keyWords?: string
  score: number
  intAttr2Operator: number
  startTime: string
  endTime: string
}
/** A picture of the chat in the viewer, with its sender. */
export interface PreviewImageItem {
  url: string
  user?: { userId: string; userName?: string; portraitUri?: string }
  text?: string
  sentTime?: number
  messageId?: string
}
export const previewOf = ({
  imgUrl,
  userId,
  userName,
  portraitUri,
  msgTimestamp,
  msgUid,
}: ChatImageHit): PreviewImageItem => ({
  url: imgUrl,
  user: { userName, userId, portraitUri },
  sentTime: msgTimestamp,
  messageId: msgUid,
})

const MINUTE = 60_000
/** How long ago something was sent. */
export function sentAgo(time: number, now = serverNow()) {
  const age = now - time
  if (age <= MINUTE) return '1分钟前发布'
  if (age <= 60 * MINUTE) return `${Math.floor(age / MINUTE)}分钟前发布`
  return age <= 1440 * MINUTE
    ? `${Math.floor(age / MINUTE / 60)}小时前发布`
    : `${Math.floor(age / MINUTE / 1440)}天前发布`
}
