import type { Distribution, PermissionInfo, UserFeature, UserInfo } from '@/models/user'
import { post } from '@/utils/request/operation'

export const userService = {
  getUserDistribution: () => post<Distribution>('/api/Shop/GetShopBind')(),
  getUserInfo: () => post<UserInfo>('/api/PersonalCenter/GetMyInfo')(),
  updatePassword: post('/api/PersonalCenter/UpdateMyPwd'),
  updateMobile: post('/api/PersonalCenter/UpdateMyMobile'),
  updateUserInfo: post('/api/PersonalCenter/UpdateMyInfo'),
  getUserPermissions: () => post<PermissionInfo>('/api/ModuleAction/GetPowerInfoByUser')({}),
  getUserFeatures: () => post<UserFeature[]>('/api/ModuleAction/GetCommonModuleList')(),
  getAllFeatures: () => post<UserFeature[]>('/api/ModuleAction/GetHomeModuleList')(),
  saveUserFeatures: post('/api/ModuleAction/SaveCommonModule'),
  updateMerchantName: post('/api/Shop/SaveMerchantInfo'),
  updateDeviceId: (data: object, ignoreError?: boolean) => post('/api/ShopUser/UpdateUserClientId', { ignoreError })(data),
}
