/*
 * Checks a reservation from its form to its row in the list: the messages for missing and wrong
 * prices, the limit on pieces, the sums that are sent, and the merge of an edit into a row. The
 * cases build on `line`, which turns a stock item priced 12000 into a form line.
 */
import { expect, test } from 'vitest'
import { emptyCollection } from './collection'
import type { GoodListItem } from './good/list'
import { lineOfRow } from './order/lines'
import { countFor, editedBookingRow, missingInReservation, toNewBooking, reservationError } from './reservation'

/**
 * The stock of 9 is above every count used here.
 */
const line = (depositPrice: string, dealPrice: string, count = '1') => ({
  ...lineOfRow({ id: '1', sellPrice: 12000, sellShowPrice: 12000 } as GoodListItem),
  depositPrice,
  dealPrice,
  count,
  productCount: 9,
})

// Each pair breaks one rule, and the last three mark the limits: a trailing zero is fine, and a
// deposit may equal the price, even at 0.
test.each<[string | undefined, string, string]>([
  ['请填写定金', '', '100'],
  ['请填写预计成交价', '0', ''],
  ['请输入两位有效小数', '1.555', '100'],
  ['定金或成交价不可为负数', '-1', '100'],
  ['成交价不可小于定金', '150', '100'],
  [undefined, '1.50', '100'],
  [undefined, '0', '0'],
  [undefined, '100', '100'],
])('%s: a deposit of "%s" on "%s"', (message, depositPrice, dealPrice) => {
  const lines = [line('1', '2'), line(depositPrice, dealPrice)]
  // The order matters: prices are compared only once none of them is empty.
  expect(missingInReservation(lines) ?? reservationError(lines)).toBe(message)
})

// A count above the stock falls back to 1, not to the 3 that are there. Leading zeros are dropped.
test.each([
  ['2', '2'],
  ['03', '3'],
  ['4', '1'],
  ['', '1'],
  ['0', '1'],
  ['-2', '1'],
  ['1.5', '1'],
])('of three pieces "%s" puts aside %s', (count, pieces) => expect(countFor({ count, productCount: 3 })).toBe(pieces))

test('sums count every piece, to the cent', () => {
  const form = { memo: '', lines: [line('0.1', '9000.2', '3'), line('0.2', '100')], collection: emptyCollection() }
  // Deposits: 0.1 × 3 + 0.2 = 0.5. Estimate: 9000.2 × 3 + 100 = 27100.6. Four pieces at 12000 make
  // 48000, so the adjustment is 20899.4 and the balance 27100.6 − 0.5 = 27100.1.
  expect(toNewBooking(form)).toMatchObject({
    depositAmount: 0.5,
    estimateAmount: 27100.6,
    originAmount: 48000,
    adjustAmount: 20899.4,
    balanceAmount: 27100.1,
    products: [
      { id: '1', count: 3, depositPrice: 0.1, estimatePrice: 9000.2, sellPrice: 12000 },
      { id: '1', count: 1, depositPrice: 0.2, estimatePrice: 100, sellPrice: 12000 },
    ],
    receiptInfo: { receivable: '0.5' },
  })
})

test('an edit changes a row where it may be seen', () => {
  const row = {
    estimateAmount: '***',
    depositAmount: 10,
    products: [
      { productInfo: { id: '1' }, depositPrice: 10, estimatePrice: '***', count: 1 },
      { productInfo: { id: '2' }, depositPrice: 1 },
    ],
  }
  const edited = {
    id: 'B',
    subSellersCount: 2,
    estimateAmount: 200,
    depositAmount: 20,
    products: [{ id: '1', depositPrice: 20, estimatePrice: 200, count: 2, sellPrice: 200 }],
  }
  // Hiding is judged value by value: the deposit of 10 becomes 20, while the estimate stays '***'
  // although the edit knows 200. The item that the edit doesn't name keeps its values.
  expect(editedBookingRow(row as never, edited)).toMatchObject({
    subSellersCount: 2,
    productCount: 2,
    estimateAmount: '***',
    depositAmount: 20,
    products: [{ depositPrice: 20, estimatePrice: '***', count: 2 }, { depositPrice: 1 }],
  })
})
