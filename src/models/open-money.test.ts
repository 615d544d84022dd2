/*
 * Pins how much is still open, and in which state a receipt is, for collections in a form, daily
 * entries, sales with exchanges and deposits. The last table spreads what was paid too much over a
 * sale and its exchanges. Amounts below 0 mean too much was paid.
 */
import { expect, test } from 'vitest'
import { type CollectionLine, newLine } from './collection'
import { type DailyExpense, ReceiptType } from './finance'
import { openDeposit, openIn, openMoney, openParts, receiptStateOf, receiptStatusOf } from './open-money'

const line = (amount: string, values: Partial<CollectionLine> = {}) => ({ ...newLine(), amount, ...values })
// Columns: lines, wallet, amount due, state, open amount. A line with colType 2 counts only once
// it is settled: 60 settled and 40 by such a line leave 40 open. The wallet counts at once, so 99
// and 40 for 100 give -39.
test.each([
  [[], 0, '0', 3, '0'],
  [[line('100', { colType: 2, settlementStatus: 1 })], 0, '100', 1, '100'],
  [[line('60', { settlementStatus: 2 }), line('40', { colType: 2 })], 0, '100', 5, '40'],
  [[line('60', { settlementStatus: 2 })], 40, '100', 2, '0'],
  [[line('99', { settlementStatus: 2 })], 40, '100', 2, '-39'],
  [[line('60', { colSetAccId: 7 }), line('40', { colType: 2, settlementStatus: 5 })], 0, '100', 5, '40'],
])('of what came in, %j and %i from the wallet, for %s: state %i, %s open', (accounts, wallet, due, status, left) => {
  expect(receiptStatusOf(accounts, wallet, due)).toBe(status)
  expect(openIn({ receivable: due, accounts, walletAmount: wallet })).toBe(left)
})

const nothing = { receivable: 0, accounts: [] }
/**
 * Without a settlementStatus of 2 this isn't money yet: 50 and 30 make 80, but the entry stays
 * unpaid, even with a total of 80 beside them.
 */
const unpaidCode = { amount: 30, colType: 2 }
test.each([
  ['nothing', { ieType: 1, payInfo: { receivable: 80, accounts: [] }, receivablesInfo: nothing }, ReceiptType.UnGet],
  ['nothing yet, without a receipt,', { ieType: 1, amount: 80 }, ReceiptType.UnGet],
  [
    'a part, with a code for the rest,',
    {
      ieType: 2,
      receivablesInfo: { receivable: 80, accounts: [{ amount: 50 }, unpaidCode], totalCollectionAmount: 80 },
    },
    ReceiptType.UnGet,
  ],
  [
    'all',
    {
      ieType: 2,
      receivablesInfo: { receivable: '80.00', accounts: [{ amount: 50 }, { ...unpaidCode, settlementStatus: 2 }] },
      payInfo: nothing,
    },
    ReceiptType.Get,
  ],
])('the state of a daily entry of which %s has been paid', (_, receipt, state) =>
  expect(receiptStateOf(receipt as DailyExpense)).toBe(state),
)

const collected = (receivable: number, amount: number) => ({
  receivable,
  accounts: [{ amount, colType: 1 as const, settlementStatus: 2 }],
})
/**
 * Below 0 the shop pays the difference; the receipt has the figure without its sign.
 */
const exchange = (afterSalesAmount: number, amount: number) => ({
  payStatus: 1,
  afterSalesAmount,
  afterSalesShowAmount: afterSalesAmount,
  receiptInfo: collected(Math.abs(afterSalesAmount), amount),
})
/**
 * A bag without an id still waits, unless its billingStatus is 3, which stands for cancelled here.
 */
const bags = (id: string | undefined, count: number, billingStatus = 1) => ({
  id,
  products: [{ productInfo: {}, depositPrice: 500, count, billingStatus }],
})
// The exchange adds 200 - 50 = 150 to a sale that is paid in full.
test.each([
  ['nothing, once all has come', collected(3000, 3000), [], '0'],
  ['what is missing', collected(3000, 2900), [], '100'],
  ['what was paid too much', collected(3000, 3100), [], '-100'],
  ['the difference of an exchange', collected(3000, 3000), [exchange(200, 50)], '150'],
  ['nothing of an exchange for which the shop pays', collected(3000, 3000), [exchange(-200, 0)], '0'],
])('open is %s', (_, receivablesInfo, exchanges, open) => expect(openMoney({ receivablesInfo }, exchanges)).toBe(open))
// In the second row 500 of 1000 are missing, which is just the deposit of the waiting bag, so
// nothing is open.
test.each([
  ['what is missing', collected(500, 200), [bags('7', 1)], '300'],
  ['nothing that a bag lacks which still waits', collected(1000, 500), [bags(undefined, 1), bags('7', 1)], '0'],
  ['all, although another bag was cancelled', collected(500, 0), [bags(undefined, 1, 3), bags('7', 1)], '500'],
  ['what was paid too much', collected(500, 600), [], '-100'],
])('open of a deposit is %s', (_, receivablesInfo, details, open) =>
  expect(openDeposit({ receivablesInfo, details }, 500)).toBe(open),
)

// The first credit is the sale's own, the others follow the exchanges. 500 too much fill the first
// exchange with 300 and leave 200 for the next. In the last row the sale lacks 100 and takes that
// from the 250, and 150 remain for the exchange.
test.each([
  ['once, and for the first that is open', collected(1000, 1100), [300, 400], '0', ['0', '-100', '0']],
  ['for the next, as far as it reaches', collected(1000, 1500), [300, 400], '0', ['0', '-300', '-200']],
  ['together with that of other documents', collected(2700, 2600), [300], '-250', ['-100', '-150']],
])('what was paid too much counts %s', (_, receivablesInfo, differences, credit, credits) => {
  const exchanges = differences.map((difference) => exchange(difference, 0))
  expect(openParts({ receivablesInfo, receiptStatus: 1 }, exchanges, credit).map((part) => part.credit)).toEqual(
    credits,
  )
})
