import type { GoodListQuery, StockedWarehouse } from '@/models/good/list'
import type { TagMoveQuery } from '@/models/good/tag'
import type { LetteredList } from '@/models/lettered-list'
import type { DepartmentNode, DepartmentRow, Employee } from '@/models/organisation'
import type {
  Warehouse,
  WarehouseChoice,
  WarehouseDetail,
  WarehouseQuery,
  WarehouseRow,
  WarehouseStaff,
} from '@/models/warehouse'
import { post, query } from '@/utils/request/operation'
import type { PageData, Paging, WithId } from '@/utils/request/types'
import { changes, edits, removes } from './changes'

/** A level of the organisation, for choosing who sees a warehouse. */
interface WarehouseLevel {
  shopIds: string[]
  deptId?: string
  userName: string
  belongShop: string
  warehousesCode?: string
}

export const wareHouseService = {
  loadWareHouse: query<PageData<WarehouseRow>, Paging & WarehouseQuery>('/api/Warehouse/GetWarehouseList'),
  loadWareHouseStaff: post<{ userList?: Employee[]; deptList?: DepartmentRow[] }, WithId>(
    '/api/Warehouse/GetVisibleUserInfo',
  ),
  getVisibleUserList: post<WarehouseStaff, WithId & { belongShop: string }>('/api/Warehouse/GetVisibleUserList'),
  createWareHouse: changes('warehouse', post<unknown, Warehouse>('/api/Warehouse/AddWarehouseInfo')),
  editWareHouse: edits('warehouse', post<unknown, Warehouse>('/api/Warehouse/SaveWarehouseInfo')),
  deletaWareHouse: removes('warehouse', post<unknown, WithId>('/api/Warehouse/DelWarehouseInfoById')),
  getWareHouseDetailInfo: post<WarehouseDetail, WithId>('/api/Warehouse/GetWarehouseDetails'),
  getDepartments: post<DepartmentNode, WarehouseLevel>('/api/Warehouse/GetWarehouseVisible'),
  getWarehousePickList: post<LetteredList<WarehouseChoice>, { status: 0; isAll?: 1 | 2 }>(
    '/api/Warehouse/GetWarehouseChoiceListV2',
  ),
  getSelectList: query<
    { list: StockedWarehouse[] },
    Partial<Paging> & GoodListQuery & { param: { status: 0; isAll: 2 } }
  >('/api/Warehouse/GetWarehouseSelectList'),
  getTagMoveWarehouseList: query<{ list: StockedWarehouse[] }, Partial<Paging> & TagMoveQuery>(
    '/api/Warehouse/GetTagMoveWarehouseList',
  ),

  // Not used by any page: newer operations have replaced them
  getWarehouseDataList: post('/api/Warehouse/GetWarehouseDataList'),
}
