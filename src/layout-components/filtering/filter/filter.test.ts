import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { h, nextTick, ref } from 'vue'
import { startPages } from '@/components/testing'
import FilterItemDateGroup from './filter-item-date-group.vue'
import FilterItemPrice from './filter-item-price.vue'
import FilterItemTab from './filter-item-tab.vue'
import FilterPage from './filter-page.vue'
import { dateChoices, lastOfNextMonth } from './ranges'

test('quick choices are whole days, weeks and months', () => {
  const ranges = Object.fromEntries(dateChoices(new Date(2024, 2, 15)).map(({ name, range }) => [name, range]))
  expect(ranges).toEqual({
    今天: ['2024-03-15', '2024-03-15'], 本周: ['2024-03-10', '2024-03-16'], 本月: ['2024-03-01', '2024-03-31'], 上月: ['2024-02-01', '2024-02-29'],
  })
  expect(lastOfNextMonth(new Date(2024, 0, 31))).toBe('2024-02-29')
})

const source = ['A', 'B', 'C'].map((name, id) => ({ id, name }))
const current = ref('instore')
const sections = () => [
  h(FilterItemTab, { name: 'one', label: '单选', dataSource: source }),
  h(FilterItemTab, { name: 'list', label: '一个', dataSource: source, simulateMultiple: true }),
  h(FilterItemTab, { name: 'several', label: '多选', dataSource: source, multiple: true }),
  h(FilterItemDateGroup, { current: current.value, source: [{ id: 'instore', name: '入库' }, { id: 'putaway', name: '上架' }], 'onUpdate:current': (id: string) => (current.value = id) }),
  h(FilterItemPrice, { name: 'price', label: '价格' }),
]
async function openFilter(value: object) {
  current.value = 'instore'
  const shell = await startPages({ list: { render: () => h('p') }, filter: { render: () => h(FilterPage, {}, { default: sections }) } })
  let answer: unknown = 'none yet'
  const { openForAnswer } = await import('@/shell')
  void openForAnswer('filter', { value }).then((values) => (answer = values))
  await expect.poll(() => document.querySelector('.filter-form')).toBeTruthy()
  const tap = async (text: string, at = 0) => {
    ;[...document.querySelectorAll<HTMLElement>('[data-path=filter] button')].filter((button) => button.textContent!.trim() === text)[at]!.click()
    await nextTick()
  }
  return { shell, tap, answered: () => expect.poll(() => answer) }
}

test('the list gets back what it gave, with the changes', async () => {
  const { tap, answered } = await openFilter({ one: 1, several: [0], instore: ['2024-01-01', null], price: ['1', '5'] })
  await tap('A', 0)
  await tap('B', 1)
  await tap('C', 2)
  await tap('上架')
  const [least] = document.querySelectorAll<HTMLInputElement>('[data-path=filter] input')
  least!.value = '3.999'
  least!.dispatchEvent(new Event('input'))
  await nextTick()
  await tap('确认')
  await answered().toEqual({ one: 0, list: [1], several: [0, 2], putaway: ['2024-01-01', null], price: ['4', '5'] })
})

test('reset empties every section; leaving answers nothing', async () => {
  const { tap, answered } = await openFilter({ one: 1, several: [0], price: ['1', '5'] })
  await tap('重置')
  await tap('确认')
  await answered().toEqual({ list: [], several: [], instore: [null, null], price: [null, null] })
  const again = await openFilter({ one: 1 })
  await again.shell.back()
  await flushPromises()
  await again.answered().toBe(undefined)
})
