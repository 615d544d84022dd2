import { useUserStore } from './user'

let asked = Date.now() // a start of the app loads them
/** Asks what the user may do, unless that was done less than `age` ago: somebody may have changed his role, and with it what the app offers. */
export async function renewRights(age = 0) {
  const user = useUserStore()
  if (!user.user.token || Date.now() - asked < age) return
  asked = Date.now()
  const before = JSON.stringify(user.permission)
  await user.getUserPermission(false, true)
  if (JSON.stringify(user.permission) !== before)
    for (const load of [user.getUserFeatures, user.getUserAllFeatures, user.getUserShops]) void load(false)
}
