/*
 * Checks that the report table sorts before it cuts off rows, and how a rate is written. The rows
 * are built so that each order gives different names: a and c tie in count, while b leads in count
 * but comes last in profit.
 */
import { expect, test } from 'vitest'
import { mountInPage } from '@/components/testing'
import { DESCENDING, type SummaryTable as Table, cellText } from './summary'
import SummaryTable from './summary-table.vue'

interface Row {
  name: string
  count: number
  profit: number
  children?: Row[]
}
const table: Table<Row> = {
  defaultSort: { key: 'count', sort: DESCENDING },
  columns: [
    { title: '名称', dataIndex: 'name' },
    { title: '销量', dataIndex: 'count', sort: true },
    { title: '利润', dataIndex: 'profit', sort: true, showYang: true },
  ],
}
const rows: Row[] = [
  { name: 'a', count: 2, profit: 100 },
  {
    name: 'b',
    count: 9,
    profit: -5,
    children: [
      { name: 'b1', count: 1, profit: 1 },
      { name: 'b2', count: 8, profit: -6 },
    ],
  },
  { name: 'c', count: 2, profit: 20 },
]

test('the first rows are chosen from all by the column sorted by', async () => {
  const view = mountInPage(SummaryTable<Row>, {
    props: { ...table, dataSource: rows, maxLength: 2, showCollapse: true },
  })
  const names = () => view.findAll('tbody td:first-child').map((cell) => cell.text())
  const sort = (title: string) =>
    view
      .findAll('th button')
      .find((button) => button.text() === title)!
      .trigger('click')
  // b has 9; a and c both have 2 and keep their order, so a takes the second place.
  expect(names()).toEqual(['b', 'a'])
  await sort('利润')
  // A newly chosen column starts descending: 100, then 20, and b with -5 is cut off.
  expect(names()).toEqual(['a', 'c'])
  await sort('利润')
  await sort('展开')
  // The second click turned the order round, for the children too: -6 comes before 1. Children
  // don't count towards `maxLength`, so four rows show.
  expect(names()).toEqual(['b', 'b2', 'b1', 'c'])
  expect(view.get('tbody').text()).toContain('-¥5')
})

// A hidden figure stays as it is, without a percent sign.
test.each([
  [12.5, '12.5%'],
  ['***', '***'],
])('the rate %s reads %s', (rate, text) => {
  expect(cellText({ rate }, { title: '利润率', dataIndex: 'rate', showPercent: true })).toBe(text)
})
