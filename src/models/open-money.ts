import { add, compare, multiply, subtract } from '@/utils/money'
import type { AfterSales } from './after-sale'
import { type CollectionLine, type GivenCollection, isByCode, isCollected } from './collection'
import { type DailyExpense, ReceiptType, receiptOf } from './finance'
import type { Price } from './good/record'
import { HIDDEN, isHidden, knownOf } from './hidden'
import type { SaleOrder } from './order/record'
import { BillingStatus } from './reservation'

// What is open between the shop and a customer has one answer, over all documents that belong to a sale: the order
// itself, the differences of its exchanges, and the deposit that was left for it.

/**
 * What has come in: codes that nobody has paid yet don't count. Money that the shop has taken itself always does, because
 * the server may give it no state.
 */
const cameIn = (accounts: readonly Partial<CollectionLine>[], wallet: string | number | null | undefined) =>
  add(
    wallet,
    ...accounts
      .filter(({ colType = 1, settlementStatus = 0 }) => !isByCode({ colType }) || isCollected({ settlementStatus }))
      .map(({ amount }) => amount),
  )
/** What the customer has really paid. */
export const paidOf = ({ accounts = [], walletAmount }: GivenCollection = {}) => cameIn(accounts, walletAmount)
/** What he still has to pay of it; below 0 he has paid too much. Without an amount due nothing is open. */
export const openIn = (collection: GivenCollection = {}) =>
  collection.receivable === undefined ? '0' : subtract(collection.receivable, paidOf(collection))
/** What was paid too much of an `open` amount: 0 or below. */
export const tooMuchOf = (open: string) => (compare(open, 0) < 0 ? open : '0')

const openInEntry = (entry: DailyExpense) => openIn({ receivable: entry.amount, ...receiptOf(entry) })
/** Whether the money of an entry in the daily book has come in or gone out. The list's rows say it by themselves. */
export const receiptStateOf = (entry: DailyExpense) =>
  compare(openInEntry(entry), 0) > 0 ? ReceiptType.UnGet : ReceiptType.Get
/** What has come in above the income, whose amount was lowered since. */
export const tooMuchIn = (entry: DailyExpense) => subtract(0, tooMuchOf(openInEntry(entry)))

/** Reminds who collects further money of what the customer has paid too much before, if `credit` is below 0 or hidden. */
export function creditNote(credit = '0', advice = '收款时请扣除') {
  if (isHidden(credit)) return '有您无权查看的关联单据，客户可能已多付'
  return compare(credit, 0) < 0 ? `客户已多付¥${subtract(0, credit)}，${advice}` : undefined
}
/** Tells who has a form open that what was paid too much before has changed. */
export const creditNews = (now?: string, before = '0') =>
  now !== undefined && now !== before && (creditNote(now) ?? (!isHidden(before) && '本单现在没有可扣除的多付款项'))
/** How much of what is due has come in. */
export function receiptStatusOf(
  accounts: readonly Partial<CollectionLine>[],
  wallet: string | number | null | undefined,
  due: string | number,
) {
  if (compare(due, 0) <= 0) return ReceiptType.ShouldntGet
  const came = cameIn(accounts, wallet)
  if (compare(came, 0) <= 0) return ReceiptType.UnGet
  return compare(came, due) < 0 ? ReceiptType.PortionGet : ReceiptType.Get
}

/**
 * The state of a document that the server calls open until everything has come in. Nobody is asked again for a part that
 * he has paid, also not by who may not see what is due.
 */
export function statusWithParts(status: number, collection: GivenCollection = {}) {
  const [came, { receivable = 0 }] = [paidOf(collection), collection]
  const isInPart = compare(came, 0) > 0 && (isHidden(receivable) || compare(came, receivable) < 0)
  return status === ReceiptType.UnGet && isInPart ? ReceiptType.PortionGet : status
}

/** A reservation or a sourcing order, whose deposit a sale counts on. */
interface LeftDeposit {
  receivablesInfo?: GivenCollection
  refundAmount?: Price
  details?: {
    id?: string
    products: { productInfo: object; depositPrice?: Price; count?: number; billingStatus?: number }[]
  }[]
}
/**
 * What is open of a sale's deposit: of what is missing, goods that still wait for their sale come first. Below 0 the
 * customer has paid too much for it.
 */
export function openDeposit({ receivablesInfo, details = [] }: LeftDeposit, depositAmount: Price) {
  const open = openIn(receivablesInfo)
  if (compare(open, 0) <= 0) return open
  const waiting = details
    .filter(({ id }) => !id)
    .flatMap(({ products }) => products.filter(({ billingStatus }) => billingStatus !== BillingStatus.CANCELLED))
  const missing = subtract(open, add(...waiting.map(({ depositPrice, count }) => multiply(depositPrice, count))))
  if (compare(missing, 0) <= 0) return '0'
  return compare(missing, depositAmount) > 0 ? add(depositAmount) : missing
}
type Exchange = Pick<AfterSales, 'afterSalesAmount' | 'afterSalesShowAmount' | 'receiptInfo' | 'payStatus'>
/** What the customer still has to pay for an exchange; nothing if the shop pays the difference. */
const openDifference = ({ afterSalesShowAmount, afterSalesAmount, receiptInfo }: Exchange) =>
  compare(knownOf(afterSalesShowAmount, afterSalesAmount), 0) > 0 ? openIn(receiptInfo) : '0'
/** What a customer still has to pay for an order and the exchanges of its goods; below 0 he has paid too much. */
export const openMoney = ({ receivablesInfo }: Pick<SaleOrder, 'receivablesInfo'>, exchanges: Exchange[] = []) =>
  add(openIn(receivablesInfo), ...exchanges.map(openDifference))
/** How much of what was paid too much elsewhere, 0 or below, counts for an `open` amount. */
const creditFor = (open: string, tooMuch: string) =>
  compare(open, 0) <= 0 ? '0' : compare(add(open, tooMuch), 0) < 0 ? subtract(0, open) : tooMuch
/** What is open of a sale and its exchanges, or, without an `id`, of the deposit for them. */
export interface OpenAmount {
  id?: string
  open: string
  /** The user may not see the document, so that what is open of it is unknown. */
  unseen?: boolean
}
/**
 * The order in which what was paid too much counts for a reservation and its sales. The deposit comes first: if it came
 * after a sale and a part of it was cancelled, it could take from that sale what the customer had already been told.
 */
export const inTurn = <Amount extends OpenAmount>(amounts: Amount[]) =>
  [...amounts].sort((one, other) => Number(!!one.id) - Number(!!other.id) || compare(one.open, other.open))
/**
 * What was paid too much for a reservation or one of its sales counts once for all of them: first for the deposit, then for
 * the sale of which the least is open. Answers what is open of one of them then, below 0 if nobody needs the rest, and the
 * `credit` for it: what counts for it, and what others have left over. While one is unseen, that is hidden: the money may
 * have been used there, or may come from there.
 */
export function shareOf(amounts: OpenAmount[], id?: string) {
  const own = amounts.find((one) => one.id === id)?.open ?? '0'
  const isOpen = compare(own, 0) > 0
  if (amounts.some(({ unseen }) => unseen)) return { open: isOpen ? own : '0', credit: HIDDEN }
  let left = add(...amounts.map(({ open }) => tooMuchOf(open)))
  let credit = '0'
  for (const one of inTurn(amounts)) {
    const part = creditFor(one.open, left)
    left = subtract(left, part)
    if (one.id === id) credit = part
  }
  return { open: add(isOpen ? own : '0', credit, left), credit: add(credit, tooMuchOf(subtract(left, tooMuchOf(own)))) }
}
/**
 * What is open of an order, then of each of its exchanges, and the `credit` that counts for it: what the customer has paid
 * too much for the others, and what counts for all of them, 0 or below. It counts once; the order gets what is left over.
 * If it is hidden, so is what counts for each, unless the server says that it was paid.
 */
export function openParts(
  order: Pick<SaleOrder, 'receivablesInfo' | 'receiptStatus'>,
  exchanges: Exchange[],
  credit: string,
) {
  const documents = [
    { open: openIn(order.receivablesInfo), status: order.receiptStatus },
    ...exchanges.map((exchange) => ({ open: openDifference(exchange), status: exchange.payStatus })),
  ]
  let left = add(credit, ...documents.map(({ open }) => tooMuchOf(open)))
  const parts = documents.map(({ open, status }) => {
    const part = creditFor(open, left)
    left = subtract(left, part)
    if (!isHidden(credit) || compare(add(open, part), 0) <= 0) return { open, credit: part }
    return status === ReceiptType.Get ? { open, credit: subtract(0, open) } : { open: add(open, part), credit: HIDDEN }
  })
  const [first, ...others] = parts
  const free = tooMuchOf(subtract(left, tooMuchOf(first!.open)))
  return [isHidden(first!.credit) ? first! : { ...first!, credit: add(first!.credit, free) }, ...others]
}
/** What the customer gets back of a total: what is still `open` is taken off first. */
export function paidBack(total: string, open: string) {
  const back = subtract(total, open)
  return compare(back, 0) > 0 ? back : '0'
}
/** What the customer gets back when goods are cancelled for which he had left this deposit. */
export const depositBack = (deposit: Price, receivablesInfo?: GivenCollection): Price =>
  isHidden(deposit) ? HIDDEN : paidBack(add(deposit), openIn(receivablesInfo))
/** What the customer gets back when a sale is cancelled that he may have left a deposit for. */
export const saleBack = ({
  realAmount,
  depositAmount,
  open,
}: Pick<SaleOrder, 'realAmount' | 'depositAmount'> & { open: string }): Price =>
  isHidden(realAmount) ? HIDDEN : paidBack(add(realAmount, depositAmount), open)
/** How much of what goes back the wallet gets in any case, because it has paid that. */
export function walletPart(back: Price, { receivablesInfo, refundAmount = 0 }: LeftDeposit) {
  if (isHidden(back) || isHidden(refundAmount)) return '0'
  const left = subtract(receivablesInfo?.walletAmount, refundAmount)
  return compare(left, 0) <= 0 ? '0' : compare(left, back) > 0 ? add(back) : left
}
/** How much the wallet has paid of a sale and of its part of the deposit. */
export const walletPaid = (
  { receivablesInfo, depositAmount }: Pick<SaleOrder, 'receivablesInfo' | 'depositAmount'>,
  deposit?: LeftDeposit,
) =>
  add(
    receivablesInfo?.walletAmount,
    deposit && walletPart(paidBack(add(depositAmount), openDeposit(deposit, depositAmount)), deposit),
  )
