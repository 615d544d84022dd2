import type {
  AllocatableGood,
  AllocationDetail,
  AllocationQuery,
  AllocationSide,
  BatchQuery,
  ExtractResult,
  NewAllocation,
  PeerAllocation,
  PeerMerchantItem,
  ReceivedGoods,
  StorageSetting,
  StoredSetting,
} from '@/models/allocation'
import type { GoodListQuery } from '@/models/good/list'
import { openPage } from '@/shell'
import { post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
import { changes, removes } from './changes'
import { creates } from './creates'

export const allocationService = {
  getAllocationList: query<PageData<PeerAllocation>, Paging & AllocationQuery>('/api/PeerAllocation/GetAllocationList'),
  /** Answers the code with which the peer fetches the goods. Renewing the code answers the new one. */
  addAllocation: creates('allocation', post<string, NewAllocation>('/api/PeerAllocation/AddAllocation'), {
    what: '调拨单',
    look: () => openPage('pages/peer-allocation/list/list'),
  }),
  refreshAllocationCode: changes('allocation', post<string, WithId>('/api/PeerAllocation/SaveFetchCode')),
  getCanBeAllocationProducts: query<PageData<AllocatableGood>, Paging & GoodListQuery & { imgType: number }>(
    '/api/Product/GetAllocationProductList',
  ),
  getAllocationDetail: query<AllocationDetail, Paging & BatchQuery>('/api/PeerAllocation/GetAllocationInfo'),
  removeAllocation: removes('allocation', post<unknown, WithId>('/api/PeerAllocation/DelAllocationById')),
  extractAllocation: changes(
    'allocation',
    post<ExtractResult, { code: string }>('/api/PeerAllocation/ExtractAllocation'),
  ),
  setStorageSetting: changes('receivedAllocation', post<unknown, StorageSetting>('/api/PeerAllocation/SetStorage')),
  getReceiveInfo: query<ReceivedGoods, Paging & BatchQuery>('/api/PeerAllocation/GetReceiveInfo'),
  getSetStorageInfo: post<StoredSetting, WithId>('/api/PeerAllocation/GetSetStorageInfo'),
  getAllocationMerchants: query<PeerMerchantItem[], Paging & { keyWords: string; type: AllocationSide; name?: string }>(
    '/api/PeerAllocation/GetAllotMerchantList',
  ),
}
