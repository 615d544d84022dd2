import { knownOf } from '@/models/rights'
import { customerService } from '@/services/customer'

interface Payee {
  id: string
}
/**
 * Whether somebody else is paid now, so that the account of the former one must go. An account that was entered before
 * anybody was chosen belongs to the chosen one.
 */
export const isOtherPayee = (former: Payee | null | undefined, chosen: Payee | null | undefined) =>
  !!former && former.id !== chosen?.id

/**
 * The account to which a customer was paid before; empty if there is none, if it can't be loaded, or if the user may
 * not see it.
 */
export async function usualAccountOf(customerId: string) {
  const answer = await customerService.getCustomerAccount({ ids: [customerId] }).catch(console.error)
  return knownOf(answer?.data?.[0]?.account) ?? ''
}
