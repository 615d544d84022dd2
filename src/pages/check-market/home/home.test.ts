import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import type { MarketSku } from '@/models/check-market'
import { checkMarketService } from '@/services/check-market'
import { ok } from '@/services/testing'
import { openPage } from '@/shell'
import KeywordSearch from './components/keyword-search.vue'
import LatestChecks from './components/latest-checks.vue'

vi.mock('@/shell', async (original) => ({ ...(await original<typeof import('@/shell')>()), openPage: vi.fn() }))
beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const hot = (count: number, name = '热词') =>
  ok(Array.from({ length: count }, (_, at) => ({ skuName: `${name}${at}` })))
async function openSearch() {
  const box = mountInPage(KeywordSearch)
  const input = box.get('input')
  await flushPromises()
  const turn = (times = 1) => vi.advanceTimersByTimeAsync(5000 * times)
  return { box, input, turn, search: () => box.get('.go').trigger('click'), text: () => input.element.value }
}

test('hot keywords take turns and are renewed after the last', async () => {
  const ask = vi.spyOn(checkMarketService, 'getHotSkuKeywords').mockResolvedValue(hot(10))
  const { turn, text } = await openSearch()
  expect(text()).toBe('热词0')
  await turn()
  expect(text()).toBe('热词1')
  ask.mockResolvedValue(hot(10, '新词'))
  await turn(8)
  expect([text(), ask.mock.calls.length]).toEqual(['热词9', 2])
  await turn()
  expect(text()).toBe('新词0')
})

test('what the user types stays, also after a search', async () => {
  vi.spyOn(checkMarketService, 'getHotSkuKeywords').mockResolvedValue(hot(10))
  const { input, turn, text, search } = await openSearch()
  await input.trigger('focus')
  await turn(3)
  expect(text()).toBe('热词0')
  await input.trigger('blur')
  await turn()
  expect(text()).toBe('热词1')

  await input.trigger('focus')
  await input.setValue(' ')
  await search()
  expect(openPage).not.toHaveBeenCalled()
  await input.setValue('Kelly')
  await input.trigger('blur')
  await search()
  expect(openPage).toHaveBeenLastCalledWith('pages/check-market/search/search', { value: 'Kelly' })
  await turn(3)
  expect(text()).toBe('Kelly')
})

test('words typed before the first keywords have come are kept', async () => {
  let answer = (_: ReturnType<typeof hot>) => {}
  vi.spyOn(checkMarketService, 'getHotSkuKeywords').mockReturnValue(new Promise((resolve) => (answer = resolve)))
  const { input, text, turn } = await openSearch()
  await input.setValue('Kelly')
  answer(hot(10))
  await turn(2)
  expect(text()).toBe('Kelly')
})

test('nothing takes turns once the user has left, though the keywords come then', async () => {
  let answer = (_: ReturnType<typeof hot>) => {}
  vi.spyOn(checkMarketService, 'getHotSkuKeywords').mockReturnValue(new Promise((resolve) => (answer = resolve)))
  const { box } = await openSearch()
  box.unmount()
  const before = vi.getTimerCount()
  answer(hot(10))
  await flushPromises()
  expect(vi.getTimerCount()).toBe(before)
})

test.each([
  [12, [3, 3, 3]],
  [7, [3, 3, 1]],
  [2, [2]],
])('%i latest checks stand on pages of %j', async (count, pages) => {
  const style = (at: number): MarketSku => ({
    skuNo: `${at}`,
    skuName: `款式${at}`,
    price: at * 100,
    condition: '95新',
    content: at ? '刚刚有人查过' : '',
  })
  vi.spyOn(checkMarketService, 'getNewSearchMarketList').mockResolvedValue(
    ok(Array.from({ length: count }, (_, at) => style(at))),
  )
  const block = mountInPage(LatestChecks)
  await flushPromises()
  const shown = block.findAll('.checks').map((page) => page.findAll('button').length)
  expect(pages.length > 1 ? shown.slice(1, -1) : shown).toEqual(pages) // the first and the last stand there twice
  expect(block.get(`.checks:not([inert] *) > button`).text()).toMatch(/暂无行情.*1分钟前有人查过/)
})
