import Big from 'big.js'
import { type CollectionLine, hasExpired, isByCode, isCollected, isSaved } from '@/models/collection'
import { type Context, refuse } from '../operations.ts'
import { stamp } from '../time.ts'
import type { Merchant, World } from './world.ts'

// Money that customers pay, their wallets and their points. A balance is the sum of its entries, and changes nowhere else.

export interface Account { id: string; name: string; groupId: string; /** 2: frozen. */ status: 1 | 2; /** It can take payments by code. */ code?: boolean }
export interface AccountGroup { id: string; name: string }

/** What an entry belongs to: an order's id, and what has happened. */
export interface Entry { id: string; customerId: string; amount: string; reason: string; documentId?: string; time: string }
const sum = (entries: Entry[]) => entries.reduce((total, { amount }) => total.plus(amount), Big(0))
export const walletOf = (merchant: Merchant, customerId: string) => sum(merchant.wallet.filter((entry) => entry.customerId === customerId))
export const pointsOf = (merchant: Merchant, customerId: string) => Number(sum(merchant.points.filter((entry) => entry.customerId === customerId)))

type Asker = Pick<Context, 'world' | 'merchant'>
const enter = (book: 'wallet' | 'points', tooLittle: string) => ({ world, merchant }: Asker, entry: Omit<Entry, 'id' | 'time'> & { time?: string }) => {
  if (Big(entry.amount).eq(0)) return
  const left = sum(merchant[book].filter(({ customerId }) => customerId === entry.customerId)).plus(entry.amount)
  if (Big(entry.amount).lt(0) && left.lt(0)) refuse(tooLittle)
  merchant[book].push({ id: world.newId('entry'), time: stamp(), ...entry })
}
export const changeWallet = enter('wallet', '客户钱包余额不足')
export const changePoints = enter('points', '客户积分不足')

/** What came in for an order, or goes back. */
export interface Collection { id: string; accounts: CollectionLine[]; imgList: string[]; walletAmount: string; operator: string; operatorDate: string }
/** As forms send it; saved lines may be old copies. */
export interface GivenCollection { accounts?: Pick<CollectionLine, 'accountId' | 'amount' | 'colType' | 'colSetAccId'>[]; imgList?: string[]; walletAmount?: number | string | null }

const DAY = 86_400_000
export const accountName = ({ accounts, accountGroups }: Merchant, id: string) => {
  const account = accounts.find((one) => one.id === id) ?? refuse('收款账户不存在')
  return `${accountGroups.find((group) => group.id === account.groupId)!.name}-${account.name}`
}

function newLine(world: World, merchant: Merchant, { accountId, amount, colType }: NonNullable<GivenCollection['accounts']>[number]): CollectionLine {
  const account = merchant.accounts.find(({ id }) => id === accountId) ?? refuse('收款账户不存在')
  if (account.status === 2) refuse(`收款账户「${account.name}」已冻结`)
  if (!(Number(amount) > 0)) refuse('收款金额必须大于0')
  const number = Number(world.newId('collection'))
  const line: CollectionLine = { accountId, amount: Big(amount).toFixed(), colType, name: accountName(merchant, accountId), colSetAccId: number, settlementAccountNo: '', settlementStatus: colType === 1 ? 2 : 1 }
  if (!isByCode(line)) return line
  if (!account.code) refuse(`「${account.name}」不支持二维码收款`)
  return { ...line, settlementAccountNo: `SK${number}`, qrCodeUrl: `https://pay.example/${number}`, qrExpiresTime: stamp(Date.now() + DAY).replace(' ', 'T') }
}

/** New lines join those that the server knows, which stay as they are: a code leaves only by being voided. Another customer's wallet gets back its part. */
export function collect({ world, merchant, user }: Context, { accounts = [], imgList = [], walletAmount }: GivenCollection, customerId: string, documentId: string, before?: Collection, payer = customerId): Collection {
  const [wallet, taken] = [Big(walletAmount || 0), Big(before?.walletAmount ?? 0)]
  if (wallet.gt(walletOf(merchant, customerId).plus(payer === customerId ? taken : 0))) refuse('客户钱包余额不足')
  const added = accounts.filter((line) => !isSaved(line)).map((line) => newLine(world, merchant, line))
  const book = (customer: string, amount: Big) => changeWallet({ world, merchant }, { customerId: customer, amount: amount.toFixed(), reason: '订单抵扣', documentId })
  if (payer === customerId) book(customerId, taken.minus(wallet))
  else {
    book(payer, taken)
    book(customerId, Big(0).minus(wallet))
  }
  return { id: before?.id ?? world.newId('collection'), accounts: [...(before?.accounts ?? []), ...added], imgList, walletAmount: wallet.toFixed(), operator: user.userName, operatorDate: stamp() }
}

/** Codes grow old. */
export const present = (line: CollectionLine): CollectionLine =>
  line.qrExpiresTime && !isCollected(line) && Date.parse(line.qrExpiresTime) < Date.now() ? { ...line, settlementStatus: 5 } : line

export const shown = ({ accounts, walletAmount, ...collection }: Collection, receivable: string) => ({
  ...collection, accounts: accounts.map(present), receivable: Number(receivable), walletAmount: Number(walletAmount), difference: 0, remark: '',
  totalCollectionAmount: Number(accounts.reduce((total, { amount }) => total.plus(amount), Big(walletAmount))),
})
/** What has really come, the wallet's part left out. */
export const cameIn = ({ accounts }: Collection) => accounts.filter(isCollected).reduce((total, { amount }) => total.plus(amount), Big(0))

export const canBePaid = (line: CollectionLine) => isByCode(line) && !isCollected(line) && !hasExpired(present(line))
/** The customer pays. */
export function pay(collections: Collection[], number: string) {
  const line = collections.flatMap(({ accounts }) => accounts).find(({ settlementAccountNo }) => settlementAccountNo === number) ?? refuse('收款码不存在')
  if (isCollected(line)) refuse('该收款码已支付')
  if (hasExpired(present(line))) refuse('二维码已超24小时，无法支付')
  line.settlementStatus = 2
}
export function voidCode(collections: Collection[], number: string) {
  const collection = collections.find(({ accounts }) => accounts.some(({ settlementAccountNo }) => settlementAccountNo === number)) ?? refuse('该收款码已作废')
  const line = collection.accounts.find(({ settlementAccountNo }) => settlementAccountNo === number)!
  if (isCollected(line)) refuse('该收款码已支付，不可作废')
  collection.accounts.splice(collection.accounts.indexOf(line), 1)
}
