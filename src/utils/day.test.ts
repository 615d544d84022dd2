/*
 * Checks that days and times follow the shops' clocks wherever the phone is. The first group runs
 * once in each of three zones, the last table in the zone of the machine.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { addDays, dayIn, inMonths, readTime, timeOf, today, weekdayOf } from './day'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

describe.each(['UTC', 'Asia/Shanghai', 'America/Los_Angeles'])('on a phone in %s', (place) => {
  beforeEach(() => void vi.stubEnv('TZ', place))

  // At +08:00, 16:00 UTC is midnight, so one second parts the 25th from the 26th.
  test.each([
    ['2026-12-25T15:59:59Z', '2026-12-25'],
    ['2026-12-25T16:00:00Z', '2026-12-26'],
  ])('it is at %s in the shops %s', (moment, day) => {
    vi.useFakeTimers({ now: new Date(moment) })
    expect(today()).toBe(day)
  })

  // In Los Angeles 02:30 is skipped on this day, so reading it by the phone's zone would shift it.
  test.each([
    ['2026/3/8 2:30:00', '2026-03-08 02:30:00'],
    ['2026-03-08T02:30:00.123', '2026-03-08 02:30:00'],
    ['2026-03-07T18:30:00Z', '2026-03-08 02:30:00'],
    ['2026-03-08', '2026-03-08 00:00:00'],
    ['2026-13-08', undefined],
    ['昨天', undefined],
  ])('%s is %s', (text, time) => {
    const moment = readTime(text)
    // An undefined moment passes through `&&` and meets the undefined of the row.
    expect(moment && timeOf(moment)).toBe(time)
    expect(dayIn(text)).toBe(time?.slice(0, 10))
  })

  test('days follow each other also where clocks are changed', () => {
    expect(addDays('2026-03-07', 2)).toBe('2026-03-09')
    expect(addDays('2026-11-02', -2)).toBe('2026-10-31')
    expect(weekdayOf('2026-03-08')).toBe(0)
  })
})

test.each([
  ['2026-01-31', 1, '2026-02-28'],
  ['2026-03-31', -1, '2026-02-28'],
  ['2026-12-05', 1, '2027-01-05'],
])('from %s on, in %i months it is %s', (from, months, day) => expect(inMonths(months, from)).toBe(day))
