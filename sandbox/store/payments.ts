import Big from 'big.js'
import { sources } from '@/models/customer/business'
import { isInTransit } from '@/models/good/states'
import { stamp } from '../utils/time.ts'
import type { Context } from './context.ts'
import { type Good, goodsOf } from './goods.ts'
import type { Merchant } from './merchant.ts'
import { type Collection, type Refund, type Source, cameIn, giveBack, payOut, refundState } from './money.ts'
import { markPaid } from './settlements.ts'

/** All documents for which money is collected. */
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

/** A payment of the shop and its document; `done` is called after it was made. */
export interface Payment extends Source {
  payment: Refund
  done?: () => void
}

/** All payments of the shop. */
function paymentsOf({ orders, deposits, afterSales, settlements, dailyEntries, services, goods }: Merchant): Payment[] {
  const refunded = [...orders, ...deposits].map(({ id, showCode, refund }) => ({ id, showCode, payment: refund }))
  const cases = [...afterSales, ...dailyEntries.map((entry) => ({ ...entry, showCode: `日常支出${entry.id}` }))].map(
    ({ id, showCode, payment }) => ({ id, showCode, payment }),
  )
  const settled = settlements.map((settlement) => ({ ...settlement, done: () => markPaid(settlement) }))
  const worked = services.map(({ id, showCode, payment }) => ({ id, showCode, payment }))
  const spent = goods
    .flatMap(({ otherCosts }) => otherCosts)
    .filter(({ type }) => type === 1) // the others belong to appraisals and maintenance
    .map(({ id, payment }) => ({ id, showCode: `其他成本${id}`, payment }))
  const bought = goods.map(({ id, showCode, payment }) => ({ id, showCode, payment }))
  // Several records may have been paid for together.
  const all = [...bought, ...refunded, ...cases, ...settled, ...worked, ...spent].flatMap(({ payment, ...rest }) =>
    payment ? [[payment, { ...rest, payment }] as const] : [],
  )
  return [...new Map(all).values()]
}
export const openPayments = (merchant: Merchant) =>
  paymentsOf(merchant).filter(({ payment }) => refundState(payment) === 1)
export function payDocument(context: Pick<Context, 'world' | 'merchant'>, { payment, done }: Payment) {
  payOut(context, payment)
  done?.()
}

/** What the shop owes for an item that it has bought, unless it was returned. */
export const owedFor = ({ costPrice, productCount, payment, documents }: Good) =>
  payment || documents.purchaseReturn ? Big(0) : Big(costPrice || 0).times(productCount)
/** The goods that were bought and wait for their payment. */
export const unpaidGoods = (merchant: Merchant) =>
  goodsOf(merchant).filter(
    (good) => sources.recycled.includes(good.productSource) && !isInTransit(good) && owedFor(good).gt(0),
  )
/** Pays the provider for an item. */
export function payFor(context: Context, good: Good, time = stamp()) {
  const payment = giveBack(context, owedFor(good), Big(0), good.payAccount)
  payOut(context, payment, time)
  good.payment = payment
}

/** The total amounts that an account has received and paid. */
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
