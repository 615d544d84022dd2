/*
 * Tests the buttons that save or share a card for each payment code, and the swiper that shows the
 * codes one at a time. Sharing, saving and toasts are mocked, so results are read from the calls
 * those mocks received, while the cards themselves are really drawn. `run` presses a button by its
 * label and returns once the work has ended, so a test can press again straight away.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { shareFiles } from '@/device/share'
import type { CollectionQrCode } from '@/models/payment-code'
import { saveImage } from '@/utils/save-media'
import { showToast } from '@/utils/toast'
import { mountInPage } from '../testing'
import PaymentCodeActions from './payment-code-actions.vue'
import ReceiptCodeSwiper from './receipt-code-swiper.vue'

// Vitest moves these calls above the imports, so the components get the mocks as well.
vi.mock('@/device/share', () => ({ shareFiles: vi.fn() }))
vi.mock('@/utils/save-media', () => ({ saveImage: vi.fn() }))
vi.mock('@/utils/toast', () => ({ showToast: vi.fn(), hideToast: vi.fn() }))

const code = (qrCodeUrl: string, payStatus = 1): CollectionQrCode => ({
  qrCodeUrl,
  payAmount: 100,
  accountName: '门店账户',
  expiresTime: '2024-09-04T18:00:00',
  payStatus,
})
const lastToast = () => vi.mocked(showToast).mock.lastCall?.[0].message

// The mocks are shared by the whole file, and the tests count calls and read the last one.
beforeEach(() => void vi.clearAllMocks())

async function run(actions: ReturnType<typeof mountInPage>, name: string) {
  await actions
    .findAll('button')
    .find((button) => button.text() === name)!
    .trigger('click')
  // The first button is disabled while work is under way, whichever of them was pressed, so its
  // state tells when that has ended.
  await vi.waitFor(() => expect(actions.get('button').attributes('disabled')).toBeUndefined(), 5000)
  await flushPromises()
}
const mountActions = (codes: CollectionQrCode[]) => mountInPage(PaymentCodeActions, { props: { codes } })

test('saves a card for each code, and the same ones again', async () => {
  const actions = mountActions([code('https://pay.example/1'), code('https://pay.example/2')])
  await run(actions, '保存至相册')
  await run(actions, '保存至相册')
  const pictures = vi.mocked(saveImage).mock.calls.map(([picture]) => picture)
  expect(pictures).toHaveLength(4)
  expect(pictures[0]).toMatch(/^data:image\/png/)
  expect(pictures[1]).not.toBe(pictures[0])
  // The second press must give the same two pictures in the same order.
  expect(pictures.slice(2)).toEqual(pictures.slice(0, 2))
  expect(lastToast()).toBe('保存成功')
})

test('a failure is told, and the next try starts afresh', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // 5000 characters are more than a QR code can hold, so drawing fails and saveImage is never
  // reached.
  const actions = mountActions([code('x'.repeat(5000))])
  await run(actions, '保存至相册')
  expect([lastToast(), vi.mocked(saveImage).mock.calls.length]).toEqual(['保存失败', 0])

  await actions.setProps({ codes: [code('https://pay.example/1')] })
  // Now drawing succeeds and saving fails, but only once, so the next press has to get through.
  vi.mocked(saveImage).mockRejectedValueOnce(new Error('no access'))
  await run(actions, '保存至相册')
  expect(lastToast()).toBe('保存失败')
  await run(actions, '保存至相册')
  expect(lastToast()).toBe('保存成功')
})

test('closing the share sheet is no failure', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.mocked(shareFiles).mockRejectedValueOnce(new DOMException('', 'AbortError'))
  const actions = mountActions([code('https://pay.example/1')])
  await run(actions, '分享二维码')
  // The whole list of calls is compared: after the loading toast, an AbortError adds no message of
  // failure or success.
  expect(vi.mocked(showToast).mock.calls).toEqual([[{ type: 'loading', message: '下载中' }]])
  await run(actions, '分享二维码')
  expect(lastToast()).toBe('分享成功')
})

test('a browser that shares no pictures says so', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.mocked(shareFiles).mockRejectedValueOnce(new DOMException('此浏览器不能分享图片', 'NotSupportedError'))
  await run(mountActions([code('https://pay.example/1')]), '分享二维码')
  expect(lastToast()).toBe('此浏览器不能分享图片')
})

test('arrows lead to the codes beside the current one', async () => {
  const swiper = mountInPage(ReceiptCodeSwiper, { props: { images: [] } })
  const arrows = () => swiper.findAll('.arrow').map((arrow) => arrow.attributes('aria-label'))
  expect(arrows()).toEqual([])
  await swiper.setProps({ images: [code('1'), code('2', 2)] })
  expect(arrows()).toEqual(['下一个'])
  // The `T` of the given time is shown as a space.
  expect(swiper.text()).toContain('2024-09-04 18:00:00 前支付有效')
  await swiper.get('.next').trigger('click')
  await vi.waitFor(() => expect(arrows()).toEqual(['上一个']))
  expect(swiper.text()).toContain('2/2')
  // The second code is on show when it is taken away. The swiper has to settle on the one that is
  // left, without counter or arrows.
  await swiper.setProps({ images: [code('1')] })
  await vi.waitFor(() => expect(swiper.text()).not.toContain('/'))
  expect(arrows()).toEqual([])
})
