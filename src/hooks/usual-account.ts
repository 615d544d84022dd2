import { knownOf } from '@/models/hidden'
import { customerService } from '@/services/customer'
import { quietly } from '@/utils/request/request'
import { showToast } from '@/utils/toast'

/** In ms: how long a form that is being saved waits for the account, as for whatever else a save loads first. */
const PATIENCE = 10_000

/** Undefined if a line swallows the question. */
async function loadAccount(customerId: string) {
  const load = () => quietly(() => customerService.getCustomerAccount({ ids: [customerId] }))
  const loading = load().catch(load).catch(console.error) // without it, finance would not know where to pay
  return Promise.race([
    loading.then((answer) => knownOf(answer?.data?.[0]?.account) ?? ''),
    new Promise<undefined>((done) => setTimeout(done, PATIENCE)),
  ])
}
/**
 * The account to which a customer was paid before; empty if there is none, if it can't be loaded in time, or if the user
 * may not see it.
 */
export const usualAccountOf = async (customerId: string) => (await loadAccount(customerId)) ?? ''

/**
 * The same account anew, if a colleague has corrected it since a form has filled it in by itself, or if it didn't come
 * then. Throws, and tells the user, if a line swallows the question: nothing else would be saved either.
 */
export async function correctedAccount(customerId: string, filled: string) {
  const now = await loadAccount(customerId)
  if (now === undefined) {
    showToast({ message: '请求超时，请稍后重试' })
    throw new Error("The customer's account did not come in time")
  }
  return now === filled ? '' : now
}
export const accountCorrected = '客户收款账户已更新，请核对后再提交'
