import Big from 'big.js'
import { ReceiptType } from '@/models/finance'
import { receiptStatusOf } from '@/models/open-money'
import { depositOfSale, documentsOf, isOver, unbill } from './deposits.ts'
import type { Merchant } from './merchant.ts'
import { atMost, voidOpenCodes } from './money.ts'
import { type Order, differenceOf, dueOf, isKept, openOfAll, sumsOf } from './orders.ts'

// What is open between the shop and a customer has one answer, over all documents that belong to a sale: the order
// itself, the differences of its exchanges, and the deposit that was left for it.

/** The collections of an order and of its exchanges. It doesn't matter for which of them the customer has paid. */
export const collectionsFor = (order: Order) => [order, ...order.cases].flatMap(({ collection }) => collection ?? [])
/** How much of the order has been collected, with the differences of its exchanges: a `ReceiptType`. */
function receiptWithExchanges(order: Order) {
  const collections = collectionsFor(order)
  const exchanges = order.cases.filter(({ collection }) => collection)
  return receiptStatusOf(
    collections.flatMap(({ accounts }) => accounts),
    collections.reduce((sum, { walletAmount }) => sum.plus(walletAmount), Big(0)).toFixed(),
    exchanges.reduce((sum, one) => sum.plus(differenceOf(one)), dueOf(order)).toFixed(),
  )
}

/** What is open of the whole sale. What the customer has paid too much for one document counts for the others. */
const openOfSale = (merchant: Merchant, order: Order) => openOfAll(documentsOf(merchant, order))
/** What the customer still has to pay for the sale. */
export function stillOpen(merchant: Merchant, order: Order) {
  const open = openOfSale(merchant, order)
  return open.gt(0) ? open : Big(0)
}
/** Nobody is asked for what he has paid too much elsewhere, such as with his deposit. */
const unlessPaidElsewhere = (merchant: Merchant, order: Order, receipt: number) =>
  (receipt === ReceiptType.UnGet || receipt === ReceiptType.PortionGet) && openOfSale(merchant, order).lte(0)
    ? ReceiptType.Get
    : receipt
/** How much of the amount due has been collected, a `ReceiptType`. */
export const receiptOf = (merchant: Merchant, order: Order) =>
  unlessPaidElsewhere(
    merchant,
    order,
    receiptStatusOf(order.collection.accounts, order.collection.walletAmount, dueOf(order).toFixed()),
  )
/** The same together with its exchanges, whose differences the price in lists includes. */
export const wholeReceiptOf = (merchant: Merchant, order: Order) =>
  unlessPaidElsewhere(merchant, order, receiptWithExchanges(order))
/** The part of a refund that he has paid too much for the sale. */
export const paidTooMuch = (merchant: Merchant, order: Order, amount: Big) =>
  atMost(amount, Big(0).minus(openOfSale(merchant, order)))
/** Gives it back to him: then it had been due, and nobody gives it back once more. */
export function settleTooMuch(merchant: Merchant, order: Order, amount: Big) {
  let left = amount
  for (const { open, waive } of documentsOf(merchant, order)) {
    const part = atMost(left, Big(0).minus(open))
    waive(Big(0).minus(part))
    left = left.minus(part)
  }
}

/**
 * Settles the worth of goods that come back: what the customer still owes is taken off, and what he has paid too much is
 * added. Answers the amount that he gets.
 */
export function settleReturn(merchant: Merchant, order: Order, worth: Big): Big {
  let left = worth
  const documents = documentsOf(merchant, order)
  // What was paid too much comes first, and the deposit last: other sales of the reservation may still count on it.
  for (const { open, collection, waive } of [
    ...documents.filter((one) => one.open.lt(0)),
    ...documents.filter((one) => one.open.gt(0)),
  ]) {
    const part = open.gt(left) ? left : open
    if (part.eq(0)) break
    waive(part)
    voidOpenCodes(collection) // they were made for another amount
    left = left.minus(part)
  }
  return left
}

/**
 * Settles a sale that is cancelled, with its deposit. Answers what the customer gets back, and how much of it the wallet has
 * paid.
 */
export function settleCancelled(merchant: Merchant, order: Order) {
  const { waived, collection } = order
  const deposit = depositOfSale(merchant, order)
  const back = settleReturn(merchant, order, sumsOf(order).real.plus(deposit.due))
  unbill(merchant, order)
  order.waived = waived // its page still says what had been due
  return { back, ofWallet: atMost(back, deposit.ofWallet.plus(collection.walletAmount)) }
}

/** Nobody can pay any more for goods that have all come back. */
export function closeCollections(merchant: Merchant, order: Order) {
  if (isKept(order)) return
  for (const collection of collectionsFor(order)) voidOpenCodes(collection)
  const deposit = merchant.deposits.find(({ lines }) => lines.some(({ saleId }) => saleId === order.id))
  if (deposit && isOver(merchant, deposit)) voidOpenCodes(deposit.collection)
}
