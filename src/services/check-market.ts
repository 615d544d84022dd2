import { marketData } from '@/utils/request/side-services'

export const checkMarketService = {
  getNewSearchMarketList: () => marketData.post('/api/SearchMarket/GetNewSearchMarketList')({ pageSize: 9 }),
  getHotSearchMarketList: marketData.post('/api/SearchMarket/GetHotSearchMarketList'),
  getHotSkuKeywords: () => marketData.post('/api/SearchMarket/GetHotSkuKeywords')(),
  getSkuListByImg: marketData.post('/api/SearchMarket/GetSkuListByImg'),
  addSearchSkuFeedback: marketData.post('/api/SearchMarket/AddSearchSkuFeedback'),
  getSkuListByKeyword: marketData.post('/api/SearchMarket/GetSkuListByKeyword'),
  getSearchMarketAnalyses: marketData.post('/api/SearchMarket/GetSearchMarketAnalyses'),
  getSearchMarketSkuDetail: marketData.post('/api/SearchMarket/GetSearchMarketSkuDetail'),
  getSearchMarketB2BSimilar: marketData.post('/api/SearchMarket/GetSearchMarketB2BSimilar'),
}
