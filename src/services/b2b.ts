/*
 * Binds the marketplace operations of the server to typed functions. An entry without an arrow is
 * the function that `post` or `query` returned for a path, so nothing is sent until somebody calls
 * it. Those wrapped in `changes` or `edits` refresh the open pages afterwards, also after a
 * failure, as long as the session is still the same: settings and contacts under `marketSettings`,
 * uploaded and withdrawn products under `good`. `edits` additionally accepts only values that are
 * marked as merged.
 */
import type {
  AnsweredLinkman,
  B2BImageQuery,
  B2BItem,
  B2BOwnProduct,
  B2BOwnQuery,
  B2BOwnStats,
  B2BProduct,
  B2BProductDetail,
  B2BRecommendation,
  B2BSearchQuery,
  B2BSetting,
  B2BShop,
  B2bDictionary,
  LinkmanInfo,
} from '@/models/b2b'
import { post, query } from '@/utils/request/operation'
import { b2bDictionary } from '@/utils/request/side-services'
import type { PageData, Paging, WithId } from '@/utils/request/types'
import { changes, edits } from './changes'

/**
 * How the batch operations name a product; for an upload, each one also carries its peer price.
 */
interface Own extends WithId {
  productShowCode: string
}

export const b2bService = {
  getB2BSetting: () => post<B2BSetting>('/api/MiniProgramSetting/GetB2BSetting')(),
  saveSyncStatus: edits(
    'marketSettings',
    post<unknown, Pick<B2BSetting, 'syncInformation' | 'defaultUpload'>>('/api/MiniProgramSetting/SaveSyncStatus'),
  ),

  delLinkmanInfoById: changes('marketSettings', post<unknown, WithId>('/api/Linkman/DelLinkmanInfoById')),
  addLinkmanInfo: changes('marketSettings', post<unknown, LinkmanInfo>('/api/Linkman/AddLinkmanInfo')),
  saveLinkmanInfo: edits('marketSettings', post<unknown, WithId & LinkmanInfo>('/api/Linkman/SaveLinkmanInfo')),
  getLinkmanDetails: post<AnsweredLinkman, WithId>('/api/Linkman/GetLinkmanDetails'),

  getProductList: query<PageData<B2BOwnProduct>, Paging & B2BOwnQuery>('/api/B2BProducts/GetList'),
  batchUploadProduct: changes(
    'good',
    post<unknown, { param: (Own & { peerPrice: B2BOwnProduct['peerPrice'] })[] }>('/api/B2BProducts/BatchUpload'),
  ),
  offShelfProduct: changes('good', post<unknown, { param: Own[] }>('/api/B2BProducts/OffShelf')),
  getListSummary: query<B2BOwnStats, Pick<Paging, 'pageIndex' | 'pageSize'> & B2BOwnQuery>('/api/B2BProducts/GetStats'),

  getImageSearchList: post<Omit<PageData<B2BItem>, 'total'>, B2BImageQuery>('/api/B2BProducts/ImgSearchProductList'),
  searchProductList: query<PageData<B2BProduct>, B2BSearchQuery>('/api/B2BProducts/SearchProductList'),
  getShopDetails: post<B2BShop, { shop_id: string }>('/api/B2BProducts/GetShopDetails'),
  getB2bDetail: post<B2BProductDetail, WithId>('/api/B2BProducts/GetProductdetails'),
  getB2bSearchLogBy: post<{ keyWord: string }[], { searchType: number }>('/api/B2BProducts/GetSearchLogByType'),
  // Wraps the bare number, by which `getB2bSearchLogBy` reads the log, too. No refresh goes out,
  // so a page that shows the log has to update itself.
  delB2bUserSearchLog: (searchType: number) =>
    post<unknown, { searchType: number }>('/api/B2BProducts/DelUserSearchLog')({ searchType }),
  addUserVisitRecord: post<unknown, { type: 2; productId: string; detailType: number }>(
    '/api/B2BProducts/AddUserVisitRecord',
    { ignoreError: true },
  ),
  // The options are fixed when `post` is called, so the operation is built anew each time to let
  // the caller decide on `ignoreError`.
  getB2bExposureList: (data: Paging, ignoreError?: boolean) =>
    post<PageData<B2BRecommendation>, Paging>('/api/B2BProducts/GetExposureList', { ignoreError })(data),

  // `getB2bDictionary` sends the identical request: a new path or type belongs in both.
  getDictionaryList: () => b2bDictionary.post<B2bDictionary>('/api/Product/getDictionaryList')(),
  getB2bDictionary: () => b2bDictionary.post<B2bDictionary>('/api/Product/getDictionaryList')(),

  // Not used by any page: newer operations have replaced them
  modifyPrice: post('/api/B2BProducts/ModifyPrice'),
  getB2bExposureSwitch: () => post('/api/B2BProducts/GetExposureSkuProductSwitch')({}),
  getB2bSummary: () => post('/api/B2BProducts/GetShopProductExposureRate')({}),
}
