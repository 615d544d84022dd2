import { VnxRegex } from '@/components/form/rules'

export const passwordHint = '密码最长20个字符，必须包含英文大小写+数字的组合'

/** What is wrong with a new password and its repetition. `name` is the password's label. */
export function checkPasswords(name: string, password: string, repeat: string) {
  function checkRepeat() {
    if (!repeat) return `请再次确认${name}`
    if (!password) return
    if (repeat !== password) return `再次确认密码与${name}不一致`
    if (!VnxRegex.password.test(password)) return passwordHint
  }
  return { password: password ? undefined : `请输入${name}`, repeat: checkRepeat() }
}
