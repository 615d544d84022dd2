/*
 * Searches styles by photo or keyword and asks for their market prices at the market-data service,
 * which gets told in the request who is asking. `asUser` adds the ids of user and merchant for
 * searches and feedback, `asMerchant` only the merchant's for questions about one style. Both run
 * inside arrow functions, so the session is read at each call and not once when the module loads.
 */
import type { MarketAnalysis, MarketShowcaseItem, MarketSku, MarketSkuArchive } from '@/models/check-market'
import { session } from '@/utils/request/session'
import { marketData } from '@/utils/request/side-services'
import type { PageData } from '@/utils/request/types'

interface Merchant {
  /** The server's number for this app. */
  channel: 1
  merchantId: string
}
interface User extends Merchant {
  userId: string
}
/**
 * The identity is spread last, so it wins over fields of the same name: `{ keyword }` becomes
 * keyword, channel, userId and merchantId.
 */
const asUser = <Asked extends object>(asked: Asked): Asked & User => ({ ...asked, channel: 1, ...session.ids() })
/**
 * Picks the one id instead of spreading them all, so that the user's id isn't sent along.
 */
const asMerchant = <Asked extends object>(asked: Asked): Asked & Merchant => ({
  ...asked,
  channel: 1,
  merchantId: session.ids().merchantId,
})

interface Photo {
  imgUrl: string
}
interface Style extends Photo {
  skuNo: string
}
/** The archive's page names the picture differently, and doesn't count as a search for the market price. */
type ArchivedStyle = Style | { skuNo: string; imageUrl: string; isRecord: false }
interface Page {
  pageIndex: number
  pageSize: number
}

export const checkMarketService = {
  getNewSearchMarketList: () =>
    marketData.list<MarketSku, { pageSize: number }>('/api/SearchMarket/GetNewSearchMarketList')({ pageSize: 9 }),
  getHotSearchMarketList: marketData.list<MarketSku, { rankType: number; brandId?: number; pageSize: number }>(
    '/api/SearchMarket/GetHotSearchMarketList',
  ),
  getHotSkuKeywords: () => marketData.list<{ skuName: string }>('/api/SearchMarket/GetHotSkuKeywords')(),
  getSkuListByImg: (asked: Photo & Page) =>
    marketData.list<MarketSku, Photo & Page & User>('/api/SearchMarket/GetSkuListByImg')(asUser(asked)),
  addSearchSkuFeedback: (photo: Photo) =>
    marketData.post<unknown, Photo & User>('/api/SearchMarket/AddSearchSkuFeedback')(asUser(photo)),
  getSkuListByKeyword: (asked: { keyword: string }) =>
    marketData.list<MarketSku, { keyword: string } & User>('/api/SearchMarket/GetSkuListByKeyword')(asUser(asked)),
  getSearchMarketAnalyses: (style: Style) =>
    marketData.post<MarketAnalysis, Style & Merchant>('/api/SearchMarket/GetSearchMarketAnalyses')(asMerchant(style)),
  // Takes either shape of a style and passes it on unchanged; `isRecord: false` belongs only to
  // the one with `imageUrl`.
  getSearchMarketSkuDetail: (style: ArchivedStyle) =>
    marketData.post<MarketSkuArchive, ArchivedStyle & Merchant>('/api/SearchMarket/GetSearchMarketSkuDetail')(
      asMerchant(style),
    ),
  getSearchMarketB2BSimilar: (asked: Style & Page) =>
    marketData.post<PageData<MarketShowcaseItem>, Style & Page & Merchant>(
      '/api/SearchMarket/GetSearchMarketB2BSimilar',
    )(asMerchant(asked)),
}
