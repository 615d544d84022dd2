/*
 * Binds the operations of the official-price service: searches by photo and keyword, product
 * details, feedback, leaderboards and the user's histories. Entries without an arrow take their
 * parameters from the caller; the arrow functions fix them or send none. Nothing here reads the
 * session, so where a `userId` is asked for, the caller has to supply it. Only `addPurchase`
 * announces a change; after deleting keywords or uploads, it is up to the caller to update what
 * shows them.
 */
import type {
  LeaderboardRow,
  OfficialFeedback,
  OfficialFeedbackType,
  OfficialProduct,
  OfficialPurchase,
  OfficialResultRow,
  OfficialUploadRecord,
  OfficialViewItem,
  RankBrandGroup,
} from '@/models/check-price'
import type { OfficialBrands } from '@/models/good/sku'
import { officialPrice } from '@/utils/request/side-services'
import { changes } from './changes'

/**
 * Shared by the searches by photo and by keyword, which each add what is looked for.
 */
interface Paged {
  pageIndex: number
  pageSize: number
  userId: string
}
/**
 * Shared by the three leaderboards that are asked by category; the hot one demands a `dataRange`
 * as well.
 */
interface Ranked {
  category: number
  brandId?: number
}

export const checkPriceService = {
  // The parameters are fixed here, so callers can't narrow the brands down or ask for counts.
  getCpBrands: () => officialPrice.get<OfficialBrands>('/api/Product/BrandList')({ id: 1, count: 0 }),
  getBagListByImage: officialPrice.getList<OfficialResultRow, Paged & { imageUrl: string }>(
    '/api/Product/ProductByImage',
  ),
  getKeywordSearchList: officialPrice.getList<OfficialResultRow, Paged & { keyword: string }>(
    '/api/Product/ProductByKeyword',
  ),
  getDetail: officialPrice.get<
    OfficialProduct,
    { productId: string; resultId: string; userId: string; skuNo: string; notRecord: boolean }
  >('/api/Product/ProductDetail'),
  // One answer brings both lists, whose entries have the same type, so a form needs no second
  // request for the details.
  getFeedbackList: () =>
    officialPrice.get<{ resultList: OfficialFeedbackType[]; detailList: OfficialFeedbackType[] }>(
      '/api/Product/FeedbackType',
    )({}),
  submitFeedback: officialPrice.post<unknown, OfficialFeedback>('/api/Product/DocumentingFeedback'),
  addPurchase: changes(
    'officialPurchase',
    officialPrice.post<unknown, OfficialPurchase>('/api/Product/AddPurchaseRecord'),
  ),
  getUserSearchKey: officialPrice.getList<string, { userId: string }>('/api/Product/SearchKeywordRecord'),
  deleteUserSearchKey: officialPrice.post<unknown, { userId: string }>('/api/Product/DeleteKeywordRecord'),
  // The data is the bare number, with no object around it.
  onSaleTotal: () => officialPrice.get<number>('/api/Product/OnSaleTotal')(),

  hotLeaderboardList: officialPrice.getList<LeaderboardRow, Ranked & { dataRange: number }>(
    '/api/Leaderboard/HotLeaderboardList',
  ),
  newPublicCommodity: officialPrice.getList<LeaderboardRow, Ranked>('/api/Leaderboard/NewPublicCommodity'),
  getPriceIncreaseLeaderboardList: officialPrice.getList<LeaderboardRow, Ranked>(
    '/api/Leaderboard/PriceIncreaseLeaderboardList',
  ),
  rankBrandList: () => officialPrice.getList<RankBrandGroup>('/api/Home/RankBrandList')(),

  historyUploadList: officialPrice.getList<OfficialUploadRecord, { queryCount: number; category?: number }>(
    '/api/Home/HistoryUploadList',
  ),
  deleteHistoryUpload: officialPrice.post<unknown, { category: number }>('/api/Home/DeleteHistoryUpload'),
  historyViewList: officialPrice.getList<OfficialViewItem, { isAll: boolean }>('/api/Home/HistoryViewList'),

  // Not used by any page: newer operations have replaced them
  getPopularStyle: () => officialPrice.get('/api/Product/PopularSku')({}),
  getQHNewByUser: officialPrice.get('/api/Product/SearchImageRecord'),
  getNewPublicCommodity: officialPrice.get('/api/Product/NewPublicCommodity'),
  getRisePriceRank: officialPrice.get('/api/Product/RisePriceRank'),
  getRecentlyRisePriceRank: officialPrice.get('/api/Product/RecentlyRisePriceRank'),
  getListByImage: officialPrice.post('/api/ALiSearch/AliSearchByImage'),
  getListByImageAgain: officialPrice.post('/api/ALiSearch/ALiSearchByAgainAsync'),
  getWjListByImage: officialPrice.post('/api/ALiSearch/ALiSearchAccessoriesByPicAsync'),
  getUserHistory: officialPrice.post('/api/ALiSearch/GetQHNewByUser'),
}
