import { afterEach, expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import { readVideo } from '@/device/code-reader'
import Scan from './scan.vue'

vi.mock('@/device/code-reader', () => ({ loadReader: vi.fn(), readPicture: vi.fn(), readVideo: vi.fn() }))
afterEach(() => vi.restoreAllMocks())

test('a number that only one picture shows is not believed', async () => {
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d')!
  const filming = setInterval(() => context.fillRect(0, 0, 9, 9), 20)
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(canvas.captureStream())
  const looks = ['053634951323', '4033643957383', undefined, '4033643957383']
  vi.mocked(readVideo).mockImplementation(async () => looks.shift())
  const view = mountInPage(Scan)
  await expect
    .poll(() => view.findComponent(Scan).emitted('answer'))
    .toEqual([[{ detail: { result: '4033643957383' } }]])
  clearInterval(filming)
})
