import { openAttempts, remember, settle } from '@/saving/attempts'
import { userService } from '@/services/user'
import { showTipConfirm } from '@/utils/dialogs'

/**
 * Changes the user's password. If the answer to an earlier attempt got lost, the old password may no longer hold, which
 * a refusal then says.
 */
export async function updatePassword(passwords: Parameters<typeof userService.updatePassword>[0]) {
  const lost = await openAttempts('password')
  const attempt = await remember('password', '')
  const answer = await userService.updatePassword(passwords)
  await settle(attempt)
  if (answer.code === 200) for (const one of lost) await settle(one)
  else if (lost.length)
    await showTipConfirm('上次修改没有收到结果，可能已经生效。如提示原密码错误，请将上次设置的新密码填为旧密码')
  return answer
}
