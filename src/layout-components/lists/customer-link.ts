import { isHidden } from '@/models/hidden'
import { type Coded, codeOf } from '@/models/source-item'
import { openPage } from '@/shell'

/** Opens a record's customer. Undefined for users who may not see him: the server hides his code name from them. */
export const customerLink = (customer: Coded & { id: string }) =>
  isHidden(codeOf(customer)) ? undefined : () => openPage('pages/customer/detail/detail', { id: customer.id })
