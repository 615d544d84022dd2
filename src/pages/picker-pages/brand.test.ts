/*
 * Types one text after another into the brand picker over a stubbed index of two brands and
 * compares the rows that remain.
 */
import { expect, test, vi } from 'vitest'
import { startPages } from '@/components/testing'
import { commonService } from '@/services/common'
import BrandPage from './brand.vue'

test('a brand is found by each of its names, not by several at once', async () => {
  const children = [
    { brandId: '1', nameEn: 'Hermès', nameCn: '爱马仕' },
    { brandId: '2', nameEn: 'Louis Vuitton', nameCn: '路易威登', brandlAliasName: 'LV 驴牌' },
  ]
  vi.spyOn(commonService, 'getBrandIndexList').mockResolvedValue({
    code: 200,
    msg: '',
    data: { list: [{ index: 'H', children }] },
  })
  await startPages({ brand: BrandPage })
  const shown = () => [...document.querySelectorAll('.item')].map((row) => row.textContent)
  await vi.waitFor(() => expect(shown()).toHaveLength(2))
  // HERM finds Hermès whatever the case, and 驴牌 hits the second word of the alias. "lv 驴" runs
  // across the space in "LV 驴牌" and finds nothing, so the names in an alias are matched one by
  // one.
  for (const [text, found] of [
    ['HERM', ['Hermès/爱马仕']],
    ['驴牌', ['Louis Vuitton/路易威登']],
    ['lv 驴', []],
    ['路易', ['Louis Vuitton/路易威登']],
  ] as const) {
    const field = document.querySelector('input')!
    field.value = text
    field.dispatchEvent(new Event('input'))
    await vi.waitFor(() => expect(shown(), text).toEqual(found))
  }
})
