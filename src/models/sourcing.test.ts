/*
 * Checks the deadline of a search, the limit on its deposit and the refreshed list row after an
 * edit.
 */
import { expect, test } from 'vitest'
import { readTime } from '@/utils/day'
import { daysLeft, editedSourcingRow, sourcingError } from './sourcing'

// Seven days end on 12-08 at 10:00, so 4.5 days are left at first and round down to 4. Half a day
// late counts as 0 days, and the exact end gives undefined.
test.each<[string, number, ReturnType<typeof daysLeft>]>([
  ['2026-12-03 22:00:00', 7, { late: false, days: 4 }],
  ['2026-12-03 22:00:00', 2, { late: true, days: 0 }],
  ['2026-12-11 10:00:00', 7, { late: true, days: 3 }],
  ['2026-12-08 10:00:00', 7, undefined],
])('at %s a search of %s days', (moment, matchCycle, left) => {
  expect(daysLeft({ createTime: '2026-12-01 10:00:00', matchCycle }, moment)).toEqual(left)
})

// A deposit may equal the budget but not exceed it.
test.each([
  ['900', undefined],
  ['900.01', '客户预算大于定金'],
])('of a budget of 900 a deposit of %s: %s', (depositAmount, message) =>
  expect(sourcingError({ budgetAmount: '900', depositAmount, matchCycle: '30' })).toBe(message),
)

test('a longer search is no longer overdue in its row', () => {
  const row = {
    createTime: '2026-12-01 10:00:00',
    products: [{ surplusTime: -3, timeout: 3, matchCycle: 5, count: 1 }],
  }
  const patch = {
    id: 'M',
    seller: { name: '安娜' },
    products: [{ productInfo: { name: '包' }, depositPrice: 1, budgetAmount: 2, matchCycle: '30', count: 1 }] as const,
  }
  // Thirty days end on 12-31, 22 days after the given moment, which replaces the row's old -3.
  expect(editedSourcingRow(row as never, patch as never, readTime('2026-12-09T10:00:00'))).toMatchObject({
    seller: { name: '安娜' },
    products: [{ matchCycle: '30', surplusTime: 22, timeout: -22 }],
  })
})
