import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { h } from 'vue'
import { startPages } from '@/components/testing'
import { useRefreshEvent } from '@/hooks/refresh-event'
import type { OfficialResultRow } from '@/models/check-price'
import { checkPriceService } from '@/services/check-price'
import { ok } from '@/services/testing'
import { openPage } from '@/shell'
import Result from './result.vue'

const photo = vi.hoisted(() => ({ choose: (_: string) => {} }))
vi.mock('@/layout-components/picking/photo-upload.vue', () => ({
  default: {
    emits: ['uploaded'],
    setup(
      _: unknown,
      { emit, expose }: { emit: (name: string, address: string) => void; expose: (api: object) => void },
    ) {
      expose({ open: () => (photo.choose = (address) => emit('uploaded', address)) })
      return () => null
    },
  },
}))

const row = (productId: number, productName: string, brandId: number, categoryId = 1): OfficialResultRow => ({
  productId,
  productName,
  brandId,
  categoryId,
  skuNo: `HE26${productId}`,
  series: 'Sac',
  imageUrl: '/static/images/no-pic.png',
  price: 100,
})
const bags = [row(1, 'Kelly 28', 7), row(2, 'Birkin 25', 7), row(3, 'Galleria', 8)]
const recognise = vi.spyOn(checkPriceService, 'getBagListByImage')
const told = vi.fn()

beforeEach(async () => {
  recognise.mockReset().mockResolvedValue(ok(bags))
  vi.spyOn(checkPriceService, 'getFeedbackList').mockResolvedValue(ok({ resultList: [], detailList: [] }))
  vi.spyOn(checkPriceService, 'getCpBrands').mockResolvedValue(
    ok({
      bagBrandList: [{ id: 7, name: 'Hermes/爱马仕' }],
      watchBrandList: [{ id: 9, name: 'Omega' }],
      jewelryBrandList: [],
    }),
  )
  const home = { setup: () => (useRefreshEvent('officialPhoto', told), () => h('p')) }
  await startPages({ home, 'pages/official-price/result/result': Result })
})
afterEach(() => void told.mockReset())

const open = () => openPage('pages/official-price/result/result', { imageUrl: '/one.jpg' })
const shown = () => [...document.querySelectorAll('.official-row strong')].map((name) => name.textContent)
const words = () => page.getByRole('textbox')

test('words and brand filter together, also what is recognised anew', async () => {
  await open()
  await expect.poll(shown).toHaveLength(3)
  expect(told.mock.calls).toEqual([[{ image: '/one.jpg' }]])
  await page.getByText('品牌').click()
  expect(document.body.textContent).not.toContain('Omega')
  await page.getByText('爱马仕').click()
  await expect.poll(shown).toEqual(['Kelly 28', 'Birkin 25'])
  await words().fill('he262')
  expect(shown()).toHaveLength(2) // until the field is left
  ;(document.activeElement as HTMLElement).blur()
  await expect.poll(shown).toEqual(['Birkin 25'])
  await words().click()
  await page.getByRole('button', { name: '清空' }).click()
  await expect.poll(() => recognise.mock.calls.length).toBe(2)
  await expect.poll(shown).toEqual(['Kelly 28', 'Birkin 25'])

  await words().fill('nothing')
  ;(document.activeElement as HTMLElement).blur()
  await expect.poll(shown).toEqual([])
  await words().fill('')
  await expect.poll(shown).toEqual(['Kelly 28', 'Birkin 25'])
})

test('another photo begins anew, and one that could not be recognised is no photo without finds', async () => {
  await open()
  await expect.poll(shown).toHaveLength(3)
  await page.getByText('品牌').click()
  await page.getByText('爱马仕').click()
  await expect.poll(shown).toHaveLength(2)
  await words().fill('Kelly')
  await page.getByRole('button', { name: '换张图' }).click()
  recognise.mockResolvedValue({ code: 500, msg: '', data: [] })
  photo.choose('/two.jpg')
  await expect.element(page.getByText('加载失败，点击重试')).toBeVisible()
  expect(shown()).toEqual([])
  expect(document.body.textContent).not.toContain('暂无搜索结果')

  recognise.mockResolvedValue(ok([row(4, 'Speedmaster', 9, 4)]))
  await page.getByText('重新加载').click()
  await expect.poll(shown).toEqual(['Speedmaster'])
  expect(recognise.mock.lastCall![0]).toMatchObject({ imageUrl: '/two.jpg', pageIndex: 1, pageSize: 100 })
  expect(told).toHaveBeenLastCalledWith({ image: '/two.jpg' })
  await page.getByText('品牌').click()
  await expect.element(page.getByText('Omega')).toBeVisible()
  expect(document.body.textContent).not.toContain('爱马仕')
})

test('of many brands the last can be reached, and below them is a place to tap', async () => {
  const bagBrandList = Array.from({ length: 90 }, (_, id) => ({ id, name: `品牌${id}` }))
  vi.spyOn(checkPriceService, 'getCpBrands').mockResolvedValue(
    ok({ bagBrandList, watchBrandList: [], jewelryBrandList: [] }),
  )
  await open()
  await expect.poll(shown).toHaveLength(3)
  await page.getByText('品牌', { exact: true }).click()
  await expect.element(page.getByText('品牌0', { exact: true })).toBeVisible()
  expect(
    document.querySelector('.vnx-drawer')!.clientHeight - document.querySelector('.brands')!.clientHeight,
  ).toBeGreaterThan(40)
})
