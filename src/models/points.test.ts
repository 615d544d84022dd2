/*
 * Checks the conversion between points and yuan in both directions: what a deduction costs, which
 * entries are refused, how much points can pay at most, and what an order earns.
 */
import { expect, test } from 'vitest'
import { type PointRule, deductionError, earnedPoints, earningOf, maxDeduction, pointsFor, ruleOfSales } from './points'

// Costs round up to whole points: 5 yuan at 100 points per 7 yuan is 71.4, so 72.
test.for([
  ['30', [100, 1], 3000, undefined],
  ['20', [100, 10], 200, undefined],
  ['5', [100, 7], 72, '7的整数倍'],
  ['60', [100, 1], 6000, '超出最大'],
  ['012', [100, 1], 1200, '正整数'],
  ['0.3', [10, 0.1], 30, '正整数'],
  ['', [100, 1], 0, undefined],
] as const)('%s yuan at %j', ([amount, [use, deduct], points, error]) => {
  const rule = { useRule: { use, deduct } }
  expect(pointsFor(amount, rule)).toBe(points)
  const told = deductionError(amount, 50, rule)
  if (error) expect(told).toContain(error)
  else expect(told).toBeUndefined()
})

const rule = (values: Partial<PointRule> = {}): PointRule => ({
  useScore: 1,
  getScore: 1,
  useRule: { use: 100, deduct: 10, limit: 10 },
  getRule: { expense: 100, get: 1 },
  ...values,
})

// The scarcest of points, percentage and due amount decides, in whole steps of 10 yuan. 1050
// points give 10 steps; 10% of 1999 is 199.9, so 19 steps; 1999 less 1950 leaves 49, so 4 steps.
test.for([
  [rule(), 1050, '1999', '0', 100],
  [rule(), 5000, '1999', '0', 190],
  [rule({ useRule: { use: 100, deduct: 10, limit: 100 } }), 50000, '1999', '1950', 40],
  [rule(), 5000, '100', '100', 0],
  [rule({ useRule: { use: 0, deduct: 10, limit: 10 } }), 5000, '1999', '0', 0],
  [rule({ useScore: 2 }), 5000, '1999', '0', 0],
  [undefined, 5000, '1999', '0', 0],
] as const)('of %j, %i points pay for a deal of %s with %s paid: %i', ([given, points, deal, deposit, most]) =>
  expect(maxDeduction(given, points, deal, deposit)).toBe(most),
)

test('a form sends back of a rule only what it asks', () => {
  const { getRule } = ruleOfSales({ getRules: [{ expense: 100, get: 1, pointOrderTypes: [3] }] })
  expect(earningOf(getRule)).toEqual({ expense: 100, get: 1 })
})

test('an order earns whole steps of the rule for sales', () => {
  const newer = {
    getScore: 1,
    useRule: rule().useRule,
    getRules: [
      { expense: 1, get: 9, pointOrderTypes: [1] },
      { expense: 100, get: 2, pointOrderTypes: [2, 3] },
    ],
  }
  // 1234.5 holds 12 full steps of 100. The newer rule gives 2 points for each, as only its second
  // entry lists type 3.
  expect([
    earnedPoints(rule(), '1234.5'),
    earnedPoints(ruleOfSales(newer), '1234.5'),
    earnedPoints(rule({ getScore: 2 }), '1234.5'),
    earnedPoints(rule({ getRule: { expense: 0, get: 1 } }), '9'),
    earnedPoints(rule(), '-500'),
  ]).toEqual([12, 24, 0, 0, 0])
})
