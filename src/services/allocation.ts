import type {
  AllocationDetail,
  ExtractResult,
  NewAllocation,
  PeerAllocation,
  PeerMerchantItem,
  ReceivedGoods,
  StorageSetting,
  StoredSetting,
} from '@/models/allocation'
import type { GoodListItem } from '@/models/good/list'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'

interface Known {
  id: string
}

export const allocationService = {
  getAllocationList: post<PageData<PeerAllocation>>('/api/PeerAllocation/GetAllocationList'),
  /** Answers the code by which the goods are fetched; so does the renewal. */
  addAllocation: post<string, NewAllocation>('/api/PeerAllocation/AddAllocation'),
  refreshAllocationCode: post<string, Known>('/api/PeerAllocation/SaveFetchCode'),
  getCanBeAllocationProducts: post<PageData<GoodListItem>>('/api/Product/GetAllocationProductList'),
  getAllocationDetail: post<AllocationDetail>('/api/PeerAllocation/GetAllocationInfo'),
  removeAllocation: post<unknown, Known>('/api/PeerAllocation/DelAllocationById'),
  extractAllocation: post<ExtractResult, { code: string }>('/api/PeerAllocation/ExtractAllocation'),
  setStorageSetting: post<unknown, StorageSetting>('/api/PeerAllocation/SetStorage'),
  getReceiveInfo: post<ReceivedGoods>('/api/PeerAllocation/GetReceiveInfo'),
  getSetStorageInfo: post<StoredSetting, Known>('/api/PeerAllocation/GetSetStorageInfo'),
  getAllocationMerchants: post<PeerMerchantItem[]>('/api/PeerAllocation/GetAllotMerchantList'),
}
