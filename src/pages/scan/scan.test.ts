import { flushPromises } from '@vue/test-utils'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import { readVideo } from '@/device/code-reader'
import Scan from './scan.vue'

vi.mock('@/device/code-reader', () => ({ loadReader: vi.fn(), readPicture: vi.fn(), readVideo: vi.fn() }))
afterEach(() => vi.restoreAllMocks())

/** A stand-in for the phone's camera. */
function film() {
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d')!
  const filming = setInterval(() => context.fillRect(0, 0, 9, 9), 20)
  onTestFinished(() => clearInterval(filming))
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(canvas.captureStream())
}
const barcode = (text: string) => ({ text, isCertain: false })
const qrCode = (text: string) => ({ text, isCertain: true })

test.each([
  [
    'a barcode that only one picture shows is not believed',
    [barcode('053634951323'), barcode('4033643957383'), undefined, barcode('4033643957383')],
    '4033643957383',
  ],
  ['a QR code counts at once', [barcode('053634951323'), qrCode('60100148'), qrCode('60100147')], '60100148'],
])('%s', async (_, looks, result) => {
  film()
  vi.mocked(readVideo).mockImplementation(async () => looks.shift())
  const view = mountInPage(Scan)
  await expect.poll(() => view.findComponent(Scan).emitted('answer')).toEqual([[{ detail: { result } }]])
})

test('who leaves while it looks causes no error', async () => {
  film()
  const error = vi.spyOn(console, 'error')
  let look = () => {}
  vi.mocked(readVideo)
    .mockReset()
    .mockReturnValue(new Promise((done) => (look = () => done(undefined))))
  const view = mountInPage(Scan)
  await vi.waitFor(() => expect(readVideo).toHaveBeenCalled())
  view.unmount()
  look()
  await flushPromises()
  expect(error).not.toHaveBeenCalled()
})
