import { afterEach, expect, test, vi } from 'vitest'
import { wechat } from '@/device/wechat'
import { showToast } from './toast'
import { shareCard } from './wechat'

vi.mock('@/device/wechat', () => ({ wechat: { shareMiniProgram: vi.fn() } }))
vi.mock('./toast', () => ({ showToast: vi.fn() }))
afterEach(() => void vi.clearAllMocks())

test.each([
  ['-100', [{ message: '未安装微信，请先安装微信后分享' }]],
  ['UNIMPLEMENTED', [{ message: '请在手机上使用微信分享' }]],
  ['-2', undefined],
])('a card that fails with %s', async (code, said) => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.mocked(wechat.shareMiniProgram).mockRejectedValue({ code })
  await shareCard({ title: '', picture: '', id: '', path: '', url: '' })
  expect(vi.mocked(showToast).mock.lastCall).toEqual(said)
})
