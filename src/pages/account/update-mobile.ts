import { userService } from '@/services/user'

/**
 * Changes the user's mobile number. If the answer to an earlier attempt got lost it may be his already, and the server
 * would only say that the code is used up.
 */
export async function updateMobile(change: Parameters<typeof userService.updateMobile>[0]) {
  const profile = await userService.getUserInfo()
  return profile.data?.mobile === change.newMobile ? profile : userService.updateMobile(change)
}
