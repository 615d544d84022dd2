import { expect, test, vi } from 'vitest'
import { startPages, openPage, button, tap } from '@/components/testing'
import MoveSetting from '@/pages/authenticate/move-setting/move-setting.vue'
import { authenticateService } from '@/services/authenticate'

test('a setting that did not come cannot be overwritten; one that did goes out as it is', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const send = vi
    .spyOn(authenticateService, 'updateTransferSetting')
    .mockResolvedValue({ code: 200, msg: '', data: null })
  const pass = { id: '7', name: '静安仓' }
  vi.spyOn(authenticateService, 'getTransferSetting')
    .mockRejectedValueOnce(new Error('no reception'))
    .mockResolvedValue({ code: 200, msg: '', data: { pass, id: '1' } as object })
  await startPages({ home: { render: () => null }, setting: MoveSetting })
  await openPage('setting')
  await vi.waitUntil(() => button('重新加载'))
  expect(document.body.textContent).not.toContain('保存')
  await tap('重新加载', '保存')
  await vi.waitFor(() => expect(send).toHaveBeenCalledWith({ pass }))
})
