import { merge } from '@/utils/merge'
import { add, compare, subtract } from '@/utils/money'
import { isHidden } from './hidden'
import type { SourceItem } from './source-item'

/** An amount that goes into one of the merchant's accounts. */
export interface CollectionLine {
  /** Empty until one is chosen. */
  accountId: string
  /** Decimal text while it is edited. */
  amount: string | number
  /** 1 the shop has taken the money, 2 the customer pays by a code. */
  colType: 1 | 2
  /** The account as its tree names it. */
  name: string
  /** The server's number of a saved line; 0 on a new one. */
  colSetAccId: number
  /** The number of a line's payment code, once there is one. */
  settlementAccountNo: string
  /** 2 collected, 5 the code is too old to be paid, anything else: not yet. */
  settlementStatus: number
  qrCodeUrl?: string
  qrExpiresTime?: string
}

/** What an order takes in, or pays back. */
export interface ReceivablesInfo {
  id?: string
  receivable?: string | number
  accounts: CollectionLine[]
  imgList: string[]
  /** All lines and the part from the wallet, unpaid codes included unless they have expired. */
  totalCollectionAmount: string | number
  walletAmount?: string | number | null
  difference?: string | number
  operator?: string
  operatorDate?: string
  remark?: string
}

/** An order as the page of its receipt has to know it. */
export interface CollectingOrder {
  id: string
  showCode: string
  customer: { id: string }
  receivablesInfo?: GivenCollection
}

export const emptyCollection = (): ReceivablesInfo => ({
  accounts: [],
  imgList: [],
  totalCollectionAmount: 0,
  walletAmount: 0,
})
export const newLine = (): CollectionLine => ({
  accountId: '',
  amount: '',
  colType: 1,
  name: '',
  colSetAccId: 0,
  settlementAccountNo: '',
  settlementStatus: 0,
})
/** A collection as the server answers it. Lines outside of sales have little more than account and amount. */
export type GivenCollection = Partial<Omit<ReceivablesInfo, 'accounts'>> & { accounts?: Partial<CollectionLine>[] }
/** The values without undefined and null, which must not replace others. */
const definedValues = <Values extends object>(values: Values) =>
  Object.fromEntries(Object.entries(values).filter(([, value]) => value !== undefined)) as Values
export function toCollection(answered: GivenCollection = {}): ReceivablesInfo {
  const collection = {
    ...emptyCollection(),
    ...definedValues({ ...answered, accounts: undefined }),
    accounts: (answered.accounts ?? []).map((line) => ({ ...newLine(), ...definedValues(line) })),
  }
  // The server may count expired codes, too.
  return collection.accounts.some(hasExpired) && !hidesMoney(collection)
    ? { ...collection, totalCollectionAmount: sumOfLines(collection) }
    : collection
}

export const CollectionWay: SourceItem<CollectionLine['colType']>[] = [
  { id: 1, name: '自主收款' },
  { id: 2, name: '二维码收款' },
]

export const isCollected = ({ settlementStatus }: Pick<CollectionLine, 'settlementStatus'>) => settlementStatus === 2
export const hasExpired = ({ settlementStatus }: Pick<CollectionLine, 'settlementStatus'>) => settlementStatus === 5
export const isByCode = ({ colType }: Pick<CollectionLine, 'colType'>) => colType === 2
/** The server has the line already. Its kind can't be changed, nor account and amount of a payment code. */
export const isSaved = ({ colSetAccId }: { colSetAccId?: number }) => !!colSetAccId
/** Whether the server has to make a payment code when the collection is saved. */
export const needsCode = (line: CollectionLine) => isByCode(line) && !isSaved(line)

/**
 * New lines that were already saved by an earlier attempt are replaced by the saved ones, each once, so that no money
 * is counted twice.
 */
export function asSaved(lines: readonly CollectionLine[], saved: readonly CollectionLine[]) {
  const left = [...saved]
  return lines.map((line) => {
    const isLine = (savedLine: CollectionLine) =>
      savedLine.accountId === line.accountId &&
      savedLine.colType === line.colType &&
      compare(savedLine.amount, line.amount) === 0
    const at = isSaved(line) ? -1 : left.findIndex(isLine)
    return at < 0 ? line : left.splice(at, 1)[0]!
  })
}

/** Whether the user may not see some of the money. Then the collection can't be sent back. */
export const hidesMoney = ({ accounts, walletAmount }: Pick<ReceivablesInfo, 'accounts' | 'walletAmount'>) =>
  isHidden(walletAmount) || accounts.some(({ amount }) => isHidden(amount))

/** All lines and the part from the wallet, as far as they can still be paid. */
export const sumOfLines = ({ accounts, walletAmount }: Pick<ReceivablesInfo, 'accounts' | 'walletAmount'>) =>
  add(walletAmount, ...accounts.filter((line) => !hasExpired(line)).map(({ amount }) => amount))

/** The sums of a collection. An amount counts once it has an account, and as long as its payment code can be paid. */
export function collectionSums(
  accounts: readonly CollectionLine[],
  wallet: string | number | null | undefined,
  due: string | number | undefined,
) {
  const total = sumOfLines({ accounts: accounts.filter(({ accountId }) => accountId), walletAmount: wallet })
  const left = subtract(due, wallet)
  return {
    total,
    difference: subtract(total, due),
    /** The amount that is left to collect after the wallet's part. */
    remaining: Number(wallet) && compare(left, 0) >= 0 ? left : undefined,
  }
}

/** A collection with another amount from the customer's wallet. */
export const withWallet = (
  collection: ReceivablesInfo,
  walletAmount: ReceivablesInfo['walletAmount'],
): ReceivablesInfo => ({
  ...collection,
  walletAmount,
  totalCollectionAmount: collectionSums(collection.accounts, walletAmount, 0).total,
})

/** A collection as it was entered, and what was saved before and is now. */
export type States = [entered: ReceivablesInfo, before: ReceivablesInfo, now: ReceivablesInfo]
/** The lines that were entered, those that somebody has saved meanwhile as the server has them. */
function linesSavedSince(...[entered, before, now]: States) {
  const isNew = ({ colSetAccId }: CollectionLine) => !before.accounts.some((line) => line.colSetAccId === colSetAccId)
  return asSaved(entered.accounts, now.accounts.filter(isNew))
}
const isAmong = (lines: readonly CollectionLine[], { accountId, amount }: CollectionLine) =>
  lines.some((line) => line.accountId === accountId && compare(line.amount, amount) === 0)
/** An entered line as it was saved, if it is. */
const savedAs = ({ colSetAccId }: CollectionLine, { accounts }: ReceivablesInfo) =>
  accounts.find((line) => isSaved(line) && line.colSetAccId === colSetAccId)
/**
 * Where an account has a single line, its further payments raise that. If others have raised it to the same amount, this
 * is the part that the user has added: the same payment, or another as high as that. Some servers replace a raised line by
 * a new one; if the line is still there, another one as high is another payment.
 */
function partRaisedTwice(line: CollectionLine, ...[, before, now]: States) {
  const [earlier, present] = [savedAs(line, before), savedAs(line, now)]
  const part = subtract(line.amount, earlier?.amount)
  return earlier && compare(part, 0) > 0 && isAmong(present ? [present] : now.accounts, line) ? part : undefined
}
/** Entered lines like which one has been saved meanwhile: the same payment, or another as high as that. */
export const doubtfulLines = (...states: States) => [
  ...linesSavedSince(...states).filter((line) => !states[0].accounts.includes(line)),
  ...states[0].accounts.filter((line) => partRaisedTwice(line, ...states)),
]
/** The entered lines, if the doubtful ones are further payments. */
const furtherLines = (...states: States) =>
  states[0].accounts.map((line) => {
    const amount = partRaisedTwice(line, ...states)
    return amount ? { ...newLine(), accountId: line.accountId, colType: line.colType, name: line.name, amount } : line
  })

/**
 * What was entered for a collection, with what has been collected meanwhile. What somebody has just booked stays booked,
 * also if the user has corrected the same amount: he is shown it. Doubtful lines count once, or are `further` payments.
 */
export function mergeCollection(states: States, further: boolean) {
  const [entered, before, now] = states
  const accounts = further ? furtherLines(...states) : linesSavedSince(...states)
  const { merged } = merge({ ...entered, accounts }, before, now, true)
  const isWalletMoved = compare(now.walletAmount ?? 0, before.walletAmount ?? 0) !== 0
  const { walletAmount } = isWalletMoved ? now : entered
  const { total, difference } = collectionSums(merged.accounts, walletAmount, merged.receivable)
  return { ...merged, walletAmount, totalCollectionAmount: total, difference }
}
/** A payment as messages name it. */
export const paymentText = ({ name, amount }: Pick<CollectionLine, 'name' | 'amount'>) => `${name} ¥${amount}`
/**
 * The payments that the user has entered, but that aren't in the merged collection. Of one that he has raised, he has to
 * know by how much: somebody else has raised it, too.
 */
export function leftOut({ accounts, walletAmount }: ReceivablesInfo, [entered, before]: States) {
  const wallet = entered.walletAmount ?? 0
  const isOtherWallet = [0, before.walletAmount, walletAmount].every((amount) => compare(amount, wallet) !== 0)
  const textOf = (line: CollectionLine) => {
    const earlier = savedAs(line, before)
    return earlier?.accountId === line.accountId
      ? `${line.name} 由¥${earlier.amount}改为¥${line.amount}`
      : paymentText(line)
  }
  return [
    ...entered.accounts.filter((line) => !isAmong(accounts, line) && !isAmong(before.accounts, line)).map(textOf),
    ...(isOtherWallet ? [paymentText({ name: '钱包抵扣', amount: wallet })] : []),
  ]
}
/** Whether two states of a collection have the same amounts, paid in the same ways, whoever has saved them. */
export function isSameMoney(one: ReceivablesInfo, other: ReceivablesInfo) {
  const moneyOf = (line: CollectionLine) => [
    line.colSetAccId,
    line.accountId,
    Number(line.amount),
    isByCode(line),
    line.settlementStatus,
  ]
  const [money, otherMoney] = [one, other].map(({ accounts, walletAmount }) =>
    JSON.stringify([Number(walletAmount ?? 0), ...accounts.map(moneyOf)]),
  )
  return money === otherMoney
}
/**
 * Whether the user has to look again, because others have collected money meanwhile, or the amount due has changed
 * while he was collecting.
 */
export function hasMoneyMoved(entered: ReceivablesInfo, before: ReceivablesInfo, now: ReceivablesInfo) {
  const isSameDue = compare(now.receivable ?? 0, before.receivable ?? 0) === 0
  return !isSameMoney(now, before) || (!isSameDue && !isSameMoney(entered, before))
}

/** The money in a form: what is collected, and from whom. */
export interface CollectingForm {
  customer?: { id?: string }
  collection?: ReceivablesInfo
}
/**
 * Leaves the amount from the wallet with the customer for whom it was entered, if a form is merged that somebody has
 * given another customer meanwhile.
 */
export function keepWallet(merged: CollectingForm, entered: CollectingForm, now: CollectingForm) {
  const [customer, ownCustomer, customerNow] = [merged, entered, now].map((form) => form.customer?.id)
  if (!merged.collection || (customer === ownCustomer && customer === customerNow)) return
  const { walletAmount } = (customer === ownCustomer ? entered : now).collection!
  merged.collection = withWallet(merged.collection, walletAmount)
}

/** The kinds of orders that collect money, with their pages and texts. */
export const collectingOrders = {
  order: {
    created: 'pages/sell/edit/success-gathering',
    createdWithoutCodes: 'pages/sell/edit/success',
    detail: 'pages/sell/detail/detail',
    form: 'pages/sell/edit/edit',
    record: 'sale',
    number: '销售单号',
    show: '查看/打印 销售单',
  },
  bookedorder: {
    created: 'pages/reserve/edit/success-gathering',
    createdWithoutCodes: 'pages/reserve/edit/success',
    detail: 'pages/reserve/reserve-particulars/reserve-particulars',
    form: 'pages/reserve/edit/edit',
    record: 'reservation',
    number: '预订单号',
    show: '查看/打印 预订单',
  },
  depositmatch: {
    created: 'pages/find-goods/edit/success-gathering',
    createdWithoutCodes: 'pages/find-goods/edit/success',
    detail: 'pages/find-goods/detail/detail',
    form: 'pages/find-goods/edit/edit',
    record: 'sourcing',
    number: '找货单号',
    show: '查看找货单',
  },
} as const
export type VnxBusType = keyof typeof collectingOrders

/** What the page after creating an order gets, also after new payment codes for an existing one. */
export interface CreatedOrder {
  result: { id: string; showCode: string }
  /** The numbers of the payment codes that existed before. */
  accountNoList?: string[]
  /** The order existed before, and its collection was changed. */
  status?: boolean
}
/** The props of the pages for collecting money. */
export interface CollectionQuery {
  /** The collection so far. */
  value?: ReceivablesInfo
  /** The amount due, "***" if the user may not see it. */
  shouldGet?: string | number
  customerId?: string
  /** The amount that the document has already taken from the customer's wallet. */
  orderOriginWallet?: string | number
  /** What the customer has paid too much before: 0 or below, or hidden. */
  credit?: string
  /** The id of an existing order. */
  id?: string
}
/** The props of the pages that change the collection of an existing order. */
export interface CollectionEditQuery extends CollectionQuery {
  value: ReceivablesInfo
  showCode?: string
}

interface Option {
  id: string
  name: string
  option?: Option[]
}
/** Accounts or sale channels in two levels, and those that are used most. */
export interface OptionGroups {
  list?: Option[]
  common?: { id: string; name: string; parentName: string }[]
}

const inGroup = (...names: (string | undefined)[]) => names.filter(Boolean).join('-')
const toOptions = (options: readonly Option[], group?: string): SourceItem<string>[] =>
  options.map(({ id, name, option }) => ({ id, name: inGroup(group, name), children: toOptions(option ?? [], name) }))
/**
 * Turns groups into options with two levels. An option is named with its group, and the most used ones are a first
 * group.
 */
export const toGroups = ({ list = [], common }: OptionGroups, usual: string): SourceItem<string>[] => [
  ...(common?.length
    ? [
        {
          id: 'usual',
          name: usual,
          children: common.map(({ id, name, parentName }) => ({ id, name: inGroup(parentName, name) })),
        },
      ]
    : []),
  ...toOptions(list),
]
