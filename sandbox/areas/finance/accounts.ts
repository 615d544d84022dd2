/*
 * Answers requests on settlement accounts and their types, both kept in arrays of
 * `context.merchant`. Changes need the right `finance_account`, whereas lists are open to users
 * without it and have their amounts passed through `valueOrHidden`. Forms go through
 * `checkedAccount` before they are stored, and stored accounts through `toRow` or `toDetail`
 * before they are answered. Changes to accounts, unlike those to types, also leave a record.
 */
import type { SettlementAccount, SettlementAccountDetail, SettlementAccountForm } from '@/models/finance'
import { type Context, refuse } from '../../store/context.ts'
import type { Account } from '../../store/money.ts'
import { sumsOfAccount } from '../../store/payments.ts'
import { addRecord } from '../../store/records.ts'
import { need, valueOrHidden } from '../../store/rights.ts'
import { named } from '../../utils/filters.ts'
import { type Operations, paged } from '../operations.ts'

/**
 * The result is the stored account, so freezing and saving can write to it directly. An unknown id
 * is refused and never gives undefined.
 */
const accountOf = ({ merchant }: Context, id: string) =>
  merchant.accounts.find((one) => one.id === id) ?? refuse('结算账户不存在')
const typeOf = ({ merchant }: Context, id: string) =>
  merchant.accountGroups.find((one) => one.id === id) ?? refuse('账户类型不存在')

/**
 * Turns a form into the fields of a stored account, with `typeId` becoming `groupId` once the type
 * is known to exist. It leaves out `id` and `status`, which a form must not set.
 */
function checkedAccount(
  context: Context,
  { typeId, name, accountNumber, accountHolder, bankDeposit, remark }: SettlementAccountForm,
) {
  if (!name?.trim()) refuse('请输入账户名称')
  return { accountNumber, accountHolder, bankDeposit, remark, name: name.trim(), groupId: typeOf(context, typeId).id }
}

/** An account in lists. Everybody who collects money can choose it, but its amounts need a right. */
function toRow(context: Context, { id, name, groupId, status }: Account): SettlementAccount {
  // The sums are not stored with the account but derived from the merchant's payments on each
  // call, so there is no balance here to keep up to date.
  const { receivedAmount, amountPaid } = sumsOfAccount(context.merchant, id)
  return {
    id,
    name,
    typeName: typeOf(context, groupId).name,
    status: status === 2 ? 1 : 2,
    receivedAmount: valueOrHidden(context, 'finance_account', receivedAmount),
    amountPaid: valueOrHidden(context, 'finance_account', amountPaid),
  }
}
/**
 * Builds on `toRow`, so the swapped status and the hiding of amounts are decided in one place for
 * lists and details.
 */
function toDetail(context: Context, account: Account): SettlementAccountDetail {
  const { groupId: typeId, accountNumber = '', accountHolder = '', bankDeposit = '', remark = '' } = account
  return { ...toRow(context, account), typeId, accountNumber, accountHolder, bankDeposit, remark }
}

export const operations: Operations = {
  /** The page of accounts searches by `name`, the picker by `keyWords`. */
  '/api/SettlementAccount/GetSettlementAccountList': ({ keyWords, name = keyWords, ...query }, context) => {
    // `name` takes the value of `keyWords` just when it is undefined; an empty `name` is kept.
    // Paging comes first, so `toRow` runs for the answered accounts alone.
    const { list, total } = paged(named(context.merchant.accounts, name), query)
    return { list: list.map((account) => toRow(context, account)), total }
  },
  '/api/SettlementAccount/GetSettlementAccountDetails': ({ id }, context) => {
    // Details include the account number, holder and bank, so unlike the list they are refused
    // without the right.
    need(context, 'finance_account')
    return toDetail(context, accountOf(context, id))
  },
  '/api/SettlementAccount/AddSettlementAccountInfo': (form, context) => {
    need(context, 'finance_account')
    const values = checkedAccount(context, form)
    context.merchant.accounts.push({ ...values, id: context.world.newId('entry'), status: 1 })
    addRecord(context.merchant, 'account', context.user, { 操作: '新增', 账户: values.name })
  },
  '/api/SettlementAccount/SaveSettlementAccountInfo': (form, context) => {
    need(context, 'finance_account')
    // The account is looked up and the form checked before `Object.assign` starts, so a refusal
    // can't leave a half-changed account.
    Object.assign(accountOf(context, form.id!), checkedAccount(context, form))
    addRecord(context.merchant, 'account', context.user, { 操作: '修改', 账户: form.name })
  },
  /** Freezes the account with `status` 1, otherwise unfreezes it. */
  '/api/SettlementAccount/DelSettlementAccountById': ({ id, status }, context) => {
    need(context, 'finance_account')
    const account = accountOf(context, id)
    // Stored and answered numbers are opposite: a request with 1 stores 2, and `toRow` answers
    // that 2 as 1, the client's number for frozen.
    account.status = status === 1 ? 2 : 1
    addRecord(context.merchant, 'account', context.user, { 操作: status === 1 ? '冻结' : '解冻', 账户: account.name })
  },

  '/api/AccountType/GetAccountTypeList': (query, { merchant }) =>
    paged(named(merchant.accountGroups, query.name), query),
  '/api/AccountType/GetAccountTypeDetails': ({ id }, context) => typeOf(context, id),
  '/api/AccountType/AddAccountTypeInfo': ({ name }, context) => {
    need(context, 'finance_account')
    if (!name?.trim()) refuse('请输入名称')
    context.merchant.accountGroups.push({ id: context.world.newId('entry'), name: name.trim() })
  },
  '/api/AccountType/SaveAccountTypeInfo': ({ id, name }, context) => {
    need(context, 'finance_account')
    typeOf(context, id).name = name.trim() || refuse('请输入名称')
  },
  '/api/AccountType/DelAccountTypeById': ({ id }, context) => {
    need(context, 'finance_account')
    const { accountGroups, accounts } = context.merchant
    // `toRow` refuses an account without a type, so deleting a used type would break the list of
    // accounts.
    if (accounts.some(({ groupId }) => groupId === id)) refuse('该类型下有关联账户，不可删除')
    // The refusal in `typeOf` keeps -1 from reaching `splice`, which would then cut off the last
    // type.
    accountGroups.splice(accountGroups.indexOf(typeOf(context, id)), 1)
  },
}
