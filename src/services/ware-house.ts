import { post } from '@/utils/request/operation'

export const wareHouseService = {
  loadWareHouse: post('/api/Warehouse/GetWarehouseList'),
  loadWareHouseStaff: post('/api/Warehouse/GetVisibleUserInfo'),
  getVisibleUserList: post('/api/Warehouse/GetVisibleUserList'),
  createWareHouse: post('/api/Warehouse/AddWarehouseInfo'),
  editWareHouse: post('/api/Warehouse/SaveWarehouseInfo'),
  deletaWareHouse: post('/api/Warehouse/DelWarehouseInfoById'),
  getWareHouseDetailInfo: post('/api/Warehouse/GetWarehouseDetails'),
  getDepartments: post('/api/Warehouse/GetWarehouseVisible'),
  getWarehousePickList: post('/api/Warehouse/GetWarehouseChoiceListV2'),
  getWarehouseDataList: post('/api/Warehouse/GetWarehouseDataList'),
  getSelectList: post('/api/Warehouse/GetWarehouseSelectList'),
  getTagMoveWarehouseList: post('/api/Warehouse/GetTagMoveWarehouseList'),
}
