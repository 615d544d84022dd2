/*
 * Checks the two sources of the date picker: dayTree, written here as month(first-last) for each
 * year, and monthList, whose cells are checked for position and for what may be chosen.
 */
import { describe, expect, test } from 'vitest'
import { dayTree, monthList } from './days'

const months = (from: string, to: string) =>
  dayTree(from, to).map(
    (year) =>
      `${year.name}: ${year.children!.map(({ name, children }) => `${name}(${children![0]!.name}-${children!.at(-1)!.name})`).join(' ')}`,
  )

describe('the wheels offer the days between two days', () => {
  // The last case ends before it starts: the range from 2024 to 2023 has no length, so there are
  // no years.
  test.for([
    ['2023-03-15', '2023-05-10', ['2023: 3(15-31) 4(1-30) 5(1-10)']],
    ['2023-11-20', '2024-02-05', ['2023: 11(20-30) 12(1-31)', '2024: 1(1-31) 2(1-5)']],
    ['2024-02-10', '2024-02-29', ['2024: 2(10-29)']],
    ['2024-05-01', '2023-05-01', []],
  ] as const)('%s to %s', ([from, to, expected]) => expect(months(from, to)).toEqual(expected))
})

test('the calendar is made of whole weeks and disables what lies outside', () => {
  const [december, january] = monthList('2023-12-30', '2024-01-02')
  expect(december!.cells.length % 7).toBe(0)
  // Five blanks, Sunday to Thursday, come before it.
  expect(december!.cells.findIndex(({ day }) => day === '2023-12-01')).toBe(5) // a Friday
  expect([...december!.cells, ...january!.cells].filter(({ disabled }) => !disabled).map(({ day }) => day)).toEqual([
    '2023-12-30',
    '2023-12-31',
    '2024-01-01',
    '2024-01-02',
  ])
})
