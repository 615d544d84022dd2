/*
 * Tests three pages that share the list of tags: a filter that wants or excludes tags, a picker,
 * and an editor that saves the tags of an item. Each is started under the same path, tags, which
 * lets button and ready serve them all. The list comes from one spy, set up once for the file.
 */
import { expect, test, vi } from 'vitest'
import { startPages, openForAnswer, openPage } from '@/components/testing'
import type { LoadedGood } from '@/models/good/record'
import { goodService } from '@/services/good'
import { ok } from '@/services/testing'
import { bus } from '@/shell'
import { request } from '@/utils/request/request'
import EditorPage from '../good/detail/components/good-label.vue'
import FilterPage from './good-label-filter.vue'
import TagPage from './good-label.vue'

// Requests that no spy catches end here and succeed, so the last test can read what the editor
// sends.
vi.mock('@/utils/request/request', async (original) => ({
  ...(await original<object>()),
  request: vi.fn(async () => ({ code: 200, msg: '', data: null })),
}))

const tags = ['新到', '特价'].map((name, at) => ({ id: String(at + 1), name, inventory: 3, status: 1 }))
const load = vi
  .spyOn(goodService, 'loadTagDataSource')
  .mockResolvedValue({ code: 200, msg: '', data: { list: tags, total: 2 } })

/**
 * Compares the whole text, so 看 does not also find 不看. nth picks the row, counted from 0.
 */
const button = (text: string, nth = 0) =>
  [...document.querySelectorAll<HTMLButtonElement>('[data-path=tags] button')].filter(
    (one) => one.textContent!.trim() === text,
  )[nth]!
const ready = () => vi.waitFor(() => expect(button('确认').disabled).toBe(false))
const start = (tags: object) => startPages({ opener: { render: () => 'opener' }, tags })

test('a tag in a filter is shown, kept out or neither', async () => {
  await start(FilterPage)
  const picked = openForAnswer<{ id: string; type: number }[]>('tags', { value: [{ ...tags[1], type: 2 }] })
  await vi.waitFor(() => expect(button('看', 1)).toBeDefined())
  // Tag 2 came with type 2, which is 不看, and this turns it to type 1. Tag 1 is excluded and
  // released again, so it is missing from the answer.
  button('看', 1).click() // the other wish replaces the first
  button('不看', 0).click()
  button('不看', 0).click() // the same again takes it back
  await ready()
  button('确认').click()
  expect((await picked)?.map(({ id, type }) => [id, type])).toEqual([['2', 1]])
})

test('the list is asked once for what was typed within a second, and for tags in use only', async () => {
  await start(TagPage)
  void openForAnswer('tags', { multiple: 1 })
  await vi.waitFor(() => expect(button('新到')).toBeDefined())
  // Forgets the load made on opening but keeps the stubbed answer, so that only loads caused by
  // typing are counted.
  load.mockClear()
  const field = document.querySelector<HTMLInputElement>('[data-path=tags] input')!
  for (const text of ['特', '特价']) {
    field.value = text
    field.dispatchEvent(new Event('input'))
    // 300 ms is less than the second the page waits, so 特 never gets a request of its own.
    await new Promise((done) => setTimeout(done, 300))
  }
  await vi.waitFor(() => expect(load).toHaveBeenCalled(), 2000)
  expect(load.mock.calls).toEqual([[expect.objectContaining({ name: '特价', status: 1, pageIndex: 1 })]])
})

test('taking all tags off an item saves none, and its page hears of it', async () => {
  const heard = vi.fn()
  bus.on('REFRESH_EVENT', heard)
  vi.spyOn(goodService, 'getGoodEditDetail').mockResolvedValue(ok({ tagList: tags } as unknown as LoadedGood))
  await start(EditorPage)
  await openPage('tags', { id: '7', multiple: 1, value: tags })
  await ready()
  button('重置').click()
  button('确认').click()
  // A call's argument is itself a list of names, so two levels are flattened before looking for
  // both.
  await vi.waitFor(() => expect(heard.mock.calls.flat(2)).toEqual(expect.arrayContaining(['goodPage', 'tag'])))
  // An empty tagList is sent, not left out, and in a single request.
  expect(vi.mocked(request).mock.calls.map(([{ data }]) => data)).toEqual([{ id: '7', tagList: [] }])
})
