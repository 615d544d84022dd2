import { expect, test } from 'vitest'
import { blocksOf } from './blocks'

test.each([
  [0, 1, []],
  [4, 1, ['0: 4']],
  [5, 1, ['0: 4', '4: 1']],
  [12, 1, ['0: 4', '4: 8']],
  [40, 1, ['0: 4', '4: 8', '12: 12', '24: 12', '36: 4']],
  [8, 2, ['0: 4']],
  [25, 2, ['0: 4', '4: 8', '12: 1']],
])('%d rows, %d in a line, stand in the blocks %j', (count, perLine, expected) => {
  const rows = [...Array(count).keys()]
  const blocks = blocksOf(rows, perLine)
  expect(blocks.map(({ from, lines }) => `${from}: ${lines.length}`)).toEqual(expected)
  expect(blocks.flatMap(({ lines }) => lines.flatMap((line) => line.rows))).toEqual(rows)
})
