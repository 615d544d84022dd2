import { expect, test, vi } from 'vitest'
import { openPage, startPages } from '@/components/testing'
import type { B2BShop } from '@/models/b2b'
import { b2bService } from '@/services/b2b'
import Shop from './list.vue'

test('a shop whose name did not come is asked for again with its goods', async () => {
  vi.spyOn(b2bService, 'searchProductList')
    .mockResolvedValueOnce({ code: 0, msg: '', data: null })
    .mockResolvedValue({ code: 200, msg: '', data: { list: [], total: 0 } })
  const shop = vi.spyOn(b2bService, 'getShopDetails').mockResolvedValue({ code: 0, msg: '', data: null })
  await startPages({ home: { render: () => null }, shop: Shop })
  await openPage('shop', { shopId: '1' })
  const retry = () =>
    [...document.querySelectorAll('button')].find(({ textContent }) => textContent.includes('重新加载'))!
  await vi.waitFor(() => expect(retry()).toBeTruthy())
  await vi.waitFor(() => expect(shop).toHaveBeenCalledTimes(2))
  shop.mockResolvedValue({ code: 200, msg: '', data: { name: '臻选奢品汇', linkmanList: [] } as unknown as B2BShop })
  retry().click()
  await vi.waitFor(() => expect(document.querySelector('.shop-head')!.textContent).toContain('臻选奢品汇'))
})
