import { attemptsAt, settle } from '@/saving/old-attempts'
import { userService } from '@/services/user'
import { showTipConfirm } from '@/utils/dialogs'

/**
 * Changes the user's password. If the answer to an earlier attempt got lost, the old password may no longer hold, which
 * a refusal then says.
 */
export async function updatePassword(passwords: Parameters<typeof userService.updatePassword>[0]) {
  const attempts = attemptsAt('password', '')
  const earlier = await attempts.find()
  const isRepeated = earlier.length > 0
  const attempt = await attempts.remember()
  const answer = await userService.updatePassword(passwords)
  const isRefused = answer.code !== 200
  if (!isRefused || !isRepeated) await settle([...earlier, attempt])
  else {
    await showTipConfirm('上次修改没有收到结果，可能已经生效。如提示原密码错误，请将上次设置的新密码填为旧密码')
  }
  return answer
}
