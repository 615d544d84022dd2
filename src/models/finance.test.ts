import { expect, test } from 'vitest'
import { type DailyExpense, ReceiptType, receiptStateOf } from './finance'

const none = { receivable: 0, totalCollectionAmount: 0 }
test.each([
  [
    'nothing',
    { ieType: 1, payInfo: { receivable: 80, totalCollectionAmount: 0 }, receivablesInfo: none },
    ReceiptType.UnGet,
  ],
  ['nothing yet, without a receipt,', { ieType: 1, amount: 80 }, ReceiptType.UnGet],
  ['a part', { ieType: 2, receivablesInfo: { receivable: 80, totalCollectionAmount: 50 } }, ReceiptType.UnGet],
  [
    'all',
    { ieType: 2, receivablesInfo: { receivable: '80.00', totalCollectionAmount: 80 }, payInfo: none },
    ReceiptType.Get,
  ],
])('the state of a daily entry of which %s has been paid', (_, receipt, state) =>
  expect(receiptStateOf(receipt as DailyExpense)).toBe(state),
)
