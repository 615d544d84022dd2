import { type PermissionCode, HIDDEN } from '@/models/rights'
import { refuse, type Context } from '../operations.ts'

type Asker = Pick<Context, 'merchant' | 'user'>
export const roleOf = ({ merchant, user }: Asker) => merchant.roles.find(({ id }) => id === user.roleId)!
export const may = (asker: Asker, right: PermissionCode) => roleOf(asker).powerList.includes(right)

/** The value, or "***" for who may not see it. */
export const seen = <T>(asker: Asker, right: PermissionCode, value: T) => (may(asker, right) ? value : HIDDEN)

/** Refuses a whole operation to who lacks the right. */
export function need(asker: Asker, right: PermissionCode) {
  if (!may(asker, right)) refuse('暂无该项数据查看权限，请联系管理员', 100401)
}
