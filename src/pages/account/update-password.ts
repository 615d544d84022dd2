import { userService } from '@/services/user'
import { showTipConfirm } from '@/utils/dialogs'

let isLost = false
/**
 * Changes the user's password. If the answer to an earlier attempt got lost, the old password may no longer hold, which
 * a refusal then says.
 */
export async function updatePassword(passwords: Parameters<typeof userService.updatePassword>[0]) {
  const wasLost = isLost
  isLost = true
  const answer = await userService.updatePassword(passwords)
  isLost = wasLost && answer.code !== 200
  if (isLost)
    await showTipConfirm('上次修改没有收到结果，可能已经生效。如提示原密码错误，请将上次设置的新密码填为旧密码')
  return answer
}
