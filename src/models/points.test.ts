import { expect, test } from 'vitest'
import { deductionError, pointsFor } from './points'

test.for([
  ['30', [100, 1], 3000, undefined],
  ['20', [100, 10], 200, undefined],
  ['5', [100, 3], 167, '3的整数倍'],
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
