import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { h, nextTick, ref } from 'vue'
import { startPages } from '@/components/testing'
import { useAnswerPage, usePage } from '@/shell'
import type { QuickChip } from './chips'
import QuickFilterBar from './quick-filter-bar.vue'

interface Filter { urgent?: number; shop?: string[]; status?: number[]; payment?: number; words?: string }
const status = [{ id: 1, name: '待上架' }, { id: 3, name: '已上架' }]
const chips: QuickChip<Filter>[] = [
  { key: 'urgent', toggles: [{ id: 1, name: '加急' }] },
  { key: 'shop', name: '门店', source: [{ id: 'a', name: '静安店' }], apart: true },
  { key: 'status', name: '状态', source: status },
  { key: 'payment', name: '付款', source: [{ id: 2, name: '已付' }, { id: 1, name: '未付' }], single: true },
]

/** A list with the bar, and the page with all filters, which answers what the test says. */
async function show(first: Filter = {}) {
  const filter = ref(first)
  const changes: unknown[] = []
  let given: unknown
  let answerPage: ReturnType<typeof useAnswerPage>
  const shell = await startPages({
    list: {
      render: () => h(QuickFilterBar<Filter>, {
        chips, page: 'filter', modelValue: filter.value,
        'onUpdate:modelValue': (now: Filter) => (filter.value = now), onChange: (key?: string) => changes.push([key, filter.value]),
      }),
    },
    filter: {
      setup() {
        given = usePage().query.value
        answerPage = useAnswerPage()
        return () => h('p')
      },
    },
  })
  return { shell, changes, given: () => given, answer: (value: unknown) => answerPage.answer(value) }
}
const button = (text: string) => page.getByText(text, { exact: true })
async function tap(...texts: string[]) {
  for (const text of texts) await button(text).click()
}
const drawers = () => document.querySelectorAll('.vnx-drawer.open').length

test('a drawer changes the filter only when it is confirmed', async () => {
  const { changes } = await show({ status: [1] })
  await tap('状态', '已上架', '状态')
  await expect.poll(drawers).toBe(0)
  expect(changes).toEqual([])

  await tap('状态')
  await expect.element(button('待上架')).toHaveAttribute('aria-pressed', 'true')
  await expect.element(button('已上架')).toHaveAttribute('aria-pressed', 'false')
  await tap('已上架', '确认')
  expect(changes).toEqual([['status', { status: [1, 3] }]])
})

test('a single choice is one id, and a switch is on or off', async () => {
  const { changes } = await show()
  await tap('付款', '已付', '未付', '确认', '加急', '加急')
  expect(changes).toEqual([
    ['payment', { payment: 1 }],
    ['urgent', { payment: 1, urgent: 1 }],
    ['urgent', { payment: 1, urgent: undefined }],
  ])
})

test('the next drawer waits until the open one has gone', async () => {
  await show()
  await tap('门店')
  await expect.element(button('静安店')).toBeVisible()
  ;(button('状态').element() as HTMLElement).click()
  await nextTick()
  expect([button('状态').element().ariaExpanded, drawers()]).toEqual(['true', 0])
  await expect.element(button('待上架')).toBeVisible()
  expect(drawers()).toBe(1)
})

test('the page with all filters gets and gives all but what it does not know', async () => {
  const { shell, changes, given, answer } = await show({ shop: ['a'], status: [1] })
  await tap('筛选')
  await expect.poll(given).toEqual({ status: [1] })
  await shell.back()
  expect(changes).toEqual([])

  await tap('筛选')
  await expect.poll(() => shell.state.stack.length).toBe(2)
  await expect.poll(() => document.querySelector('[data-path=filter] p')).toBeTruthy()
  await answer({ words: 'LV' })
  expect(changes).toEqual([[undefined, { shop: ['a'], words: 'LV' }]])
})
