import type { Context } from './context.ts'
import type { Merchant } from './merchant.ts'
import { type Collection, type Refund, type Source, cameIn, payOut, refundState } from './money.ts'
import { markServicePaid } from './services.ts'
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
function paymentsOf({ orders, deposits, afterSales, settlements, dailyEntries, services }: Merchant): Payment[] {
  const refunded = [...orders, ...deposits].map(({ id, showCode, refund }) => ({ id, showCode, payment: refund }))
  const cases = [...afterSales, ...dailyEntries.map((entry) => ({ ...entry, showCode: `日常支出${entry.id}` }))].map(
    ({ id, showCode, payment }) => ({ id, showCode, payment }),
  )
  const settled = settlements.map((settlement) => ({ ...settlement, done: () => markPaid(settlement) }))
  const worked = services.map((order) => ({
    id: order.id,
    showCode: order.showCode,
    payment: order.payment,
    done: () => markServicePaid(order),
  }))
  return [...refunded, ...cases, ...settled, ...worked].flatMap(({ payment, ...rest }) =>
    payment ? [{ ...rest, payment }] : [],
  )
}
export const openPayments = (merchant: Merchant) =>
  paymentsOf(merchant).filter(({ payment }) => refundState(payment) === 1)
export function payDocument(context: Pick<Context, 'world' | 'merchant'>, { payment, done }: Payment) {
  payOut(context, payment)
  done?.()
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
