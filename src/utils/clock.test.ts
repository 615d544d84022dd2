import { expect, test } from 'vitest'
import { learnServerTime, toServerTime } from './clock'

const noon = Date.parse('2026-12-23T12:00:00Z')
/** An answer of a server whose clock is `ahead` of the phone's; it took 300 ms. */
const answerAt = (phone: number, ahead: number) =>
  learnServerTime(new Date(phone + 150 + ahead).toUTCString(), phone, phone + 300)

test('a moment follows the server as far as its answers prove the phone wrong', () => {
  learnServerTime(null, noon)
  expect(toServerTime(noon)).toBe(noon)
  for (const at of [0, 300, 700]) answerAt(noon + at, 0)
  expect(toServerTime(noon)).toBe(noon)

  // The phone's clock is set five minutes back.
  const ahead = 300_000
  for (const at of [0, 300, 700]) answerAt(noon + at, ahead)
  expect(Math.abs(toServerTime(noon) - noon - ahead)).toBeLessThan(1000)
})
