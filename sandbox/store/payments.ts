import Big from 'big.js'
import { stamp } from '../utils/time.ts'
import type { Context } from './context.ts'
import { type Good, costIn } from './goods.ts'
import type { Merchant } from './merchant.ts'
import { type Collection, type Refund, type Source, cameIn, giveBack, payOut, refundState } from './money.ts'
import { markPaid } from './settlements.ts'

/** All that money comes in for. */
export const collectingDocuments = ({
  orders,
  deposits,
  afterSales,
  dailyEntries,
  purchaseReturns,
  services,
}: Merchant) => [
  ...orders,
  ...deposits,
  ...purchaseReturns,
  ...[
    ...services,
    ...afterSales,
    ...dailyEntries.map((entry) => ({ ...entry, showCode: `日常收入${entry.id}` })),
  ].flatMap(({ showCode, collection }) => (collection ? [{ showCode, collection }] : [])),
]
export const collectionsOf = (merchant: Merchant) => collectingDocuments(merchant).map(({ collection }) => collection)

/** What the shop pays, and for what. */
export interface Payment extends Source {
  payment: Refund
  done?: () => void
}

/** All documents by which money leaves the shop. */
function paymentsOf({ orders, deposits, afterSales, settlements, dailyEntries, services, goods }: Merchant): Payment[] {
  const refunded = [...orders, ...deposits].map(({ id, showCode, refund }) => ({ id, showCode, payment: refund }))
  const cases = [...afterSales, ...dailyEntries.map((entry) => ({ ...entry, showCode: `日常支出${entry.id}` }))].map(
    ({ id, showCode, payment }) => ({ id, showCode, payment }),
  )
  const settled = settlements.map((settlement) => ({ ...settlement, done: () => markPaid(settlement) }))
  const worked = services.map(({ id, showCode, payment }) => ({ id, showCode, payment }))
  const spent = goods
    .flatMap(({ otherCosts }) => otherCosts)
    .filter(({ type }) => type === 1) // all others are those of services
    .map(({ id, payment }) => ({ id, showCode: `其他成本${id}`, payment }))
  const bought = goods.map(({ id, showCode, payment }) => ({ id, showCode, payment }))
  return [...refunded, ...cases, ...settled, ...worked, ...spent, ...bought].flatMap(({ payment, ...rest }) =>
    payment ? [{ ...rest, payment }] : [],
  )
}
export const openPayments = (merchant: Merchant) =>
  paymentsOf(merchant).filter(({ payment }) => refundState(payment) === 1)
export function payDocument(context: Pick<Context, 'world' | 'merchant'>, { payment, done }: Payment) {
  payOut(context, payment)
  done?.()
}

/** Its provider gets his money for an item that the shop has bought. */
export function payFor(context: Context, good: Good, time = stamp()) {
  good.payment = { ...giveBack(context, costIn([good]), Big(0), good.payAccount), operatorDate: time }
  payOut(context, good.payment)
  good.paidCount = good.stockInCount
}

/** What has come into an account and gone out of it, whatever for. */
export function sumsOfAccount(merchant: Merchant, id: string) {
  const total = (documents: Pick<Collection, 'accounts'>[]) =>
    cameIn({
      accounts: documents.flatMap(({ accounts }) => accounts).filter(({ accountId }) => accountId === id),
    }).toFixed()
  return {
    receivedAmount: total(collectionsOf(merchant)),
    amountPaid: total(paymentsOf(merchant).map(({ payment }) => payment)),
  }
}
