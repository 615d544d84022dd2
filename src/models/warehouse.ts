import type { DepartmentRow, Employee } from './organisation'

/** A warehouse that the user may choose. */
export interface WarehouseChoice {
  warehouseId: string
  name: string
  shopName?: string
  /** 1 in use, 2 frozen. */
  status: number
}
/** A warehouse in the merchant's list of all. */
export interface WarehouseRow {
  id: string
  name: string
  /** 1 in use, 2 frozen. */
  status: number
  createUser?: string
  createTime?: string
  /** Pieces, where they are asked for. */
  stock?: number
  /** How many employees and departments see it. */
  visibleUserTotal?: number
  visibleDeptTotal?: number
  stopUser?: string
  stopTime?: string
}
/** What lists of all warehouses ask for. Status 0 is any. */
export interface WarehouseQuery {
  select: { isAll?: 2; status?: 0 | 1 | 2; name?: string }
  keyWords?: string
  isAll?: 2
  isCalWarehouseStock?: boolean
}

/** A warehouse as its form sends it; without `id` it is new. */
export interface Warehouse {
  id?: string
  name: string
  shopId: string
  remark?: string
  status: 1 | 2
  visibleShopType: number
  visibleShopIds: string[]
  visibleUserList: string[]
  visibleDeptList: string[]
}
/** A warehouse as its form reads it. */
export interface WarehouseDetail {
  id: string
  name: string
  shopId: string
  remark?: string
  status: number
  visibleShopType: number
  visibleShopIds: string[]
}
/** The people who see a warehouse: chosen ones, and those who see it by right. */
export interface WarehouseStaff {
  selectUserList?: Employee[]
  deptList?: DepartmentRow[]
  defaultUserList?: Employee[]
}
