import type { UserSession } from '@/models/user'
import { userService } from '@/services/user'
import { relaunch } from '@/shell'
import { serverNow } from '@/utils/clock'
import { session } from '@/utils/request/session'
import { useUserStore } from './user'

const AGAIN_AFTER = 3000

/**
 * Stops a user's push messages to this phone: the next one would read them. On a bad line that takes several tries, for
 * which his token stays valid.
 */
async function stopMessages(clientId: string, { token, timeSpan }: UserSession) {
  const header = { Authorization: `Bearer ${token}` }
  while (!session.token() && serverNow() < timeSpan * 1000) {
    if (await userService.updateDeviceId({ clientId, action: 0 }, true, header).catch(console.info)) return
    await new Promise((done) => setTimeout(done, AGAIN_AFTER))
  }
}

/** Signs the user out, also without a connection. */
export async function signOut() {
  const { user, userInfo } = useUserStore()
  session.end()
  if (userInfo.deviceId) void stopMessages(userInfo.deviceId, user)
  await relaunch(session.signInPage(), {}, 'slide-in-bottom')
}
