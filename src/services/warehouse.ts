import type { StockedWarehouse } from '@/models/good/list'
import type { LetteredList } from '@/models/lettered-list'
import type { WarehouseChoice, WarehouseRow } from '@/models/warehouse'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'

export const wareHouseService = {
  loadWareHouse: post<PageData<WarehouseRow>>('/api/Warehouse/GetWarehouseList'),
  loadWareHouseStaff: post('/api/Warehouse/GetVisibleUserInfo'),
  getVisibleUserList: post('/api/Warehouse/GetVisibleUserList'),
  createWareHouse: post('/api/Warehouse/AddWarehouseInfo'),
  editWareHouse: post('/api/Warehouse/SaveWarehouseInfo'),
  deletaWareHouse: post('/api/Warehouse/DelWarehouseInfoById'),
  getWareHouseDetailInfo: post('/api/Warehouse/GetWarehouseDetails'),
  getDepartments: post('/api/Warehouse/GetWarehouseVisible'),
  getWarehousePickList: post<LetteredList<WarehouseChoice>, { status: 0; isAll?: 1 | 2 }>('/api/Warehouse/GetWarehouseChoiceListV2'),
  getWarehouseDataList: post('/api/Warehouse/GetWarehouseDataList'),
  getSelectList: post<{ list: StockedWarehouse[] }>('/api/Warehouse/GetWarehouseSelectList'),
  getTagMoveWarehouseList: post('/api/Warehouse/GetTagMoveWarehouseList'),
}
