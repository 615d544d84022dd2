import { computed, ref } from 'vue'
import type { AppraisalForm } from '@/models/authenticate'
import type { Named } from '@/models/named'
import { isOtherPayee } from '@/models/payee'
import { ServerType } from '@/models/service-order'
import { authenticateService } from '@/services/authenticate'
import { newestOnly } from '@/utils/newest'
import { quietly } from '@/utils/request/request'

/** Who appraises, and the account to which the shop pays the cost. That stays as it is once the cost `isPaid`. */
export function usePayee(values: AppraisalForm, isPaid: () => boolean) {
  /** The appraising organisation's account; undefined until the server has answered. */
  const organizationAccount = ref<string>()
  const isByOthers = () => values.serverType === ServerType.ORGANIZATION
  /** Where the shop would pay to. */
  const account = computed(() => (isByOthers() && organizationAccount.value) || '')

  const newest = newestOnly()
  async function findAccount() {
    const isNewest = newest.begin()
    organizationAccount.value = undefined
    const { id } = values.organization ?? {}
    if (!id) return
    const answer = await quietly(() => authenticateService.getOrganizationDetail({ id })).catch(console.error)
    if (answer && isNewest()) organizationAccount.value = answer.data?.account ?? ''
  }
  /** Fills in the organisation's account, unless one was entered. */
  async function fillAccount() {
    if (organizationAccount.value === undefined) await findAccount()
    if (isByOthers() && !isPaid()) values.money.account ||= account.value
  }

  /** What was entered for work in house, or by others, while the other is chosen: neither is paid to the other's account. */
  let otherAccount = ''
  return {
    account,
    findAccount,
    fillAccount,
    /** Asks again for the organisation's account if the shop pays there and no answer has come. */
    async completeAccount() {
      const { hasCost, account } = values.money
      if (!hasCost || account || !isByOthers() || isPaid() || organizationAccount.value !== undefined) return
      await fillAccount()
    },
    setOrganization(organization?: Named) {
      // The former organisation must not be paid, however long the new one's account takes.
      if (isOtherPayee(values.organization, organization) && !isPaid()) values.money.account = ''
      values.organization = organization
      organizationAccount.value = undefined
      void fillAccount()
    },
    setServerType(serverType: number) {
      if (serverType === values.serverType) return
      values.serverType = serverType
      if (isPaid()) return
      const entered = values.money.account
      values.money.account = otherAccount || account.value
      otherAccount = entered
    },
  }
}
