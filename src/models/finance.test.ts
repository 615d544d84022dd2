import { expect, test } from 'vitest'
import { type DailyExpense, ReceiptType, receiptStateOf } from './finance'

test.each([
  ['nothing', { payInfo: { receivable: 80, totalCollectionAmount: 0 } }, ReceiptType.UnGet],
  ['a part', { receivablesInfo: { receivable: 80, totalCollectionAmount: 50 } }, ReceiptType.UnGet],
  ['all', { receivablesInfo: { receivable: '80.00', totalCollectionAmount: 80 } }, ReceiptType.Get],
])('the state of a daily entry of which %s has been paid', (_, receipt, state) =>
  expect(receiptStateOf(receipt as DailyExpense)).toBe(state),
)
