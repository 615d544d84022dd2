/*
 * Checks how missing, zero and hidden prices are shown by three functions that treat them
 * differently.
 */
import { expect, test } from 'vitest'
import { inYuan, priceFormat, strPriceFormat } from './price'

// The number 0 and "0" count as no price, but "0.00" is kept.
test.for([
  [null, '***'],
  [undefined, '-'],
  ['', '-'],
  [0, '-'],
  ['0', '-'],
  ['0.00', '0.00'],
  ['***', '***'],
  [12.5, 12.5],
])('priceFormat(%j) is %j', ([value, shown]) => expect(priceFormat(value)).toBe(shown))

// Here "0.00" is parsed to 0 and gives way to the fallback; "88元" is read up to its first letter.
test.for([
  [['***'], '***'],
  [['***', '-', true], ''],
  [['abc'], 0],
  [[undefined, '-'], '-'],
  [['0.00', '-'], '-'],
  [['1234.50', '-'], 1234.5],
  [['88元'], 88],
] as const)('strPriceFormat(%j) is %j', ([[value, fallback, blankMask], shown]) =>
  expect(strPriceFormat<string | number>(value, fallback, blankMask)).toBe(shown),
)

test.for([
  [500, '¥500'],
  ['-500.5', '-¥500.5'],
  ['***', '¥***'],
  [undefined, '¥-'],
])('inYuan(%j) is %j', ([amount, shown]) => expect(inYuan(amount)).toBe(shown))
