/*
 * Checks the rows of an item's timeline, ungrouped and grouped by kind, and the marks and pages of
 * its businesses. The timeline cases share five entries of three kinds, latest first, whose time
 * is a plain number so that their order can be read off the result.
 */
import { expect, test } from 'vitest'
import { marksOf, pageOf } from './business'
import { timelineRows } from './history'

const entries = ['售出 5', '盘点 4', '退回 3', '售出 2', '盘点 1'].map((text) => {
  const [title, time] = text.split(' ') as [string, string]
  return { title, time, contents: [{ label: '操作人', content: '周敏' }] }
})

test('everything in time stands on one line', () => {
  expect(
    timelineRows(entries, []).map(({ title, time, lineType, headerShown }) => [title, time, lineType, headerShown]),
  ).toEqual([
    ['售出', '5', 'bottom', true],
    ['盘点', '4', 'full', true],
    ['退回', '3', 'full', true],
    ['售出', '2', 'full', true],
    ['盘点', '1', 'top', true],
  ])
  // A lone entry has no neighbour to draw a line to.
  expect(timelineRows(entries.slice(0, 1), [])[0]).toMatchObject({ lineType: 'none' })
})

test('chosen kinds stand in groups, in the order in which they come first', () => {
  const rows = (list: typeof entries) =>
    timelineRows(list, ['盘点', '售出'], true).map(({ title, time, dataList, headerShown, customMargin }) => [
      headerShown && title,
      time,
      dataList.map(({ content }) => content).join(),
      customMargin,
    ])
  // The groups follow the entries, not the chosen list, which names 盘点 first. The margin is 16
  // within a group, 48 before the next one and 0 at the end.
  expect(rows(entries)).toEqual([
    ['售出（2）', '', '5,周敏', 16],
    [false, '', '2,周敏', 48],
    ['盘点（2）', '', '4,周敏', 16],
    [false, '', '1,周敏', 0],
  ])
  // Turned round, 盘点 1 comes first, and so does its group.
  expect(rows(entries.toReversed()).map(([title]) => title)).toEqual(['盘点（2）', false, '售出（2）', false])
  expect(timelineRows(entries, ['盘点'])[0]!.title).toBe('盘点')
})

// Type 9 shows no order state, and a receipt status of 5 has no mark.
test.each([
  [{ type: 8, receiptStatus: 2, orderStatus: 4 }, '已收款+ 仅退款'],
  [{ type: 9, receiptStatus: 1, orderStatus: 4 }, '待收款'],
  [{ type: 10, paymentStatus: 2, orderStatus: 3 }, '已付款+ 已取消'],
  [{ type: 11, receiptStatus: 3, orderStatus: 2 }, '收款作废'],
  [{ type: 8, receiptStatus: 5, paymentStatus: 0 }, ''],
])('the marks of %j: %s', (state, marks) => {
  const record = { businessType: '', operateTime: '', contents: [], ...state }
  expect(
    marksOf(record)
      .map(({ name, done }) => name + (done ? '+' : ''))
      .join(' '),
  ).toBe(marks)
})

test('only a business with a page and an id can be opened', () => {
  const page = (type: number, businessId?: string) =>
    pageOf({ businessType: '', operateTime: '', contents: [], type, businessId })
  // Type 2 has a page but needs an id; type 1 has an id here but no page.
  expect([page(2, '7'), page(2), page(1, '7')]).toEqual(['pages/logistics/detail/detail', undefined, undefined])
})
