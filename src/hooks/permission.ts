import { HIDDEN } from '@/models/hidden'
import { useUserStore } from '@/store/user'

/** The rights of the user, and the text in place of what he may not see. */
export function usePermission() {
  const { permission, hasPermission } = useUserStore()
  return { permission, hasPermission, replaceCode: HIDDEN }
}

/** Whether the user may see when goods were stocked and sold: this right hides it. */
export const seesGoodTimes = () => !useUserStore().hasPermission('products_businesstime_power')
