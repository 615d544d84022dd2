import type { MarketAnalysis, MarketShowcaseItem, MarketSku, MarketSkuArchive } from '@/models/check-market'
import { session } from '@/utils/request/session'
import { marketData } from '@/utils/request/side-services'
import type { PageData } from '@/utils/request/types'

/** The archive's own page names the picture `imageUrl`, and is no look at the market. */
interface OneStyle {
  skuNo: string
  imgUrl?: string
  imageUrl?: string
  isRecord?: false
}

/** Says who asks; `channel` is this app. */
const asMerchant =
  <Answer, Asked extends object>(path: string) =>
  (asked: Asked) =>
    marketData.post<Answer>(path)({ ...asked, channel: 1, merchantId: session.ids().merchantId })
const asUser =
  <Answer, Asked extends object>(path: string) =>
  (asked: Asked) =>
    marketData.post<Answer>(path)({ ...asked, channel: 1, ...session.ids() })

export const checkMarketService = {
  getNewSearchMarketList: () =>
    marketData.post<MarketSku[]>('/api/SearchMarket/GetNewSearchMarketList')({ pageSize: 9 }),
  getHotSearchMarketList: marketData.post<MarketSku[], { rankType: number; brandId?: number; pageSize: number }>(
    '/api/SearchMarket/GetHotSearchMarketList',
  ),
  getHotSkuKeywords: () => marketData.post<{ skuName: string }[]>('/api/SearchMarket/GetHotSkuKeywords')(),
  getSkuListByImg: asUser<MarketSku[], { imgUrl: string; pageIndex: number; pageSize: number }>(
    '/api/SearchMarket/GetSkuListByImg',
  ),
  addSearchSkuFeedback: asUser<unknown, { imgUrl: string }>('/api/SearchMarket/AddSearchSkuFeedback'),
  getSkuListByKeyword: asUser<MarketSku[], { keyword: string }>('/api/SearchMarket/GetSkuListByKeyword'),
  getSearchMarketAnalyses: asMerchant<MarketAnalysis, OneStyle>('/api/SearchMarket/GetSearchMarketAnalyses'),
  getSearchMarketSkuDetail: asMerchant<MarketSkuArchive, OneStyle>('/api/SearchMarket/GetSearchMarketSkuDetail'),
  getSearchMarketB2BSimilar: asMerchant<
    PageData<MarketShowcaseItem>,
    OneStyle & { pageIndex: number; pageSize: number }
  >('/api/SearchMarket/GetSearchMarketB2BSimilar'),
}
