/*
 * Checks where an item's age changes its unit, and how a sample's level becomes marks.
 */
import { expect, test } from 'vitest'
import { sampleMarks, sentAgo } from './check-market'

// A border belongs to the smaller unit: 3600 seconds are still 60 minutes.
test.each([
  [-5, '1分钟前发布'],
  [60, '1分钟前发布'],
  [61, '1分钟前发布'],
  [150, '2分钟前发布'],
  [3600, '60分钟前发布'],
  [5400, '1小时前发布'],
  [86_400, '24小时前发布'],
  [90_000, '1天前发布'],
])('sent %i seconds ago', (seconds, text) => {
  expect(sentAgo(0, seconds * 1000)).toBe(text)
})

test.each([
  ['A', 4],
  ['B', 3],
  ['D', 1],
  ['X', 0],
  ['', 0],
])('a sample of level "%s" has %i marks', (level, filled) => {
  expect(sampleMarks(level).filter(Boolean)).toHaveLength(filled)
})
