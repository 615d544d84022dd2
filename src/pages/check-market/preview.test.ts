import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { startPages } from '@/components/testing'
import type { PreviewImageItem } from '@/models/check-market'
import { chatService } from '@/services/chat'
import { openPage } from '@/shell'
import { toUrl } from '@/shell/address'
import { useUserStore } from '@/store/user'
import { confirm } from '@/utils/dialogs'
import Preview from './preview.vue'

vi.mock('@/shell', async (original) => ({ ...(await original<typeof import('@/shell')>()), openPage: vi.fn() }))
vi.mock('@/utils/dialogs', () => ({ confirm: vi.fn() }))
beforeEach(() => void vi.clearAllMocks())

const image = 'https://pictures.example/2?a=1&b=2'
const urls: PreviewImageItem[] = [
  { url: 'https://pictures.example/1' },
  {
    url: image,
    user: { userId: '9', userName: '梁思远', portraitUri: '' },
    sentTime: new Date(2024, 2, 5, 9, 30).getTime(),
  },
]

test.each([
  ['without the right', [], '138', 'confirm', undefined],
  ['who takes part', ['peer_group'], '138', 'confirm', ['pages/chat/single-chat', { targetId: '9', url: image }]],
  ['who has no profile yet', ['peer_group'], '', 'confirm', ['pages/chat/user-init', { redirect: '9', image }]],
  ['who wants none', ['peer_group'], '', 'cancel', undefined],
] as const)(
  'the sender of the picture on show is reached by a user %s as he may',
  async (_, rights, mobileNo, answer, opened) => {
    vi.spyOn(chatService, 'getUserInfo').mockResolvedValue({
      code: 200,
      msg: '',
      data: { userId: '1', userName: '', portraitUri: '', mobileNo },
    })
    vi.mocked(confirm).mockResolvedValue(answer)
    useUserStore().permission.powerList = [...rights]
    const shell = await startPages({ home: { render: () => null }, preview: Preview })
    await shell.open(toUrl('preview', { urls, current: 1 }))
    const header = document.querySelector('[data-path=preview] header')!
    expect(header.textContent).toBe('梁思远2024/03/05 09:30:00聊商品细节')
    header.querySelector<HTMLElement>('.chat')!.click()
    await flushPromises()
    expect(vi.mocked(openPage).mock.lastCall).toEqual(opened)
  },
)
