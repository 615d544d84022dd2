/*
 * Answers the official price requests: brand lists, search by photo or keyword, product details,
 * each user's history, leaderboards and feedback. Most answers start from the shared styles,
 * narrow them, and map them to the row shape that the request expects. Searches and detail views
 * also leave records in world.priceChecks (photos, words and looks), which the history requests
 * read and the hot leaderboard ranks. Those records belong to all users together, so personal
 * histories go through ofUser. GET parameters arrive as texts and are converted or compared as
 * texts here, while the other requests carry typed values.
 */
import {
  type LeaderboardRow,
  type OfficialResultRow,
  type OfficialViewItem,
  officialCategories,
  shownPrice,
} from '@/models/check-price'
import { type Style, brandsOf, pictureOf, shownBy, styleHas, styles } from '../constants/styles.ts'
import { type Context, refuse } from '../store/context.ts'
import { shownIn } from '../store/photos.ts'
import { type Look, latestStyles, timeSinceLookup, ranking } from '../store/price-checks.ts'
import { day } from '../utils/time.ts'
import { type Operations, paged } from './operations.ts'

/** The values of a GET request, which are all texts. */
type Texts<Name extends string> = Partial<Record<Name, string>>
/**
 * Number turns a missing value into NaN, not into a default, so callers should send both.
 */
const pageOf = ({ pageIndex, pageSize }: Texts<'pageIndex' | 'pageSize'>) => ({
  pageIndex: Number(pageIndex),
  pageSize: Number(pageSize),
})

/**
 * Drops the first character and reads the rest as a number, so "X0012" becomes 12. This is the
 * productId in the answers, and ProductDetail finds a style by the same conversion. It is separate
 * from the numberOf that check-market.ts imports.
 */
const numberOf = ({ wgSkuNo }: Style) => Number(wgSkuNo.slice(1))
/**
 * Also serves as a filter on the price increase board, where a price of 0 drops the style.
 */
const priceOf = ({ officialPrices }: Style) => shownPrice(officialPrices).price
const toResultRow = (style: Style): OfficialResultRow => ({
  productId: numberOf(style),
  imageUrl: pictureOf(style),
  productName: style.productName,
  skuNo: style.skuno,
  series: style.family,
  brandId: Number(style.brandID),
  categoryId: style.categoryID,
  price: priceOf(style),
})
const toViewItem = ({ style, time }: Look): OfficialViewItem => ({
  productId: numberOf(style),
  mainImageLocalUrl: pictureOf(style),
  price: priceOf(style),
  dateDifferenceDescribe: timeSinceLookup(time),
})
const toLeaderboardRow = (style: Style): LeaderboardRow => ({
  productId: numberOf(style),
  productName: style.productName,
  brandName: style.brandName,
  price: priceOf(style),
  officialSkuNo: style.skuno,
  mainImageLocalUrl: pictureOf(style),
})

type Board = Texts<'category' | 'brandId' | 'dataRange'>
/**
 * Takes the board's parameters first and returns a test for filter. The category is required: a
 * missing one becomes NaN, which equals nothing, so the board stays empty. A missing or empty
 * brandId lets every brand through.
 */
const isOnBoard =
  ({ category, brandId }: Board) =>
  (style: Style) =>
    style.categoryID === Number(category) && (!brandId || style.brandID === brandId)

/**
 * The ids follow from the position, here 1 to 3 and below 11 to 14. A new entry in the middle
 * would shift the ids after it.
 */
const results = ['没有我要找的商品', '品牌识别错误', '其他'].map((name, at) => ({ id: at + 1, name }))
const details = ['价格不准确', '图片不符', '商品信息有误', '其他'].map((name, at) => ({ id: at + 11, name }))

const ofUser = <T extends { userId: string }>(list: T[], { user }: Context) =>
  list.filter(({ userId }) => userId === user.userId)

/**
 * The increase board derives its rate from the product number, so a style keeps the same rate on
 * every request. Number 1000 gives 13000 % 190 = 80, hence 2 + 8 = 10, and rates run from 2 to
 * 20.9.
 */
export const operations: Operations = {
  'GET /price/api/Product/BrandList': () => {
    // The destructuring goes by position, so officialCategories must keep bags, watches and
    // jewelry in this order.
    const [bagBrandList, watchBrandList, jewelryBrandList] = officialCategories.map(({ id }) =>
      brandsOf(id).map(({ brandId, nameEn, nameCn }) => ({ id: brandId, name: `${nameEn}/${nameCn}` })),
    )
    return { bagBrandList, watchBrandList, jewelryBrandList }
  },
  'GET /price/api/Home/RankBrandList': () =>
    officialCategories.map(({ id }) => ({
      category: id,
      data: brandsOf(id).map(({ brandId, nameCn }) => ({ brandId: Number(brandId), brandName: nameCn })),
    })),
  'GET /price/api/Product/OnSaleTotal': () => 126_850,

  'GET /price/api/Product/ProductByImage': ({ imageUrl = '', ...page }, context) => {
    const {
      world: { priceChecks },
      user: { userId },
    } = context
    const rows = shownIn(context.world, imageUrl, styles, shownBy).map(toResultRow)
    if (imageUrl) {
      // The lookahead keeps "/storage/" itself in the text. Without this step, one photo sent with
      // and without its host would count as two records. Addresses of another form stay as they
      // are.
      const address = imageUrl.replace(/^https?:\/\/[^/]+(?=\/storage\/)/, '') // without the host, as records store it
      // A repeated photo moves to the front with a new time instead of appearing twice. Its
      // category is that of the first result, or 1 when nothing was found.
      priceChecks.photos = [
        { userId, imageUrl: address, category: rows[0]?.categoryId ?? 1, time: Date.now() },
        ...priceChecks.photos.filter((photo) => photo.userId !== userId || photo.imageUrl !== address),
      ]
    }
    return paged(rows, pageOf(page)).list
  },
  'GET /price/api/Product/ProductByKeyword': (
    { keyword = '', ...page },
    { world: { priceChecks }, user: { userId } },
  ) => {
    // The trimmed text is for the history alone, and the search below uses the keyword as given.
    // Blank input leaves no record, whereas words without any result are still remembered.
    const words = keyword.trim()
    if (words)
      priceChecks.words = [
        { userId, words },
        ...priceChecks.words.filter((one) => one.userId !== userId || one.words !== words),
      ]
    return paged(styles.filter(styleHas(keyword)).map(toResultRow), pageOf(page)).list
  },
  'GET /price/api/Product/ProductDetail': ({ productId, notRecord }, { world: { priceChecks }, user: { userId } }) => {
    const style = styles.find((one) => numberOf(one) === Number(productId)) ?? refuse('未找到该商品')
    // Only the text "true" prevents the record. Repeated looks stay as separate entries, unlike
    // words and photos, and unshift keeps the newest first.
    if (notRecord !== 'true') priceChecks.looks.unshift({ userId, style, time: Date.now() })
    const {
      productName,
      skuno,
      brandID,
      brandName,
      categoryID,
      categoryName,
      color,
      size,
      spec,
      productMarket,
      productNote,
      status,
      vnxSkuNo,
    } = style
    // The first image gets type 1 and the others 0. skuInfoName carries the product name only if
    // there is a vnxSkuNo.
    return {
      productName,
      skuNo: skuno,
      brandId: Number(brandID),
      brandName,
      categoryId: categoryID,
      categoryName,
      color,
      size,
      spec,
      productMarket,
      productNote,
      status,
      skuInfoNO: vnxSkuNo,
      skuInfoName: vnxSkuNo && productName,
      productImageList: style.productImageList.map(({ imgUrl }, at) => ({ imageUrl: imgUrl, type: at ? 0 : 1 })),
      productPriceList: style.officialPrices,
    }
  },

  'GET /price/api/Product/SearchKeywordRecord': (_, context) =>
    ofUser(context.world.priceChecks.words, context)
      .slice(0, 20)
      .map(({ words }) => words),
  '/price/api/Product/DeleteKeywordRecord': (_, { world: { priceChecks }, user }) => {
    priceChecks.words = priceChecks.words.filter(({ userId }) => userId !== user.userId)
  },
  'GET /price/api/Home/HistoryUploadList': ({ queryCount, category }, context) =>
    ofUser(context.world.priceChecks.photos, context)
      .filter((photo) => !category || photo.category === Number(category))
      .slice(0, Number(queryCount))
      .map((photo) => ({ imageUrl: photo.imageUrl, category: photo.category })),
  '/price/api/Home/DeleteHistoryUpload': ({ category }, { world: { priceChecks }, user }) => {
    // Keeps photos that belong to someone else or to another category. The comparison is strict,
    // so category must be a number here, unlike the text in HistoryUploadList.
    priceChecks.photos = priceChecks.photos.filter(
      (photo) => photo.userId !== user.userId || photo.category !== category,
    )
  },
  'GET /price/api/Home/HistoryViewList': ({ isAll }, context) => {
    const { looks } = context.world.priceChecks
    // With isAll the looks of all users count, otherwise those of the caller.
    return latestStyles(isAll === 'true' ? looks : ofUser(looks, context))
      .slice(0, 12)
      .map(toViewItem)
  },

  'GET /price/api/Leaderboard/HotLeaderboardList': (board, { world: { priceChecks } }) =>
    ranking(priceChecks.looks, board.dataRange === '1' ? 30 : 7)
      .filter(isOnBoard(board))
      .slice(0, 50)
      .map(toLeaderboardRow),
  'GET /price/api/Leaderboard/NewPublicCommodity': (board) =>
    styles.filter(isOnBoard(board)).map((style) => {
      // The age comes from the position in the full list, not in the filtered one, so a filter
      // never changes a style's date. Position 0 is 1 day old, position 1 is 6 days and position 2
      // is 11.
      const online = day(Date.now() - (styles.indexOf(style) * 5 + 1) * 86_400_000)
      // Renames two fields of the shared row for this board and passes the others on unchanged.
      const { officialSkuNo: skuNo, mainImageLocalUrl: imageUrl, ...row } = toLeaderboardRow(style)
      return { ...row, skuNo, imageUrl, onlineYear: online.slice(0, 4), onlineAt: online.slice(5) }
    }),
  'GET /price/api/Leaderboard/PriceIncreaseLeaderboardList': (board) =>
    styles
      .filter(isOnBoard(board))
      .filter(priceOf)
      .map((style) => ({ ...toLeaderboardRow(style), rate: 2 + ((numberOf(style) * 13) % 190) / 10 }))
      .sort((one, other) => other.rate - one.rate),

  'GET /price/api/Product/FeedbackType': () => ({ resultList: results, detailList: details }),
  '/price/api/Product/DocumentingFeedback': ({ feedbackType, questionType, otherContext }) => {
    // feedbackType picks the list by index, 0 for results and 1 for details. Type 1 with question
    // 14 is found, but type 0 with 14 is refused, as is any other feedbackType.
    const type = [results, details][feedbackType]?.find(({ id }) => id === questionType) ?? refuse('请选择反馈类型')
    if (type.name === '其他' && !otherContext?.trim()) refuse('请输入备注')
  },
  '/price/api/Product/AddPurchaseRecord': ({ fineness, unitPrice, quantity, productId }) => {
    if (!styles.some((style) => numberOf(style) === Number(productId))) refuse('未找到该商品')
    // The negated comparisons also refuse texts that are no numbers, since NaN > 0 is false. A
    // plain unitPrice <= 0 would let them pass.
    if (!fineness || !(Number(unitPrice) > 0) || !(Number(quantity) >= 1)) refuse('请填写完整的采购信息')
  },
}
