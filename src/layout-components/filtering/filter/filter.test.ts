/*
 * Checks the filter of a list in two ways: pure functions such as `dateChoices` and `toSelect` get
 * fixed input, while the other tests open the filter page in a browser and use it like a user.
 * `openFilter` starts a list and the page, hands over a filter and returns helpers to tap buttons
 * and to poll the answer. The page's answer is again a filter for the list, so most tests compare
 * what went in with what came out. `toEqual` ignores keys whose value is undefined, so the
 * expected objects show only what is set.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { h, nextTick, ref } from 'vue'
import { startPages, openForAnswer } from '@/components/testing'
import type { SourceItem } from '@/models/source-item'
import FilterPage from './filter-page.vue'
import { type FilterSection, toSelect } from './filter-table'
import { dateChoices, lastOfNextMonth } from './ranges'
import type { FilterValues } from './section'

test('quick choices are whole days, weeks and months', () => {
  // 2024-03-15 is a Friday, so its week starts five days earlier, on Sunday the 10th. The month
  // before is February of a leap year and ends on the 29th.
  const ranges = Object.fromEntries(dateChoices('2024-03-15').map(({ name, range }) => [name, range]))
  expect(ranges).toEqual({
    今天: ['2024-03-15', '2024-03-15'],
    本周: ['2024-03-10', '2024-03-16'],
    本月: ['2024-03-01', '2024-03-31'],
    上月: ['2024-02-01', '2024-02-29'],
  })
  // February has no 31st: if the shift by a month spilled over into March, the answer would be
  // 2024-03-31.
  expect(lastOfNextMonth('2024-01-31')).toBe('2024-02-29')
})

/**
 * The ids are the positions 0, 1 and 2, so choosing A also shows that the id 0 counts as a choice.
 */
const options = ['A', 'B', 'C'].map((name, id) => ({ id, name }))
/**
 * The two ranges of dates share a group, so only one of them applies at a time. The price has a
 * key for each end, so the list's filter holds `least` and `most` but no `price`.
 */
const sections: FilterSection[] = [
  { name: 'one', label: '单选', options },
  { name: 'list', label: '一个', options, asList: true },
  { name: 'several', label: '多选', options, several: true, reset: [1] },
  { name: 'instore', label: '入库', range: 'date', group: '时间' },
  { name: 'putaway', label: '上架', range: 'date', group: '时间' },
  { name: 'price', label: '价格', range: 'price', queryKey: ['least', 'most'] },
  { name: 'sold', label: '已售天数', range: 'day' },
]
async function openFilter(value: object, rows = sections) {
  const shell = await startPages({
    list: { render: () => h('p') },
    filter: { render: () => h(FilterPage, { sections: rows }) },
  })
  // Leaving the page answers undefined, so the start value must be something else to tell "left"
  // from "not answered yet".
  let answer: unknown = 'none yet'
  // Not awaited, because the promise settles only when the page is answered or left, which the
  // test does later.
  void openForAnswer('filter', { value }).then((values) => (answer = values))
  await expect.poll(() => document.querySelector('.filter-form')).toBeTruthy()
  // Several sections have options with the same text; `at` says which of the matching buttons to
  // click, in document order.
  const tap = async (text: string, at = 0) => {
    ;[...document.querySelectorAll<HTMLElement>('[data-path=filter] button')]
      .filter((button) => button.textContent!.trim() === text)
      [at]!.click()
    await nextTick()
  }
  return { shell, tap, answered: () => expect.poll(() => answer) }
}

test('the list gets back what it gave, with the changes', async () => {
  const { tap, answered } = await openFilter({
    one: 1,
    several: [0],
    instore: ['2024-01-01', null],
    least: '1',
    most: '5',
  })
  // A, B and C appear in each of the first three sections, so the positions 0, 1 and 2 reach the
  // single choice, the list and the multiple choice.
  await tap('A', 0)
  await tap('B', 1)
  await tap('C', 2)
  // Switching to the other range of the group takes the entered days along: they come back under
  // `putaway`, and `instore` is gone.
  await tap('上架')
  const numbers = document.querySelectorAll<HTMLInputElement>('[data-path=filter] input')
  for (const [at, text] of ['3.999', '9-000', '007'].entries()) {
    numbers[at]!.focus()
    // Selecting the old text makes the typed one replace it; otherwise the keys would be added to
    // the 1 and the 5 from the filter.
    numbers[at]!.select()
    await userEvent.keyboard(text)
  }
  await tap('确认')
  // 3.999 comes back as 4, the dash in 9-000 is dropped and 007 loses its zeros. The third field
  // is the lower end of the days sold, whose upper end stays open.
  await answered().toEqual({
    one: 0,
    list: [1],
    several: [0, 2],
    putaway: ['2024-01-01', null],
    least: '4',
    most: '9000',
    sold: ['7', null],
  })
})

test('reset empties every section but those that say otherwise; leaving answers nothing', async () => {
  // 30 and 7 must be compared as numbers: as text, "30" sorts before "7" and the range would pass.
  const { tap, answered } = await openFilter({ one: 1, several: [0], least: '1', most: '5', sold: ['30', '7'] })
  await tap('确认')
  await answered().toBe('none yet') // the days are the wrong way round
  await tap('重置')
  await tap('确认')
  // `several` returns to its own `reset`, the other list becomes empty, and the single choice and
  // both prices are no longer set. Of the two grouped ranges, only the first is answered.
  await answered().toEqual({ list: [], several: [1], instore: [null, null], sold: [null, null] })
  const again = await openFilter({ one: 1 })
  await again.shell.back()
  await flushPromises()
  await again.answered().toBe(undefined)
})

test('options of the server may come late or not at all: what was chosen among them stays', async () => {
  let arrive = (_: SourceItem[]) => {}
  const rows: FilterSection[] = [
    {
      name: 'level',
      label: '会员等级',
      several: true,
      // Each opened page calls `load` anew, so `arrive` settles the promise of the page opened
      // last.
      load: () => new Promise<SourceItem[]>((done) => (arrive = done)),
    },
  ]
  const hasty = await openFilter({ level: [1] }, rows)
  expect(document.body.textContent).not.toContain('会员等级')
  await hasty.tap('确认')
  // The section isn't on the page yet, but its value must survive the confirmation, or a quick
  // user would lose it.
  await hasty.answered().toEqual({ level: [1] })

  const { tap, answered } = await openFilter({ level: [1] }, rows)
  arrive(options)
  await expect.poll(() => document.body.textContent).toContain('会员等级')
  await tap('C')
  await tap('确认')
  await answered().toEqual({ level: [1, 2] })
})

test('the index follows the order of the page, also when a section appears late', async () => {
  const several = ref(false)
  // The hidden section comes first in the table but is mounted last, so an index in order of
  // mounting would put it at the end.
  await openFilter({}, [{ name: 'shop', label: '门店', options, shown: () => several.value }, ...sections])
  const index = () => [...document.querySelectorAll('[role=tab]')].map((tab) => tab.textContent!.trim())
  // Seven sections make six entries, as the grouped ranges share the title 时间.
  const always = ['单选', '一个', '多选', '时间', '价格', '已售天数']
  await expect.poll(index).toEqual(always)
  several.value = true
  await expect.poll(index).toEqual(['门店', ...always])
})

test('the server gets ids and named ends', () => {
  const rows: FilterSection[] = [
    ...sections,
    { name: 'seller', label: '销售员', page: 'pages/picker-pages/employee', queryKey: 'sellers' },
    { name: 'customer', label: '客户', page: 'pages/picker-pages/customer-multiple', rowKey: 'customerId' },
    { name: 'brand', label: '品牌', brands: true },
  ]
  const filter = {
    one: 0,
    list: 2,
    instore: ['2024-01-01', null],
    least: '1',
    seller: [{ id: '7', name: '周敏' }],
    customer: [{ customerId: '5', name: '王' }],
    words: 'LV',
  }
  // Only undefined is left out, so the id 0 stays. `asList` turns 2 into [2], and lists without a
  // value become empty. `least` matches no section's name and passes unchanged, while picked
  // records shrink to the field that `rowKey` names.
  expect(toSelect<FilterValues>(rows, filter)).toEqual({
    one: 0,
    list: [2],
    several: [],
    instore: { startTime: '2024-01-01' },
    putaway: {},
    least: '1',
    sold: {},
    sellers: ['7'],
    customer: ['5'],
    brand: [],
    words: 'LV',
  })
})
