import { merge } from '@/utils/merge'
import { add, compare, subtract } from '@/utils/money'
import { ReceiptType } from './finance'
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
  /** All lines and the part from the wallet, unpaid codes included. */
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
/** A collection as the server answers it: lines of documents outside selling have little more than account and amount. */
export type GivenCollection = Partial<Omit<ReceivablesInfo, 'accounts'>> & { accounts?: Partial<CollectionLine>[] }
/** What the server has no value for doesn't replace what there is. */
const given = <Values extends object>(values: Values) =>
  Object.fromEntries(Object.entries(values).filter(([, value]) => value !== undefined)) as Values
export const toCollection = (answered: GivenCollection = {}): ReceivablesInfo => ({
  ...emptyCollection(),
  ...given({ ...answered, accounts: undefined }),
  accounts: (answered.accounts ?? []).map((line) => ({ ...newLine(), ...given(line) })),
})

export const CollectionWay: SourceItem<CollectionLine['colType']>[] = [
  { id: 1, name: '自主收款' },
  { id: 2, name: '二维码收款' },
]

export const isCollected = ({ settlementStatus }: Pick<CollectionLine, 'settlementStatus'>) => settlementStatus === 2
export const hasExpired = ({ settlementStatus }: Pick<CollectionLine, 'settlementStatus'>) => settlementStatus === 5
export const isByCode = ({ colType }: Pick<CollectionLine, 'colType'>) => colType === 2
/** The server knows it: its kind stays, and a code keeps its account and amount until it is voided. */
export const isSaved = ({ colSetAccId }: { colSetAccId?: number }) => !!colSetAccId
/** A code that the server makes when the collection is saved. */
export const needsCode = (line: CollectionLine) => isByCode(line) && !isSaved(line)

/** New lines that are saved already, each once, as the server has them: so no money is counted twice. */
export function asSaved(lines: readonly CollectionLine[], saved: readonly CollectionLine[]) {
  const left = [...saved]
  return lines.map((line) => {
    const isLine = (one: CollectionLine) =>
      one.accountId === line.accountId && one.colType === line.colType && compare(one.amount, line.amount) === 0
    const at = isSaved(line) ? -1 : left.findIndex(isLine)
    return at < 0 ? line : left.splice(at, 1)[0]!
  })
}

/** The sums of a collection. An amount counts once it has an account. */
export function collectionSums(
  accounts: readonly CollectionLine[],
  wallet: string | number | null | undefined,
  due: string | number | undefined,
) {
  const total = add(wallet, ...accounts.filter(({ accountId }) => accountId).map(({ amount }) => amount))
  const left = subtract(due, wallet)
  return {
    total,
    difference: subtract(total, due),
    /** What the wallet leaves to collect. */
    remaining: Number(wallet) && compare(left, 0) >= 0 ? left : undefined,
  }
}

/**
 * What was entered for a collection, with what has been collected meanwhile. New lines that are saved already are
 * those, and what somebody has just booked from the wallet stays booked.
 */
export function mergeCollection(entered: ReceivablesInfo, before: ReceivablesInfo, now: ReceivablesInfo) {
  const isNew = ({ colSetAccId }: CollectionLine) => !before.accounts.some((line) => line.colSetAccId === colSetAccId)
  const accounts = asSaved(entered.accounts, now.accounts.filter(isNew))
  const { merged } = merge({ ...entered, accounts }, before, now)
  const isWalletMoved = compare(now.walletAmount ?? 0, before.walletAmount ?? 0) !== 0
  const { walletAmount } = isWalletMoved ? now : entered
  const { total, difference } = collectionSums(merged.accounts, walletAmount, merged.receivable)
  return { ...merged, walletAmount, totalCollectionAmount: total, difference }
}
/** Whether two states of a collection are the same money; who has written it down last doesn't matter. */
function isSameMoney(one: ReceivablesInfo, other: ReceivablesInfo) {
  const [money, otherMoney] = [one, other].map(({ accounts, walletAmount }) =>
    JSON.stringify([
      Number(walletAmount ?? 0),
      ...accounts.map((line) => [line.colSetAccId, line.accountId, Number(line.amount), line.settlementStatus]),
    ]),
  )
  return money === otherMoney
}
/** Whether the user has to look again: others have collected meanwhile, or what is due has changed while he collected. */
export function hasMoneyMoved(entered: ReceivablesInfo, before: ReceivablesInfo, now: ReceivablesInfo) {
  const isSameDue = compare(now.receivable ?? 0, before.receivable ?? 0) === 0
  return !isSameMoney(now, before) || (!isSameDue && !isSameMoney(entered, before))
}
export const isCollection = (value: unknown): value is ReceivablesInfo =>
  typeof value === 'object' && value !== null && 'accounts' in value && 'totalCollectionAmount' in value

/** What has come in: codes that nobody has paid yet don't count. */
const cameIn = (accounts: readonly Partial<CollectionLine>[], wallet: string | number | null | undefined) =>
  add(
    wallet,
    ...accounts.filter(({ settlementStatus = 0 }) => isCollected({ settlementStatus })).map(({ amount }) => amount),
  )
/** What the customer still has to pay. */
export function stillDue({ receivable, accounts = [], walletAmount }: GivenCollection = {}) {
  const left = subtract(receivable, cameIn(accounts, walletAmount))
  return compare(left, 0) > 0 ? left : '0'
}
/** How much of what is due has come in. */
export function receiptStatusOf(
  accounts: readonly CollectionLine[],
  wallet: string | number | null | undefined,
  due: string | number,
) {
  if (compare(due, 0) <= 0) return ReceiptType.ShouldntGet
  const came = cameIn(accounts, wallet)
  if (compare(came, 0) <= 0) return ReceiptType.UnGet
  return compare(came, due) < 0 ? ReceiptType.PortionGet : ReceiptType.Get
}

/** The kinds of orders that collect money, by the name under which collections know them: their pages and words. */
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

/** What the pages are opened with that ask how money comes in. */
/** What is told of an order that was just made, or has new payment codes. */
export interface CreatedOrder {
  result?: { id: string; showCode: string }
  /** The codes that were there before. */
  accountNoList?: string[]
  /** The order was there before: its collection was changed. */
  status?: boolean
}
export interface CollectionQuery {
  /** What has been collected so far. */
  value?: ReceivablesInfo
  /** What is due, "***" where the user may not know it. */
  shouldGet?: string | number
  customerId?: string
  /** What the document has taken from the customer's wallet already. */
  orderOriginWallet?: string | number
  /** Of an order that exists. */
  id?: string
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

const named = (options: readonly Option[], parent = ''): SourceItem<string>[] =>
  options.map(({ id, name, option }) => ({ id, name: parent + name, children: named(option ?? [], `${name}-`) }))
/** Two levels for a picker: an option is called after its group, and the usual ones stand in a group of their own in front. */
export const toGroups = ({ list = [], common }: OptionGroups, usual: string): SourceItem<string>[] => [
  ...(common?.length
    ? [
        {
          id: 'usual',
          name: usual,
          children: common.map(({ id, name, parentName }) => ({ id, name: `${parentName}-${name}` })),
        },
      ]
    : []),
  ...named(list),
]
