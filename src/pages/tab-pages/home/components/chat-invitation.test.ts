import { expect, test, vi } from 'vitest'
import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { type Page, openPage } from '@/shell'
import { useUserStore } from '@/store/user'
import { mountInPage, page } from '@/components/testing'
import { inviteToChat } from './chat-invitation'

vi.mock('@/shell', async (original) => ({ ...(await original<typeof import('@/shell')>()), openPage: vi.fn() }))

test.each([
  ['the owner', '超级管理员', undefined, {}, 1],
  ['an owner who wants no more of it', '超级管理员', true, {}, 0],
  ['an owner who is elsewhere by now', '超级管理员', undefined, { shown: false }, 0],
  ['a salesperson', '销售', undefined, {}, 0],
])("the chat's poster and %s", async (_, name, refused, home: Partial<Page>, times) => {
  mountInPage({ render: () => null })
  const user = useUserStore()
  user.permission = { ...user.permission, role: { id: '1', name }, powerList: ['peer_group'] }
  await (refused
    ? storage.setStorage(StorageTypes.VNX_CHAT_POSTER_STATE, refused)
    : storage.removeStorage(StorageTypes.VNX_CHAT_POSTER_STATE))
  vi.mocked(openPage).mockClear()
  await inviteToChat(Object.assign(page, home))
  expect(openPage).toHaveBeenCalledTimes(times)
})
