/*
 * Checks which further prices of an item are listed and in which order, and how a range copes with
 * hidden prices.
 */
import { expect, test } from 'vitest'
import { details } from '../testing'
import { furtherPrices, priceRange } from './further-prices'

test('further prices: those that the item has, its own first, hidden ones too', () => {
  const info = { ...details().priceInfo, kwaiPrice: '0', fenPrice: '99.50', xianyuPrice: 120 }
  const own = [
    { key: '内部价', value: '***' },
    { key: '活动价', value: '0.00' },
    { key: '清仓价', value: '80' },
  ]
  expect(furtherPrices(info, own)).toEqual([
    { name: '内部价', price: '***' },
    { name: '清仓价', price: 80 },
    { name: '95分', price: 99.5 },
    { name: '闲鱼', price: 120 },
  ])
})

// Comparing with "***" is false either way, so the next price is taken: at the front it gives way
// to 100, at the end it replaces 100 on both sides.
test.each([
  [
    [800, 1200, 950],
    [800, 1200],
  ],
  [
    [9, 10],
    [9, 10],
  ],
  [
    ['***', 100, 200],
    [100, 200],
  ],
  [
    [100, '***'],
    ['***', '***'],
  ],
  [[500], [500, 500]],
])('the range of %j is %j', (prices, range) => expect(priceRange(prices)).toEqual(range))
