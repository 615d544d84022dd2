import { post } from '@/utils/request/operation'

export const allocationService = {
  getAllocationList: post('/api/PeerAllocation/GetAllocationList'),
  addAllocation: post('/api/PeerAllocation/AddAllocation'),
  refreshAllocationCode: post('/api/PeerAllocation/SaveFetchCode'),
  getCanBeAllocationProducts: post('/api/Product/GetAllocationProductList'),
  getAllocationDetail: post('/api/PeerAllocation/GetAllocationInfo'),
  removeAllocation: post('/api/PeerAllocation/DelAllocationById'),
  extractAllocation: post('/api/PeerAllocation/ExtractAllocation'),
  setStorageSetting: post('/api/PeerAllocation/SetStorage'),
  getReceiveInfo: post('/api/PeerAllocation/GetReceiveInfo'),
  getSetStorageInfo: post('/api/PeerAllocation/GetSetStorageInfo'),
  getAllocationMerchants: post('/api/PeerAllocation/GetAllotMerchantList'),
}
