import type { OfficialBrands } from '@/models/good/sku'
import { officialPrice } from '@/utils/request/side-services'

export const checkPriceService = {
  getCpBrands: () => officialPrice.get<OfficialBrands>('/api/Product/BrandList')({ id: 1, count: 0 }),
  getBagListByImage: officialPrice.get('/api/Product/ProductByImage'),
  getDetail: officialPrice.get('/api/Product/ProductDetail'),
  submitFeedback: officialPrice.post('/api/Product/DocumentingFeedback'),
  getFeedbackList: () => officialPrice.get('/api/Product/FeedbackType')({}),
  getPopularStyle: () => officialPrice.get('/api/Product/PopularSku')({}),
  addPurchase: officialPrice.post('/api/Product/AddPurchaseRecord'),
  getKeywordSearchList: officialPrice.get('/api/Product/ProductByKeyword'),
  getQHNewByUser: officialPrice.get('/api/Product/SearchImageRecord'),
  getUserSearchKey: officialPrice.get('/api/Product/SearchKeywordRecord'),
  deleteUserSearchKey: officialPrice.post('/api/Product/DeleteKeywordRecord'),
  getNewPublicCommodity: officialPrice.get('/api/Product/NewPublicCommodity'),
  getRisePriceRank: officialPrice.get('/api/Product/RisePriceRank'),
  getRecentlyRisePriceRank: officialPrice.get('/api/Product/RecentlyRisePriceRank'),
  onSaleTotal: () => officialPrice.get('/api/Product/OnSaleTotal')(),

  getListByImage: officialPrice.post('/api/ALiSearch/AliSearchByImage'),
  getListByImageAgain: officialPrice.post('/api/ALiSearch/ALiSearchByAgainAsync'),
  getWjListByImage: officialPrice.post('/api/ALiSearch/ALiSearchAccessoriesByPicAsync'),
  getUserHistory: officialPrice.post('/api/ALiSearch/GetQHNewByUser'),

  getPriceIncreaseLeaderboardList: officialPrice.get('/api/Leaderboard/PriceIncreaseLeaderboardList'),
  hotLeaderboardList: officialPrice.get('/api/Leaderboard/HotLeaderboardList'),
  newPublicCommodity: officialPrice.get('/api/Leaderboard/NewPublicCommodity'),

  historyUploadList: officialPrice.get('/api/Home/HistoryUploadList'),
  deleteHistoryUpload: officialPrice.post('/api/Home/DeleteHistoryUpload'),
  historyViewList: officialPrice.get('/api/Home/HistoryViewList'),
  rankBrandList: () => officialPrice.get('/api/Home/RankBrandList')(),
}
