import { type GivenCollection, type ReceivablesInfo, emptyCollection, toCollection } from './collection'
import { ReceiptType } from './finance'
import { BoolType, flag } from './flag'
import type { Price } from './good/record'
import { sentCollection } from './order/payload'
import type { SourceItem } from './source-item'
import { type Amount, add, compare, shortest } from '@/utils/money'
import { serverNow } from '@/utils/clock'
import { readTime, today } from '@/utils/day'
import type { Named } from './named'
import { openIn } from './open-money'
import { accountAfterMerge } from './payee'

// Appraisal and maintenance: work on goods of the shop or of customers, done by employees or by an organisation, which
// may have a cost and an income.

/** An item that a customer brings. */
export interface BroughtItem {
  name: string
  brand?: Named
  category?: Named
  productImgList: string[]
}
/** Appraisals and maintenance orders count their states differently, but both have this one when the work is done. */
export const isWorkDone = ({ status }: { status: number }) => status === 1
/** Whether the order is for goods of the shop or of a customer. */
export const OrderType = { STOCK: 1, CUSTOMER: 2 } as const
/** Who does the work. */
export const ServerType = { IN_HOUSE: 1, ORGANIZATION: 2 } as const

export const serviceCancelReasons: SourceItem<number>[] = [
  { id: 1, name: '客户原因' },
  { id: 2, name: '店铺原因' },
  { id: 3, name: '其他' },
]
export interface ServiceCancellation {
  id: string
  reason: number
  remark: string
  isTransfer: 1 | 2
  warehouseId?: string
}
/** How an order was cancelled. */
export interface CancelInfo {
  cancelTime: string
  operator?: { name: string }
  reason?: { name: string }
  remark?: string
}

const DAY = 86_400_000
const startOfDay = (day: string) => readTime(day.slice(0, 10))!
/** Whole days until the end of a cycle that began on a day; below 0 when it is over. */
export const daysLeft = (start: string, cycle: number | string, now = serverNow()) =>
  Math.trunc((startOfDay(start) + Number(cycle) * DAY - now) / DAY) || 0
/** Whether an order is in time; nothing for a cancelled one. */
export function paceOf(
  remainTime: number | string,
  { done, cancelled }: { done: boolean; cancelled: boolean },
): { name: string; days?: number; late?: boolean } | undefined {
  const days = Number(remainTime) || 0
  if (cancelled) return undefined
  if (days < 0) return { name: '超时', days: -days, late: true }
  return done ? { name: '准时完成' } : { name: '剩余', days }
}
/** The number of calendar days, both included. */
export const daysTaken = (start: string, end = today()) => (startOfDay(end) - startOfDay(start)) / DAY + 1

/** Whether an order has a cost and an income, as its form has it. */
export interface ServiceMoney {
  hasCost: boolean
  hasIncome: boolean
  /** The account that the shop pays to. */
  account: string
}
export interface MoneyValues {
  money: ServiceMoney
  /** The collection of the income. */
  collection: ReceivablesInfo
}
export const noMoney = (): MoneyValues => ({
  money: { hasCost: false, hasIncome: false, account: '' },
  collection: emptyCollection(),
})

/** An amount in the form in which a field leaves it, also while the user is still typing. */
export const cleanAmount = (amount = '') => (amount === '' ? '' : compare(amount, 0) < 0 ? '0' : shortest(amount))
export const totalOf = (items: readonly { cost: string; income: string }[], key: 'cost' | 'income') =>
  add(...items.map((item) => cleanAmount(item[key])))

/** The money of an order as the server takes it. */
export const sentMoney = ({ money: { hasCost, hasIncome, account }, collection }: MoneyValues, income: string) => ({
  hasCost: flag(hasCost),
  hasIncome: flag(hasIncome),
  account: hasCost ? account : undefined,
  receivablesInfo: hasIncome ? { ...sentCollection(collection, income), receivable: Number(income) } : undefined,
})

/** The state of an order's money, which decides what can still be changed. */
export interface MoneyState {
  hasCost: number
  hasIncome: number
  account?: string
  /** `ReceiptType` */
  payStatus: number
  receiptStatus: number
  receivablesInfo?: GivenCollection
  payInfo?: GivenCollection
}
/** The money of a saved order for its form. */
export const moneyOf = ({
  hasCost,
  hasIncome,
  account = '',
  receivablesInfo,
}: Pick<MoneyState, 'hasCost' | 'hasIncome' | 'account' | 'receivablesInfo'>): MoneyValues => ({
  money: { hasCost: hasCost === BoolType.True, hasIncome: hasIncome === BoolType.True, account },
  collection: toCollection(receivablesInfo),
})
export const isCostPaid = ({ hasCost, payStatus }: Pick<MoneyState, 'hasCost' | 'payStatus'>) =>
  hasCost === 1 && payStatus === ReceiptType.Get
export const isIncomeIn = ({ hasIncome, receiptStatus }: Pick<MoneyState, 'hasIncome' | 'receiptStatus'>) =>
  hasIncome === 1 && receiptStatus === ReceiptType.Get
/** Whether the collection can't be changed any more. What the customer has paid too much can still be given back. */
export const isCollectionSettled = (order: Pick<MoneyState, 'hasIncome' | 'receiptStatus' | 'receivablesInfo'>) =>
  isIncomeIn(order) && compare(openIn(order.receivablesInfo), 0) >= 0

interface Amounts {
  cost: string
  income: string
}
/** The amounts of what is settled. */
export const settledAmounts = (order: MoneyState, { cost, income }: Amounts) => ({
  ...(isCostPaid(order) && { cost }),
  ...(isIncomeIn(order) && { income }),
})
/** The money in a form, where what is settled stays as the order has it. */
export const withSettled = (order: MoneyState, { hasCost, hasIncome, account }: ServiceMoney): ServiceMoney => ({
  hasCost: hasCost || isCostPaid(order),
  hasIncome: hasIncome || isIncomeIn(order),
  account: isCostPaid(order) ? (order.account ?? '') : account,
})

type Payer = Pick<MoneyValues, 'money'> & { serverType: number; organization?: Named }
/** Whom an order pays for its work, and to which account. The shop's own people count as one. */
const paymentIn = ({ serverType, organization, money: { account } }: Payer) => ({
  payee: serverType === ServerType.ORGANIZATION ? organization : { id: '' },
  account,
})

/**
 * The money in a form to which the changes of a colleague were added. If he has taken away a cost or an income, it comes
 * back where the user keeps an amount or a payment that he has entered for it, and nobody is paid to the account of another.
 * `own` is what the user had entered, `stored` the order as the colleague has left it.
 */
export function withKept(
  order: MoneyState,
  merged: MoneyValues & Amounts & Payer,
  own: Payer,
  stored: MoneyValues & Amounts & Payer,
): ServiceMoney {
  const { money, collection, cost, income } = merged
  const isKept = (amount: Amount, left: Amount) => compare(amount, 0) > 0 && compare(amount, left) !== 0
  const isPaying = isKept(collection.totalCollectionAmount, stored.collection.totalCollectionAmount)
  return {
    hasCost: money.hasCost || (own.money.hasCost && isKept(cost, stored.cost)),
    hasIncome: money.hasIncome || (own.money.hasIncome && (isKept(income, stored.income) || isPaying)),
    account: isCostPaid(order)
      ? money.account
      : accountAfterMerge(paymentIn(merged), paymentIn(own), paymentIn(stored)),
  }
}

/** An amount as the text for a form; empty for 0 and hidden amounts. */
export const amountText = (amount?: Price) => (Number(amount) ? String(amount) : '')
