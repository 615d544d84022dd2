import { computed, ref, shallowRef, watch } from 'vue'
import { StorageTypes, chatCopies, type userCopies } from '@/configs/storage-keys'
import { newId } from '@/device/new-id'
import { forgetWebLogins } from '@/device/open-web-views'
import { forgetPushMessages } from '@/device/push'
import { storage } from '@/device/storage'
import type { Shop } from '@/models/organisation'
import type { Distribution, PermissionInfo, UserFeature, UserInfo, UserSession } from '@/models/user'
import { setTabVisible } from '@/shell'
import { session } from '@/utils/request/session'
import type { ApiResponse } from '@/utils/request/types'
import { showToast } from '@/utils/toast'
import type { MenuItem } from './feature-menu'
import { useAppStore } from './app'
import { defineStore } from './define'
import { type Kept, loadWithCopy, kept } from './kept'
import type { PermissionCode } from '@/models/rights'

const REPORT_TAB = 1

const noSession = (): UserSession => ({
  userId: '',
  username: '',
  nickname: '',
  shopId: '',
  merchantId: '',
  token: '',
  accessToken: '',
  expiresAt: '',
  reToken: '',
  reExpiresAt: '',
  timeSpan: Math.ceil(Date.now() / 1000),
})
const noProfile = (): UserInfo => ({
  userId: '',
  userLogo: '',
  userName: '',
  userLogin: '',
  mobile: '',
  merchantName: '',
})

const noRights = (): Required<PermissionInfo> => ({
  role: { id: '', name: '' },
  dept: { id: '', name: '' },
  powerList: [],
  memberInfo: { merchantId: '', shareId: 0 },
})

/**
 * The signed-in user with his rights, shops and features. Signing out clears the session and the profile; the rest is
 * kept in case the same user signs in again.
 */
export const useUserStore = defineStore(() => {
  const user = kept(StorageTypes.VNX_USER_INFO, noSession())
  /** Changes with each sign-in and sign-out, but not when the token is renewed. */
  const sessionNumber = ref(0)
  /** Who was signed in before, since the app has started. */
  let lastUser = ''
  const followsSomebody = () => !!lastUser && lastUser !== user.value.userId
  const setUser = (session: UserSession) => void (user.value = { ...session })

  /** Loads a session: a new one with the token from a sign-in, or the renewed current one. Code 0: no answer. */
  async function refreshToken(signInToken?: string): Promise<Pick<ApiResponse, 'code'>> {
    try {
      const { refreshToken } = await import('./services')
      const { code, msg, data } = await refreshToken({ reToken: signInToken ?? user.value.reToken })
      if (code === 200 && data) {
        if (signInToken && user.value.token) session.end() // the former user has not signed out
        const isSomebodyElse = signInToken && data.userId !== lastUser
        if (signInToken) sessionNumber.value++
        user.keep({ ...data, signIn: signInToken ? newId() : user.value.signIn })
        if (isSomebodyElse) forgetCopies() // other tabs of the former user can't bring them back any more
      } else showToast({ message: msg || '登录失败，请重试' })
      return { code: code === 200 && !data ? 0 : code }
    } catch (error) {
      console.error(error)
      return { code: 0 }
    }
  }

  const userInfo = kept(StorageTypes.VNX_USER, noProfile())
  /**
   * Keeps a profile with the id of this phone. The server names the phone that was registered last: signing out here
   * would end the messages to that one.
   */
  const keepProfile = (profile: UserInfo) => userInfo.keep({ ...profile, deviceId: userInfo.value.deviceId })
  const loadUserInfo = loadWithCopy(
    [userInfo],
    ({ userService }) => userService.getUserInfo(),
    (profile) => {
      keepProfile(profile)
      void validDeviceId(profile.deviceId)
    },
  )
  function setUserInfo(profile: UserInfo) {
    loadUserInfo.outdate()
    keepProfile(profile)
  }
  /** Sets the profile if the caller has it already, otherwise loads it. */
  const getUserInfo = async (profile?: UserInfo) => (profile ? setUserInfo(profile) : loadUserInfo())

  /** Registers this phone for the user's push messages, unless the server knows it. */
  async function validDeviceId(known?: string) {
    const number = sessionNumber.value
    try {
      const clientId = await (await import('@/device/push-client')).getPushClientId()
      const { userService } = await import('./services')
      if (!clientId || number !== sessionNumber.value) return
      const register = () => userService.updateDeviceId({ clientId, action: 1 }, true)
      if (clientId === known || (await register()).code === 200)
        userInfo.keep({ ...userInfo.value, deviceId: clientId })
    } catch (error) {
      console.error(error)
    }
  }

  /** Clears the session on this phone. To sign a user out, call `signOut`. */
  function logout() {
    sessionNumber.value++
    lastUser = user.value.userId || lastUser
    user.value = noSession()
    userInfo.value = noProfile()
    // The session is the first, so that other tabs can't bring back the others.
    for (const key of ['VNX_USER_INFO', 'VNX_USER', 'VNX_USER_PERMISSION', 'LOGIN_CHECK_UPDATE_STATE'] as const)
      storage.removeStorage(StorageTypes[key]).catch(console.error)
    forgetPushMessages().catch(console.error)
  }

  const permission = kept(StorageTypes.VNX_USER_PERMISSION, noRights())
  const getUserPermission = loadWithCopy(
    [permission],
    ({ userService }) => userService.getUserPermissions(),
    (granted) => {
      const none = noRights()
      permission.keep({
        role: granted.role ?? none.role,
        dept: granted.dept ?? none.dept,
        powerList: granted.powerList ?? none.powerList,
        memberInfo: granted.memberInfo ?? none.memberInfo,
      })
    },
  )
  /** Whether the user has all these rights. */
  const hasPermission = (...codes: PermissionCode[]) => codes.every((code) => permission.value.powerList.includes(code))
  watch(
    () => hasPermission('statement_sales_daily'),
    (held) => setTabVisible(REPORT_TAB, held),
    { immediate: true },
  )

  const shops = kept<{ id: string; name: string }[]>(StorageTypes.VNX_USER_SHOP, [])
  const originShops = kept<Shop[]>(StorageTypes.VNX_ORIGIN_SHOP, [])
  const getUserShops = loadWithCopy(
    [shops, originShops],
    ({ orgService }) => orgService.getShopList({ pageIndex: -1, pageSize: 100 }),
    ({ list = [] }) => {
      shops.keep(list.map(({ shopId, shopName }) => ({ id: shopId, name: shopName })))
      originShops.keep(list)
    },
  )

  // Stored as the server lists them, so that a new version of the menu also applies to the copies.
  const commonFeatures = kept<UserFeature[]>(StorageTypes.VNX_USER_FEATURE, [])
  const grantedFeatures = kept<UserFeature[]>(StorageTypes.VNX_USER_ALL_FEATURE, [])
  const menu = shallowRef<typeof import('./feature-menu')>()
  /** Loads the menu, which isn't part of the start script. */
  async function loadMenu() {
    const loaded = await import('./feature-menu')
    loaded.setMenuSetup({
      hasTransit: () => warehousingProcess.value,
      isBoundToFen: () => !!distribution.value.fen,
    })
    menu.value = loaded
  }
  const menuToo = { restore: loadMenu, isMissing: () => !menu.value }
  const getUserFeatures = loadWithCopy(
    [commonFeatures, menuToo],
    ({ userService }) => userService.getUserFeatures(),
    commonFeatures.keep,
  )
  const getUserAllFeatures = loadWithCopy(
    [grantedFeatures, menuToo],
    ({ userService }) => userService.getAllFeatures(),
    grantedFeatures.keep,
  )
  function setUserFeatures(features: MenuItem[]) {
    getUserFeatures.outdate()
    commonFeatures.value = features.map(({ id, isNew }) => ({ id, mark: isNew ? 2 : 1 }))
  }

  const notBound: Distribution = { kwai: 2 }
  const distribution = kept(StorageTypes.VNX_USER_DISTRIBUTION, notBound)
  const getUserDistribution = loadWithCopy(
    [distribution],
    async ({ userService }) => {
      const answer = await userService.getUserDistribution()
      return { ...answer, data: answer.data ?? notBound }
    },
    distribution.keep,
  )

  /** Whether the shop's goods go onto the marketplace: 1 on, 2 off. */
  const b2bState = kept(StorageTypes.VNX_B2B_STATE, 1)
  const initialB2bState = loadWithCopy(
    [b2bState],
    ({ b2bService }) => b2bService.getB2BSetting(),
    ({ syncInformation }) => b2bState.keep(syncInformation),
  )
  function setB2bState(state: number) {
    initialB2bState.outdate()
    b2bState.value = state
  }

  /** Whether goods can be taken into stock while they are in transit. */
  const warehousingProcess = kept(StorageTypes.VNX_WAREHOUSING_PROCESS, false)
  const getProductFlowConfigInfo = loadWithCopy(
    [],
    ({ goodService }) => goodService.getProductFlowConfigInfo(),
    ({ configSwitch }) => warehousingProcess.keep(configSwitch === 1),
  )
  function setWarehousingProcess(on: boolean) {
    getProductFlowConfigInfo.outdate()
    warehousingProcess.keep(on)
  }

  const copies: Record<(typeof userCopies)[number], Pick<Kept<unknown>, 'restore' | 'forget'>> = {
    VNX_USER: userInfo,
    VNX_USER_PERMISSION: permission,
    VNX_USER_SHOP: shops,
    VNX_ORIGIN_SHOP: originShops,
    VNX_USER_FEATURE: commonFeatures,
    VNX_USER_ALL_FEATURE: grantedFeatures,
    VNX_USER_DISTRIBUTION: distribution,
    VNX_B2B_STATE: b2bState,
    VNX_WAREHOUSING_PROCESS: warehousingProcess,
  }
  function restoreCopies() {
    const number = sessionNumber.value
    const all = [...Object.values(copies), menuToo]
    return Promise.allSettled(all.map((copy) => copy.restore(() => number !== sessionNumber.value)))
  }
  function forgetCopies() {
    for (const copy of Object.values(copies)) copy.forget()
    // These were given to the former user, who may not have signed out.
    useAppStore().forgetQiniuToken()
    for (const key of chatCopies) storage.removeStorage(StorageTypes[key]).catch(console.error)
    forgetWebLogins()
  }

  return {
    restoreCopies,
    user,
    sessionNumber,
    setUser,
    followsSomebody,
    refreshToken,
    logout,
    userInfo,
    setUserInfo,
    getUserInfo,
    permission,
    getUserPermission,
    hasPermission,
    shops,
    originShops,
    getUserShops,
    userShops: computed(() => shops.value),
    /** Pages show the shop only to users who have several. */
    showUserShop: computed(() => shops.value.length > 1),
    /** The features that the user has chosen for the home page. */
    userFeatures: computed(() => menu.value?.transferFeatureToMenu(commonFeatures.value) ?? []),
    /** All features that the user may use, in sections. */
    allFeatures: computed(() => menu.value?.filterUserFeature(grantedFeatures.value) ?? []),
    getUserFeatures,
    getUserAllFeatures,
    setUserFeatures,
    distribution,
    getUserDistribution,
    b2bState,
    initialB2bState,
    setB2bState,
    warehousingProcess,
    getProductFlowConfigInfo,
    setWarehousingProcess,
  }
})
