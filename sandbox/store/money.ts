import Big from 'big.js'
import { type CollectionLine, hasExpired, isByCode, isCollected, isSaved } from '@/models/collection'
import { AdjustType } from '@/models/customer/ledger'
import { stamp } from '../utils/time.ts'
import { type Context, refuse } from './context.ts'
import type { Merchant } from './merchant.ts'
import type { World } from './world.ts'

// Money that customers pay, their wallets and their points. A balance is the sum of its entries, and changes nowhere else.

export interface Account {
  id: string
  name: string
  groupId: string
  /** 2: frozen. */
  status: 1 | 2
  /** It can take payments by code. */
  code?: boolean
  accountNumber?: string
  accountHolder?: string
  bankDeposit?: string
  remark?: string
}
export interface AccountGroup {
  id: string
  name: string
}

/** The document that moves money or points. */
export interface Source {
  id: string
  showCode: string
}
export const documentOf = ({ id, showCode }: Source): Source => ({ id, showCode })
/** A change of a customer's wallet or points. */
export interface Entry {
  id: string
  customerId: string
  amount: string
  /** `AdjustType` of the wallet, `ScoreType` of points. */
  cause: number
  document?: Source
  time: string
  operator: string
  remark?: string
  imgList?: string[]
  /** It belongs to the customer, but can't be spent yet. */
  unconfirmed?: boolean
  /** `PointUseType` and term of points that were given. */
  gift?: { useType: number; validDays: number; revoked?: boolean }
}

/** What lines come to at one of their prices, which are those of one piece. */
export const worthOf = <Key extends string>(lines: (Record<Key, string> & { count: number })[], key: Key) =>
  lines.reduce((sum, line) => sum.plus(Big(line[key] || 0).times(line.count)), Big(0))

/** Never below 0. */
export const atMost = (amount: Big, limit: Big) =>
  amount.lte(0) || limit.lte(0) ? Big(0) : amount.lt(limit) ? amount : limit

type Book = 'wallet' | 'points'
const sum = (entries: Entry[]) => entries.reduce((total, { amount }) => total.plus(amount), Big(0))
const entriesOf = (merchant: Merchant, book: Book, customerId: string) =>
  merchant[book].filter((entry) => entry.customerId === customerId)
/** What can be spent, and what can't yet. */
export const walletOf = (merchant: Merchant, customerId: string) =>
  sum(entriesOf(merchant, 'wallet', customerId).filter(({ unconfirmed }) => !unconfirmed))
export const unconfirmedOf = (merchant: Merchant, customerId: string) =>
  sum(entriesOf(merchant, 'wallet', customerId).filter(({ unconfirmed }) => unconfirmed))
export const pointsOf = (merchant: Merchant, customerId: string) =>
  Number(sum(entriesOf(merchant, 'points', customerId)))
/** With what could be spent after each of them; the latest comes first. */
export function ledgerOf(merchant: Merchant, book: Book, customerId: string) {
  let balance = Big(0)
  return entriesOf(merchant, book, customerId)
    .map((entry) => ({
      ...entry,
      balance: Number((balance = balance.plus(entry.unconfirmed ? 0 : entry.amount))),
    }))
    .reverse()
}

type Asker = Pick<Context, 'world' | 'merchant' | 'user'>
const enter =
  (book: Book, balanceOf: (merchant: Merchant, customerId: string) => Big | number, tooLittle: string) =>
  ({ world, merchant, user }: Asker, entry: Omit<Entry, 'id' | 'time' | 'operator'> & { time?: string }) => {
    const amount = Big(entry.amount)
    if (amount.eq(0) && entry.document) return
    if (amount.lt(0) && amount.plus(balanceOf(merchant, entry.customerId)).lt(0)) refuse(tooLittle)
    merchant[book].push({ id: world.newId('entry'), time: stamp(), operator: user.userName, ...entry })
  }
export const changeWallet = enter('wallet', walletOf, '客户钱包余额不足')
export const changePoints = enter('points', pointsOf, '客户积分不足')

/** What came in for an order, or goes back. */
export interface Collection {
  id: string
  accounts: CollectionLine[]
  imgList: string[]
  walletAmount: string
  operator: string
  operatorDate: string
}
/** Money that goes back to a customer, also into his wallet; the rest goes to the account that he has named. */
export interface Refund extends Collection {
  receivable: string
  account: string
}
export const giveBack = ({ world, user }: Context, amount: Big, intoWallet: Big, account: string): Refund => ({
  id: world.newId('collection'),
  accounts: [],
  imgList: [],
  walletAmount: intoWallet.toFixed(),
  operator: user.userName,
  operatorDate: stamp(),
  receivable: amount.toFixed(),
  account,
})
/** 2 paid back, 1 not yet. */
export const refundState = ({ receivable, walletAmount, accounts }: Refund) =>
  accounts.reduce((sum, { amount }) => sum.plus(amount), Big(walletAmount)).gte(receivable) ? 2 : 1
/** The shop pays, from the first account that it may use. */
export function payOut({ world, merchant }: Pick<Context, 'world' | 'merchant'>, payment: Refund) {
  if (refundState(payment) === 2) refuse('该付款单已付款')
  const { id: accountId } = merchant.accounts.find(({ status }) => status === 1) ?? refuse('没有可用的结算账户')
  payment.accounts.push({
    accountId,
    amount: Big(payment.receivable).minus(payment.walletAmount).toFixed(),
    colType: 1,
    name: accountName(merchant, accountId),
    colSetAccId: Number(world.newId('collection')),
    settlementAccountNo: '',
    settlementStatus: 2,
  })
}
/** As forms send it; saved lines may be old copies. */
export interface GivenCollection {
  accounts?: (Pick<CollectionLine, 'accountId' | 'amount' | 'colType'> & { colSetAccId?: number })[]
  imgList?: string[]
  walletAmount?: number | string | null
}

const DAY = 86_400_000
export const accountName = ({ accounts, accountGroups }: Merchant, id: string) => {
  const account = accounts.find((one) => one.id === id) ?? refuse('收款账户不存在')
  return `${accountGroups.find((group) => group.id === account.groupId)!.name}-${account.name}`
}

function newLine(
  world: World,
  merchant: Merchant,
  { accountId, amount, colType }: NonNullable<GivenCollection['accounts']>[number],
): CollectionLine {
  const account = merchant.accounts.find(({ id }) => id === accountId) ?? refuse('收款账户不存在')
  if (account.status === 2) refuse(`收款账户「${account.name}」已冻结`)
  if (!(Number(amount) > 0)) refuse('收款金额必须大于0')
  const number = Number(world.newId('collection'))
  const line: CollectionLine = {
    accountId,
    amount: Big(amount).toFixed(),
    colType,
    name: accountName(merchant, accountId),
    colSetAccId: number,
    settlementAccountNo: '',
    settlementStatus: colType === 1 ? 2 : 1,
  }
  if (!isByCode(line)) return line
  if (!account.code) refuse(`「${account.name}」不支持二维码收款`)
  return {
    ...line,
    settlementAccountNo: `SK${number}`,
    qrCodeUrl: `https://pay.example/${number}`,
    qrExpiresTime: stamp(Date.now() + DAY).replace(' ', 'T'),
  }
}

/** New lines join those that the server knows, which stay as they are: a code leaves only by being voided. Another customer's wallet gets back its part. */
export function collect(
  context: Context,
  { accounts = [], imgList = [], walletAmount }: GivenCollection,
  customerId: string,
  { cause = AdjustType.order, ...document }: Source & { cause?: number },
  before?: Collection,
  payer = customerId,
): Collection {
  const { world, merchant, user } = context
  const [wallet, taken] = [Big(walletAmount || 0), Big(before?.walletAmount ?? 0)]
  if (wallet.gt(walletOf(merchant, customerId).plus(payer === customerId ? taken : 0))) refuse('客户钱包余额不足')
  const added = accounts.filter((line) => !isSaved(line)).map((line) => newLine(world, merchant, line))
  const book = (customer: string, amount: Big) =>
    changeWallet(context, {
      customerId: customer,
      amount: amount.toFixed(),
      cause,
      document: documentOf(document),
    })
  if (payer === customerId) book(customerId, taken.minus(wallet))
  else {
    book(payer, taken)
    book(customerId, Big(0).minus(wallet))
  }
  return {
    id: before?.id ?? world.newId('collection'),
    accounts: [...(before?.accounts ?? []), ...added],
    imgList,
    walletAmount: wallet.toFixed(),
    operator: user.userName,
    operatorDate: stamp(),
  }
}

/** The same for a form that sends all its lines: they take the place of the former ones. Those that are the same stay, whatever has become of their account. */
export function collectAnew(
  context: Context,
  { accounts = [], ...given }: GivenCollection,
  customerId: string,
  document: Source & { cause?: number },
  before: Collection,
  payer = customerId,
) {
  const kept = before.accounts.filter((line) =>
    accounts.some(
      (one) =>
        one.colSetAccId === line.colSetAccId && one.accountId === line.accountId && Big(one.amount).eq(line.amount),
    ),
  )
  const added = accounts
    .filter((line) => !kept.some(({ colSetAccId }) => colSetAccId === line.colSetAccId))
    .map((line) => ({ ...line, colSetAccId: 0 }))
  return collect(context, { ...given, accounts: added }, customerId, document, { ...before, accounts: kept }, payer)
}

/** Codes grow old. */
export const present = (line: CollectionLine): CollectionLine =>
  line.qrExpiresTime && !isCollected(line) && Date.parse(line.qrExpiresTime) < Date.now()
    ? { ...line, settlementStatus: 5 }
    : line

export const shown = ({ accounts, walletAmount, ...collection }: Collection, receivable: string) => ({
  ...collection,
  accounts: accounts.map(present),
  receivable: Number(receivable),
  walletAmount: Number(walletAmount),
  difference: 0,
  remark: '',
  totalCollectionAmount: Number(accounts.reduce((total, { amount }) => total.plus(amount), Big(walletAmount))),
})
/** What has really come, the wallet's part left out. */
export const cameIn = ({ accounts }: Pick<Collection, 'accounts'>) =>
  accounts.filter(isCollected).reduce((total, { amount }) => total.plus(amount), Big(0))
/** What has really been paid, and may come back. */
export const paidOf = (collection: Collection) => cameIn(collection).plus(collection.walletAmount)

export const canBePaid = (line: CollectionLine) => isByCode(line) && !isCollected(line) && !hasExpired(present(line))
/** The customer pays. */
export function pay(collections: Collection[], number: string) {
  const line =
    collections.flatMap(({ accounts }) => accounts).find(({ settlementAccountNo }) => settlementAccountNo === number) ??
    refuse('收款码不存在')
  if (isCollected(line)) refuse('该收款码已支付')
  if (hasExpired(present(line))) refuse('二维码已超24小时，无法支付')
  line.settlementStatus = 2
}
/** Nobody can pay by a code any more that wasn't used. */
export const voidOpenCodes = (collection: Collection) =>
  void (collection.accounts = collection.accounts.filter(isCollected))
export function voidCode(collections: Collection[], number: string) {
  const collection =
    collections.find(({ accounts }) => accounts.some(({ settlementAccountNo }) => settlementAccountNo === number)) ??
    refuse('该收款码已作废')
  const line = collection.accounts.find(({ settlementAccountNo }) => settlementAccountNo === number)!
  if (isCollected(line)) refuse('该收款码已支付，不可作废')
  collection.accounts.splice(collection.accounts.indexOf(line), 1)
}
