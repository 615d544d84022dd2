/*
 * Keeps a merchant's entries of income and expense that stand apart from orders. An entry carries
 * either a collection or a payment, and which of them is present decides how its money is read and
 * changed. Adding and changing both pass through `read`, which validates the form and brings it
 * into the stored shape. Changing and removing check no rights themselves: callers get the entry
 * from `changeableDaily` first.
 */
import Big from 'big.js'
import { type DailyExpenseForm, type DailyKindId, DailyKind, ReceiptType } from '@/models/finance'
import { receiptStatusOf } from '@/models/open-money'
import type { ChangeRecord } from '@/models/operate-log'
import { stamp } from '../utils/time.ts'
import { type Asker, type Context, refuse } from './context.ts'
import { type Collection, type Refund, cameIn, collect, collectAnew, giveBack, refundState } from './money.ts'
import { addRecord, noteChange } from './records.ts'
import { changesDocument, check, seesDocument } from './rights.ts'

/** The values that the form sends. The collection may be incomplete or missing. */
type GivenEntry = Omit<DailyExpenseForm, 'receivablesInfo'> & {
  receivablesInfo?: Partial<DailyExpenseForm['receivablesInfo']>
}
export interface DailyType {
  id: string
  kind: DailyKindId
  name: string
  status: 1 | 2
}
export interface DailyEntry {
  id: string
  kind: DailyKindId
  amount: string
  typeId: string
  shopId: string
  day: string
  time: string
  remark: string
  imgList: string[]
  creatorId: string
  /** An expense has a payment, an income a collection. */
  payment?: Refund
  collection?: Collection
  log: ChangeRecord[]
}
/** What has come in or gone out so far. */
const movedBy = ({ payment, collection }: DailyEntry) => cameIn((payment ?? collection)!)
/**
 * An income counts as done only once its whole amount has come in.
 */
export const isDone = ({ payment, collection, amount }: DailyEntry) =>
  payment ? refundState(payment) === 2 : receiptStatusOf(collection!.accounts, 0, amount) === ReceiptType.Get

function read(
  context: Context,
  { typeId, amount, shopId, date, remark = '', imgList = [] }: GivenEntry,
  kind: DailyKindId,
) {
  const { merchant } = context
  // The negated comparison also refuses text that isn't a number, before `Big` would throw on it.
  // Rounding detects a third decimal: 12.345 no longer equals its rounded value.
  if (!(Number(amount) >= 0.01) || !Big(amount).round(2).eq(amount)) refuse('收支金额有误')
  if (!merchant.dailyTypes.some((type) => type.id === typeId && type.kind === kind))
    refuse(typeId ? '该分类已被删除' : '请选择分类')
  if (!merchant.shops.some((shop) => shop.shopId === shopId)) refuse('请选择所属门店')
  // Brings the amount into one notation, so 5.00 is stored as 5. `changeDaily` compares amounts as
  // text and would otherwise log a change where there is none.
  return { amount: Big(amount).toFixed(), typeId, shopId, day: date, remark, imgList }
}
export function addDaily(context: Context, given: GivenEntry, time = stamp()): DailyEntry {
  const { world, merchant, user } = context
  const kind = given.ieType
  const values = read(context, given, kind)
  const id = world.newId('daily')
  // The money is settled before the entry is stored, so a refusal here leaves no entry behind. For
  // an expense the zero is the wallet's part: nothing goes into a wallet.
  const money =
    kind === DailyKind.INCOME
      ? { collection: collect(context, given.receivablesInfo ?? {}, '', { id, showCode: id }) }
      : { payment: giveBack(context, Big(values.amount), Big(0), given.account ?? '') }
  const entry: DailyEntry = { id, kind, ...values, time, creatorId: user.userId, log: [], ...money }
  merchant.dailyEntries.push(entry)
  noteChange(entry.log, context, '新增收支', { 金额: entry.amount }, time)
  addRecord(merchant, 'daily', user, { 操作: '新增', 金额: entry.amount }, time)
  return entry
}
export const visibleEntries = (asker: Asker) => asker.merchant.dailyEntries.filter(seesDocument(asker))
export function findDaily(asker: Asker, id: string) {
  const entry = asker.merchant.dailyEntries.find((one) => one.id === id) ?? refuse('该收支已删除')
  check(seesDocument(asker)(entry))
  return entry
}
export function changeableDaily(asker: Asker, id: string) {
  const entry = findDaily(asker, id)
  check(changesDocument(asker)(entry))
  return entry
}
/** Refuses what would change money that has come or gone. */
function checkOpen(entry: DailyEntry, given: GivenEntry) {
  // Once the money has moved completely, the amount is fixed, and for an expense the account too.
  // Remark, category, shop and day can still change.
  const keepsMoney =
    Number(given.amount) === Number(entry.amount) && (!entry.payment || given.account === entry.payment.account)
  if (isDone(entry) && !keepsMoney)
    refuse(entry.kind === DailyKind.INCOME ? '该收入已收款，不可修改' : '该支出已付款，不可修改')
}
export function changeDaily(context: Context, entry: DailyEntry, given: GivenEntry) {
  checkOpen(entry, given)
  // Must be read before the entry is changed in place, since the log compares old with new.
  const [before, moved] = [entry.amount, movedBy(entry).toFixed()]
  // The kind comes from the entry, not from the form, so an income can't turn into an expense.
  const values = read(context, given, entry.kind)
  // `isDone` must still see the old amount here. If 60 of 100 has come in and the amount is
  // lowered to 60, assigning the values first would make the entry look done, and the collection
  // that was sent would be ignored.
  if (entry.payment) Object.assign(entry.payment, { receivable: values.amount, account: given.account ?? '' })
  else if (!isDone(entry) && given.receivablesInfo) {
    const document = { id: entry.id, showCode: entry.id }
    entry.collection = collectAnew(context, given.receivablesInfo, '', document, entry.collection!)
  }
  Object.assign(entry, values)
  const movedNow = movedBy(entry).toFixed()
  // Only what differs is named; spreading false adds nothing.
  noteChange(entry.log, context, '编辑收支', {
    ...(before !== entry.amount && { 金额: `${before}改为${entry.amount}` }),
    ...(moved !== movedNow && { 已收款: `${moved}改为${movedNow}` }),
  })
  addRecord(context.merchant, 'daily', context.user, { 操作: '编辑', 金额: entry.amount })
}
/** An entry whose money has come or gone stays, even if that was only a part: the account would lack it. */
export function removeDaily(context: Context, entry: DailyEntry) {
  const moved = movedBy(entry)
  if (moved.gt(0)) refuse(`该${entry.payment ? '支出已付款' : '收入已收款'}¥${moved.toFixed()}，不可删除`)
  // Finds the entry by identity, so it must be the stored object itself. A copy would give index
  // -1, and `splice` would then remove the last entry.
  context.merchant.dailyEntries.splice(context.merchant.dailyEntries.indexOf(entry), 1)
  addRecord(context.merchant, 'daily', context.user, { 操作: '删除', 金额: entry.amount })
}
