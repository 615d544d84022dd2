import { relaunch } from '@/shell'
import { setSession } from '@/utils/request/session'
import { useAppStore } from './app'
import { useImStore } from './im'
import { useUserStore } from './user'

function end() {
  useUserStore().logout()
  void useImStore().logout()
}

/** Tells the request layer who is signed in. Call it once, before anything is asked of a server. */
export function connectSession() {
  const [app, user] = [useAppStore(), useUserStore()]
  setSession({
    number: () => user.sessionNumber,
    token: () => user.user.token,
    expiresAt: () => user.user.timeSpan,
    refresh: () => user.refreshToken(),
    end,
    signInPage: () => app.getLoginPath,
    ids: () => ({ userId: user.user.userId, merchantId: user.permission.memberInfo.merchantId }),
    async uploadToken() {
      await app.getQiniuToken()
      return app.qiniu
    },
  })
}

/** Ends the push messages for this phone, while the token for that still holds. */
async function unregisterPhone() {
  const { deviceId } = useUserStore().userInfo
  if (!deviceId) return
  const { userService } = await import('./services')
  void userService.updateDeviceId({ clientId: deviceId, action: 0 }, true).catch(console.error)
}

/** The user signs out. Poor reception does not keep anybody signed in. */
export async function signOut() {
  await unregisterPhone().catch(console.error)
  end()
  await relaunch(useAppStore().getLoginPath, {}, 'slide-in-bottom')
}
