/*
 * Runs the quick filter bar in a browser, inside a list page that holds the filter, and checks
 * which changes it reports. `show` sets up that list, a picker page that answers at once and a
 * page with all filters that answers when the test says so. Each change is recorded as the key of
 * the chip together with the whole filter after it. The tests tap chips and drawers by their text
 * and compare these records, so an empty record proves that nothing was applied.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { h, nextTick, ref } from 'vue'
import { startPages, tapText } from '@/components/testing'
import { usePage } from '@/shell'
import { useAnswerPage } from '@/shell/testing'
import type { FilterSection } from '../filter/filter-table'
import type { QuickChip } from './chips'
import QuickFilterBar from './quick-filter-bar.vue'

interface Filter {
  urgent?: number
  shop?: string[]
  status?: number[]
  payment?: number
  words?: string
  period?: number
  days?: string[]
  seller?: object[]
  channel?: string[]
}
/**
 * The table of the filter page. Chips of the same name take from it what they don't say
 * themselves.
 */
const sections: FilterSection[] = [
  {
    name: 'status',
    label: '商品状态',
    options: [
      { id: 1, name: '待上架' },
      { id: 3, name: '已上架' },
    ],
    several: true,
  },
  {
    name: 'payment',
    label: '付款',
    options: [
      { id: 2, name: '已付' },
      { id: 1, name: '未付' },
    ],
  },
  {
    name: 'urgent',
    label: '加急',
    options: [
      { id: 1, name: '加急' },
      { id: 2, name: '不急' },
    ],
  },
  { name: 'seller', label: '销售员', page: 'pages/picker-pages/employee', params: { title: '主销售员' } },
  {
    name: 'channel',
    label: '途径',
    options: [{ id: 'x', name: '线下', children: [{ id: 'x1', name: '展会' }] }],
    grouped: true,
  },
]
/**
 * `urgent` narrows its section's two options to one, which makes it a switch. `shop` has no
 * section, so the page with all filters doesn't know it. `status` only shortens the label, and
 * `payment` takes everything from the table.
 */
const chips: QuickChip[] = [
  { name: 'urgent', options: [{ id: 1, name: '加急' }], toggles: true },
  { name: 'shop', label: '门店', options: [{ id: 'a', name: '静安店' }], several: true },
  { name: 'status', label: '状态' },
  { name: 'payment' },
]

/** A list with the bar, and the page with all filters, which answers what the test says. */
async function show(first: Filter = {}, shown = chips) {
  const filter = ref(first)
  const changes: unknown[] = []
  let given: unknown
  // Answers during setup, so that opening the picker is the same as picking this record.
  const people = { setup: () => (useAnswerPage().answer([{ id: '7', name: '周敏' }]), () => null) }
  // Set when the page with all filters is set up, so `answer` may be called only once that page is
  // open.
  let answerPage: ReturnType<typeof useAnswerPage>
  const shell = await startPages({
    list: {
      render: () =>
        h(QuickFilterBar<Filter>, {
          chips: shown,
          sections,
          page: 'pages/sell/list/filter',
          params: { type: 7 },
          modelValue: filter.value,
          'onUpdate:modelValue': (now: Filter) => (filter.value = now),
          // Reads the filter after the update, so the bar must emit the new value before it
          // reports the change.
          onChange: (key?: string) => changes.push([key, filter.value]),
        }),
    },
    'pages/picker-pages/employee': people,
    'pages/sell/list/filter': {
      setup() {
        given = usePage().query
        answerPage = useAnswerPage()
        return () => h('p')
      },
    },
  })
  return { shell, changes, given: () => given, answer: (value: unknown) => answerPage.answer(value) }
}
const button = (text: string) => page.getByText(text, { exact: true })
const drawers = () => document.querySelectorAll('.vnx-drawer.open').length

test('a drawer changes the filter only when it is confirmed', async () => {
  const { changes } = await show({ status: [1] })
  // The second tap on the chip closes the drawer without confirming, which discards the choice.
  await tapText('状态', '已上架', '状态')
  await expect.poll(drawers).toBe(0)
  expect(changes).toEqual([])

  await tapText('状态')
  // Opened again, the drawer starts from the filter, not from the discarded choice.
  await expect.element(button('待上架')).toHaveAttribute('aria-pressed', 'true')
  await expect.element(button('已上架')).toHaveAttribute('aria-pressed', 'false')
  await tapText('已上架', '确认')
  expect(changes).toEqual([['status', { status: [1, 3] }]])
})

test('a single choice is one id, and a switch is on or off', async () => {
  const { changes } = await show()
  await tapText('付款', '已付', '未付', '确认', '加急', '加急')
  // 未付 replaces 已付 before the confirmation, so a single change with the plain id 1 is reported.
  // The switch needs no confirmation: each tap is a change, and the second one unsets the key.
  expect(changes).toEqual([
    ['payment', { payment: 1 }],
    ['urgent', { payment: 1, urgent: 1 }],
    ['urgent', { payment: 1, urgent: undefined }],
  ])
})

test('the next drawer waits until the open one has gone', async () => {
  await show()
  await tapText('门店')
  await expect.element(button('静安店')).toBeVisible()
  ;(button('状态').element() as HTMLElement).click()
  await nextTick()
  // The tapped chip counts as expanded at once, but at this moment the first drawer is no longer
  // open and the second not yet.
  expect([button('状态').element().ariaExpanded, drawers()]).toEqual(['true', 0])
  await expect.element(button('待上架')).toBeVisible()
  expect(drawers()).toBe(1)
})

test('the page with all filters gets and gives all but what it does not know', async () => {
  const { shell, changes, given, answer } = await show({ shop: ['a'], status: [1] })
  await tapText('筛选')
  await expect.poll(given).toMatchObject({ type: 7, value: { status: [1] } })
  // Going back without an answer must leave the filter as it was.
  await shell.back()
  expect(changes).toEqual([])

  await tapText('筛选')
  await expect.poll(() => shell.state.stack.length).toBe(2)
  // The stack grows before the test can rely on the page's setup; waiting for its content ensures
  // that `answerPage` belongs to this second visit, not to the one just left.
  await expect.poll(() => document.querySelector('[data-path$="list/filter"] p')).toBeTruthy()
  await answer({ words: 'LV' })
  // The answer replaces everything the page knows, so `status` disappears, while `shop` stays
  // because it has no section. The key is undefined, as no single chip caused the change.
  expect(changes).toEqual([[undefined, { shop: ['a'], words: 'LV' }]])
})

test('a chip opens the page that picks its records, or groups of options', async () => {
  const { changes } = await show({}, [{ name: 'seller' }, { name: 'channel' }])
  await tapText('销售员')
  // The filter keeps the whole record, not just its id, which is all that `toSelect` would send.
  await expect.poll(() => changes).toEqual([['seller', { seller: [{ id: '7', name: '周敏' }] }]])
  await tapText('途径', '展会', '确认')
  // The chosen child's id stands in a list, without the id of its group.
  expect(changes.at(-1)).toEqual(['channel', { seller: [{ id: '7', name: '周敏' }], channel: ['x1'] }])
})

/**
 * `kept` forbids switching the period off, and `replaces` names the range that can't apply
 * together with it.
 */
const periods = {
  name: 'period',
  label: '时间',
  options: [
    { id: 1, name: '今日' },
    { id: 2, name: '本月' },
  ],
  kept: true,
  replaces: 'days',
}
test('a period and a range of days exclude each other, and a kept period stays on', async () => {
  const { changes, answer } = await show({ period: 2 }, [{ ...periods, toggles: true }])
  const all = () => document.querySelector('.all')!.classList.contains('filled')
  await tapText('本月')
  // Tapping the period that is already on changes nothing, and a period alone doesn't mark the
  // button for all filters as filled.
  expect([changes, all()]).toEqual([[], false])
  await tapText('筛选')
  await expect.poll(() => document.querySelector('[data-path$="list/filter"] p')).toBeTruthy()
  await answer({ days: ['2026-01-01', null] })
  // The page's answer doesn't mention the period, which has no section and would otherwise stay;
  // the range it brings must unset it. One set end is enough for that.
  expect(changes.at(-1)).toEqual([undefined, { days: ['2026-01-01', null], period: undefined }])
  await expect.poll(all).toBe(true)
  await tapText('今日')
  // The other direction: choosing a period clears the range.
  expect(changes.at(-1)).toEqual(['period', { days: undefined, period: 1 }])
})

test('a drawer in which one option is always chosen closes with the choice', async () => {
  const { changes } = await show({ period: 2 }, [periods])
  await tapText('时间', '本月')
  // Tapping the option that is already chosen neither reports a change nor closes the drawer.
  expect([drawers(), changes]).toEqual([1, []])
  // A new choice applies and closes the drawer without 确认.
  await tapText('今日')
  await expect.poll(drawers).toBe(0)
  expect(changes).toEqual([['period', { period: 1, days: undefined }]])
})
