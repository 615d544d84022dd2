import { knownOf } from '@/models/hidden'
import { customerService } from '@/services/customer'
import { quietly } from '@/utils/request/request'
import { isSwallowed } from '@/utils/request/transport'

/** Throws if a line swallows the question. Any other failure keeps nobody from saving. */
async function loadAccount(customerId: string) {
  const load = () => quietly(() => customerService.getCustomerAccount({ ids: [customerId] }))
  function goOn(error: unknown) {
    if (isSwallowed(error)) throw error
    console.error(error)
  }
  const answer = (await load().catch(goOn)) ?? (await load().catch(goOn)) // without it, finance would not know where to pay
  return knownOf(answer?.data?.[0]?.account) ?? ''
}
/** The account to which a customer was paid before; empty if there is none, if it doesn't come, or if the user may not see it. */
export const usualAccountOf = (customerId: string) => loadAccount(customerId).catch(() => '')

/**
 * The same account anew, if a colleague has corrected it since a form has filled it in by itself, or if it didn't come
 * then. Throws if a line swallows the question: nothing else would be saved either.
 */
export async function correctedAccount(customerId: string, filled: string) {
  const now = await loadAccount(customerId)
  return now === filled ? '' : now
}
export const accountCorrected = '客户收款账户已更新，请核对后再提交'
