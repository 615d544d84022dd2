import { flushPromises } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import { commonService } from '@/services/common'
import { openForAnswer } from '@/shell'
import type { OwnPages } from '@/shell/testing'
import PhotoUpload from './photo-upload.vue'

vi.mock('@/shell', async (original) => ({ ...(await original<typeof import('@/shell')>()), openForAnswer: vi.fn() }))
afterEach(() => void vi.restoreAllMocks())

const stored = { code: 200, msg: '', data: 'https://pictures.example/1' }
test.each([
  ['as it is', false, undefined, stored, 'blob:photo', [[stored.data]]],
  ['cropped', true, 'blob:square', stored, 'blob:square', [[stored.data]]],
  ['whose cropping was left', true, undefined, stored, undefined, undefined],
  ['that the server refuses', false, undefined, { ...stored, code: 500 }, 'blob:photo', undefined],
  ['that does not arrive', false, undefined, undefined, 'blob:photo', undefined],
])('a photo %s', async (_, crop, square, answer, sent, given) => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.mocked(openForAnswer as OwnPages['openForAnswer']).mockResolvedValue(square)
  const upload = vi.spyOn(commonService, 'uploadFile')
  if (answer) upload.mockResolvedValue(answer)
  else upload.mockRejectedValue(new Error('offline'))
  const photo = mountInPage(PhotoUpload, { props: { crop } })
  photo.getComponent({ name: 'vnx-image-picker' }).vm.$emit('change', { tempFilePaths: ['blob:photo'] })
  await flushPromises()
  expect([upload.mock.lastCall?.[0], photo.emitted('uploaded')]).toEqual([sent, given])
})

test.each([
  ['again', 'confirm', [[stored.data]], ['blob:square', 'blob:square']],
  ['no more', 'cancel', undefined, ['blob:square']],
])('a cropped photo that did not arrive is sent %s, as the user wishes', async (_, choice, given, sent) => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.mocked(openForAnswer as OwnPages['openForAnswer'])
    .mockResolvedValueOnce('blob:square')
    .mockResolvedValueOnce(choice)
  const upload = vi.spyOn(commonService, 'uploadFile').mockResolvedValue(stored)
  upload.mockRejectedValueOnce(new Error('offline'))
  const photo = mountInPage(PhotoUpload, { props: { crop: true } })
  photo.getComponent({ name: 'vnx-image-picker' }).vm.$emit('change', { tempFilePaths: ['blob:photo'] })
  await flushPromises()
  expect([upload.mock.calls.map(([path]) => path), photo.emitted('uploaded')]).toEqual([sent, given])
})
