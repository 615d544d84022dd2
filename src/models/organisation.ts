import type { RolePowers } from './role'
import { LogType } from './search'
import type { SourceItem } from './source-item'
import type { Named } from './named'

export const EmployeeType: SourceItem<number>[] = [
  { id: 2, name: '员工' },
  { id: 1, name: '负责人' },
]
export const EmployeeDataScope: SourceItem<number>[] = [
  { id: 1, name: '全部下级' },
  { id: 2, name: '指定下属' },
]

/** The groups of employees that are offered to choose from, by the server's codes. It decides who belongs to them. */
export const StaffGroup = {
  responsible: 1,
  assistants: 2,
  staff: 3,
  appraisers: 4,
  maintainers: 5,
  sellers: 6,
} as const

export interface Shop {
  shopId: string
  shopName: string
  shopLogo?: string
}
/** A shop with all values of its form. */
export interface ShopDetail extends Shop {
  managerCode?: string
  /** An id of the dictionary "ShopType". */
  shopType: string
  mobile?: string
  /** Ids of the region tree's three levels; 0 where the shop has none. */
  province?: string | number
  city?: string | number
  area?: string | number
  address: string
}

export interface Employee {
  userId: string
  userName: string
  roleName?: string
  /** 1 active, 2 frozen. */
  userStatus: number
  /** 1 super administrator, 2 administrator. */
  userAttribute: number
  userAttributeLabel?: string
  /** 1: the employee sees the warehouse by right, in answers about warehouses. */
  selected?: number
}

/** A role as lists show it. */
export interface RoleRow {
  roleId: string
  roleName: string
  userJoinSize: number
  remark?: string
  /** In search results. */
  deptId?: string
  deptName?: string
}
/** The owner's role. Employees and lists tell it by nothing but its name, which can't be changed. */
export const isOwnersRole = (roleName: string) => roleName === '超级管理员'

/** A department as lists show it; `deptType` 1 is a shop. */
export interface DepartmentRow {
  deptId: string
  deptName: string
  userJoinSize: number
  deptType: number
}
/** One level of the merchant's organisation. */
export interface DepartmentNode extends DepartmentRow {
  userList?: Employee[]
  roleList?: RoleRow[]
  children?: DepartmentRow[]
}
export const isShop = ({ deptType }: Pick<DepartmentRow, 'deptType'>) => deptType === 1

/** A person, or a whole department. */
export type StaffChoice = Employee | DepartmentRow
export const isPerson = (choice: StaffChoice): choice is Employee => 'userId' in choice && !!choice.userId
/** A person may have the id of a department. */
export const staffKey = (choice: StaffChoice) =>
  isPerson(choice) ? `person ${choice.userId}` : `department ${choice.deptId}`

export interface Department {
  deptId: string
  deptName: string
  parentId?: string
  parentName?: string
  remark?: string
}
/** A department as it is saved; without `deptId` it is new. */
export interface SavedDepartment {
  deptId?: string
  deptName: string
  parentId: string
  remark?: string
}

/** The query of a search; the numbers are those of `LogType`. */
export interface OrgSearch {
  dataType: number
  keyWord: string
  deptId?: string
}
export interface OrgSearchResult {
  userData?: Employee[]
  roleData?: RoleRow[]
  deptData?: DepartmentRow[]
}
/** The results of a search as a level of the organisation. */
export const searchResultsOf = (
  dataType: number,
  { userData, roleData, deptData }: OrgSearchResult,
): Omit<DepartmentNode, keyof DepartmentRow> =>
  dataType === LogType.employee
    ? { userList: userData }
    : dataType === LogType.role
      ? { roleList: roleData }
      : { children: deptData }
interface SearchWord {
  logId: string
  logKeyWord: string
}
export interface OrgSearchHistory {
  deptLogs?: SearchWord[]
  roleLogs?: SearchWord[]
  userLogs?: SearchWord[]
}

/** An employee as the form sends him. */
export interface ShopUser {
  userId?: string
  userName: string
  userLogin: string
  /** Empty: the password stays. */
  userPwd: string
  mobile?: string
  deptId: string
  roleId: string
  /** `EmployeeType` */
  deptLeader: number
  /** `EmployeeDataScope`, for leaders. */
  dataScope?: number
  subordinates: { userIdList: string[]; deptIdList: string[] }
  visibleWarehouse: string[]
  remark?: string
}
/** Whether an employee leads others, and sees their business: that of all employees below him, or of chosen ones. */
export const isLeader = ({ deptLeader }: Pick<ShopUser, 'deptLeader'>) => deptLeader === 1
export const leadsChosen = (user: Pick<ShopUser, 'deptLeader' | 'dataScope'>) => isLeader(user) && user.dataScope === 2
export interface ShopUserDetail extends Omit<ShopUser, 'userId' | 'userPwd' | 'subordinates' | 'visibleWarehouse'> {
  deptName: string
  roleName: string
  /** 1 active, 2 frozen */
  userStatus: number
  subordinates?: { userList?: Employee[]; deptList?: DepartmentRow[] }
  /** The role lets each employee have his own warehouses. */
  appointPower?: boolean
  visibleWarehouse?: Named[]
}

/** A role as it is saved; without `roleId` it is new. */
export interface SavedRole extends Partial<RolePowers> {
  roleId?: string
  roleName: string
  deptId: string
  remark?: string
  /** Ids of the groups of goods tags that its employees see. */
  tagGroup?: string[]
  /** In place of the lists of rights: the granted part of the module tree. */
  powerList?: GrantedModule[]
}
export interface Role extends Partial<RolePowers> {
  id: string
  name: string
  deptId: string
  deptName: string
  remark?: string
  /** 1: the owner's, which can neither be changed nor deleted. */
  roleAttribute: number
  users?: Employee[]
  tagGroupList?: { tagGroupCode: string; tagGroupName: string }[]
  powerList?: RoleModule[]
}
export const isSuperAdmin = ({ roleAttribute }: Pick<Role, 'roleAttribute'>) => roleAttribute === 1

/** A part of the app with the actions in it that can be granted. */
export interface RoleModule {
  moduleCode: string
  moduleName: string
  children?: RoleModule[]
  actionGroups?: RoleActionGroup[]
}
export interface RoleActionGroup {
  groupName: string
  /** 1: any number of the actions can be granted, otherwise one. */
  groupType: number
  /** `select` 1: granted by default. */
  actions: { actionCode: string; actionName: string; select?: number }[]
}
export interface GrantedModule {
  moduleCode: string
  parentCode?: string
  actionList: string[]
}
