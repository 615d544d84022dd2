import type { DepartmentRow, Employee } from './organisation'

/** A warehouse that the user may choose. */
export interface WarehouseChoice {
  warehouseId: string
  name: string
  shopName: string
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
/** Nothing can be put into it any more. */
export const isFrozen = ({ status }: { status?: number }) => status !== 1

/** A warehouse as its form sends it; without `id` it is new. */
export interface Warehouse {
  id?: string
  name: string
  shopId: string
  remark?: string
  status: number
  visibleShopType: number
  visibleShopIds: string[]
  visibleUserList: string[]
  visibleDeptList: string[]
}
export type WarehouseDetail = Omit<Warehouse, 'visibleUserList' | 'visibleDeptList'>
/** Who sees a warehouse: chosen by name, and by right. */
export interface WarehouseStaff {
  selectUserList?: Employee[]
  deptList?: DepartmentRow[]
  defaultUserList?: Employee[]
}
