import type {
  AllocatableGood,
  AllocationDetail,
  ExtractResult,
  NewAllocation,
  PeerAllocation,
  PeerMerchantItem,
  ReceivedGoods,
  StorageSetting,
  StoredSetting,
} from '@/models/allocation'
import type { GoodListQuery } from '@/models/good/list'
import { post, query } from '@/utils/request/operation'
import type { PageData, Paging } from '@/utils/request/types'
import { changes, removes } from './changes'

interface Known {
  id: string
}

export const allocationService = {
  getAllocationList: post<PageData<PeerAllocation>>('/api/PeerAllocation/GetAllocationList'),
  /** Answers the code by which the goods are fetched; so does the renewal. */
  addAllocation: changes('allocation', post<string, NewAllocation>('/api/PeerAllocation/AddAllocation')),
  refreshAllocationCode: changes('allocation', post<string, Known>('/api/PeerAllocation/SaveFetchCode')),
  getCanBeAllocationProducts: query<PageData<AllocatableGood>, Paging & GoodListQuery & { imgType: number }>(
    '/api/Product/GetAllocationProductList',
  ),
  getAllocationDetail: post<AllocationDetail>('/api/PeerAllocation/GetAllocationInfo'),
  removeAllocation: removes('allocation', post<unknown, Known>('/api/PeerAllocation/DelAllocationById')),
  extractAllocation: changes(
    'allocation',
    post<ExtractResult, { code: string }>('/api/PeerAllocation/ExtractAllocation'),
  ),
  setStorageSetting: changes('allocation', post<unknown, StorageSetting>('/api/PeerAllocation/SetStorage')),
  getReceiveInfo: post<ReceivedGoods>('/api/PeerAllocation/GetReceiveInfo'),
  getSetStorageInfo: post<StoredSetting, Known>('/api/PeerAllocation/GetSetStorageInfo'),
  getAllocationMerchants: post<PeerMerchantItem[]>('/api/PeerAllocation/GetAllotMerchantList'),
}
