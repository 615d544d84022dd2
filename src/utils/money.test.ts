/*
 * Checks by a table that sums stay exact decimal text and unreadable amounts count as 0; the
 * results are computed while the table is built, before any test runs.
 */
import { expect, test } from 'vitest'
import { add, compare, multiply, round, subtract } from './money'

test.for([
  [add('0.1', '0.2'), '0.3'],
  [add('12.50', '***', null, undefined, '', 'abc', 1), '13.5'],
  [add(), '0'],
  [subtract('100', '0.01', '99.99'), '0'],
  [subtract('', '5'), '-5'],
  [multiply('19.99', 3), '59.97'],
  [multiply('1000000000000000', '100000000'), '100000000000000000000000'],
  [round('1.005'), '1.01'],
  [round('***'), '0.00'],
  [compare('10', '9.99'), 1],
  [compare('1.50', 1.5), 0],
])('%j is %j', ([result, expected]) => expect(result).toBe(expected))
