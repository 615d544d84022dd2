import { orgService } from '@/services/organisation'
import { useUserStore } from '@/store/user'

/** One level of the organisation as the user has it. */
export function loadOwnLevel(deptId?: string) {
  const { merchantId, userId } = useUserStore().user
  return orgService.getDepartments({ merchantId, userId, deptId })
}
