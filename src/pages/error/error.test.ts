import { expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import { StorageTypes } from '@/configs/storage-keys'
import { copyText } from '@/device/clipboard'
import { storage } from '@/device/storage'
import ErrorLog from './index.vue'

vi.mock('@/device/clipboard', () => ({ copyText: vi.fn() }))

test('a tap copies an entry, its toggle only unfolds it', async () => {
  const entry = { time: '2025-03-01 09:30:00', url: '/api/Shop/GetShopList', statusCode: -1, data: 'request timeout' }
  await storage.setStorage(StorageTypes.VNX_ERROR_STORE, { date: '2025-03-01', list: [entry] })
  const page = mountInPage(ErrorLog)
  await vi.waitFor(() => expect(page.text()).toContain('状态:-1'))
  await page.get('article button').trigger('click')
  expect(page.get('article button').text()).toBe('收起')
  expect(copyText).not.toHaveBeenCalled()
  await page.get('article').trigger('click')
  expect(vi.mocked(copyText).mock.lastCall![0]).toBe('2025-03-01 09:30:00\n/api/Shop/GetShopList\n-1\nrequest timeout')
})
