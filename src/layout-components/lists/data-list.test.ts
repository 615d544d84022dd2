import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h, useTemplateRef } from 'vue'
import type { PageRequest } from '@/hooks/paged-list'
import { doubleTap, inNoTime, mountInPage, page, startPages, tapAt } from '@/components/testing'
import { keepMade } from '@/services/made-here'
import DataList from './data-list.vue'

interface Row {
  id: number
  name: string
}
const rows = (from: number, count: number): Row[] =>
  Array.from({ length: count }, (_, index) => ({ id: from + index, name: `包 ${from + index}` }))

/** A server whose answers the test gives when it wants. */
function server() {
  const questions: {
    request: PageRequest
    answer: (list: Row[], more?: object) => void
    fail: () => void
    refuse: () => void
    answerNothing: () => void
  }[] = []
  const request = (request: PageRequest) =>
    new Promise<never>((resolve, reject) => {
      questions.push({
        request,
        answer: (list, more) => resolve({ code: 200, msg: '', data: { list, total: 100, ...more } } as never),
        refuse: () => resolve({ code: 500, msg: '不行', data: null } as never),
        fail: () => reject(new Error('no network')),
        answerNothing: () => resolve({ code: 200, msg: '', data: null } as never),
      })
    })
  return { questions, request, asked: () => questions.map(({ request }) => request.pageIndex) }
}

const drawn = ({ item }: { item: Row }) => h('p', { class: 'row', style: 'height: 100px' }, item.name)
function show(props: object, item = drawn) {
  document.documentElement.style.fontSize = '50px'
  document.body.innerHTML = '<style>[data-v-app] { height: 600px }</style>'
  const line = ({ items }: { items: Row[] }) => items.map((row) => item({ item: row }))
  return mountInPage(DataList<Row>, { props: props as never, slots: { item, line } })
}
const texts = () => [...document.querySelectorAll('.row')].map((row) => row.textContent)
const toEnd = () => {
  const view = document.querySelector('.scroll-list')!
  view.scrollTop = view.scrollHeight
}

test('pages follow each other, none appears twice, a short one ends the list', async () => {
  const { questions, request, asked } = server()
  const list = show({ request, defaultParams: { status: 1 }, noDataDescription: '暂无商品' })
  expect(document.querySelector('.skeleton')).toBeTruthy()
  questions[0]!.answer(rows(0, 20), { resultId: 'r1' })
  await vi.waitFor(() => expect(texts()).toContain('包 0'))
  toEnd()
  await vi.waitFor(() => expect(asked()).toEqual([1, 2]))
  expect(questions[1]!.request).toEqual({ pageIndex: 2, pageSize: 20, status: 1, resultId: 'r1', listTotal: false })
  questions[1]!.answer(rows(19, 20))
  await vi.waitFor(() => expect(list.vm.getData()).toHaveLength(39))
  toEnd()
  await vi.waitFor(() => expect(asked()).toEqual([1, 2, 3]))
  questions[2]!.answer(rows(39, 3))
  await vi.waitFor(() => expect(document.body.textContent).toContain('没有更多了~'))
})

test('the view stays with its rows when the next page has come, and does not run on to the end', async () => {
  const { questions, request, asked } = server()
  show({ request })
  questions[0]!.answer(rows(0, 20))
  await vi.waitFor(() => expect(texts()).toContain('包 0'))
  toEnd()
  await vi.waitFor(() => expect(asked()).toEqual([1, 2]))
  await new Promise((done) => setTimeout(done, 200)) // the end has been drawn
  questions[1]!.answer(rows(20, 20))
  await vi.waitFor(() => expect(texts()).toContain('包 20'))
  await new Promise((done) => setTimeout(done, 200))
  expect(texts()).toContain('包 19')
  expect(asked()).toEqual([1, 2])
})

test.each(['fail', 'refuse', 'answerNothing'] as const)('a page is asked for again after "%s"', async (how) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { questions, request, asked } = server()
  show({ request })
  questions[0]![how]()
  await vi.waitFor(() => expect(document.querySelector('[role=alert] button')).toBeTruthy())
  expect(document.body.textContent).not.toMatch(/没有更多|暂无/)
  document.querySelector<HTMLElement>('[role=alert] button')!.click()
  questions[1]!.answer(rows(0, 20))
  await vi.waitFor(() => expect(texts()).toContain('包 0'))
  toEnd()
  await vi.waitFor(() => expect(asked()).toEqual([1, 1, 2]))
  questions[2]![how]()
  await vi.waitFor(() => expect(document.querySelector('button.footer')).toBeTruthy())
  document.querySelector<HTMLElement>('button.footer')!.click()
  expect(asked()).toEqual([1, 1, 2, 2])
})

test.each([
  ['whose results the server may no longer have begins anew', { resultId: 'r1' }, 1],
  ['of which the server keeps no results stays where it is', {}, 2],
])('after two refusals a list %s', async (_, kept, next) => {
  const { questions, request, asked } = server()
  const list = show({ request })
  questions[0]!.answer(rows(0, 20), kept)
  await vi.waitFor(() => expect(texts()).toContain('包 0'))
  toEnd()
  for (const at of [1, 2]) {
    await vi.waitFor(() => expect(questions).toHaveLength(at + 1))
    questions[at]!.refuse()
    await vi.waitFor(() => expect(list.vm.list.state.loading).toBe(false))
    await vi.waitFor(() => expect(document.querySelector('button.footer')).toBeTruthy())
    document.querySelector<HTMLElement>('button.footer')!.click()
  }
  expect(asked()).toEqual([1, 2, 2, next])
  questions[3]!.answer(rows(20 * (next - 1), 20), { resultId: 'r2' })
  await vi.waitFor(() => expect(list.vm.list.state.loading).toBe(false))
  void list.vm.list.next()
  expect(questions[4]!.request).toMatchObject({ pageIndex: next + 1, ...(next === 1 && { resultId: 'r2' }) })
})

test('a first page that failed is asked for again, and rows of another question are gone', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { questions, request } = server()
  const list = show({ request, defaultParams: { keyWords: '包' } })
  questions[0]!.answer(rows(0, 7))
  await vi.waitFor(() => expect(texts()).toContain('包 6'))
  void list.vm.refresh()
  questions[1]!.refuse()
  await vi.waitFor(() => expect(document.querySelector('button.footer')).toBeTruthy())
  expect(texts()).toHaveLength(7)
  document.querySelector<HTMLElement>('button.footer')!.click()
  expect(questions[2]!.request).toMatchObject({ pageIndex: 1, keyWords: '包' })

  questions[2]!.fail()
  await vi.waitFor(() => expect(list.vm.list.state.loading).toBe(false))
  for (const comeBack of page.hooks.show) comeBack()
  expect(questions[3]!.request).toMatchObject({ pageIndex: 1, keyWords: '包' })

  void list.vm.setQuery({ keyWords: '表' })
  questions[4]!.fail()
  await vi.waitFor(() => expect(document.querySelector('[role=alert] button')).toBeTruthy())
  expect(texts()).toEqual([])
  void list.vm.list.next()
  expect(questions[5]!.request).toMatchObject({ pageIndex: 1, keyWords: '表' })
})

test('a list that answers all its rows each time ends with the second answer', async () => {
  const { questions, request, asked } = server()
  show({ request })
  questions[0]!.answer(rows(0, 25))
  await vi.waitFor(() => expect(texts()).toContain('包 0'))
  toEnd()
  await vi.waitFor(() => expect(asked()).toEqual([1, 2]))
  questions[1]!.answer(rows(0, 25))
  await vi.waitFor(() => expect(document.body.textContent).toContain('没有更多了~'))
})

test('a list goes on below a whole page of rows that colleagues have added at its top', async () => {
  const { questions, request, asked } = server()
  const list = show({ request })
  questions[0]!.answer(rows(0, 20))
  await vi.waitFor(() => expect(texts()).toContain('包 0'))
  toEnd()
  await vi.waitFor(() => expect(asked()).toEqual([1, 2]))
  questions[1]!.answer(rows(0, 20), { total: 120 })
  await vi.waitFor(() => expect(asked()).toEqual([1, 2, 3]))
  questions[2]!.answer(rows(20, 20), { total: 120 })
  await vi.waitFor(() => expect(list.vm.getData()).toEqual(rows(0, 40)))
})

test('only the newest question fills the list', async () => {
  const { questions, request } = server()
  const list = show({ request, defaultParams: { status: 1 } })
  void list.vm.setQuery({ keyWords: '表' })
  expect(questions[1]!.request).toMatchObject({ keyWords: '表' })
  expect(questions[1]!.request).not.toHaveProperty('status')
  questions[1]!.answer(rows(50, 2))
  questions[0]!.answer(rows(0, 20))
  await vi.waitFor(() => expect(texts()).toEqual(['包 50', '包 51']))
})

test('the second tap of a double tap does nothing to the row that takes the place of the first', async () => {
  const gifts = rows(0, 3)
  const view = {
    setup() {
      const list = useTemplateRef<{ refresh: () => unknown }>('list')
      const disable = ({ id }: Row) => {
        gifts.splice(
          gifts.findIndex((gift) => gift.id === id),
          1,
        )
        void list.value!.refresh()
      }
      const item = ({ item }: { item: Row }) =>
        h('button', { class: 'row', style: 'display: block; height: 100px', onClick: () => disable(item) }, item.name)
      const request = async () => ({ code: 200, msg: '', data: { list: [...gifts], total: gifts.length } })
      return () => h(DataList as never, { ref: 'list', request, rowKey: 'id' }, { item })
    },
  }
  await startPages({ 'pages/gifts': view })
  await vi.waitFor(() => expect(texts()).toEqual(['包 0', '包 1', '包 2']))
  await doubleTap([20, 50])
  expect(texts()).toEqual(['包 1', '包 2'])
})

test('a tap on its way to a row that a late answer replaces chooses no other row; the next one counts', async () => {
  const { questions, request } = server()
  const chosen: string[] = []
  const item = ({ item: { name } }: { item: Row }) =>
    h('button', { class: 'row', style: 'display: block; height: 100px', onClick: () => chosen.push(name) }, name)
  let list = { refresh: () => {} }
  const ref = (shown: unknown) => void (list = (shown as typeof list) ?? list)
  await startPages({ 'pages/customers': () => h(DataList as never, { ref, request, rowKey: 'id' }, { item }) })
  questions[0]!.answer(rows(0, 3))
  await vi.waitFor(() => expect(texts()).toHaveLength(3))
  list.refresh()
  await inNoTime(async () => {
    questions[1]!.answer(rows(1, 2))
    await flushPromises()
    expect(texts()).toEqual(['包 1', '包 2'])
    await tapAt([20, 50])
    expect(chosen).toEqual([])
  })
  await tapAt([20, 50])
  expect(chosen).toEqual(['包 1'])
})

test('a page that does not fill the window is followed by the next at once', async () => {
  const { questions, request, asked } = server()
  show({ request, pageSize: 2 })
  questions[0]!.answer(rows(0, 2))
  await vi.waitFor(() => expect(asked()).toEqual([1, 2]))
})

test('a removed row is replaced by the one that moves up', async () => {
  const { questions, request } = server()
  const list = show({ request })
  questions[0]!.answer(rows(0, 20))
  await vi.waitFor(() => expect(texts()).toContain('包 3'))
  void list.vm.resetDynamic(3)
  questions[1]!.answer([...rows(0, 3), ...rows(4, 17)], { total: 99 })
  await vi.waitFor(() =>
    expect(list.vm.getData().map(({ id }) => id)).toEqual([0, 1, 2, ...rows(4, 17).map(({ id }) => id)]),
  )
  expect(list.vm.list.total).toBe(99)
})

test('a record that can not be drawn costs no other its row', async () => {
  vi.spyOn(console, 'error').mockReturnValueOnce()
  const { questions, request } = server()
  show({ request }, ({ item }) => h('p', { class: 'row' }, item.name.toUpperCase()))
  questions[0]!.answer([...rows(0, 1), { id: 1 } as Row, ...rows(2, 1)])
  await vi.waitFor(() => expect(texts()).toEqual(['包 0', '包 2']))
  expect(document.body.textContent).toContain('这条记录加载失败')
})

test('rows are hidden with the tab that they stand in', async () => {
  const { questions, request } = server()
  show({ request })
  questions[0]!.answer(rows(0, 2))
  await vi.waitFor(() => expect(texts()).toHaveLength(2))
  document.querySelector<HTMLElement>('[data-v-app]')!.style.visibility = 'hidden'
  expect(getComputedStyle(document.querySelector('.row')!).visibility).toBe('hidden')
})

test('of 2,000 rows only those near the window are in the document', async () => {
  const { questions, request } = server()
  show({ request, pageSize: 2000, rowKey: 'id' })
  questions[0]!.answer(rows(0, 2000))
  await vi.waitFor(() => expect(texts()).toContain('包 0'))
  document.querySelector('.scroll-list')!.scrollTop = 100_000
  await vi.waitFor(() => expect(parseInt(texts()[0]!.slice(2))).toBeGreaterThan(500))
  expect(texts().length).toBeLessThan(40)
})

test.each([
  ['has changed', 3, [[...rows(0, 3), { id: 3, name: '已售' }, ...rows(4, 16)]], '已售', [1]],
  ['was pushed onto the next page', 19, [rows(-1, 20), [{ id: 19, name: '已售' }]], '已售', [1, 2]],
  ['has left the list', 3, [[...rows(0, 3), ...rows(4, 15)], rows(50, 3)], '包 50', [1, 1]],
])('a tapped row that %s is loaded again when the user comes back', async (_, at, answers, shown, pages) => {
  const { questions, request, asked } = server()
  // A card's buttons keep their taps to themselves.
  const stop = (event: Event) => event.stopPropagation()
  show({ request, renewsTapped: true }, ({ item }) => h('p', { class: 'row', onClick: stop }, item.name))
  questions[0]!.answer(rows(0, 20))
  await vi.waitFor(() => expect(texts()).toContain(`包 ${at}`))
  const comeBack = () => page.hooks.return.forEach((hook) => hook())
  ;[...document.querySelectorAll<HTMLElement>('.row')][at]!.click()
  const before = asked().length
  comeBack()
  for (const [more, answer] of answers.entries()) {
    await vi.waitFor(() => expect(questions).toHaveLength(before + more + 1))
    questions[before + more]!.answer(answer)
  }
  await vi.waitFor(() => expect(texts()).toContain(shown))
  comeBack()
  expect(asked().slice(before)).toEqual(pages)
})

/** A list of which two pages of 20 rows have loaded. */
async function showTwoPages(props: object) {
  const { questions, request, asked } = server()
  const list = show({ request, ...props })
  questions[0]!.answer(rows(0, 20))
  await vi.waitFor(() => expect(texts()).toContain('包 0'))
  toEnd()
  await vi.waitFor(() => expect(asked()).toEqual([1, 2]))
  questions[1]!.answer(rows(20, 20))
  await vi.waitFor(() => expect(list.vm.getData()).toHaveLength(40))
  return { questions, asked, list, view: document.querySelector('.scroll-list')! }
}

test.each([
  [1, 'by a button', () => document.querySelector<HTMLElement>('.add')!.click()],
  [2, 'on the page of a row', () => keepMade({ id: '0' })],
])('with %d in a line, who changes an item keeps his place, and sees the top after adding one %s', async (...given) => {
  const [perLine, , add] = given
  const { questions, asked, list, view } = await showTwoPages({ perLine })
  document.body.insertAdjacentHTML('beforeend', '<button class="add">新增</button>')
  view.scrollTop = 1900 // far from the end, where the next page would load
  await vi.waitFor(() => expect(texts()).toContain('包 25'))

  ;[...document.querySelectorAll<HTMLElement>('.row')].find((row) => row.textContent === '包 25')!.click()
  document.querySelector<HTMLElement>('[data-v-app]')!.click() // the second tap of a double tap
  void list.vm.refresh()
  await vi.waitFor(() => expect(asked()).toEqual([1, 2, 1]))
  questions[2]!.answer(rows(1, 20))
  await vi.waitFor(() => expect(asked()).toEqual([1, 2, 1, 2]))
  questions[3]!.answer(rows(21, 20))
  await vi.waitFor(() => expect(list.vm.getData()).toEqual(rows(1, 40)))
  await vi.waitFor(() => expect(view.scrollTop).toBe(1900 - 100 * perLine)) // 包 0 has left the list

  add()
  void list.vm.refresh()
  await vi.waitFor(() => expect(asked()).toEqual([1, 2, 1, 2, 1]))
  questions[4]!.answer(rows(0, 20))
  if (perLine > 1) await vi.waitFor(() => questions[5]!.answer(rows(20, 20)))
  await vi.waitFor(() => expect(view.scrollTop).toBe(0))
})

test('who has finished rows in place and comes back goes on with the next one, though they have left the list', async () => {
  const { questions, asked, list, view } = await showTwoPages({ rowKey: 'id' })
  view.scrollTop = 1900
  const topOf = (name: string) =>
    [...document.querySelectorAll('.row')].find((row) => row.textContent === name)?.getBoundingClientRect().top
  await vi.waitFor(() => expect(topOf('包 21')).toBeDefined())
  const before = topOf('包 21')
  ;[...document.querySelectorAll<HTMLElement>('.row')].find((row) => row.textContent === '包 20')!.click()
  void list.vm.refresh()
  await vi.waitFor(() => expect(asked()).toEqual([1, 2, 1]))
  questions[2]!.answer([...rows(0, 10), ...rows(21, 10)])
  await vi.waitFor(() => expect(asked()).toEqual([1, 2, 1, 2]))
  questions[3]!.answer(rows(31, 20))
  await vi.waitFor(() => expect(texts()).not.toContain('包 20'))
  await vi.waitFor(() => expect(topOf('包 21')).toBe(before))
})

test('a row of 500 lines is drawn near the window only, and who taps one of them keeps his place among them', async () => {
  const { questions, request } = server()
  const linesIn = ({ id }: Row) => (id ? 500 : 3)
  const drawn = ({ item, part }: { item: Row; part: number }) =>
    h('p', { class: 'row', style: 'height: 50px' }, `${item.name}: ${part}`)
  const list = show({ request, rowKey: 'id', linesIn }, drawn as never)
  questions[0]!.answer(rows(1, 2))
  await vi.waitFor(() => expect(texts().slice(0, 2)).toEqual(['包 1: 0', '包 1: 1']))
  const view = document.querySelector('.scroll-list')!
  view.scrollTop = 9000
  await vi.waitFor(() => expect(texts()).not.toContain('包 1: 0'))
  const drawnLines = () => [...document.querySelectorAll<HTMLElement>('.row')]
  const topOf = (text: string) =>
    drawnLines()
      .find((line) => line.textContent === text)
      ?.getBoundingClientRect().top
  await vi.waitFor(() => expect(drawnLines().some((line) => line.getBoundingClientRect().top > 500)).toBe(true))
  expect(texts().length).toBeLessThan(60)
  const tapped = drawnLines().find((line) => line.getBoundingClientRect().top > 100)!
  const [text, before] = [tapped.textContent, tapped.getBoundingClientRect().top]

  tapped.click()
  void list.vm.refresh()
  questions[1]!.answer(rows(0, 3)) // a colleague's row has come in above
  await vi.waitFor(() => expect(list.vm.getData()).toHaveLength(3))
  await vi.waitFor(() => expect(topOf(text)).toBe(before))
})

test('a row that changes while the list loads again keeps its change', async () => {
  const { questions, request } = server()
  const list = show({ request, rowKey: 'id' })
  questions[0]!.answer(rows(0, 3))
  await vi.waitFor(() => expect(texts()).toEqual(['包 0', '包 1', '包 2']))
  void list.vm.refresh()
  list.vm.changeRow({ id: 1, values: () => ({ name: '已发货' }) })
  await vi.waitFor(() => expect(questions).toHaveLength(3))
  questions[1]!.answer(rows(0, 3)) // read before the change
  await flushPromises()
  expect(texts()).toEqual(['包 0', '已发货', '包 2'])
  questions[2]!.answer([{ id: 1, name: '已发货' }])
  await vi.waitFor(() => expect(texts()).toEqual(['已发货']))
})

test('who comes back to the top of a list sees what has come in above', async () => {
  const { questions, request } = server()
  show({ request })
  questions[0]!.answer(rows(1, 20))
  await vi.waitFor(() => expect(texts()).toContain('包 1'))
  document.querySelector<HTMLElement>('.row')!.click()
  page.hooks.renew.forEach((hook) => hook())
  await vi.waitFor(() => expect(questions).toHaveLength(2))
  questions[1]!.answer(rows(0, 20))
  await vi.waitFor(() => expect(texts()).toContain('包 0'))
  await new Promise((done) => setTimeout(done, 100)) // a few frames
  expect(document.querySelector('.scroll-list')!.scrollTop).toBe(0)
})
