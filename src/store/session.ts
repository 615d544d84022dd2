/*
 * Hands the request layer functions that read the user and app stores at the moment they are
 * called, so the token and the session number are current after a sign-in or a renewal.
 */
import { setSession } from '@/utils/request/session'
import { useAppStore } from './app'
import { useImStore } from './im'
import { useUserStore } from './user'

function signOut() {
  useUserStore().logout()
  void useImStore().logout()
}

/** Gives the request layer access to the session. Call it once, before the first request. */
export function connectSession() {
  // The functions hold on to these two stores, so fresh stores need a new call, as in
  // `startAgain`.
  const [app, user] = [useAppStore(), useUserStore()]
  setSession({
    number: () => user.sessionNumber,
    token: () => user.user.token,
    expiresAt: () => user.user.timeSpan,
    refresh: () => user.refreshToken(),
    renewRights: async (age) => (await import('./rights')).renewRights(age),
    end: signOut,
    signInPage: () => app.getLoginPath,
    ids: () => ({ userId: user.user.userId, merchantId: user.permission.memberInfo.merchantId }),
    userName: () => user.userInfo.userName,
    may: user.hasPermission,
    async uploadToken() {
      await app.getQiniuToken()
      return app.qiniu
    },
  })
}
