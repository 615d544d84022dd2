import { knownOf } from '@/models/hidden'
import { customerService } from '@/services/customer'
import { beforeSaving } from '@/utils/request/patience'
import { ifAllowed, quietly } from '@/utils/request/request'

/** In ms: how long a form that is being saved waits for the account, as for whatever else a save loads first. */
const PATIENCE = 10_000

const load = (customerId: string) => customerService.getCustomerAccount({ ids: [customerId] })
const accountIn = (answer: Awaited<ReturnType<typeof load>> | void) => knownOf(answer?.data?.[0]?.account) ?? ''

/**
 * The account to which a customer was paid before; empty if there is none, if it can't be loaded in time, or if the user
 * may not see it.
 */
export async function usualAccountOf(customerId: string) {
  const loadIt = () => quietly(() => load(customerId))
  const answer = await Promise.race([
    loadIt().catch(loadIt).catch(console.error), // without it, finance would not know where to pay
    new Promise<void>((done) => setTimeout(done, PATIENCE)),
  ])
  return accountIn(answer)
}

/**
 * The same account anew, if a colleague has corrected it since a form has filled it in by itself, or if it didn't come
 * then. Throws if no answer comes, of which the user is told: on such a line nothing else would be saved either.
 */
export async function correctedAccount(customerId: string, filled: string) {
  const loadIt = () => load(customerId)
  const answer = await beforeSaving(() => quietly(loadIt).catch(() => ifAllowed(loadIt))) // a single request may get lost
  const now = accountIn(answer)
  return now === filled ? '' : now
}
export const accountCorrected = '客户收款账户已更新，请核对后再提交'
