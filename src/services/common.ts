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
  uploadFile: async (path: string, onProgress?: UploadProgress) =>
    (await import('@/utils/request/upload')).uploadFile(path, onProgress),
  uploadVideo: async (path: string, onProgress?: UploadProgress) =>
    (await import('@/utils/request/upload')).uploadVideo(path, onProgress),
  getSysDic: () => post<SystemConfig>('/api/Sys/GetSysConfigInfo')(),
  getSearchLogs: (logType: number) =>
    post<{ keyWord: string }[]>('/api/UserSearchLog/GetSearchLogByType')({ dataSize: 10, logType }),
  removeSearchLogs: (logType: number) => post('/api/UserSearchLog/DelUserSearchLog')({ logType }),
  getBrandIndexList: post<LetteredList<Brand>, { name: string }>('/api/Common/GetBrandIndexList'),
  getCategoryList: post<{ list: ServerOption[]; common: ServerOption[] }>('/api/Common/GetCategorySelect'),
  getBanner: () => list<HomeBanner>('/api/Banner/GetHomeBannerList')({}),
  getHelperCenterList: () => list<HelpCenterItem>('/api/Banner/GetHelpCenterList')({}),
  getMaterialList: () => post<{ materialId: string; name: string }[]>('/api/Common/GetMaterialList')({}),
  getShopSharePoster: post<{ postersUrl: string }>('/api/Shop/GetShareQRCode'),
  getQiniuToken: () => get<UploadToken>('/api/Open/GetQNToken')(),
  getAppVersions: post<{ list: AppVersion[] }>('/api/Open/GetAppVersionList'),
}
