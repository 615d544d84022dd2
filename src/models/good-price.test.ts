/*
 * Checks the profit rate shown for a price pair, and the numbers given to a merchant's own price
 * kinds.
 */
import { expect, it } from 'vitest'
import { cprWithPermission, otherPriceType } from './good-price'

it.each([
  ['118000', '88500', '33.33'],
  ['80', '100', '-20.00'],
  ['0.3', '0.1', '200.00'],
  ['0', '100', '--'],
  ['100', '0', '--'],
  ['100', '', '--'],
  ['***', '100', '***'],
  ['0', '***', '***'],
])('a price of %s and a cost of %s give a profit of %s %%', (price, cost, rate) => expect(cprWithPermission(price, cost)).toBe(rate))

it('finds the number of a price kind by its key, or by its place where it has none', () => {
  const kinds = [{ id: 'b', groupName: '闲鱼价', groupKey: 'OtherPrice3' }, { id: 'a', groupName: '内部价' }]
  // "闲鱼价" has the key OtherPrice3, so 5 + 3 = 8; "内部价" has none and stands at index 1, so 6 + 1 =
  // 7.
  expect(kinds.map(({ groupName }) => otherPriceType(kinds, groupName))).toEqual([8, 7])
})
