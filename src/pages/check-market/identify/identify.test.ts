/*
 * Takes the identify page through three photos in a row, whose answers are no match, one match and
 * a refusal, and checks what the page says after each.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import type { MarketSku } from '@/models/check-market'
import { checkMarketService } from '@/services/check-market'
import Identify from './index.vue'

afterEach(() => void vi.restoreAllMocks())

test('a photo that shows no known style can only be replaced, and the next one counts from the first page', async () => {
  const answer = (data: MarketSku[], code = 200) => ({ code, msg: '', data })
  const ask = vi.spyOn(checkMarketService, 'getSkuListByImg').mockResolvedValue(answer([]))
  const view = mountInPage(Identify, { props: { value: 'https://pictures.example/1' } })
  await vi.waitFor(() => expect(view.text()).toContain('暂无搜索结果'))
  // The offer for those who miss their style appears only next to results.
  expect(view.text()).not.toContain('没找到同款')

  const replace = (address: string) => view.getComponent({ name: 'photo-upload' }).vm.$emit('uploaded', address)
  ask.mockResolvedValue(answer([{ skuNo: 'V1', skuName: 'Kelly 28', price: 90000 }]))
  replace('https://pictures.example/2')
  await vi.waitFor(() => expect(view.text()).toMatch(/没找到同款.*Kelly 28¥90000/))
  // The new photo's address goes out with page 1, so no paging carries over from the photo before.
  expect(ask.mock.lastCall![0]).toEqual({ imgUrl: 'https://pictures.example/2', pageIndex: 1, pageSize: 20 })

  ask.mockResolvedValue(answer([], 500))
  replace('https://pictures.example/3')
  await vi.waitFor(() => expect(view.text()).toContain('加载失败'))
  // A refused answer must clear the earlier match, yet must not read as an empty result.
  expect(view.text()).not.toMatch(/Kelly|暂无搜索结果/)
})
