import { HIDDEN } from '@/models/rights'
import { useUserStore } from '@/store/user'

/** The rights of the user, and the text in place of what he may not see. */
export function usePermission() {
  const { permission, hasPermission } = useUserStore()
  return { permission, hasPermission, replaceCode: HIDDEN }
}
