import { type GivenCollection, type ReceivablesInfo, emptyCollection, toCollection } from './collection'
import { ReceiptType } from './finance'
import { BoolType, flag } from './flag'
import type { Price } from './good/record'
import { sentCollection } from './order/payload'
import type { SourceItem } from './source-item'
import { add, compare, shortest } from '@/utils/money'
import { serverNow } from '@/utils/clock'
import { parts, today } from '@/utils/day'
import type { Named } from './named'

// What appraisal and maintenance have in common: work on the shop's goods or on a customer's, in house or by others, that may cost and earn money.

/** What a customer brings, as it is described. */
export interface BroughtItem {
  name: string
  brand?: Named
  category?: Named
  productImgList: string[]
}
/** Whose goods they are. */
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
const midnight = (day: string) => {
  const [year, month, date] = parts(day)
  return new Date(year, month - 1, date)
}
/** Whole days until the end of a cycle that began on a day; below 0 when it is over. */
export function daysLeft(start: string, cycle: number | string, now = serverNow()) {
  const end = midnight(start.slice(0, 10))
  end.setDate(end.getDate() + Number(cycle))
  return Math.trunc((end.getTime() - now) / DAY) || 0
}
/** Whether an order keeps its time. Of one that was cancelled nothing is said. */
export function paceOf(
  remainTime: number | string,
  { done, cancelled }: { done: boolean; cancelled: boolean },
): { name: string; days?: number; late?: boolean } | undefined {
  const days = Number(remainTime) || 0
  if (cancelled) return undefined
  if (days < 0) return { name: '超时', days: -days, late: true }
  return done ? { name: '准时完成' } : { name: '剩余', days }
}
/** The days that something took, by the calendar: what began today has taken one. */
export const daysTaken = (start: string, end = today()) =>
  Math.round((midnight(end.slice(0, 10)).getTime() - midnight(start.slice(0, 10)).getTime()) / DAY) + 1

/** Whether an order costs and earns money, as its form holds it. */
export interface ServiceMoney {
  hasCost: boolean
  hasIncome: boolean
  /** Where the shop pays to. */
  account: string
}
export interface MoneyValues {
  money: ServiceMoney
  /** How the income came in. */
  collection: ReceivablesInfo
}
export const noMoney = (): MoneyValues => ({
  money: { hasCost: false, hasIncome: false, account: '' },
  collection: emptyCollection(),
})

/** An amount as a field leaves it, also when nobody has left the field. */
export const cleanAmount = (amount = '') => (amount === '' ? '' : compare(amount, 0) < 0 ? '0' : shortest(amount))
export const totalOf = (items: readonly { cost: string; income: string }[], key: 'cost' | 'income') =>
  add(...items.map((item) => cleanAmount(item[key])))

/** What the server learns of the money. */
export const sentMoney = ({ money: { hasCost, hasIncome, account }, collection }: MoneyValues, income: string) => ({
  hasCost: flag(hasCost),
  hasIncome: flag(hasIncome),
  account: hasCost ? account : undefined,
  receivablesInfo: hasIncome ? { ...sentCollection(collection, income), receivable: Number(income) } : undefined,
})

/** How the money of an order stands, and what of it can still be changed. */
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
/** The money of a saved order, to be edited. */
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

/** Text of an amount that a form can go on with. */
export const amountText = (amount?: Price) => (Number(amount) ? String(amount) : '')
