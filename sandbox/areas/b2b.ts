/*
 * Answers the requests of the marketplace where merchants offer goods to each other: searches by
 * words or picture, details, shop pages, and a merchant's own list with offering and withdrawing.
 * Goods are joined with their merchant and shop into offers, which are filtered, sorted, paged and
 * turned into rows. Results are kept for the user as plain goods under a resultId. Later pages of
 * the searches read them back and look up the offers anew, so goods that have left the marketplace
 * drop out.
 */
import type {
  AnsweredLinkman,
  B2BOwnProduct,
  B2BOwnQuery,
  B2BProduct,
  B2BProductDetail,
  B2BRecommendation,
  B2BSearchQuery,
} from '@/models/b2b'
import { GoodType, isOffShelf } from '@/models/good/states'
import { videoOf, picturesOf } from '@/models/good/record'
import { HIDDEN } from '@/models/hidden'
import { getDicName } from '@/models/source-item'
import { brands } from '../constants/brands.ts'
import { categories, dictionaries, materials, optionName, parentOf } from '../constants/dictionaries.ts'
import { type Context, refuse } from '../store/context.ts'
import { crowdOf, inWords } from '../store/good-form.ts'
import { isOverdue, storedResult, search } from '../store/good-search.ts'
import {
  called,
  channelsOf,
  type Good,
  checkInStock,
  goodsOf,
  inStock,
  isOnMarketplace,
  marketState,
  mediaForPeers,
  offerToPeers,
  sharesGoods,
} from '../store/goods.ts'
import type { Merchant, Shop } from '../store/merchant.ts'
import { shownIn } from '../store/photos.ts'
import { chosenGood, need, pricesFor, seesPrice, visibleGoods } from '../store/rights.ts'
import { rememberSearch } from '../store/searches.ts'
import { among } from '../utils/filters.ts'
import { daysAgo } from '../utils/time.ts'
import { type Loose, type OpenOperations, type Operations, paged } from './operations.ts'

interface Offer {
  good: Good
  merchant: Merchant
  shop: Shop
}

/**
 * Throws if no dictionary has that name or if it has no options, so pass only names that exist
 * there. Ids become strings for the client.
 */
const optionsOf = (name: string) =>
  dictionaries.find(({ value }) => value === name)!.option!.map(({ id, name }) => ({ id: String(id), name }))
const brandOptions = brands.map(({ brandId, nameEn }) => ({ id: brandId, name: nameEn }))

// The goods that merchants offer each other, including those that were sold lately.

const offersOf = (merchant: Merchant): Offer[] =>
  goodsOf(merchant)
    .filter((good) => marketState(good) === 3)
    .map((good) => ({ good, merchant, shop: merchant.shops.find(({ shopId }) => shopId === good.shopId)! }))
const allOffers = ({ world }: Context) => world.merchants.flatMap(offersOf)
/**
 * Market state 3 alone isn't enough for searches: without this test, goods sold lately would turn
 * up among the results.
 */
const forSale = ({ good }: Offer) => isOnMarketplace(good)
/**
 * Takes the last entry for peerPrice in priceChanges, else the time when the good was offered,
 * else that of its stocking in. With `||`, an empty offeredToPeers also falls through to
 * stockInDate.
 */
const updatedAt = ({ good }: Offer) =>
  good.priceChanges.findLast(({ key }) => key === 'peerPrice')?.time ?? (good.offeredToPeers || good.stockInDate)
/**
 * The dates are compared as text, which gives the order of time only while all of them share one
 * format that starts with the year.
 */
const latestFirst = (one: Offer, other: Offer) => updatedAt(other).localeCompare(updatedAt(one))
/** The goods that are still offered, as offers. */
function stillOffered(context: Context, goods: Good[]) {
  // Keyed by the good object itself, so that stored results, which hold goods and not offers, can
  // be looked up. A good without an offer yields an empty array and vanishes, while the rest keep
  // their order.
  const offers = new Map(allOffers(context).map((offer) => [offer.good, offer]))
  return goods.flatMap((good) => offers.get(good) ?? [])
}

const linkmenOf = ({ b2b }: Merchant): AnsweredLinkman[] =>
  b2b.linkmen.map(({ weChat: weChant, ...linkman }) => ({ ...linkman, weChant }))

/** Tells prices on the marketplace. Who may not see his own merchant's prices for peers doesn't see them here, either. */
function priceFor(context: Context) {
  const sees = seesPrice(context)
  return ({ good, merchant }: Offer) =>
    merchant === context.merchant && !sees(good, 'peerPrice') ? HIDDEN : Number(good.peerPrice)
}
function toRow(context: Context, offer: Offer): B2BProduct {
  const { good, shop } = offer
  const pictures = picturesOf(mediaForPeers(good))
  return {
    productId: good.id,
    productName: good.name,
    productImg: pictures[0] ?? '',
    productMaxImg: pictures[0] ?? '',
    productImgList: pictures,
    peerPrice: priceFor(context)(offer),
    conditionType: optionName('OldProductNewOrOld', good.productNewOrOld),
    updateDate: updatedAt(offer).slice(0, 16),
    onlineDate: good.stockInDate.slice(0, 16),
    shopId: shop.shopId,
    shopName: shop.shopName,
    shopLogo: shop.shopLogo,
    productStatus: isOffShelf(good) ? 2 : 1,
  }
}
const brandOf = (good: Good) => brands.find(({ brandId }) => brandId === good.brandId)?.nameEn ?? ''
const accessoriesOf = ({ good, merchant }: Offer) =>
  merchant.entries.accessories.filter(({ id }) => good.annexList.includes(id)).map(({ name }) => name)

function toDetail(context: Context, offer: Offer): B2BProductDetail {
  const { good } = offer
  const media = mediaForPeers(good)
  const told = (name: string) => inWords(good.choosable).find(({ key }) => key === name)?.value ?? ''
  return {
    ...toRow(context, offer),
    imgs: picturesOf(media),
    videoKey: videoOf(media) ?? '',
    categoryName: parentOf(good.productCategoryId)?.name ?? '',
    brandName: brandOf(good),
    originalNo: good.shopGoodNo,
    showNo: good.showCode,
    skuName: good.sku.name,
    skuNo: good.sku.id,
    laserEngraving: told('刻印'),
    productYear: told('年份'),
    producer: '',
    modelName: getDicName(GoodType, good.productType),
    materialInfo: [
      ...materials.filter(({ materialId }) => good.material.includes(materialId)).map(({ name }) => name),
      good.materialDescription,
    ]
      .filter(Boolean)
      .join('、'),
    specifications: good.dimension,
    suitableCrowdName: told('适用人群'),
    strattachments: accessoriesOf(offer).join(','),
  }
}

// Searches on the marketplace.

const known = [1, 4, 7]
/**
 * A crowd's position is its id in queries: '女' is 2. A crowd that isn't listed gets -1 from
 * indexOf.
 */
const crowds = ['', '男', '女', '通用']
const logOf = (searchType: number) => 100 + searchType
/**
 * Each word must occur in some text, but they may be in different ones: 'red bag' finds a good
 * named Bag whose color is Red. Empty words split into one empty string, which every text
 * contains, so a search without words matches.
 */
const containWords = (words: string, ...texts: (string | undefined)[]) =>
  words
    .trim()
    .toLowerCase()
    .split(/\s+/)
    .every((word) => texts.some((text) => text?.toLowerCase().includes(word)))

/**
 * Builds the test once per query and returns it for use on each offer. All conditions must hold;
 * those tested with `!` are skipped when they are missing, empty or 0.
 */
function matchesQuery(
  {
    shop_id,
    keyWords = '',
    searchType,
    category_id,
    brand_id,
    conditionType_id,
    minPrice,
    maxPrice,
    model_id,
    suitableCrowd_id,
    isMyselfShop,
  }: Partial<B2BSearchQuery>,
  context: Context,
) {
  const priceOf = priceFor(context)
  return (offer: Offer) => {
    const { good, merchant, shop } = offer
    // Categories other than 1, 4 and 7 are searched as 10: a good with parent category 5 is
    // matched as 10, not as 5.
    const category = Number(good.parentCategoryId)
    // The bounds are compared with the price as this user is shown it, not with good.peerPrice, so
    // a search by price doesn't give away a hidden one.
    const price = Number(priceOf(offer))
    return (
      (!shop_id || shop.shopId === shop_id) &&
      (!isMyselfShop || merchant === context.merchant) &&
      (searchType === 2
        ? containWords(keyWords, shop.shopName, merchant.name)
        : containWords(keyWords, good.name, good.articleContent, good.showCode, good.color, brandOf(good))) &&
      among(category_id, known.includes(category) ? category : 10) &&
      among(brand_id, good.brandId) &&
      among(conditionType_id, good.productNewOrOld) &&
      (!minPrice || price >= Number(minPrice)) &&
      (!maxPrice || price <= Number(maxPrice)) &&
      (!model_id || good.productType === model_id) &&
      among(suitableCrowd_id, crowds.indexOf(crowdOf(good)))
    )
  }
}
/**
 * A priceSort of 0 gives the latest first, 1 the cheapest first and other values the dearest
 * first. toSorted returns a new array and leaves the given one alone.
 */
function sortOffers(context: Context, offers: Offer[], priceSort = 0) {
  const shownPrice = priceFor(context)
  // A price that isn't a number counts as 0, since NaN in the comparison would count as a tie with
  // every other offer and spoil the order.
  const priceOf = (offer: Offer) => Number(shownPrice(offer)) || 0
  return offers.toSorted((one, other) =>
    priceSort ? (priceOf(one) - priceOf(other)) * (priceSort === 1 ? 1 : -1) : latestFirst(one, other),
  )
}

/** A page of the results. Later pages belong to the results of the first one, so that nothing shifts. */
function answerPage(
  context: Context,
  find: () => Offer[],
  { page_index, page_size, resultId }: Pick<B2BSearchQuery, 'page_index' | 'page_size' | 'resultId'>,
) {
  // `find` runs only for the first page. From page 2 on the stored goods are used, so `total`
  // stays that of the first search, and a page may hold fewer rows than page_size if goods were
  // withdrawn meanwhile.
  const found = page_index > 1 ? storedResult(context, resultId) : find().map(({ good }) => good)
  const { list, total } = paged(found, { pageIndex: page_index, pageSize: page_size })
  return {
    list: stillOffered(context, list),
    total,
    resultId: context.world.keep(context.user, found, page_index > 1 ? resultId : undefined),
  }
}

const findOffer = (context: Context, id: string) =>
  allOffers(context).find(({ good }) => good.id === id) ?? refuse('该商品已下架')

// The merchant's own goods on the marketplace.

/** The query has the sort order and the warehouses elsewhere than those of other lists of goods. */
const ownGoods = (context: Context, { status, timeSort = 1, keyWords, select }: Loose<B2BOwnQuery>) =>
  search(
    context,
    { keyWords, select, shortcut: { timeSort, wareHousrList: select?.wareHousrList } },
    visibleGoods(context).filter((good) => !isOffShelf(good) && marketState(good) === status),
  )

function ownRow(context: Context, good: Good): B2BOwnProduct {
  const { merchant } = context
  return {
    id: good.id,
    showCode: good.shopGoodNo || good.showCode,
    name: good.name,
    imgUrl: picturesOf(mediaForPeers(good))[0] ?? '',
    peerPrice: pricesFor(context)(good).peerPrice,
    productCount: inStock(good),
    wareHouse: merchant.warehouses.find(({ warehouseId }) => warehouseId === good.wareHouseId)!.name,
    stockInDate: good.stockInDate.slice(0, 10),
    status: good.status,
    overdue: isOverdue(merchant, good) ? 1 : 2,
    ...channelsOf(good),
    b2BOnSaleDate: (good.offeredToPeers || good.stockInDate).slice(0, 16),
  }
}

export const operations: Operations = {
  '/api/B2BProducts/SearchProductList': (query, context) => {
    // Only the first page is remembered, so paging doesn't record the same search again. Without a
    // search type the words go under 101.
    if (query.page_index === 1) rememberSearch(context.user, query.keyWords, logOf(query.searchType ?? 1))
    // On a shop's page its sold goods are listed, too.
    const { list, ...found } = answerPage(
      context,
      () =>
        sortOffers(
          context,
          allOffers(context).filter(
            (offer) => (query.shop_id || forSale(offer)) && matchesQuery(query, context)(offer),
          ),
          query.priceSort,
        ),
      query,
    )
    return { ...found, list: list.map((offer) => toRow(context, offer)) }
  },
  '/api/B2BProducts/ImgSearchProductList': (
    { imgUrl, resultId, priceSort, conditionType_id, productId, ...paging },
    context,
  ) => {
    const others = allOffers(context)
      .filter(forSale)
      .map(({ good }) => good)
      .filter(({ id }) => id !== productId)
    // Here the resultId, not the page number, decides whether the picture is matched again.
    const like = resultId
      ? storedResult(context, resultId)
      : shownIn(context.world, imgUrl, others, (good) => ({
          picture: picturesOf(mediaForPeers(good))[0],
          category: good.parentCategoryId,
        }))
    // The condition is filtered after the match, and `like` is stored without it, so another
    // condition or sort order can be used with the same resultId without matching the picture
    // again.
    const offers = stillOffered(context, like).filter(({ good }) => among(conditionType_id, good.productNewOrOld))
    const { list, total } = paged(priceSort ? sortOffers(context, offers, priceSort) : offers, {
      pageIndex: paging.page_index,
      pageSize: paging.page_size,
    })
    return {
      list: list.map((offer) => toRow(context, offer)),
      total,
      resultId: context.world.keep(context.user, like, resultId || undefined),
    }
  },
  '/api/B2BProducts/GetProductdetails': ({ id }, context) => toDetail(context, findOffer(context, id)),
  '/api/B2BProducts/GetShopDetails': ({ shop_id }, { world }) => {
    const merchant =
      world.merchants.find(({ shops }) => shops.some(({ shopId }) => shopId === shop_id)) ?? refuse('店铺不存在')
    const shop = merchant.shops.find(({ shopId }) => shopId === shop_id)!
    const offers = offersOf(merchant).filter((offer) => offer.shop === shop)
    // Goods that were sold lately are among the offers but not for sale, and they make up
    // off_shelf: 12 offers with 9 for sale give 3.
    const onShelf = offers.filter(forSale)
    return {
      shop_id,
      name: shop.shopName,
      logo: shop.shopLogo,
      mobile: shop.mobile,
      wx_no: '',
      shopShare: String(merchant.shareId),
      shopVip: true,
      linkmanList: linkmenOf(merchant),
      new_quantity: onShelf.filter((offer) => updatedAt(offer) >= daysAgo(7)).length,
      on_shelf: onShelf.length,
      off_shelf: offers.length - onShelf.length,
    }
  },
  '/api/B2BProducts/GetExposureList': (query, context) => {
    const { list, total } = paged(
      allOffers(context)
        .filter(({ merchant }) => merchant !== context.merchant)
        .toSorted(latestFirst),
      query,
    )
    // The tag depends on the place in the page, not on the good: rows 0 and 4 get 热门款, rows 2 and
    // 6 get 畅销款, and odd rows get none.
    return {
      total,
      list: list.map((offer, at): B2BRecommendation => ({
        ...toRow(context, offer),
        heatTag: ['热门款', '', '畅销款', ''][at % 4]!,
        attachments: accessoriesOf(offer),
        linkmanList: linkmenOf(offer.merchant),
      })),
    }
  },
  '/api/B2BProducts/AddUserVisitRecord': () => {},

  '/api/B2BProducts/GetSearchLogByType': ({ searchType }, { user }) =>
    (user.searches[logOf(searchType)] ?? []).slice(0, 10).map((keyWord) => ({ keyWord })),
  '/api/B2BProducts/DelUserSearchLog': ({ searchType }, { user }) => {
    delete user.searches[logOf(searchType)]
  },

  '/api/B2BProducts/GetList': (query, context) => {
    // A given resultId wins over the filters in the query: these have no effect until a request
    // without a resultId starts a new search.
    const found = query.resultId ? storedResult(context, query.resultId) : ownGoods(context, query)
    const { list, total } = paged(found, query)
    return {
      list: list.map((good) => ownRow(context, good)),
      total,
      resultId: context.world.keep(context.user, found, query.resultId),
    }
  },
  '/api/B2BProducts/GetStats': (query, context) => ({
    failCount: ownGoods(context, { ...query, status: 2 }).length,
    onSaleCount: ownGoods(context, { ...query, status: 3 }).length,
  }),
  /** Offers all of the goods, or none if one is refused. */
  '/api/B2BProducts/BatchUpload': ({ param }, context) => {
    need(context, 'other_b2b')
    if (!sharesGoods(context.merchant)) refuse('请先在设置中开启VornexB2B上传')
    const goods = param.map(({ id }) => chosenGood(context, id))
    for (const good of goods) {
      checkInStock(good)
      // Negated rather than written as `<= 100`, so that a price that isn't a number is refused as
      // well. 100 is refused, 101 passes.
      if (!(Number(good.peerPrice) > 100)) refuse(`${called(good)}同行价需>100`)
    }
    for (const good of goods) offerToPeers(good, true)
  },
  '/api/B2BProducts/OffShelf': ({ param }, context) => {
    need(context, 'other_b2b')
    // map looks up all of the goods before the loop withdraws the first, so a refused id stops the
    // request before anything has changed.
    for (const good of param.map(({ id }) => chosenGood(context, id))) offerToPeers(good, false)
  },
}

/** The dictionary service of the marketplace, which has a token of its own and no users. */
export const open: OpenOperations = {
  '/dictionary/api/Product/getDictionaryList': () => ({
    attachments: optionsOf('Accessory'),
    category: categories.map(({ id, name }) => ({ id: String(id), name })),
    models: [],
    useBrands: brandOptions,
    imgBrands: brandOptions.slice(0, 8),
    conditionType: optionsOf('OldProductNewOrOld'),
    source: optionsOf('ProductSource'),
  }),
}
