import type { CustomerWallet } from '@/models/customer/ledger'
import type { Operations } from '../../operations.ts'
import { findCustomer } from '../../store/customers.ts'
import { unconfirmedOf, walletOf } from '../../store/money.ts'

export const operations: Operations = {
  '/api/CustomerWallet/GetBalance': ({ customerId }: { customerId: string }, context): CustomerWallet => {
    findCustomer(context, customerId)
    const [available, frozen] = [walletOf(context.merchant, customerId), unconfirmedOf(context.merchant, customerId)]
    return { totalAmount: Number(available.plus(frozen)), freezeAmount: Number(frozen), availableAmount: Number(available) }
  },
}
