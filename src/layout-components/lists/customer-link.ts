import { isHidden } from '@/models/rights'
import { openPage } from '@/shell'

/** Opens the customer whom a record names. Who may not see him is told no code, and has nothing to open. */
export const customerLink = ({ id, codeName }: { id: string; codeName?: string }) =>
  isHidden(codeName) ? undefined : () => openPage('pages/customer/detail/detail', { id })
