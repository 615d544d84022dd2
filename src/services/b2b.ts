import type { B2BSetting, B2bDictionary } from '@/models/b2b'
import { post } from '@/utils/request/operation'
import { b2bDictionary } from '@/utils/request/side-services'

export const b2bService = {
  getB2BSetting: () => post<B2BSetting>('/api/MiniProgramSetting/GetB2BSetting')(),
  saveSyncStatus: post('/api/MiniProgramSetting/SaveSyncStatus'),

  delLinkmanInfoById: post('/api/Linkman/DelLinkmanInfoById'),
  addLinkmanInfo: post('/api/Linkman/AddLinkmanInfo'),
  saveLinkmanInfo: post('/api/Linkman/SaveLinkmanInfo'),
  getLinkmanDetails: post('/api/Linkman/GetLinkmanDetails'),

  getProductList: post('/api/B2BProducts/GetList'),
  modifyPrice: post('/api/B2BProducts/ModifyPrice'),
  batchUploadProduct: post('/api/B2BProducts/BatchUpload'),
  offShelfProduct: post('/api/B2BProducts/OffShelf'),
  getListSummary: post('/api/B2BProducts/GetStats'),
  getImageSearchList: post('/api/B2BProducts/ImgSearchProductList'),
  searchProductList: post('/api/B2BProducts/SearchProductList'),
  getShopDetails: post('/api/B2BProducts/GetShopDetails'),
  getB2bDetail: post('/api/B2BProducts/GetProductdetails'),
  getB2bSearchLogBy: post('/api/B2BProducts/GetSearchLogByType'),
  delB2bUserSearchLog: (searchType: number) => post('/api/B2BProducts/DelUserSearchLog')({ searchType }),
  addUserVisitRecord: post('/api/B2BProducts/AddUserVisitRecord', { ignoreError: true }),
  getB2bExposureList: (data: object, ignoreError?: boolean) => post('/api/B2BProducts/GetExposureList', { ignoreError })(data),
  getB2bExposureSwitch: () => post('/api/B2BProducts/GetExposureSkuProductSwitch')({}),
  getB2bSummary: () => post('/api/B2BProducts/GetShopProductExposureRate')({}),

  getDictionaryList: () => b2bDictionary.post<B2bDictionary>('/api/Product/getDictionaryList')(),
  getB2bDictionary: () => b2bDictionary.post<B2bDictionary>('/api/Product/getDictionaryList')(),
}
