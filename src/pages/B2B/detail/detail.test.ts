import { flushPromises } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { mountInPage, tap } from '@/components/testing'
import type { B2BProductDetail, B2BShop } from '@/models/b2b'
import { b2bService } from '@/services/b2b'
import { ok } from '@/services/testing'
import { openPage } from '@/shell'
import { previewImages } from '@/utils/preview'
import Detail from './detail.vue'

vi.mock('@/shell', async (original) => ({ ...(await original<typeof import('@/shell')>()), openPage: vi.fn() }))
vi.mock('@/utils/preview', () => ({ previewImages: vi.fn() }))
afterEach(() => void vi.restoreAllMocks())

const refused = { code: 500, msg: '', data: null }
const item = (more: Partial<B2BProductDetail> = {}) =>
  ({
    productId: '7',
    productName: 'Kelly 28',
    peerPrice: 50000,
    productImg: '',
    imgs: [],
    shopId: '140004',
    strattachments: '盒子,防尘袋',
    originalNo: '',
    showNo: 'K7',
    skuName: '',
    ...more,
  }) as unknown as B2BProductDetail
const linkman = { name: '许曼', tel: '13900000011', weChant: 'bags' }

test('an item that did not come has no price and no actions; whom to ask for it is asked for again where that is missing', async () => {
  vi.spyOn(b2bService, 'getB2bDetail').mockResolvedValueOnce(refused).mockResolvedValue(ok(item()))
  const shop = vi
    .spyOn(b2bService, 'getShopDetails')
    .mockResolvedValueOnce(refused)
    .mockResolvedValue(ok({ name: '臻选', linkmanList: [linkman] } as unknown as B2BShop))
  const visited = vi.spyOn(b2bService, 'addUserVisitRecord').mockResolvedValue(ok(null))
  const view = mountInPage(Detail, { props: { id: '7' } })
  await flushPromises()
  expect(view.text()).toContain('加载失败')
  expect(view.text()).not.toMatch(/¥|分享|联系/)
  expect(shop).not.toHaveBeenCalled()

  await tap('重新加载')
  expect(view.text()).toMatch(/¥50000\/同行价.*Kelly 28.*商品编号K7.*盒子防尘袋/)
  expect(view.text()).not.toMatch(/进店逛逛|款式信息|下载|视频/)
  await tap('联系同行')
  expect(shop.mock.calls).toEqual([[{ shop_id: '140004' }], [{ shop_id: '140004' }]])
  expect(openPage).toHaveBeenLastCalledWith('pages/B2B/detail/components/contact-modal', { contact: [linkman] })
  expect(visited).toHaveBeenCalledExactlyOnceWith({ type: 2, productId: '7', detailType: 5 })
})

test('fifty pictures are taken, nine to a page, and each opens at its place', async () => {
  vi.spyOn(b2bService, 'getB2bDetail').mockResolvedValue(
    ok(item({ shopId: '0', imgs: Array.from({ length: 60 }, (_, at) => `blob:${at}`) })),
  )
  const shop = vi.spyOn(b2bService, 'getShopDetails')
  const view = mountInPage(Detail, { props: { id: '7' } })
  await flushPromises()
  expect(view.text()).toContain('1/6')
  await view.get('[aria-label=图片11]').trigger('click')
  const [urls, at] = vi.mocked(previewImages).mock.lastCall!
  expect([urls.length, urls[at!]]).toEqual([50, 'blob:10'])

  await tap('单图')
  expect(view.text()).toContain('1/50')
  expect(view.text()).not.toContain('店铺')
  expect(shop).not.toHaveBeenCalled()
})

test('an item that its owner has taken back says so, and offers no further try', async () => {
  vi.spyOn(b2bService, 'getB2bDetail').mockResolvedValue({ ...refused, msg: '该商品已下架' })
  const view = mountInPage(Detail, { props: { id: '7' } })
  await flushPromises()
  expect(view.text()).toContain('该商品已下架')
  expect(view.text()).not.toContain('重新加载')
})
