/*
 * Gathers operations that belong to no single kind of record: text-message codes, regions, brands,
 * categories, banners, uploads and search logs. None goes through `changes`, so calling them makes
 * no page load again. Some arrow functions fix the parameters, others put a bare argument into the
 * object that the server expects.
 */
import type { AppVersion } from '@/models/app-version'
import type { Brand } from '@/models/brand'
import type { Region, ServerOption, SystemConfig } from '@/models/dictionary'
import type { HelpCenterItem, HomeBanner } from '@/models/home'
import type { LetteredList } from '@/models/lettered-list'
import type { UploadToken } from '@/models/upload'
import { get, list, post } from '@/utils/request/operation'
import type { UploadProgress } from '@/utils/request/upload'

export const commonService = {
  getSMSCode: post<unknown, { mobile: string; areaCode: string; type: number }>('/api/Open/SendMsg', {
    interceptor: false,
  }),
  getRegions: () => post<Region[]>('/api/Region/GetRegionList')(),
  // Loads the upload module at the first upload instead of together with this service; later calls
  // get the module that is already loaded. At the top only its type is imported, which leaves
  // nothing at run time.
  uploadFile: async (path: string, onProgress?: UploadProgress) =>
    (await import('@/utils/request/upload')).uploadFile(path, onProgress),
  uploadVideo: async (path: string, onProgress?: UploadProgress) =>
    (await import('@/utils/request/upload')).uploadVideo(path, onProgress),
  getSysDic: () => post<SystemConfig>('/api/Sys/GetSysConfigInfo')(),
  // Asks for 10 entries of one `logType`; the same number tells `removeSearchLogs` which log to
  // clear.
  getSearchLogs: (logType: number) =>
    list<{ keyWord: string }, { dataSize: number; logType: number }>('/api/UserSearchLog/GetSearchLogByType')({
      dataSize: 10,
      logType,
    }),
  removeSearchLogs: (logType: number) =>
    post<unknown, { logType: number }>('/api/UserSearchLog/DelUserSearchLog')({ logType }),
  getBrandIndexList: post<LetteredList<Brand>, { name: string }>('/api/Common/GetBrandIndexList'),
  /** All categories, and those that the shop uses most. */
  getCategoryList: post<{ list?: ServerOption[]; common?: ServerOption[] }>('/api/Common/GetCategorySelect'),
  getBanner: () => list<HomeBanner>('/api/Banner/GetHomeBannerList')({}),
  getHelperCenterList: () => list<HelpCenterItem>('/api/Banner/GetHelpCenterList')({}),
  getMaterialList: () => list<{ materialId: string; name: string }>('/api/Common/GetMaterialList')({}),
  getShopSharePoster: post<{ postersUrl: string }, { width: number; is_hyaline: 1 }>('/api/Shop/GetShareQRCode'),
  getQiniuToken: () => get<UploadToken>('/api/Open/GetQNToken')(),
  getAppVersions: post<{ list?: AppVersion[] }, { pageIndex: number; pageSize: number }>('/api/Open/GetAppVersionList'),
}
