import { VnxRegex } from '@/components/form/rules'

export const passwordHint = '密码最长20个字符，必须包含英文大小写+数字的组合'

/** What is wrong with a new password and its repeat. */
export function checkPasswords(
  password: string,
  repeat: string,
  name: string,
  missing: { password: string; repeat: string },
) {
  return {
    password: password ? undefined : missing.password,
    repeat: !repeat
      ? missing.repeat
      : !password
        ? undefined
        : repeat !== password
          ? `再次确认密码与${name}不一致`
          : !VnxRegex.password.test(password)
            ? passwordHint
            : undefined,
  }
}
