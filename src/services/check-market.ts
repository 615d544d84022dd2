import type { MarketAnalysis, MarketShowcaseItem, MarketSku, MarketSkuArchive } from '@/models/check-market'
import { marketData } from '@/utils/request/side-services'
import type { PageData } from '@/utils/request/types'

/** `channel` is this app. */
interface Asked { channel: 1; merchantId: string }
interface AskedByUser extends Asked { userId: string }
/** The archive's own page names the picture `imageUrl`, and is no look at the market. */
interface OneStyle extends Asked { skuNo: string; imgUrl?: string; imageUrl?: string; isRecord?: false }

export const checkMarketService = {
  getNewSearchMarketList: () => marketData.post<MarketSku[]>('/api/SearchMarket/GetNewSearchMarketList')({ pageSize: 9 }),
  getHotSearchMarketList: marketData.post<MarketSku[], { rankType: number; brandId?: number; pageSize: number }>('/api/SearchMarket/GetHotSearchMarketList'),
  getHotSkuKeywords: () => marketData.post<{ skuName: string }[]>('/api/SearchMarket/GetHotSkuKeywords')(),
  getSkuListByImg: marketData.post<MarketSku[], AskedByUser & { imgUrl: string; pageIndex: number; pageSize: number }>('/api/SearchMarket/GetSkuListByImg'),
  addSearchSkuFeedback: marketData.post<unknown, AskedByUser & { imgUrl: string }>('/api/SearchMarket/AddSearchSkuFeedback'),
  getSkuListByKeyword: marketData.post<MarketSku[], AskedByUser & { keyword: string }>('/api/SearchMarket/GetSkuListByKeyword'),
  getSearchMarketAnalyses: marketData.post<MarketAnalysis, OneStyle>('/api/SearchMarket/GetSearchMarketAnalyses'),
  getSearchMarketSkuDetail: marketData.post<MarketSkuArchive, OneStyle>('/api/SearchMarket/GetSearchMarketSkuDetail'),
  getSearchMarketB2BSimilar: marketData.post<PageData<MarketShowcaseItem>, OneStyle & { pageIndex: number; pageSize: number }>('/api/SearchMarket/GetSearchMarketB2BSimilar'),
}
