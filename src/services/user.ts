import type { CommonModule, Distribution, PermissionInfo, UserFeature, UserInfo } from '@/models/user'
import { list, post } from '@/utils/request/operation'
import { changes, edits } from './changes'

export const userService = {
  getUserDistribution: () => post<Distribution>('/api/Shop/GetShopBind')(),
  getUserInfo: () => post<UserInfo>('/api/PersonalCenter/GetMyInfo')(),
  updatePassword: post<unknown, { pwd: string; newPwd: string }>('/api/PersonalCenter/UpdateMyPwd'),
  updateMobile: changes(
    'profile',
    post<unknown, { newMobile: string; verificationCode: string }>('/api/PersonalCenter/UpdateMyMobile'),
  ),
  updateUserInfo: edits(
    'profile',
    post<unknown, Required<Pick<UserInfo, 'userLogo' | 'userName'>>>('/api/PersonalCenter/UpdateMyInfo'),
  ),
  getUserPermissions: () => post<PermissionInfo>('/api/ModuleAction/GetPowerInfoByUser')({}),
  getUserFeatures: () => list<UserFeature>('/api/ModuleAction/GetCommonModuleList')(),
  getAllFeatures: () => list<UserFeature>('/api/ModuleAction/GetHomeModuleList')(),
  saveUserFeatures: edits('settings', post<unknown, CommonModule>('/api/ModuleAction/SaveCommonModule')),
  updateMerchantName: edits('profile', post<unknown, { name: string }>('/api/Shop/SaveMerchantInfo')),
  /** Switches push messages to this phone on (`action` 1) or off (0). `header` may name another session. */
  updateDeviceId: (
    data: { clientId: string; action: 0 | 1 },
    ignoreError?: boolean,
    header?: { Authorization: string },
  ) => post<unknown, typeof data>('/api/ShopUser/UpdateUserClientId', { ignoreError, header })(data),
}
