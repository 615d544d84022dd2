/*
 * Mounts the page for choosing goods with a faked list request and checks which goods it hands
 * back. `open` waits for the three rows, collects the `check` function that the page passes to
 * each row's slot, and returns helpers that tap the bar of chosen goods. `done` reads the last
 * `done` event, so a test can ask for the choice several times on one page. The ids are compared
 * with their order.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { mountInPage, page as around } from '@/components/testing'
import { dispatchRefreshEvent } from '@/hooks/refresh-event'
import { wareHouseService } from '@/services/warehouse'
import GoodChoicePage from './good-choice-page.vue'

interface Row {
  id: string
  name: string
  sellPrice?: string
}
const rows = (...ids: string[]): Row[] => ids.map((id) => ({ id, name: `包${id}` }))
const request = vi.fn(async (_: object) => ({ code: 200, msg: '', data: { list: rows('1', '2', '3'), total: 3 } }))
beforeEach(() => {
  request.mockClear()
  vi.spyOn(wareHouseService, 'getSelectList').mockResolvedValue({ code: 200, msg: '', data: { list: [] } })
})

async function open(props: object = {}) {
  // The slot writes its `check` here on each render, so an id leads to the function of its latest
  // row and not to one that a search has replaced.
  const checks: Record<string, () => void> = {}
  const item = ({ item, check }: { item: Row; check: () => void }) => {
    checks[item.id] = check
    return item.name
  }
  const page = mountInPage(GoodChoicePage, {
    props: { request, tip: '可选商品', ...props } as never,
    slots: { item } as never,
  })
  await vi.waitFor(() => expect(page.text()).toContain('可选商品：3 件'))
  await vi.waitFor(() => expect(checks['3']).toBeTruthy())
  const all = () => page.get('.chosen-bar [role=checkbox]')
  // An empty choice emits no event, so this answers undefined then. After an earlier event it
  // would answer that event's goods again, so emptiness can only be checked this way on a page
  // that hasn't emitted yet.
  const done = async () => {
    await page.findAll('.chosen-bar button').at(-1)!.trigger('click')
    return (page.emitted('done')?.at(-1)?.[0] as Row[] | undefined)?.map(({ id }) => id)
  }
  return { page, check: (id: string) => checks[id]!(), all, done }
}

test('"全选" is ticked only when every loaded row is chosen, and then gives all up', async () => {
  const { all, check, done } = await open({ chosen: rows('7', '8', '9') })
  expect(all().attributes('aria-checked')).toBe('false') // as many as there are rows, but others
  await all().trigger('click')
  // Ticking the box puts the loaded rows in place of the choice: 7, 8 and 9, which aren't among
  // them, are gone.
  expect(await done()).toEqual(['1', '2', '3'])
  expect(all().attributes('aria-checked')).toBe('true')
  check('2')
  expect(await done()).toEqual(['1', '3'])
  check('2')
  await all().trigger('click')
  expect(all().attributes('aria-checked')).toBe('false')
})

test('"全选" never means rows that a search is about to replace', async () => {
  const { page, all, done } = await open()
  const words = page.get('input')
  await words.setValue('包4')
  let answer = () => {}
  // The request stays open until `answer` is called, so the tap on the box falls between the
  // search and its result.
  request.mockReturnValueOnce(
    new Promise((found) => (answer = () => found({ code: 200, msg: '', data: { list: rows('4'), total: 1 } }))),
  )
  await words.trigger('blur')
  await all().trigger('click')
  expect(await done()).toBeUndefined()
  answer()
  await vi.waitFor(() => expect(page.text()).toContain('可选商品：1 件'))
  await all().trigger('click')
  expect(await done()).toEqual(['4'])
})

test.each([
  [{}, ['7', '2', '1']],
  [{ latestFirst: true }, ['1', '2', '7']],
])('chosen goods stand in their order: %o', async (props, expected) => {
  // 7 is chosen from the start, then 2 and 1 are tapped: a later choice goes to the end by
  // default, and to the front with `latestFirst`.
  const { check, done } = await open({ chosen: rows('7'), ...props })
  check('2')
  check('1')
  expect(await done()).toEqual(expected)
})

test('pieces of an item that were sold one by one are chosen together, as their boxes show', async () => {
  // Items 1 and 2 share a key, 3 has its own. A tap on 2 therefore adds 1 and 2 in the order of
  // the rows, and a tap on 1 takes both away.
  const { check, done } = await open({ keyOf: ({ id }: Row) => (id === '3' ? 'other' : 'same') })
  check('3')
  check('2')
  expect(await done()).toEqual(['3', '1', '2'])
  check('1')
  expect(await done()).toEqual(['3'])
})

test('nothing chosen ends nothing; a single choice ends with the first tap', async () => {
  const { done } = await open()
  expect(await done()).toBeUndefined()
  const { page, check } = await open({ single: true })
  check('2')
  expect([page.find('.chosen-bar').exists(), page.emitted('pick')]).toEqual([false, [[rows('2')[0]]]])
})

test('leaving the search box searches for new words only, and fixed conditions hold', async () => {
  const { page } = await open({ finder: { fixed: { status: [3] } } })
  const words = page.get('input')
  // This first blur has no new words and the last one repeats `Kelly`, so only the one in between
  // asks the server. Together with the request on opening that makes two.
  await words.trigger('blur')
  await words.setValue('Kelly')
  await words.trigger('blur')
  await words.trigger('blur')
  await vi.waitFor(() => expect(request).toHaveBeenCalledTimes(2))
  expect(request.mock.calls.map(([asked]) => asked)).toMatchObject([
    { shortcut: { timeSort: 1 }, select: { status: [3] } },
    { shortcut: { timeSort: 1 }, select: { status: [3], brand: [] }, keyWords: 'Kelly', type: 8 },
  ])
})

test('what happens to an item that is opened above the list counts for the choice', async () => {
  const { page, check, done } = await open({ chosen: [{ id: '3', name: '包3', sellPrice: '5' }] })
  check('1')
  check('2')
  const words = page.get('input')
  await words.setValue('包')
  await words.trigger('blur') // the same goods, as new rows
  await vi.waitFor(() => expect(request).toHaveBeenCalledTimes(2))
  for (const id of ['2', '3'])
    dispatchRefreshEvent('good', { type: 'update-good', detail: { id, item: { sellPrice: '900' } } })
  const counting = vi.mocked(wareHouseService.getSelectList)
  counting.mockClear()
  dispatchRefreshEvent('good', { type: 'remove', detail: { id: '1' } })
  expect(counting).toHaveBeenCalledOnce() // its warehouse has one less
  expect(await done()).toEqual(['3', '2'])
  // Item 3 came in through `chosen` with the price 5 and keeps it. Item 2 was chosen on the page
  // and follows the change to 900, although the search has replaced its row since.
  expect((page.emitted('done')!.at(-1)![0] as Row[]).map(({ sellPrice }) => sellPrice)).toEqual(['5', '900'])
  await vi.waitFor(() => expect(page.text()).not.toContain('包1'))

  const before = request.mock.calls.length
  dispatchRefreshEvent('good') // of the page itself, which closes
  expect(request).toHaveBeenCalledTimes(before)
  // The same event, without a type, loads the list again once the page is no longer the one on
  // show.
  around.shown = false
  dispatchRefreshEvent('good')
  expect(request).toHaveBeenCalledTimes(before + 1)
})

test('an item that is put on the shelf on its own page is no longer among those to put there', async () => {
  const { page, check, done } = await open({ finder: { fixed: { status: [1, 2] } } })
  check('1')
  check('2')
  // Status 3 is outside the fixed conditions 1 and 2, so item 1 leaves the list and the choice.
  // The lock on item 2 touches no condition, so that item stays, and 3 pieces become 2.
  for (const [id, item] of [
    ['1', { status: 3 }],
    ['2', { lockStatus: 1 }],
  ] as const)
    dispatchRefreshEvent('good', { type: 'update-good', detail: { id, item, more: true } })
  await vi.waitFor(() => expect(page.text()).toContain('可选商品：2 件'))
  expect(await done()).toEqual(['2'])
})
