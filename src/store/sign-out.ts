import { userService } from '@/services/user'
import { relaunch } from '@/shell'
import { session } from '@/utils/request/session'
import { useUserStore } from './user'

/** Signs the user out, also without a connection. */
export async function signOut() {
  const { deviceId } = useUserStore().userInfo
  // Stops push messages to this phone while the token is still valid.
  if (deviceId) void userService.updateDeviceId({ clientId: deviceId, action: 0 }, true).catch(console.error)
  session.end()
  await relaunch(session.signInPage(), {}, 'slide-in-bottom')
}
