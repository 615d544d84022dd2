import type { GivenCollection } from './collection'
import type { Price } from './good/record'
import type { sentCollection } from './order/payload'
import type { SourceItem } from './source-item'

export const PayStatus: SourceItem<number>[] = [
  { id: 1, name: '未付款' },
  { id: 2, name: '已付款' },
]
export const ReceiveStatus: SourceItem<number>[] = [
  { id: 1, name: '未收款' },
  { id: 2, name: '已收款' },
]
export const ProceedsType: SourceItem<number>[] = [
  { id: 1, name: '未收款' },
  { id: 2, name: '已收款' },
]
export const ReceiptVoucher: SourceItem<number>[] = [
  { id: 1, name: '有图' },
  { id: 2, name: '无图' },
]

/** How much of a record's money has been collected or paid. */
export const ReceiptType = { UnGet: 1, Get: 2, ShouldntGet: 3, PortionGet: 5 } as const

/** An account of the merchant. */
export interface SettlementAccount {
  id: string
  name: string
  typeName: string
  /** 1: frozen. */
  status: number
  receivedAmount: Price
  amountPaid: Price
}
export const isFrozenAccount = ({ status }: Pick<SettlementAccount, 'status'>) => status === 1
export interface SettlementAccountForm {
  id?: string
  typeId: string
  name: string
  accountNumber: string
  accountHolder: string
  bankDeposit: string
  remark: string
}
export type SettlementAccountDetail = SettlementAccount &
  Pick<SettlementAccountForm, 'typeId'> &
  Partial<Pick<SettlementAccountForm, 'accountNumber' | 'accountHolder' | 'bankDeposit' | 'remark'>>
export interface AccountType {
  id: string
  name: string
}

/** The kinds of entries in the daily book, as its pages use them. */
export const DailyKind = { EXPENSE: 1, INCOME: 2 } as const
export const dailyKinds = {
  1: {
    name: '支出',
    icon: 'money-circle-delete',
    sign: '-',
    date: '支出日期',
    money: '付款明细',
    document: 2,
  },
  2: {
    name: '收入',
    icon: 'money-circle-add',
    sign: '+',
    date: '收入日期',
    money: '收款明细',
    document: 1,
  },
} as const
export type DailyKindId = keyof typeof dailyKinds
/** Of other kinds, which the server may add, nobody knows the sign. Their money is taken for a payment. */
const otherKind = { ...dailyKinds[1], name: '收支', icon: 'wallet', sign: '', date: '收支日期' }
export const dailyKindOf = ({ ieType }: { ieType?: DailyKindId }) => dailyKinds[ieType!] ?? otherKind

export interface DailyExpenseType {
  id: string
  name: string
  type: DailyKindId
  /** 1 in use, 2 stopped. */
  status: number
}
export interface DailyExpense {
  id: string
  ieType: DailyKindId
  amount: Price
  /** The category; missing if it was deleted. */
  type?: { id: string; name: string }
  shop?: { id: string; name: string }
  account?: string
  date: string
  remark?: string
  imgList?: string[]
  creator: string
  payInfo?: GivenCollection
  receivablesInfo?: GivenCollection
  editStatus: boolean
}
/** The receipt of an entry's money. The server may answer an empty one of the other kind, too. */
export const receiptOf = ({ ieType, payInfo, receivablesInfo }: DailyExpense) =>
  ieType === DailyKind.INCOME || (ieType !== DailyKind.EXPENSE && !payInfo) ? receivablesInfo : payInfo
export interface DailyExpenseForm {
  id?: string
  ieType: DailyKindId
  typeId: string
  /** For expenses: the account that was paid to. */
  account?: string
  shopId: string
  date: string
  remark: string
  imgList: string[]
  amount: string
  /** For incomes: the collection. */
  receivablesInfo?: Omit<ReturnType<typeof sentCollection>, 'id'>
}
export interface DailyExpenseDay {
  date: string
  income: Price
  expend: Price
  detail: (Pick<DailyExpense, 'id' | 'ieType' | 'type' | 'amount' | 'creator'> & { receiptStatus: number })[]
}
/** The query of the daily book. */
export interface DailyExpenseQuery {
  select: Partial<{
    startTime: string
    endTime: string
    type: DailyKindId
    typeList: string[]
    creator: string[]
    /** Each a list with one value. */
    shopId: string[]
    payStatus: number[]
    receiptStatus: number[]
    receiptVoucher: number[]
  }>
}
export interface ExpenseTypeQuery {
  type: DailyKindId
  status?: number
  keyWords: string
}
export type DailyExpenseSummary = Record<'surplus' | 'income' | 'expend', string>
