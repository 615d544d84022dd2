/*
 * Mounts the whole list with a fake request for its rows and another for its figures, and counts
 * how often each is asked. Changes come in the ways a page would bring them: a new query, typed
 * words, or a refresh event with or without a named row. Most tests compare the rows in the
 * document with the requests made since the first load. The last one leaves the list out and
 * measures the card of figures in a large text.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { h, nextTick, ref, shallowRef } from 'vue'
import { mountInPage, setTextSize } from '@/components/testing'
import { GlobalEvents } from '@/configs/events'
import type { PageRequest } from '@/hooks/paged-list'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import { useDropDown } from '@/layout-components/filtering/drop-down/drop-down'
import { bus } from '@/shell'
import { post } from '@/utils/request/operation'
import type { RowChange } from '../row-change'
import SummaryData from './parts/summary-data.vue'
import SummaryList from './summary-list.vue'

interface Row {
  id: number
  name: string
}
interface Change {
  id: number
  sold?: true
  name?: string
}

// Sizes in rem are reckoned from this, so each test starts with the same measures.
beforeEach(() => void document.documentElement.style.setProperty('font-size', '50px'))

async function show(props: object = {}) {
  // The server answers the same two rows whatever it is asked, so a row that differs from them was
  // changed in the page, not loaded.
  const request = vi.fn(async (_: PageRequest) => ({
    code: 200,
    msg: '',
    data: {
      list: [
        { id: 1, name: '包' },
        { id: 2, name: '表' },
      ],
      total: 2,
    },
  }))
  const summary = vi.fn(async () => ({ code: 200, msg: '', data: { count: '2/件' } }))
  const query = shallowRef<object>({ shop: 'a' })
  // Filled in the setup of each bar, so that a test can open the drawers without tapping.
  const bars: ReturnType<typeof useDropDown<{ status: number[] }>>[] = []
  const Bar = {
    setup() {
      bars.push(useDropDown({ row: ref(null), values: () => ({ status: [] }) }))
      return () => h('p')
    },
  }
  mountInPage(
    {
      render: () =>
        h(
          SummaryList<Row, { count: string }>,
          {
            title: '商品',
            placeholder: '商品名称',
            request,
            summary,
            figures: [{ key: 'count', title: '库存量' }],
            query: { ...query.value },
            refreshOn: 'good',
            ...props,
          },
          { item: ({ item }: { item: Row }) => h('p', { class: 'row' }, item.name), bar: () => [h(Bar), h(Bar)] },
        ),
    },
    { attrs: { style: 'height: 600px' } },
  )
  // The first load is over once the figures have been asked for; calls that a test counts come on
  // top of this one.
  await vi.waitFor(() => expect(summary).toHaveBeenCalledOnce())
  return {
    query,
    bars,
    summary,
    request,
    // The first request is left out, and so is the paging: an empty array means that nothing was
    // asked since the list came up.
    asked: () => request.mock.calls.slice(1).map(([{ pageIndex, pageSize, listTotal, ...asked }]) => asked),
  }
}
const rows = () => [...document.querySelectorAll('.row')].map((row) => row.textContent)

test('the list is asked anew when its question has changed, not while words are typed', async () => {
  const { query, asked } = await show()
  const input = document.querySelector('input')!
  input.value = 'Kelly'
  input.dispatchEvent(new Event('input'))
  // A new object with the same contents is no new question, and the typed word doesn't count
  // before the field is left.
  query.value = { shop: 'a' }
  await flushPromises()
  expect(asked()).toEqual([])
  // Leaving the field and the change of shop fall together and must give one request with both,
  // not two.
  input.dispatchEvent(new Event('blur'))
  query.value = { shop: 'b' }
  await flushPromises()
  expect(asked()).toEqual([{ shop: 'b', keyWords: 'Kelly' }])
})

test('the search key looks for the same words again, leaving the field does not', async () => {
  const { asked } = await show()
  const input = document.querySelector('input')!
  input.value = 'Kelly'
  input.dispatchEvent(new Event('input'))
  // Each round focuses the field, presses a key and leaves. Two requests for three rounds: one for
  // each Enter, none for Tab, and none for the blur that follows an Enter.
  for (const key of ['Enter', 'Enter', 'Tab']) {
    input.focus()
    input.dispatchEvent(new KeyboardEvent('keydown', { key }))
    input.blur()
    await flushPromises()
  }
  expect(asked()).toEqual([
    { shop: 'a', keyWords: 'Kelly' },
    { shop: 'a', keyWords: 'Kelly' },
  ])
})

test.each([
  ['changes the row that it names', {}, ['包', '钟']],
  [
    'may be read by the page',
    { changeOf: ({ id }: Change): RowChange<Row> => ({ id, values: ({ name }) => ({ name: `${name}!` }) }) },
    ['包', '表!'],
  ],
  ['may take the row out', { changeOf: ({ id }: Change) => ({ id }) }, ['包']],
])('an announced change %s and has the figures counted again', async (_, props, left) => {
  const { asked, summary } = await show(props)
  // Without `changeOf` the announced fields go into row 2 as they are. The second case makes "表!"
  // from the row's own name and passes over "钟"; the third gives no `values`, so the row goes.
  dispatchRefreshEvent('good', { id: 2, name: '钟' } as never)
  await vi.waitFor(() => expect(rows()).toEqual(left))
  await vi.waitFor(() => expect(summary).toHaveBeenCalledTimes(2))
  expect(asked()).toEqual([])
  // An event that names no row can't be applied to one, so the rows are asked for again.
  dispatchRefreshEvent('good')
  await flushPromises()
  expect(asked()).toEqual([{ shop: 'a' }])
})

test('on a bad line the user hears only of what he has asked for himself, not of a renewal and what follows it', async () => {
  // A real request over a fake `fetch`, so that its failure takes the usual way to a toast.
  const ask = () => post('/api/Product/GetList')() as never
  const told = vi.fn()
  onTestFinished(bus.on(GlobalEvents.SHOW_TOAST, told))
  const fetch = vi
    .spyOn(window, 'fetch')
    .mockImplementation(async () => Response.json({ code: 500, msg: '服务器繁忙' }))
  const { request, summary, query } = await show({ refreshWhenShown: true, onDrawn: () => void ask() })
  // The first rows and figures come from the fakes and succeed, so the one toast is for what
  // `onDrawn` asks.
  await vi.waitFor(() => expect(told).toHaveBeenCalledOnce())
  // Clears the recorded calls only; `fetch` goes on answering with code 500.
  for (const called of [fetch, told]) called.mockClear()
  request.mockImplementation(ask)
  summary.mockImplementation(ask)
  dispatchRefreshEvent('good')
  // Rows, figures and `onDrawn` now all go through `ask`, which makes three. Waiting for them
  // first matters: otherwise the silence checked below could just mean that nothing had failed
  // yet.
  await vi.waitFor(() => expect(fetch).toHaveBeenCalledTimes(3))
  await flushPromises()
  expect(told).not.toHaveBeenCalled()
  // The same three requests fail, but now the user has changed the question, so each is told.
  query.value = { shop: 'b' }
  await vi.waitFor(() => expect(told).toHaveBeenCalledTimes(3))
})

test('a row that has changed more than was announced is read again', async () => {
  const { asked } = await show({
    changeOf: ({ id, name }: Change): RowChange<Row> => ({ id, values: () => ({ name }), more: true }),
  })
  dispatchRefreshEvent('good', { id: 2, name: '钟' } as never)
  // One tick is too early for the reloaded row, so this sees the announced name; the server still
  // says "表", which then replaces it.
  await nextTick()
  expect(rows()).toEqual(['包', '钟'])
  await vi.waitFor(() => expect(rows()).toEqual(['包', '表']))
  expect(asked()).toEqual([{ shop: 'a' }])
})

test('a row that no longer meets the filter after such a change is not shown any more', async () => {
  const { request } = await show({
    changeOf: ({ id }: Change): RowChange<Row> => ({ id, values: () => ({}), more: true }),
  })
  // Set after the first load, so row 2 was on the page before and is missing only when it is read
  // again.
  request.mockResolvedValue({ code: 200, msg: '', data: { list: [{ id: 1, name: '包' }], total: 1 } })
  dispatchRefreshEvent('good', { id: 2 } as never)
  await vi.waitFor(() => expect(rows()).toEqual(['包']))
})

test('of several bars one has an open drawer, until the header is tapped', async () => {
  const { bars } = await show()
  const open = () => bars.map(({ open }) => open.value)
  // Opening the second bar's drawer closes the first one's, though each bar has its own state.
  bars[0]!.toggle('status')
  bars[1]!.toggle('status')
  expect(open()).toEqual([undefined, 'status'])
  document.querySelector('h1')!.click()
  expect(open()).toEqual([undefined, undefined])
})

test('long figures in a large text stand below each other, and five short ones side by side', async () => {
  setTextSize()
  const boxes = (text: string, count: number) => {
    const figures = Array.from({ length: count }, (_, at) => ({ key: `${at}` as never, title: '金额' }))
    const summary = Object.fromEntries(figures.map(({ key }) => [key, text]))
    mountInPage(SummaryData, { props: { figures, summary } })
    // Cards of earlier calls are still in the document, so the last one is the card just mounted.
    return [...document.querySelectorAll('.figures')].at(-1)!.querySelectorAll('.figure')
  }
  const long = [...boxes('1422.29/万', 4)].map((figure) => {
    // A range measures the text itself; the box of the figure would hide that its text runs over
    // the edge.
    const text = document.createRange()
    text.selectNodeContents(figure)
    return text.getBoundingClientRect()
  })
  for (const [at, { left, right, top }] of long.entries()) {
    expect(right).toBeLessThanOrEqual(innerWidth)
    // Each text must begin to the right of the one before or below it; the first has none to
    // compare with.
    expect(!at || left > long[at - 1]!.right || top >= long[at - 1]!.bottom).toBe(true)
  }
  // A single distinct top means that all five stand in one line.
  expect(new Set([...boxes('12', 5)].map((figure) => figure.getBoundingClientRect().top)).size).toBe(1)
})
