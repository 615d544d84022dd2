/*
 * Answers requests on daily incomes and expenses and on the categories they belong to. A list
 * request runs from `search` over the grouping by day to `dayOf`, with the overall figures taken
 * from the same search result. Entries are created, changed and removed by the daily store, while
 * categories are edited here in `merchant.dailyTypes`. Requests on entries need the right
 * `sale_daily_payments`, and changes to categories need `sysconfig_set`.
 */
import Big from 'big.js'
import {
  type DailyExpense,
  type DailyExpenseDay,
  type DailyExpenseQuery,
  type DailyExpenseSummary,
  type DailyExpenseType,
  type DailyKindId,
  DailyKind,
} from '@/models/finance'
import { type Context, refuse } from '../../store/context.ts'
import {
  type DailyEntry,
  addDaily,
  changeDaily,
  changeableDaily,
  findDaily,
  isDone,
  removeDaily,
  visibleEntries,
} from '../../store/daily.ts'
import { answeredCollection } from '../../store/money.ts'
import { changesDocument, need } from '../../store/rights.ts'
import { figure } from '../../utils/figures.ts'
import { among, named, within } from '../../utils/filters.ts'
import { grouped } from '../../utils/grouped.ts'
import { employeeOf, shopOf } from '../embedded.ts'
import { type Operations, paged } from '../operations.ts'

const stateOf = (entry: DailyEntry) => (isDone(entry) ? 2 : 1)
/**
 * Looks the name up anew each time, so renaming a category also changes how its old entries are
 * shown.
 */
const categoryOf = ({ merchant }: Context, { typeId }: DailyEntry) => ({
  id: typeId,
  name: merchant.dailyTypes.find(({ id }) => id === typeId)?.name ?? '',
})

/** Whether an entry has one of the statuses. Incomes and expenses are filtered separately. */
const isIn = (wanted: number[] | undefined, kind: DailyKindId, entry: DailyEntry) =>
  !wanted?.length || (entry.kind === kind && among(wanted, stateOf(entry)))
/** The entries that match a filter, the latest day first. */
function search(context: Context, { type, ...select }: Partial<DailyExpenseQuery['select']>) {
  // Starts from the entries visible to the user, so the list and the figures derived from it leave
  // out the others. Asking for `payStatus` and `receiptStatus` together finds nothing, because an
  // entry has one kind.
  const found = visibleEntries(context).filter(
    (entry) =>
      within(select, entry.day) &&
      (!type || entry.kind === type) &&
      among(select.typeList, entry.typeId) &&
      among(select.shopId, entry.shopId) &&
      among(select.creator, entry.creatorId) &&
      isIn(select.payStatus, DailyKind.EXPENSE, entry) &&
      isIn(select.receiptStatus, DailyKind.INCOME, entry) &&
      among(select.receiptVoucher, entry.imgList.length ? 1 : 2),
  )
  // The sort is stable and compares days alone, so the reversal decides within a day. Entries
  // stored as A (day 1), B (day 2), C (day 2) come out as C, B, A.
  return found.toReversed().toSorted((one, other) => other.day.localeCompare(one.day))
}
/**
 * Starts from a Big 0, which keeps the sum exact and makes an empty list give 0 instead of
 * failing.
 */
const totalOf = (entries: DailyEntry[], kind: DailyKindId) =>
  entries.filter((entry) => entry.kind === kind).reduce((sum, { amount }) => sum.plus(amount), Big(0))

/**
 * `entries` must already belong to the one `date`, as nothing is filtered by day here. The sums
 * cover the entries that matched the search, so with a filter they can be lower than the day's
 * real totals.
 */
const dayOf = (context: Context, date: string, entries: DailyEntry[]): DailyExpenseDay => ({
  date,
  income: Number(totalOf(entries, DailyKind.INCOME)),
  expend: Number(totalOf(entries, DailyKind.EXPENSE)),
  detail: entries.map((entry) => ({
    id: entry.id,
    ieType: entry.kind,
    type: categoryOf(context, entry),
    amount: Number(entry.amount),
    receiptStatus: stateOf(entry),
    creator: employeeOf(context, entry.creatorId).name,
  })),
})
/**
 * An entry without a payment answers '' as `account` and no `payInfo`. `editStatus` is worked out
 * for the current user, so the same entry may be editable for one user and not for another.
 */
function toDetail(context: Context, entry: DailyEntry): DailyExpense {
  const { id, kind, amount, shopId, day: date, remark, imgList, creatorId, payment, collection } = entry
  return {
    id,
    ieType: kind,
    amount: Number(amount),
    type: categoryOf(context, entry),
    shop: shopOf(context, shopId),
    account: payment?.account ?? '',
    date,
    remark,
    imgList,
    creator: employeeOf(context, creatorId).name,
    payInfo: payment && { ...answeredCollection(payment, payment.receivable), remark: payment.account },
    receivablesInfo: collection && answeredCollection(collection, amount),
    editStatus: changesDocument(context)(entry),
  }
}

const dailyTypeOf = ({ merchant }: Context, id: string) =>
  merchant.dailyTypes.find((one) => one.id === id) ?? refuse('分类不存在')
/**
 * Refuses an empty name and one already taken within the same kind. Names are compared after
 * trimming, just as they are stored, so added spaces don't get round the check.
 */
function checkCategory({ merchant }: Context, { name, type }: Omit<DailyExpenseType, 'id'>, id?: string) {
  if (!name?.trim()) refuse('请输入分类名称')
  if (merchant.dailyTypes.some((one) => one.name === name.trim() && one.kind === type && one.id !== id))
    refuse('该分类已存在')
}

export const operations: Operations = {
  '/api/DailyExpense/GetExpenseList': ({ select = {}, ...page }, context) => {
    need(context, 'sale_daily_payments')
    const all = search(context, select)
    // Uses the whole search result, not a page of it, so the figures don't depend on the page
    // being shown.
    const [income, expend] = [totalOf(all, DailyKind.INCOME), totalOf(all, DailyKind.EXPENSE)]
    const figures: DailyExpenseSummary = {
      surplus: figure(income.minus(expend)),
      income: figure(income),
      expend: figure(expend),
    }
    // Groups first and pages afterwards, so a day is never split over two pages. The figures are
    // spread last, next to the fields of the page.
    return {
      ...paged(
        grouped(all, ({ day }) => day).map(([date, own]) => dayOf(context, date, own)),
        page,
      ),
      ...figures,
    }
  },
  '/api/DailyExpense/GetExpenseDetails': ({ id }, context) => {
    need(context, 'sale_daily_payments')
    return toDetail(context, findDaily(context, id))
  },
  '/api/DailyExpense/AddExpenseInfo': (form, context) => {
    need(context, 'sale_daily_payments')
    return { id: addDaily(context, form).id }
  },
  '/api/DailyExpense/SaveExpenseInfo': (form, context) => {
    need(context, 'sale_daily_payments')
    // The lookup for changes runs first and hands its entry to `changeDaily`, so the form is
    // applied after that step has let the entry through.
    changeDaily(context, changeableDaily(context, form.id!), form)
  },
  '/api/DailyExpense/DelExpenseInfo': ({ id }, context) => {
    need(context, 'sale_daily_payments')
    removeDaily(context, findDaily(context, id))
  },
  '/api/DailyExpense/GetOperatingRecord': ({ id, ...page }, context) => {
    need(context, 'sale_daily_payments')
    return paged(findDaily(context, id).log, page)
  },

  '/api/DailyExpenseType/GetExpenseTypeList': ({ type, status, ...query }, { merchant }) => {
    // Filters by kind and status before paging, so that pages are filled with matching categories.
    // A missing filter lets each category pass.
    const found = named(merchant.dailyTypes, query.keyWords).filter(
      (one) => (!type || one.kind === type) && (!status || one.status === status),
    )
    const { list, total } = paged(found, query)
    return { list: list.map(({ kind, ...one }): DailyExpenseType => ({ ...one, type: kind })), total }
  },
  '/api/DailyExpenseType/GetExpenseTypeDetails': ({ id }, context) => {
    // Takes `kind` out and answers it as `type`, the client's name for it; the stored category is
    // not changed.
    const { kind, ...one } = dailyTypeOf(context, id)
    return { ...one, type: kind }
  },
  '/api/DailyExpenseType/AddExpenseTypeInfo': (form, context) => {
    need(context, 'sysconfig_set')
    // Has to come before the push, which trims the name without testing it again.
    checkCategory(context, form)
    context.merchant.dailyTypes.push({
      id: context.world.newId('entry'),
      kind: form.type,
      name: form.name.trim(),
      status: form.status === 2 ? 2 : 1,
    })
  },
  /** The type of the category can't be changed. */
  '/api/DailyExpenseType/SaveExpenseTypeInfo': (form, context) => {
    need(context, 'sysconfig_set')
    checkCategory(context, form, form.id)
    // Writes just the name and the status, where anything but 2 counts as 1.
    Object.assign(dailyTypeOf(context, form.id), { name: form.name.trim(), status: form.status === 2 ? 2 : 1 })
  },
  '/api/DailyExpenseType/DelExpenseTypeInfo': ({ id }, context) => {
    need(context, 'sysconfig_set')
    const { dailyEntries, dailyTypes } = context.merchant
    // Entries refer to categories by id alone and would lose their category's name if it were
    // deleted.
    if (dailyEntries.some(({ typeId }) => typeId === id)) refuse('该分类已被使用，不可删除')
    // `dailyTypeOf` refuses an id that isn't there, as `indexOf` would otherwise give -1 and
    // `splice` would drop the last category.
    dailyTypes.splice(dailyTypes.indexOf(dailyTypeOf(context, id)), 1)
  },
}
