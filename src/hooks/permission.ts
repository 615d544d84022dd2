import { HIDDEN } from '@/models/rights'
import { useUserStore } from '@/store/user'

export function usePermission() {
  const { permission, hasPermission } = useUserStore()
  return { permission, hasPermission, replaceCode: HIDDEN }
}
