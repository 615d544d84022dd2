/*
 * Opens the picker from another page, works it through its buttons and compares the ids that it
 * answers. The mocked list has one warehouse in two places, an empty section and a frozen row, on
 * which the cases for order, "全选" and search rest. Clicks show only after Vue has drawn again, so
 * most steps wait for the rows before they go on.
 */
import { expect, test, vi } from 'vitest'
import { h } from 'vue'
import { startPages, openForAnswer } from '@/components/testing'
import type { ApiResponse } from '@/utils/request/types'
import LetterPicker from './letter-picker.vue'

const store = { id: '1', name: '总仓', status: 1 }
const counter = { id: '2', name: '专柜', status: 1 }
const old = { id: '3', name: '旧仓', status: 2 }
const list = {
  common: [store],
  list: [
    { index: 'J', children: [old] },
    { index: 'K', children: [] },
    { index: 'Z', children: [store, counter] },
  ],
}
const answer = (data: unknown, code = 200) => ({ code, msg: '', data }) as ApiResponse<never>

const page = () => document.querySelector('[data-path=picker]')!
/**
 * Takes the first match, so a row that stands in two sections is clicked in the upper one. The
 * result is undefined while there is no such button, which the waiting calls rely on.
 */
const button = (text: string) =>
  [...page().querySelectorAll<HTMLButtonElement>('button')].find((one) => one.textContent!.trim() === text)!
/**
 * Panes that are inert are left out, so after a change to "已选" this reads the chosen rows alone. A
 * tick after the name stands for a pressed row.
 */
const rows = () =>
  [...page().querySelectorAll('.pane:not([inert]) .item')].map(
    (row) => row.textContent!.trim() + (row.getAttribute('aria-pressed') === 'true' ? '✓' : ''),
  )
const all = () => [...page().querySelectorAll<HTMLElement>('[role=checkbox]')].at(-1)!

/** Opens the picker over a page; `ids` are those that it answers. */
async function open(props: object, query: object) {
  const all = {
    what: '仓库',
    load: async () => answer(list),
    itemOf: ({ id, name }: typeof store) => ({ id, name }),
    ...props,
  }
  await startPages({ opener: { render: () => 'opener' }, picker: { render: () => h(LetterPicker, all as never) } })
  const picked = openForAnswer<{ id: string }[]>('picker', { multiple: 1, ...query })
  // The button is there before the list is, so a test that needs rows must wait for them itself.
  await vi.waitFor(() => expect(button('确认')).toBeDefined())
  // A function is returned rather than the promise: an async function that returned the promise
  // itself would not finish until the picker had answered.
  return { ids: () => picked.then((items) => items?.map(({ id }) => id)) }
}
/**
 * With `leave` the field also loses focus, which a picker with `searchOnLeave` needs before it
 * filters. The frame at the end gives Vue time to draw the result.
 */
async function search(text: string, leave = true) {
  const field = page().querySelector('input')!
  field.value = text
  field.dispatchEvent(new Event('input'))
  if (leave) field.dispatchEvent(new Event('blur'))
  await new Promise(requestAnimationFrame)
}

// Id 2 comes chosen, then 1 and 3 are clicked. Without "全选" the answer keeps that order; with it
// the sections decide: 3 from J, then 1 and 2 from Z. The common rows on top don't count for the
// order.
test.each([
  { what: 'in the order of choosing', props: {}, answered: ['2', '1', '3'] },
  {
    what: 'in the order of the list where all can be ticked',
    props: { selectAll: 'found' },
    answered: ['3', '1', '2'],
  },
])('a row that stands in two sections is ticked in both and answered once, $what', async ({ props, answered }) => {
  const { ids } = await open(props, { value: [{ id: '2' }] })
  await vi.waitFor(() => expect(rows()).toEqual(['总仓', '旧仓', '总仓', '专柜✓']))
  button('总仓').click()
  button('旧仓').click()
  await vi.waitFor(() => expect(rows()).toEqual(['总仓✓', '旧仓✓', '总仓✓', '专柜✓']))
  button('确认').click()
  expect(await ids()).toEqual(answered)
})

// Id 9 was chosen earlier but is in no section. It keeps the name it came with and goes before the
// listed rows, while id 2 comes without a name and gets 专柜 from the list.
test.each([
  { what: 'stays chosen', remove: () => {}, answered: ['9', '1', '2'] },
  { what: 'can be removed', remove: () => button('已撤仓库').click(), answered: ['1', '2'] },
  { what: 'belongs to "全选" of what is chosen', remove: () => all().click(), answered: [] },
])('what the list no longer has $what', async ({ remove, answered }) => {
  const { ids } = await open({ selectAll: 'found' }, { value: [{ id: '2' }, { id: '9', name: '已撤仓库' }] })
  await vi.waitFor(() => expect(rows()).toHaveLength(4))
  button('总仓').click()
  button('已选').click()
  await vi.waitFor(() => expect(rows()).toEqual(['已撤仓库✓', '总仓✓', '专柜✓']))
  remove()
  button('确认').click()
  expect(await ids()).toEqual(answered)
})

// Id 3 is never shown here, yet it is in the answer.
test('hidden frozen rows stay chosen, and "全选" means them too', async () => {
  const { ids } = await open({ isFrozen: ({ status }: typeof store) => status === 2, selectAll: 'found' }, {})
  await vi.waitFor(() => expect(rows()).toEqual(['总仓', '总仓', '专柜']))
  all().click()
  button('确认').click()
  expect(await ids()).toEqual(['3', '1', '2'])
})

// The search finds id 1 alone, shown twice. Ticking and unticking "全选" with `found` touches just
// that row, so id 2 survives; with `everything` it goes too, though the search hides it.
test.each([
  { selectAll: 'found', left: ['2'] },
  { selectAll: 'everything', left: [] },
])('"全选" taken back after a search ($selectAll) leaves $left', async ({ selectAll, left }) => {
  const { ids } = await open({ selectAll }, { value: [{ id: '2' }] })
  await vi.waitFor(() => expect(rows()).toHaveLength(4))
  await search('总')
  all().click()
  await vi.waitFor(() => expect(rows()).toEqual(['总仓✓', '总仓✓']))
  all().click()
  button('确认').click()
  expect(await ids()).toEqual(left)
})

test('a search that waits until its field is left', async () => {
  await open({ searchOnLeave: true }, {})
  await vi.waitFor(() => expect(rows()).toHaveLength(4))
  await search('专', false)
  expect(rows()).toHaveLength(4)
  await search('专')
  expect(rows()).toEqual(['专柜'])
})

// The first load fails and later ones succeed. The choice that the page was opened with must
// outlast the failure, so id 2 is still answered.
test('without a list nothing can be confirmed, only loaded again', async () => {
  const load = vi.fn().mockResolvedValueOnce(answer(null, 500)).mockResolvedValue(answer(list))
  const { ids } = await open({ load }, { value: [{ id: '2' }] })
  await vi.waitFor(() => expect(button('重新加载')).toBeDefined())
  expect(button('确认').disabled).toBe(true)
  button('重新加载').click()
  await vi.waitFor(() => expect(button('确认').disabled).toBe(false))
  button('确认').click()
  expect(await ids()).toEqual(['2'])
})
