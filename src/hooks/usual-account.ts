import { knownOf } from '@/models/rights'
import { customerService } from '@/services/customer'

/**
 * The account to which a customer was paid before; empty if there is none, if it can't be loaded, or if the user may
 * not see it.
 */
export async function usualAccountOf(customerId: string) {
  const load = () => customerService.getCustomerAccount({ ids: [customerId] })
  const answer = await load().catch(load).catch(console.error) // without it, finance would not know where to pay
  return knownOf(answer?.data?.[0]?.account) ?? ''
}
