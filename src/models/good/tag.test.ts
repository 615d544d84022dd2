/*
 * Checks how a choice of time or price becomes a sort type and direction.
 */
import { expect, test } from 'vitest'
import { tagOrder } from './tag'

// Price 3 gives 2 + ceil(3 / 2) = 4, descending because 3 is odd.
test.each([
  [1, -1, 1, true],
  [2, -1, 1, false],
  [3, -1, 2, true],
  [4, -1, 2, false],
  [-1, 1, 3, true],
  [-1, 2, 3, false],
  [-1, 3, 4, true],
  [-1, 6, 5, false],
  [-1, 7, 6, true],
  [-1, 8, 6, false],
  [-1, -1, 1, true],
])('the order by time %i and price %i', (instore, price, sortType, isDesc) => {
  expect(tagOrder({ instore, price })).toEqual({ sortType, isDesc })
})
