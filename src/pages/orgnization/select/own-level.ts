import { orgService } from '@/services/organisation'
import { useUserStore } from '@/store/user'

/** The departments and employees of one level, as far as the user may see them. */
export function loadOwnLevel(deptId?: string) {
  const { merchantId, userId } = useUserStore().user
  return orgService.getDepartments({ merchantId, userId, deptId })
}
