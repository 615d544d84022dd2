/*
 * Answers requests on settlement accounts, their types, daily incomes and expenses, and the
 * categories of those entries, working on the arrays of `context.merchant`. Accounts, types and
 * categories are changed in place right here, while writes to daily entries are handed to the
 * daily store. Stored rows are reshaped for the client on the way out: account statuses swap their
 * numbers, and `kind` becomes `type` or `ieType`. Accounts refer to types and entries to
 * categories by id, so a type or category still referred to can't be deleted.
 */
import Big from 'big.js'
import { type AccountType, type DailyExpense, type DailyExpenseDay, type DailyExpenseForm, type DailyExpenseSummary, type DailyExpenseType, type DailyKindId, type SettlementAccountDetail, type SettlementAccountForm, DailyKind } from '@/models/finance'
import { figure } from '../figures.ts'
import { among, within } from '../filters.ts'
import { grouped } from '../grouped.ts'
import { type Context, type Operations, type Paging, paged, refuse } from '../operations.ts'
import { type DailyEntry, addDaily, changeDaily, findDaily, isDone, removeDaily } from '../store/daily.ts'
import { type Account, shown } from '../store/money.ts'
import { sumsOfAccount } from '../store/payments.ts'
import { addRecord } from '../store/records.ts'
import { need } from '../store/rights.ts'
import { employeeOf, shopOf } from './order.ts'

interface Wanted { id: string }
type Search = Paging & { name?: string; keyWords?: string }
/**
 * Falls back to `keyWords` just when `name` is null or undefined, so an empty `name` still wins.
 * An empty search text matches every row, because each string includes ''.
 */
const found = <Row extends { name: string }>(rows: Row[], { name, keyWords }: Search) => rows.filter((row) => row.name.includes((name ?? keyWords ?? '').trim()))

/**
 * Gives the stored object itself, not a copy, so callers change the merchant's data by assigning
 * to the result.
 */
const accountOf = ({ merchant }: Context, id: string) => merchant.accounts.find((one) => one.id === id) ?? refuse('结算账户不存在')
const typeOf = ({ merchant }: Context, id: string) => merchant.accountGroups.find((one) => one.id === id) ?? refuse('账户类型不存在')
/**
 * Picks the fields one by one, so an `id` or `status` sent with the form can't reach the stored
 * account. The later `name.trim()` relies on `refuse` not returning, and `typeOf` refuses a type
 * that doesn't exist.
 */
const given = (context: Context, { typeId, name, ...values }: SettlementAccountForm) => {
  if (!name?.trim()) refuse('请输入账户名称')
  return { accountNumber: values.accountNumber, accountHolder: values.accountHolder, bankDeposit: values.bankDeposit, remark: values.remark, name: name.trim(), groupId: typeOf(context, typeId).id }
}
/**
 * The client counts statuses the other way round: a stored 2 (frozen) is answered as 1, a stored 1
 * as 2. Optional texts that were never filled in become ''.
 */
const detail = (context: Context, { id, name, groupId, status, accountNumber = '', accountHolder = '', bankDeposit = '', remark = '' }: Account): SettlementAccountDetail =>
  ({ id, name, typeId: groupId, typeName: typeOf(context, groupId).name, accountNumber, accountHolder, bankDeposit, remark, status: status === 2 ? 1 : 2, ...sumsOfAccount(context.merchant, id) })

interface DailySelect { startTime?: string; endTime?: string; type?: DailyKindId; typeList?: string[]; shopId?: string[]; payStatus?: number[]; receiptStatus?: number[]; receiptVoucher?: number[]; creator?: string[] }
/**
 * 2 means done and 1 still open, the same numbers that the filters `payStatus` and `receiptStatus`
 * use.
 */
const stateOf = (entry: DailyEntry) => (isDone(entry) ? 2 : 1)
/**
 * An entry holds just the id of its category, so the name is looked up on each answer and a
 * renamed category shows at once on old entries. A missing one gives an empty name instead of a
 * refusal.
 */
const categoryOf = ({ merchant }: Context, { typeId }: DailyEntry) => ({ id: typeId, name: merchant.dailyTypes.find(({ id }) => id === typeId)?.name ?? '' })
/** A state is asked of its own kind only. */
const isIn = (wanted: number[] | undefined, kind: DailyKindId, entry: DailyEntry) => !wanted?.length || (entry.kind === kind && among(wanted, stateOf(entry)))
/**
 * A filter for `payStatus` drops incomes and one for `receiptStatus` drops expenses, so setting
 * both matches nothing. For `receiptVoucher`, 1 stands for entries with images and 2 for those
 * without. The list is reversed before the sort, which is stable, so within one day the entry
 * stored last comes first.
 */
const search = ({ merchant }: Context, { type, ...select }: DailySelect) => merchant.dailyEntries.filter((entry) =>
  within(select, entry.day) && (!type || entry.kind === type) && among(select.typeList, entry.typeId) && among(select.shopId, entry.shopId) && among(select.creator, entry.creatorId)
  && isIn(select.payStatus, DailyKind.EXPENSE, entry) && isIn(select.receiptStatus, DailyKind.INCOME, entry) && among(select.receiptVoucher, entry.imgList.length ? 1 : 2),
).toReversed().toSorted((one, other) => other.day.localeCompare(one.day))
/**
 * Adds with Big to keep decimals exact: 0.1 and 0.2 give 0.3, where plain numbers would give
 * 0.30000000000000004. No entries of the kind give 0.
 */
const total = (entries: DailyEntry[], kind: DailyKindId) => entries.filter((entry) => entry.kind === kind).reduce((sum, { amount }) => sum.plus(amount), Big(0))

/**
 * `payInfo` and `receivablesInfo` stay undefined when the entry has no payment or collection. The
 * `remark` in `payInfo` carries the payment's account and has to follow the spread to win over a
 * `remark` in it.
 */
const entryOf = (context: Context, entry: DailyEntry): DailyExpense => {
  const { id, kind, amount, shopId, day: date, remark, imgList, creatorId, payment, collection } = entry
  return {
    id, ieType: kind, amount: Number(amount), type: categoryOf(context, entry), shop: shopOf(context, shopId), account: payment?.account ?? '', date, remark, imgList, creator: employeeOf(context, creatorId).name,
    payInfo: payment && { ...shown(payment, payment.receivable), remark: payment.account }, receivablesInfo: collection && shown(collection, amount), receiptStatus: stateOf(entry), editStatus: true,
  }
}
const dailyTypeOf = ({ merchant }: Context, id: string) => merchant.dailyTypes.find((one) => one.id === id) ?? refuse('分类不存在')
/**
 * Names are compared trimmed and within one kind, so an income and an expense category may share a
 * name. `id` leaves out the category being edited; without it, as for a new one, each stored
 * category counts.
 */
function checkCategory({ merchant }: Context, { name, type }: Omit<DailyExpenseType, 'id'>, id?: string) {
  if (!name?.trim()) refuse('请输入分类名称')
  if (merchant.dailyTypes.some((one) => one.name === name.trim() && one.kind === type && one.id !== id)) refuse('该分类已存在')
}

export const operations: Operations = {
  '/api/SettlementAccount/GetSettlementAccountList': (query: Search, context) => {
    // Pages before the mapping, so payment sums are worked out just for the accounts that are
    // answered.
    const { list, total } = paged(found(context.merchant.accounts, query), query)
    return { list: list.map((account) => detail(context, account)), total }
  },
  '/api/SettlementAccount/GetSettlementAccountDetails': ({ id }: Wanted, context) => detail(context, accountOf(context, id)),
  '/api/SettlementAccount/AddSettlementAccountInfo': (form: SettlementAccountForm, context) => {
    need(context, 'finance_account')
    const values = given(context, form)
    // A new account starts unfrozen, with the stored status 1.
    context.merchant.accounts.push({ ...values, id: context.world.newId('entry'), status: 1 })
    addRecord(context.merchant, 'account', context.user, { 操作: '新增', 账户: values.name })
  },
  '/api/SettlementAccount/SaveSettlementAccountInfo': (form: SettlementAccountForm, context) => {
    need(context, 'finance_account')
    // Both arguments are evaluated before anything is assigned, so a refused id or form leaves the
    // account untouched. Its `id` and `status` are not among the new values and stay as they were.
    Object.assign(accountOf(context, form.id!), given(context, form))
    addRecord(context.merchant, 'account', context.user, { 操作: '修改', 账户: form.name })
  },
  /** 1 freezes it. */
  '/api/SettlementAccount/DelSettlementAccountById': ({ id, status }: Wanted & { status: 1 | 2 }, context) => {
    need(context, 'finance_account')
    const account = accountOf(context, id)
    // The request uses the client's numbers: 1 freezes and is stored as 2, which `detail` then
    // answers as 1 again.
    account.status = status === 1 ? 2 : 1
    addRecord(context.merchant, 'account', context.user, { 操作: status === 1 ? '冻结' : '解冻', 账户: account.name })
  },

  '/api/AccountType/GetAccountTypeList': (query: Search, { merchant }) => paged(found(merchant.accountGroups, query), query),
  '/api/AccountType/GetAccountTypeDetails': ({ id }: Wanted, context) => typeOf(context, id),
  '/api/AccountType/AddAccountTypeInfo': ({ name }: AccountType, context) => {
    need(context, 'finance_account')
    if (!name?.trim()) refuse('请输入名称')
    context.merchant.accountGroups.push({ id: context.world.newId('entry'), name: name.trim() })
  },
  '/api/AccountType/SaveAccountTypeInfo': ({ id, name }: AccountType, context) => {
    need(context, 'finance_account')
    // An empty name after trimming is falsy, so `refuse` runs before the assignment and the old
    // name survives.
    typeOf(context, id).name = name.trim() || refuse('请输入名称')
  },
  '/api/AccountType/DelAccountTypeById': ({ id }: Wanted, context) => {
    need(context, 'finance_account')
    const { accountGroups, accounts } = context.merchant
    // An account whose type is gone would make `detail` refuse, and with it the whole list of
    // accounts, so a type in use has to stay.
    if (accounts.some(({ groupId }) => groupId === id)) refuse('该类型下有关联账户，不可删除')
    // `typeOf` refuses an unknown id first. Otherwise `indexOf` would give -1 and `splice` would
    // remove the last type instead.
    accountGroups.splice(accountGroups.indexOf(typeOf(context, id)), 1)
  },

  '/api/DailyExpense/GetExpenseList': ({ select = {}, ...page }: Paging & { select?: DailySelect }, context) => {
    need(context, 'sale_daily_payments')
    const all = search(context, select)
    // The rows to be paged are days, not entries, so a page size of 10 means ten days with all
    // their matching entries.
    const days = grouped(all, ({ day }) => day).map(([date, own]): DailyExpenseDay => ({
      date, income: Number(total(own, DailyKind.INCOME)), expend: Number(total(own, DailyKind.EXPENSE)),
      detail: own.map((entry) => ({ id: entry.id, ieType: entry.kind, receiptStatus: stateOf(entry), type: categoryOf(context, entry), amount: Number(entry.amount), creator: employeeOf(context, entry.creatorId).name })),
    }))
    // Sums up everything found rather than the current page, so the figures stay the same while
    // the user turns pages. The surplus may be negative: an income of 100 and expenses of 150 give
    // -50.
    const [income, expend] = [total(all, DailyKind.INCOME), total(all, DailyKind.EXPENSE)]
    const figures: DailyExpenseSummary = { surplus: figure(income.minus(expend)), income: figure(income), expend: figure(expend) }
    return { ...paged(days, page), ...figures }
  },
  '/api/DailyExpense/GetExpenseDetails': ({ id }: Wanted, context) => entryOf(context, findDaily(context, id)),
  '/api/DailyExpense/AddExpenseInfo': (form: DailyExpenseForm, context) => {
    need(context, 'sale_daily_payments')
    return { id: addDaily(context, form).id }
  },
  '/api/DailyExpense/SaveExpenseInfo': (form: DailyExpenseForm, context) => changeDaily(context, findDaily(context, form.id!), form),
  '/api/DailyExpense/DelExpenseInfo': ({ id }: Wanted, context) => removeDaily(context, findDaily(context, id)),
  '/api/DailyExpense/GetOperatingRecord': ({ id, ...page }: Wanted & Paging, context) => paged(findDaily(context, id).log, page),

  '/api/DailyExpenseType/GetExpenseTypeList': ({ type, status, ...query }: Search & { type?: DailyKindId; status?: number }, { merchant }) => {
    // A missing `type` or `status` doesn't filter. Both filters run before the paging, so they
    // can't leave gaps in a page.
    const { list, total } = paged(found(merchant.dailyTypes, query).filter((one) => (!type || one.kind === type) && (!status || one.status === status)), query)
    return { list: list.map(({ kind, ...one }): DailyExpenseType => ({ ...one, type: kind })), total }
  },
  '/api/DailyExpenseType/GetExpenseTypeDetails': ({ id }: Wanted, context): DailyExpenseType => {
    const { kind, ...one } = dailyTypeOf(context, id)
    return { ...one, type: kind }
  },
  '/api/DailyExpenseType/AddExpenseTypeInfo': (form: Omit<DailyExpenseType, 'id'>, context) => {
    need(context, 'sysconfig_set')
    checkCategory(context, form)
    // Any status other than 2, a missing one included, is stored as 1.
    context.merchant.dailyTypes.push({ id: context.world.newId('entry'), kind: form.type, name: form.name.trim(), status: form.status === 2 ? 2 : 1 })
  },
  /** Its kind stays. */
  '/api/DailyExpenseType/SaveExpenseTypeInfo': (form: DailyExpenseType, context) => {
    need(context, 'sysconfig_set')
    // Passes the id along, as otherwise saving a category under its unchanged name would clash
    // with itself.
    checkCategory(context, form, form.id)
    Object.assign(dailyTypeOf(context, form.id), { name: form.name.trim(), status: form.status === 2 ? 2 : 1 })
  },
  '/api/DailyExpenseType/DelExpenseTypeInfo': ({ id }: Wanted, context) => {
    need(context, 'sysconfig_set')
    const { dailyEntries, dailyTypes } = context.merchant
    // Entries keep no copy of the name, so after a deletion `categoryOf` could answer nothing but
    // an empty one for them.
    if (dailyEntries.some(({ typeId }) => typeId === id)) refuse('该分类已被使用，不可删除')
    dailyTypes.splice(dailyTypes.indexOf(dailyTypeOf(context, id)), 1)
  },
}
