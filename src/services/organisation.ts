import type { Employee, EmployeeGroup, Shop } from '@/models/organisation'
import { post } from '@/utils/request/operation'
import type { PageData } from '@/utils/request/types'

export const orgService = {
  getShopList: post<PageData<Shop>>('/api/Shop/GetShopList'),
  getShopDetail: post('/api/Shop/GetShopDetails'),
  updateShopDetail: post('/api/Shop/UpdateShopInfo'),
  getShopsByUserId: post<{ shopId: string; shopName: string }[], { userId: string }>('/api/Shop/GetShopListById'),

  addDepartment: post('/api/Department/AddDeptInfo'),
  updateDepartment: post('/api/Department/SaveDeptInfo'),
  getDepartmentDetail: post('/api/Department/GetDeptDetails'),
  getDepartments: post('/api/Department/GetDeptInfoByUser'),
  orgnizationSearch: post('/api/Department/GetDeptInfoByType'),
  removeDepartment: post('/api/Department/DelDeptInfo'),
  getUserSearchLog: post('/api/UserSearchLog/GetUserSearchLog'),
  removeUserSearchLog: post('/api/UserSearchLog/DelUserSearchLog'),

  getEmployeeDetail: post('/api/ShopUser/GetUserDetails'),
  updateEmployeeStatus: post('/api/ShopUser/UpdateUserStatus'),
  removeEmployee: post('/api/ShopUser/DelUserInfo'),
  addEmployee: post('/api/ShopUser/AddUserInfo'),
  updateEmployee: post('/api/ShopUser/UpdateUserInfo'),
  getEmployeeIndexList: post<{ list: EmployeeGroup[]; common: Employee[] }>('/api/ShopUser/GetChooseUserList'),

  getRoleModules: () => post('/api/ModuleAction/GetModuleActionInfo')(),
  addRole: post('/api/Role/AddRoleInfoNew'),
  getRoleDetails: post('/api/Role/GetRoleDetailsNew'),
  updateRole: post('/api/Role/SaveRoleInfoNew'),
  removeRole: post('/api/Role/DelRoleInfo'),
  getRoleDetail: post('/api/Role/GetRoleDetailsNew'),
  getRoleAppointPower: post('/api/Role/GetAppointPowerByRole'),
}
