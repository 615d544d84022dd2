import type { SourceItem } from './source-item'

export const EmployeeType: SourceItem<number>[] = [{ id: 2, name: '员工' }, { id: 1, name: '负责人' }]
export const EmployeeDataScope: SourceItem<number>[] = [{ id: 1, name: '全部下级' }, { id: 2, name: '指定下属' }]

export interface Shop {
  shopId: string
  shopName: string
  shopLogo: string
}

export interface Employee {
  userId: string
  userName: string
  roleName: string
  /** 1 active, 2 frozen. */
  userStatus: number
  /** 1 super administrator, 2 administrator. */
  userAttribute: number
  userAttributeLabel: string
}

/** Employees whose names begin with the same letter. */
export interface EmployeeGroup {
  index: string
  indexKey?: string
  children: Employee[]
}
