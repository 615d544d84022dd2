import { refreshPages } from '@/services/changes'
import { useUserStore } from './user'

let asked = Date.now() // they are loaded when the app starts
/**
 * Loads the user's rights again, unless that was done less than `age` ms ago. If they have changed, his features, his
 * shops and the open records are loaded, too.
 */
export async function renewRights(age = 0) {
  const user = useUserStore()
  if (!user.user.token || Date.now() - asked < age) return
  asked = Date.now()
  const before = JSON.stringify(user.permission)
  await user.getUserPermission(true)
  if (JSON.stringify(user.permission) === before) return
  for (const load of [user.getUserFeatures, user.getUserAllFeatures, user.getUserShops]) void load()
  refreshPages()
}
