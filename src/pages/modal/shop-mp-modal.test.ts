import { beforeEach, expect, test, vi } from 'vitest'
import { startPages } from '@/components/testing'
import { saveToAlbum } from '@/device/album'
import { commonService } from '@/services/common'
import { forgetStores } from '@/store/define'
import { useUserStore } from '@/store/user'
import ShopMpModal from './shop-mp-modal.vue'

vi.mock('@/device/album', () => ({ saveToAlbum: vi.fn() }))

const dot = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')}`
const seen = () => document.querySelector('.toast-place')!.textContent
const download = () =>
  [...document.querySelectorAll<HTMLElement>('button')].find((one) => one.textContent === '下载分享海报')!.click()

beforeEach(() => {
  forgetStores()
  useUserStore().originShops = [{ shopId: '1', shopName: '静安旗舰店', shopLogo: dot }]
  // The poster's fixed pictures are no part of this test.
  Object.defineProperty(HTMLImageElement.prototype, 'decode', {
    configurable: true,
    value(this: HTMLImageElement) {
      return this.src.includes('broken') ? Promise.reject(new Error()) : Promise.resolve()
    },
  })
})

test.each([
  ['is saved, also twice with the same code', dot, undefined, '保存成功'],
  ['whose code cannot be shown', '/broken.png', undefined, '图片生成失败，请重试'],
  ['that the album refuses', dot, new Error('no permission'), '保存失败，请重试'],
])('a poster %s', async (_, postersUrl, refusal, message) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const ask = vi
    .spyOn(commonService, 'getShopSharePoster')
    .mockReset()
    .mockResolvedValue({ code: 200, msg: '', data: { postersUrl } })
  vi.mocked(saveToAlbum).mockImplementation(async () => (refusal ? Promise.reject(refusal) : 'saved'))
  await startPages({ sheet: ShopMpModal })
  for (const time of [1, 2]) {
    download()
    expect(ask).toHaveBeenCalledTimes(time)
    await vi.waitFor(() => {
      expect(seen()).toContain(message)
      expect(document.querySelector('.toast-mask')).toBeNull()
    }, 5000)
  }
})

test('a user without shops is told so', async () => {
  useUserStore().originShops = []
  await startPages({ sheet: ShopMpModal })
  download()
  await vi.waitFor(() => expect(seen()).toContain('暂无店铺'))
})
