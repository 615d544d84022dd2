import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { h } from 'vue'
import { startPages, openPage } from '@/components/testing'
import type { OfficialResultRow } from '@/models/check-price'
import { checkPriceService } from '@/services/check-price'
import { usePage } from '@/shell'
import Search from './search.vue'

const DETAIL = 'pages/official-price/detail/detail'
const row = (productId: number) =>
  ({
    productId,
    productName: `款式${productId}`,
    skuNo: `A${productId}`,
    imageUrl: '',
    price: productId % 2 && 100,
  }) as OfficialResultRow

test('twenty rows may have more behind them; a row takes along the words that stand in the box', async () => {
  const ask = vi
    .spyOn(checkPriceService, 'getKeywordSearchList')
    .mockImplementation(async ({ pageIndex, keyword }) => ({
      code: 200,
      msg: '',
      data: keyword === 'Kelly' && pageIndex === 1 ? Array.from({ length: 20 }, (_, at) => row(at)) : [],
    }))
  const asked = () => ask.mock.calls.map(([{ keyword, pageIndex }]) => `${keyword} ${pageIndex}`)
  const Detail = {
    setup: () => {
      const { query } = usePage()
      return () => h('p', `${query.id} ${query.keyword}`)
    },
  }
  await startPages({ home: { render: () => null }, search: Search, [DETAIL]: Detail })
  await openPage('search', { key: 'Kelly' })
  await expect.poll(() => document.body.textContent).toContain('暂无 专柜价')
  for (const box of document.querySelectorAll('.data-list *')) box.scrollTop = 1e6 // whichever of them scrolls
  await expect.poll(() => document.body.textContent).toContain('没有更多了~')
  expect(asked()).toEqual(['Kelly 1', 'Kelly 2'])

  const words = page.getByRole('textbox')
  await words.fill('')
  words.element().dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  await words.fill('Birkin')
  document.querySelector<HTMLElement>('.official-row')!.click()
  await expect.poll(() => document.body.textContent).toMatch(/\d+ Birkin/)
  expect(asked()).toHaveLength(2)
})
