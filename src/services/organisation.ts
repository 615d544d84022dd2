import type {
  Department,
  DepartmentNode,
  Employee,
  OrgSearch,
  OrgSearchHistory,
  OrgSearchResult,
  Role,
  RoleModule,
  SavedDepartment,
  SavedRole,
  Shop,
  ShopDetail,
  ShopUser,
  ShopUserDetail,
} from '@/models/organisation'
import type { LetteredList } from '@/models/lettered-list'
import { list, post, query } from '@/utils/request/operation'
import type { PageData, Paging } from '@/utils/request/types'
import { changes, edits, removes } from './changes'

interface OfDepartment {
  deptId: string
}
interface OfUser {
  userId: string
}
interface OfRole {
  roleId: string
}
/** Loads all employees of a `StaffGroup`; the picker searches in them by itself. */
interface EmployeeSearch {
  name: ''
  userType?: number
  isIncludedFreeze?: boolean | number
}

export const orgService = {
  getShopList: query<PageData<Shop>, Paging>('/api/Shop/GetShopList'),
  getShopDetail: post<ShopDetail, { shopId: string }>('/api/Shop/GetShopDetails'),
  updateShopDetail: edits('shop', post<unknown, ShopDetail>('/api/Shop/UpdateShopInfo')),
  getShopsByUserId: list<Omit<Shop, 'shopLogo'>, OfUser>('/api/Shop/GetShopListById'),

  addDepartment: changes('department', post<unknown, SavedDepartment>('/api/Department/AddDeptInfo')),
  updateDepartment: edits('department', post<unknown, SavedDepartment>('/api/Department/SaveDeptInfo')),
  getDepartmentDetail: post<Department, OfDepartment>('/api/Department/GetDeptDetails'),
  getDepartments: post<DepartmentNode, Partial<OfDepartment & OfUser & { merchantId: string }>>(
    '/api/Department/GetDeptInfoByUser',
  ),
  orgnizationSearch: post<OrgSearchResult, OrgSearch>('/api/Department/GetDeptInfoByType'),
  removeDepartment: removes('department', post<unknown, OfDepartment>('/api/Department/DelDeptInfo')),

  getEmployeeDetail: post<ShopUserDetail, OfUser>('/api/ShopUser/GetUserDetails'),
  updateEmployeeStatus: changes(
    'employee',
    post<unknown, OfUser & { userStatus: 1 | 2 }>('/api/ShopUser/UpdateUserStatus'),
  ),
  removeEmployee: removes('employee', post<unknown, OfUser>('/api/ShopUser/DelUserInfo')),
  addEmployee: changes('employee', post<unknown, ShopUser>('/api/ShopUser/AddUserInfo')),
  updateEmployee: edits('employee', post<unknown, ShopUser>('/api/ShopUser/UpdateUserInfo')),
  getEmployeeIndexList: post<LetteredList<Employee>, EmployeeSearch>('/api/ShopUser/GetChooseUserList'),

  getRoleModules: () => list<RoleModule>('/api/ModuleAction/GetModuleActionInfo')(),
  addRole: changes('role', post<unknown, SavedRole>('/api/Role/AddRoleInfoNew')),
  getRoleDetails: post<Role, OfRole>('/api/Role/GetRoleDetailsNew'),
  updateRole: edits('role', post<unknown, SavedRole>('/api/Role/SaveRoleInfoNew')),
  removeRole: removes('role', post<unknown, OfRole>('/api/Role/DelRoleInfo')),
  getRoleDetail: post<Role, OfRole>('/api/Role/GetRoleDetailsNew'),
  getRoleAppointPower: post<boolean, { id: string }>('/api/Role/GetAppointPowerByRole'),

  getUserSearchLog: post<OrgSearchHistory, { dataSize: number }>('/api/UserSearchLog/GetUserSearchLog'),
  removeUserSearchLog: post<unknown, { logType: number }>('/api/UserSearchLog/DelUserSearchLog'),
}
