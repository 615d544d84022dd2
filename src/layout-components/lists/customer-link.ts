import { isHidden } from '@/models/rights'
import { openPage } from '@/shell'

/** Opens a record's customer. Undefined for users who may not see him: the server hides his code name from them. */
export const customerLink = ({ id, codeName }: { id: string; codeName?: string }) =>
  isHidden(codeName) ? undefined : () => openPage('pages/customer/detail/detail', { id })
