import { userService } from '@/services/user'
import { relaunch } from '@/shell'
import { session } from '@/utils/request/session'
import { useUserStore } from './user'

/** The user signs out. Poor reception does not keep anybody signed in. */
export async function signOut() {
  const { deviceId } = useUserStore().userInfo
  // Ends the push messages for this phone, while the token for that still holds.
  if (deviceId) void userService.updateDeviceId({ clientId: deviceId, action: 0 }, true).catch(console.error)
  session.end()
  await relaunch(session.signInPage(), {}, 'slide-in-bottom')
}
