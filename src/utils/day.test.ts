import { expect, test } from 'vitest'
import { inMonths } from './day'

test.each([
  ['2026-01-31', 1, '2026-02-28'],
  ['2026-03-31', -1, '2026-02-28'],
  ['2026-12-05', 1, '2027-01-05'],
])('from %s on, in %i months it is %s', (from, months, day) => expect(inMonths(months, from)).toBe(day))
