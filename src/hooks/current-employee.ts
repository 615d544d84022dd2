import type { Named } from '@/models/named'
import { useUserStore } from '@/store/user'

/**
 * The user as an employee, who is the seller of an order unless he chooses somebody else. Before his profile has loaded, the
 * session has his id and name.
 */
export function currentEmployee(): Named | undefined {
  const { userInfo, user } = useUserStore()
  const { userId: id, userName: name } = userInfo.userId ? userInfo : { ...user, userName: user.nickname }
  return id ? { id, name } : undefined
}
