/*
 * Lets the user read and change his own account, tells the app which modules he may use, and
 * renames the merchant. The handlers write straight to the user or merchant of the context, except
 * for the password, which goes through changePassword. Module lists are filtered by rights
 * whenever they are read, so a saved choice doesn't bring up a module whose right is gone.
 */
import type { PermissionCode } from '@/models/rights'
import { features, usualFeatures } from '../constants/features.ts'
import { refuse } from '../store/context.ts'
import { departmentOf, nameOfDepartment, roleOf } from '../store/organisation.ts'
import { addRecord } from '../store/records.ts'
import { may, need, rightsOf } from '../store/rights.ts'
import { changePassword } from '../store/tokens.ts'
import { useCode } from './auth.ts'
import type { Operations } from './operations.ts'

export const operations: Operations = {
  '/api/PersonalCenter/GetMyInfo': (_, { user, merchant }) => {
    // Picks fields by name because user also holds the password, which must stay out of the
    // answer.
    const { userId, userLogo, userName, userLogin, mobile, deviceId } = user
    return { userId, userLogo, userName, userLogin, mobile, deviceId, merchantName: merchant.name }
  },
  '/api/PersonalCenter/UpdateMyInfo': ({ userName, userLogo }, { user }) => {
    if (!userName?.trim()) refuse('请填写姓名')
    // Overwrites both fields, so the logo has to be sent even if only the name changes.
    Object.assign(user, { userName, userLogo })
  },
  '/api/PersonalCenter/UpdateMyPwd': ({ pwd, newPwd }, context) => {
    if (pwd !== context.user.password) refuse('原密码错误')
    if (!newPwd) refuse('请填写新密码')
    changePassword(context, newPwd)
  },
  '/api/PersonalCenter/UpdateMyMobile': ({ newMobile, verificationCode }, { world, user }) => {
    // Has to come before the assignment: if it throws, the old number stays.
    useCode(world, 'newMobile', newMobile, verificationCode)
    user.mobile = newMobile
  },
  '/api/ShopUser/UpdateUserClientId': ({ clientId, action }, { user }) => {
    user.deviceId = action === 1 ? clientId : ''
  },

  '/api/ModuleAction/GetPowerInfoByUser': (_, context) => {
    const { id, name } = roleOf(context)
    const department = departmentOf(context)
    const { merchantId, shareId } = context.merchant
    return {
      role: { id, name },
      dept: { id: department.deptId, name: nameOfDepartment(context.merchant, department) },
      powerList: [...rightsOf(context)],
      memberInfo: { merchantId, shareId },
    }
  },
  '/api/ModuleAction/GetHomeModuleList': (_, context) => {
    return features.filter((id) => may(context, id)).map((id) => ({ id }))
  },
  '/api/ModuleAction/GetCommonModuleList': (_, context) => {
    // The usual features apply until a choice is saved. An empty saved list counts as a choice,
    // since ?? replaces only null and undefined.
    return ((context.user.features as PermissionCode[] | undefined) ?? usualFeatures)
      .filter((id) => may(context, id))
      .map((id) => ({ id, mark: id === 'products_stockcheck' ? 2 : 1 }))
  },
  '/api/ModuleAction/SaveCommonModule': ({ common }, { user }) => {
    // Keeps only the ids; their order in the array now carries what sort said.
    user.features = common.toSorted((one, other) => one.sort - other.sort).map(({ id }) => id)
  },

  '/api/Shop/GetShopBind': (_, { merchant }) => merchant.channels,
  '/api/Shop/SaveMerchantInfo': ({ name }, context) => {
    need(context, 'sysconfig_shop')
    if (!name?.trim()) refuse('请填写商户名称')
    // Recorded before the assignment, while the old name is still there.
    addRecord(context.merchant, 'merchant', context.user, { 原名称: context.merchant.name, 新名称: name })
    context.merchant.name = name
  },
}
