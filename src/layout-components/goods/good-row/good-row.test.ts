/*
 * Mounts a row with item numbers of different types and checks its line: the `AB` at the end is
 * dropped, a number reads like a string, and without one the source stands alone, with no
 * separator.
 */
import { expect, test } from 'vitest'
import { mountInPage } from '@/components/testing'
import type { ShownGood } from '@/models/good/list'
import GoodRow from './good-row.vue'

test.each([
  ['60100126AB', '60100126 | 客户回收'],
  [60100126, '60100126 | 客户回收'],
  [undefined, '客户回收'],
])('an item is shown with its number %j, in whatever form it comes', (showCode, line) => {
  const item = { id: '1', name: '水桶包', showCode, source: '客户回收' } as unknown as ShownGood
  expect(mountInPage(GoodRow, { props: { item } }).find('.line').text()).toBe(line)
})
