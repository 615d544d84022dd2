import type { SettlementAccountForm } from '@/models/finance'
import { createNamed } from '@/saving/named-records'
import { orderService } from '@/services/order'

/** Creates a settlement account, once. */
export const createAccount = createNamed({
  kind: 'account',
  what: '结算账户',
  nameOf: ({ name }: SettlementAccountForm) => name,
  send: (account) => orderService.addSettlementAccount(account),
  async search({ name = '' }, ask) {
    const query = { name: name.trim(), pageIndex: -1, pageSize: 100 }
    return (await ask(() => orderService.getSettlementAccountList(query))).list
  },
})
