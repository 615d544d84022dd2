import { useUserStore } from '@/store/user'

/** What the server sends in place of a value that the user may not see. It is never sent back. */
const replaceCode = '***'

export function usePermission() {
  const { permission, hasPermission } = useUserStore()
  return { permission, hasPermission, replaceCode }
}
