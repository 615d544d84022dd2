import Big from 'big.js'
import { type CollectionLine, hasExpired, isByCode, isCollected, isSaved } from '@/models/collection'
import { AdjustType } from '@/models/customer/ledger'
import { isInUse } from '@/models/in-use'
import { momentOf, stamp } from '../utils/time.ts'
import { type Context, refuse } from './context.ts'
import type { Merchant } from './merchant.ts'
import type { World } from './world.ts'

// Collections, wallets and points. A balance isn't stored: it is the sum of its entries.

export interface Account {
  id: string
  name: string
  groupId: string
  /** 1 active, 2 frozen. */
  status: 1 | 2
  /** Whether it accepts payment codes. */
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

/** The document behind a change of money or points. */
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
  /** An `AdjustType` for the wallet, a `ScoreType` for points. */
  cause: number
  document?: Source
  time: string
  operator: string
  remark?: string
  imgList?: string[]
  /** The customer can't use it yet. */
  unconfirmed?: boolean
  /** The use (`PointUseType`) and the term of points that the shop has given. */
  gift?: { useType: number; validDays: number; revoked?: boolean }
}

/** The sum of a price over all lines and their pieces. */
export const worthOf = <Key extends string>(lines: (Record<Key, string> & { count: number })[], key: Key) =>
  lines.reduce((sum, line) => sum.plus(Big(line[key] || 0).times(line.count)), Big(0))

/** The smaller one of both, but not less than 0. */
export const atMost = (amount: Big, limit: Big) =>
  amount.lte(0) || limit.lte(0) ? Big(0) : amount.lt(limit) ? amount : limit

type Book = 'wallet' | 'points'
const sum = (entries: Entry[]) => entries.reduce((total, { amount }) => total.plus(amount), Big(0))
const entriesOf = (merchant: Merchant, book: Book, customerId: string) =>
  merchant[book].filter((entry) => entry.customerId === customerId)
/** The balance of a customer's wallet, without what he can't use yet. */
export const walletOf = (merchant: Merchant, customerId: string) =>
  sum(entriesOf(merchant, 'wallet', customerId).filter(({ unconfirmed }) => !unconfirmed))
export const unconfirmedOf = (merchant: Merchant, customerId: string) =>
  sum(entriesOf(merchant, 'wallet', customerId).filter(({ unconfirmed }) => unconfirmed))
export const pointsOf = (merchant: Merchant, customerId: string) =>
  Number(sum(entriesOf(merchant, 'points', customerId)))
/** The changes of a wallet or of points with the balance after each, the latest first. */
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

/** The money for an order: what came in, or what is paid back. */
export interface Collection {
  id: string
  accounts: CollectionLine[]
  imgList: string[]
  walletAmount: string
  operator: string
  operatorDate: string
}
/** A payment to a customer: a part goes into his wallet, the rest to his `account`. */
export interface Refund extends Collection {
  receivable: string
  account: string
}
export const giveBack = (
  { world, user }: Context,
  amount: Big,
  intoWallet: Big,
  account: string,
  time = stamp(),
): Refund => ({
  id: world.newId('collection'),
  accounts: [],
  imgList: [],
  walletAmount: intoWallet.toFixed(),
  operator: user.userName,
  operatorDate: amount.gt(intoWallet) ? '' : time,
  receivable: amount.toFixed(),
  account,
})
/** 2: paid, 1: not yet. */
export const refundState = ({ receivable, walletAmount, accounts }: Refund) =>
  accounts.reduce((sum, { amount }) => sum.plus(amount), Big(walletAmount)).gte(receivable) ? 2 : 1
/** Makes a payment from the merchant's first active account. */
export function payOut({ world, merchant }: Pick<Context, 'world' | 'merchant'>, payment: Refund, time = stamp()) {
  if (refundState(payment) === 2) refuse('该付款单已付款')
  payment.operatorDate = time
  const { id: accountId } = merchant.accounts.find(isInUse) ?? refuse('没有可用的结算账户')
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
/** A collection as forms send it. Lines that were saved before may be outdated. */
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
  if (!isInUse(account)) refuse(`收款账户「${account.name}」已冻结`)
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

/**
 * Adds new lines to a collection, and notes who has changed its money, and when. Saved lines stay as they are, because a
 * payment code is removed only by voiding it.
 * If the document gets another customer, the former one (`payer`) gets back what his wallet has paid.
 */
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
  const isSame = before?.operatorDate && !added.length && wallet.eq(taken) && payer === customerId
  return {
    id: before?.id ?? world.newId('collection'),
    accounts: [...(before?.accounts ?? []), ...added],
    imgList,
    walletAmount: wallet.toFixed(),
    operator: isSame ? before.operator : user.userName,
    operatorDate: isSame ? before.operatorDate : stamp(),
  }
}

/** The same for forms that send all lines: saved lines that are missing or changed are replaced. */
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
  if (before.accounts.some((line) => isByCode(line) && isCollected(line) && !kept.includes(line)))
    refuse('客户已通过收款码支付，不可修改') // nobody but the customer can take that back
  const added = accounts
    .filter((line) => !kept.some(({ colSetAccId }) => colSetAccId === line.colSetAccId))
    .map((line) => ({ ...line, colSetAccId: 0 }))
  const isLess = kept.length < before.accounts.length
  const known = { ...before, accounts: kept, operatorDate: isLess ? '' : before.operatorDate }
  return collect(context, { ...given, accounts: added }, customerId, document, known, payer)
}

/** The line with its present state: an old payment code has expired. */
export const withExpiry = (line: CollectionLine): CollectionLine =>
  line.qrExpiresTime && !isCollected(line) && momentOf(line.qrExpiresTime) < Date.now()
    ? { ...line, settlementStatus: 5 }
    : line

export const answeredCollection = ({ accounts, walletAmount, ...collection }: Collection, receivable: string) => ({
  ...collection,
  ...(paidOf({ accounts, walletAmount }).eq(0) && { operator: '', operatorDate: '' }), // nobody has collected anything
  accounts: accounts.map(withExpiry),
  receivable: Number(receivable),
  walletAmount: Number(walletAmount),
  difference: 0,
  remark: '',
  totalCollectionAmount: Number(accounts.reduce((total, { amount }) => total.plus(amount), Big(walletAmount))),
})
/** The amount that has been collected, without the wallet's part. */
export const cameIn = ({ accounts }: Pick<Collection, 'accounts'>) =>
  accounts.filter(isCollected).reduce((total, { amount }) => total.plus(amount), Big(0))
/** The amount that has been collected, including the wallet's part. */
export const paidOf = (collection: Pick<Collection, 'accounts' | 'walletAmount'>) =>
  cameIn(collection).plus(collection.walletAmount)

export const canBePaid = (line: CollectionLine) => isByCode(line) && !isCollected(line) && !hasExpired(withExpiry(line))
/** A customer pays a payment code. */
export function payByCode(collections: Collection[], number: string) {
  const line =
    collections.flatMap(({ accounts }) => accounts).find(({ settlementAccountNo }) => settlementAccountNo === number) ??
    refuse('收款码不存在')
  if (isCollected(line)) refuse('该收款码已支付')
  if (hasExpired(withExpiry(line))) refuse('二维码已超24小时，无法支付')
  line.settlementStatus = 2
}
/** Removes the payment codes that nobody has paid. */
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

/**
 * Refuses to give the wallet its part back once more: a refund has already paid it back. Goods that come back also return
 * their part of the deposit.
 */
export function checkWalletPart(
  { orders }: Merchant,
  { id, collection, returned }: { id: string; collection: Collection; returned?: string },
  { walletAmount }: GivenCollection = {},
) {
  const hasPaidBack =
    Number(returned) ||
    orders
      .filter((order) => [order.id, order.bookedOrderId, order.depositMatchId].includes(id))
      .some(({ cases }) => cases.some(({ payment }) => payment))
  if (hasPaidBack && Number(walletAmount ?? 0) < Number(collection.walletAmount))
    refuse('该订单已有退款，钱包抵扣不可减少')
}
