/*
 * Tests the unread counts in the list of conversations when chats are read elsewhere or opened in
 * vain. The store functions are mocked: `getConversations` gives the rows with their first counts,
 * and `unreadOf` gives the current count of one chat, which the list takes over later.
 */
import { expect, test, vi } from 'vitest'
import { mountInPage, startPages, tapIn, textsOf } from '@/components/testing'
import { goBack } from '@/shell'
import { useImStore } from '@/store/im'
import * as service from '@/store/im/messages'
import Conversations from './conversation.vue'

vi.mock('@/store/im/link', () => ({ getAllUnRead: async () => {}, onChatMessage: () => () => {} }))
vi.mock('@/store/im/messages', () => ({
  CONVERSATIONS: 50,
  getConversation: vi.fn(),
  getConversations: vi.fn(),
  unreadOf: vi.fn(),
}))

test("a chat that was read where it wasn't opened from the list counts nothing new there, and keeps its place", async () => {
  const im = useImStore()
  im.unread = 3
  im.channelUsers = Object.fromEntries(
    ['甲', '乙'].map((userName) => [userName, { userId: userName, userName, portraitUri: '', mobileNo: '' }]),
  )
  vi.mocked(service.getConversations).mockResolvedValue([
    { targetId: '甲', unreadCount: 1, operationTime: 2 },
    { targetId: '乙', unreadCount: 2, operationTime: 1 },
  ])
  // 乙 has been read meanwhile and 甲 has not. The list shows this only after the total in the store
  // changes below.
  vi.mocked(service.unreadOf).mockImplementation(async (targetId) => (targetId === '甲' ? 1 : 0))
  const page = mountInPage(Conversations)
  const rows = () => page.findAll('.conversation').map((row) => row.text())
  await expect.poll(rows).toEqual(['甲1', '乙2'])
  im.unread = 1
  await expect.poll(rows).toEqual(['甲1', '乙'])
})

test('a chat that was opened but not read keeps its count', async () => {
  vi.mocked(service.getConversations).mockResolvedValue([{ targetId: '甲', unreadCount: 2, operationTime: 2 }])
  const unread = vi.mocked(service.unreadOf).mockResolvedValue(2)
  // The chat page only renders a failure text and marks nothing as read.
  await startPages({ list: Conversations, 'pages/chat/single-chat': { render: () => '加载失败' } })
  // The count is changed while the chat is open. The first return still finds 2, which the second
  // round checks at its start; the second finds 0, and the badge goes away.
  for (const count of [2, 0]) {
    await expect.poll(() => textsOf('.conversation i')).toEqual(['2'])
    await tapIn('.conversation', '2')
    unread.mockResolvedValue(count)
    await goBack()
  }
  await expect.poll(() => textsOf('.conversation i')).toEqual([])
})
