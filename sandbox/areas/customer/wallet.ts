/*
 * Answers requests about a customer's wallet: its balance, its ledger and manual adjustments.
 * Stored amounts are converted to numbers on the way out, and a manual change goes through
 * changeWallet before it is noted on the customer.
 */
import { AdjustType, type WalletEntry, WalletType } from '@/models/customer/ledger'
import { refuse } from '../../store/context.ts'
import { findCustomer, noteCustomer } from '../../store/customers.ts'
import { type Entry, changeWallet, ledgerOf, unconfirmedOf, walletOf } from '../../store/money.ts'
import { namesCustomer, need } from '../../store/rights.ts'
import { type Operations, paged } from '../operations.ts'

/**
 * The cause is tested before the sign, so a manual adjustment counts as Deduct even if its amount
 * is positive. For other causes, 20 gives In, and -20 or 0 gives Out.
 */
const typeOf = ({ cause, amount }: Entry) =>
  cause === AdjustType.deduct ? WalletType.Deduct : Number(amount) > 0 ? WalletType.In : WalletType.Out
const toEntry = (entry: Entry & { balance: number }): WalletEntry => {
  const { id, cause, amount, balance, unconfirmed, remark, document, time, operator } = entry
  return {
    id,
    type: typeOf(entry),
    adjustType: cause,
    amount: Number(amount),
    balance,
    confirmStatus: unconfirmed ? 2 : 1,
    remark,
    order: document,
    createTime: time,
    operator,
  }
}

export const operations: Operations = {
  '/api/CustomerWallet/GetBalance': ({ customerId }, context) => {
    findCustomer(context, customerId, namesCustomer)
    // The available amount does not include the frozen one: 300 available and 200 frozen give a
    // total of 500. They are added before the conversion to numbers, which avoids rounding errors
    // of floating point.
    const [available, frozen] = [walletOf(context.merchant, customerId), unconfirmedOf(context.merchant, customerId)]
    return {
      totalAmount: Number(available.plus(frozen)),
      freezeAmount: Number(frozen),
      availableAmount: Number(available),
    }
  },
  '/api/CustomerWallet/GetWalletDetails': ({ customerId, ...page }, context) => {
    findCustomer(context, customerId)
    return paged(ledgerOf(context.merchant, 'wallet', customerId).map(toEntry), page)
  },
  '/api/CustomerWallet/AddAdjustWalletInfo': ({ customerId, amount, remark, imgList }, context) => {
    need(context, 'sysconfig_member_set_wallet_balance')
    const customer = findCustomer(context, customerId)
    if (!remark) refuse('请输入调整备注')
    changeWallet(context, { customerId, amount, cause: AdjustType.deduct, remark, imgList })
    noteCustomer(customer, context, '调整钱包余额', `${amount}元，${remark}`)
  },
  '/api/CustomerWallet/GetAdjustWalletDetails': ({ id }, context) => {
    const {
      customerId,
      amount,
      remark = '',
      imgList = [],
      operator,
      time,
    } = context.merchant.wallet.find((entry) => entry.id === id) ?? refuse('该记录不存在')
    // The request names just the entry, so the customer can be checked only after the entry has
    // been found.
    findCustomer(context, customerId)
    return {
      id,
      type: WalletType.Deduct,
      adjustType: AdjustType.deduct,
      amount: Number(amount),
      remark,
      imgList,
      operator,
      createTime: time,
    }
  },
}
