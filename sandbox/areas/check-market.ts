/*
 * Answers requests about what a style sells for: lists and searches, an estimate per condition,
 * the style's details and similar goods of other merchants. The handlers sit in a map keyed by
 * request path and take the parameters plus a context with world, user and merchant. Lists of
 * styles share one row shape through rowOf, while handlers that need a single style look it up
 * with findStyle. The analysis handler writes to world.priceChecks.market, and the newest and
 * hottest lists read that same array, so they follow what has been analysed.
 */
import type { MarketShowcaseItem, MarketSku } from '@/models/check-market'
import { shownPrice } from '@/models/check-price'
import { picturesOf } from '@/models/good/record'
import { optionName } from '../constants/dictionaries.ts'
import { type Style, numberOf, pictureOf, shownBy, styleHas, styles } from '../constants/styles.ts'
import { refuse } from '../store/context.ts'
import { goodsOf, isOnMarketplace, mediaForPeers } from '../store/goods.ts'
import { shownIn } from '../store/photos.ts'
import { latestStyles, timeSinceLookup, ranking } from '../store/price-checks.ts'
import { type Operations, paged } from './operations.ts'

/** The conditions, and which part of the best price a used item in them is worth. */
const conditions: [name: string, share: number][] = [
  ['99新', 1],
  ['95新', 0.92],
  ['9新', 0.83],
  ['85新', 0.71],
]
/**
 * Halves round up, so 250 gives 300, and anything below 50 becomes 0.
 */
const toHundreds = (price: number) => Math.round(price / 100) * 100

/**
 * A style without a worth gets a blank condition, so the row doesn't claim a best condition that
 * has no price.
 */
const rowOf = (style: Style, content?: string): MarketSku => ({
  skuNo: numberOf(style),
  skuName: style.productName,
  imgUrl: pictureOf(style),
  condition: style.worth ? conditions[0]![0] : '',
  price: style.worth,
  content,
})
/**
 * Accepts either number of a style, and the first match wins. An unknown number ends in refuse, so
 * callers use the result without a check.
 */
const findStyle = (skuNo: string) =>
  styles.find((style) => [numberOf(style), style.wgSkuNo].includes(skuNo)) ?? refuse('未找到该款式')

/**
 * In the hot list the brand filter runs before the slice, so pageSize counts rows of the chosen
 * brand.
 */
export const operations: Operations = {
  '/market/api/SearchMarket/GetNewSearchMarketList': ({ pageSize }, { world }) =>
    latestStyles(world.priceChecks.market)
      .slice(0, pageSize)
      .map(({ style, time }) => rowOf(style, timeSinceLookup(time))),
  '/market/api/SearchMarket/GetHotSearchMarketList': ({ rankType, brandId, pageSize }, { world }) =>
    ranking(world.priceChecks.market, rankType === 2 ? 30 : 7)
      .filter(({ brandID }) => !brandId || brandID === String(brandId))
      .slice(0, pageSize)
      .map((style) => rowOf(style)),
  '/market/api/SearchMarket/GetHotSkuKeywords': () =>
    [...new Set(styles.map(({ family }) => family))].slice(0, 10).map((skuName) => ({ skuName })),

  '/market/api/SearchMarket/GetSkuListByKeyword': ({ keyword }) =>
    styles.filter(styleHas(keyword)).map((style) => rowOf(style)),
  '/market/api/SearchMarket/GetSkuListByImg': ({ imgUrl, ...page }, { world }) =>
    paged(shownIn(world, imgUrl, styles, shownBy), page).list.map((style) => rowOf(style)),
  '/market/api/SearchMarket/AddSearchSkuFeedback': ({ imgUrl }) => {
    if (!imgUrl) refuse('请上传图片')
  },

  '/market/api/SearchMarket/GetSearchMarketAnalyses': ({ skuNo }, { world, user: { userId } }) => {
    const style = findStyle(skuNo)
    // Recorded before the worth is checked, so a style without a price still enters the lists. New
    // entries go to the front.
    world.priceChecks.market.unshift({ userId, style, time: Date.now() })
    if (!style.worth) return { levelName: '', marketList: [] }
    return {
      levelName: 'ABCD'[styles.indexOf(style) % 4]!,
      marketList: conditions.map(([conditionName, share], at) => {
        // With a worth of 10000, the second condition averages 9200. Its range is worked out from
        // that rounded average: 8556 and 9752 become 8600~9800, and its percentage is 84 - 7 = 77.
        const avgPrice = toHundreds(style.worth * share)
        return {
          conditionName,
          avgPrice,
          productPercent: `${84 - at * 7}%`,
          intervalPrice: `${toHundreds(avgPrice * 0.93)}~${toHundreds(avgPrice * 1.06)}`,
        }
      }),
    }
  },
  '/market/api/SearchMarket/GetSearchMarketSkuDetail': ({ skuNo }) => {
    const style = findStyle(skuNo)
    const {
      productName,
      categoryName,
      brandName,
      color,
      spec,
      size,
      skuno,
      productNote,
      productImageList,
      officialPrices,
    } = style
    return {
      skuNo: numberOf(style),
      skuName: productName,
      imgUrl: pictureOf(style),
      price: shownPrice(officialPrices).price,
      categoryName,
      brandName,
      color,
      skuPattern: '',
      material: spec,
      skuMeasure: '',
      size,
      officialNo: skuno,
      remark: productNote,
      imgList: productImageList.map(({ imgUrl }) => ({ imageUrl: imgUrl })),
      priceList: officialPrices,
    }
  },
  '/market/api/SearchMarket/GetSearchMarketB2BSimilar': ({ skuNo, ...page }, { world, merchant }) => {
    const { brandID, family } = findStyle(skuNo)
    // The asking merchant is left out by object identity, so merchant must be the very object held
    // in world.merchants.
    const goods = world.merchants
      .filter((one) => one !== merchant)
      .flatMap(goodsOf)
      .filter(isOnMarketplace)
      .filter(({ brandId }) => brandId === brandID)
    // Goods whose name contains the family move to the front, and the rest of the brand follows.
    // The sort is stable and works on the new array from filter, so no merchant's own list is
    // reordered.
    const found = goods.sort((one, other) => Number(other.name.includes(family)) - Number(one.name.includes(family)))
    const { list, total } = paged(found, page)
    return {
      total,
      list: list.map((good): MarketShowcaseItem => ({
        productId: good.id,
        imgUrl: picturesOf(mediaForPeers(good))[0] ?? '',
        conditionName: optionName('OldProductNewOrOld', good.productNewOrOld),
        productName: good.name,
        sellPrice: Number(good.peerPrice),
        onlineDate: good.onSaleDate.replace(' ', 'T'),
      })),
    }
  },
}
