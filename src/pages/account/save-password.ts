import { attemptsAt } from '@/services/attempts'
import { userService } from '@/services/user'
import { showTipConfirm } from '@/utils/dialogs'
import { hideToast } from '@/utils/toast'

/**
 * Changes the user's password. One whose answer got lost may hold already: the old one is refused then, and the user
 * has to hear that only the new one works. The phone remembers that there was an attempt, and no password.
 */
export async function savePassword(passwords: { pwd: string; newPwd: string }) {
  const attempt = attemptsAt('password', '')
  const isAnyLost = !!(await attempt.find())
  await attempt.remember()
  const answer = await userService.updatePassword(passwords)
  if (answer.code === 200 || !isAnyLost) await attempt.forget()
  else {
    hideToast()
    await showTipConfirm('上次修改没有收到结果，可能已经生效。若旧密码不正确，请在旧密码处填写上次设置的新密码')
  }
  return answer
}
