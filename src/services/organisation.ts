import type {
  Department,
  DepartmentNode,
  Employee,
  EmployeeGroup,
  OrgSearch,
  OrgSearchHistory,
  OrgSearchResult,
  Role,
  RoleModule,
  SavedRole,
  Shop,
  ShopDetail,
  ShopUser,
  ShopUserDetail,
} from '@/models/organisation'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'

interface OfDepartment {
  deptId: string
}
interface OfUser {
  userId: string
}
interface OfRole {
  roleId: string
}

export const orgService = {
  getShopList: post<PageData<Shop>>('/api/Shop/GetShopList'),
  getShopDetail: post<ShopDetail, { shopId: string }>('/api/Shop/GetShopDetails'),
  updateShopDetail: post<unknown, ShopDetail>('/api/Shop/UpdateShopInfo'),
  getShopsByUserId: post<{ shopId: string; shopName: string }[], OfUser>('/api/Shop/GetShopListById'),

  addDepartment: post<unknown, Department>('/api/Department/AddDeptInfo'),
  updateDepartment: post<unknown, Department>('/api/Department/SaveDeptInfo'),
  getDepartmentDetail: post<Department, OfDepartment>('/api/Department/GetDeptDetails'),
  getDepartments: post<DepartmentNode, Partial<OfDepartment & OfUser & { merchantId: string }>>(
    '/api/Department/GetDeptInfoByUser',
  ),
  orgnizationSearch: post<OrgSearchResult, OrgSearch>('/api/Department/GetDeptInfoByType'),
  removeDepartment: post<unknown, OfDepartment>('/api/Department/DelDeptInfo'),
  getUserSearchLog: post<OrgSearchHistory, { dataSize: number }>('/api/UserSearchLog/GetUserSearchLog'),
  removeUserSearchLog: post<unknown, { logType: number }>('/api/UserSearchLog/DelUserSearchLog'),

  getEmployeeDetail: post<ShopUserDetail, OfUser>('/api/ShopUser/GetUserDetails'),
  updateEmployeeStatus: post<unknown, OfUser & { userStatus: number }>('/api/ShopUser/UpdateUserStatus'),
  removeEmployee: post<unknown, OfUser>('/api/ShopUser/DelUserInfo'),
  addEmployee: post<unknown, ShopUser>('/api/ShopUser/AddUserInfo'),
  updateEmployee: post<unknown, ShopUser>('/api/ShopUser/UpdateUserInfo'),
  getEmployeeIndexList: post<{ list: EmployeeGroup[]; common: Employee[] }>('/api/ShopUser/GetChooseUserList'),

  getRoleModules: () => post<RoleModule[]>('/api/ModuleAction/GetModuleActionInfo')(),
  addRole: post<unknown, SavedRole>('/api/Role/AddRoleInfoNew'),
  getRoleDetails: post<Role, OfRole>('/api/Role/GetRoleDetailsNew'),
  updateRole: post<unknown, SavedRole>('/api/Role/SaveRoleInfoNew'),
  removeRole: post<unknown, OfRole>('/api/Role/DelRoleInfo'),
  getRoleDetail: post<Role, OfRole>('/api/Role/GetRoleDetailsNew'),
  getRoleAppointPower: post<boolean, { id: string }>('/api/Role/GetAppointPowerByRole'),
}
