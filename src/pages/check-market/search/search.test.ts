import { afterEach, expect, test, vi } from 'vitest'
import { startPages } from '@/components/testing'
import type { MarketSku } from '@/models/check-market'
import { checkMarketService } from '@/services/check-market'
import Search from './search.vue'

afterEach(() => void vi.restoreAllMocks())

const seen = () => document.body.textContent
const found = (...names: string[]) => ({
  code: 200,
  msg: '',
  data: names.map((skuName): MarketSku => ({ skuNo: skuName, skuName })),
})
function search(words: string) {
  const box = document.querySelector('input')!
  box.focus()
  box.value = words
  box.dispatchEvent(new Event('input'))
  box.blur()
}

test('leaving the box searches for new words only, and a late answer to the old ones is dropped', async () => {
  const ask = vi.spyOn(checkMarketService, 'getSkuListByKeyword').mockResolvedValueOnce(found('Classic Flap'))
  await startPages({ home: { render: () => null }, search: Search }).then((shell) => shell.open('search?value=flap'))
  await vi.waitFor(() => expect(seen()).toMatch(/Classic Flap.*暂无行情/))
  for (const unchanged of ['flap', '']) search(unchanged)
  expect([ask.mock.calls, seen().includes('Classic Flap')]).toEqual([[[{ keyword: 'flap' }]], true])

  let answerLate!: (answer: ReturnType<typeof found>) => void
  ask.mockReturnValueOnce(new Promise((done) => (answerLate = done)))
  search('kelly')
  await vi.waitFor(() => expect(seen()).not.toContain('Classic Flap'))
  ask.mockResolvedValueOnce(found('Birkin 25'))
  search('birkin')
  await vi.waitFor(() => expect(seen()).toContain('Birkin 25'))
  answerLate(found('Kelly 28'))
  await new Promise((done) => setTimeout(done))
  expect(seen()).not.toContain('Kelly 28')
})
