/*
 * Tests how the loaded part of a conversation grows, jumps and takes in arriving messages. The
 * store is mocked with a history of 100 messages whose id equals their time, so the ids at both
 * ends tell which stretch is loaded. `open` loads the newest page and returns `hear`, the handler
 * that the conversation registered for incoming messages, with which a test lets messages arrive
 * at a chosen moment.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { mountInPage } from '@/components/testing'
import type { VnxMessage } from '@/models/chat'
import * as link from '@/store/im/link'
import * as service from '@/store/im/messages'
import { useConversation } from './conversation'

// Has to return a function, because the conversation passes the result on to `onBeforeUnmount`.
vi.mock('@/store/im/link', () => ({ onChatMessage: vi.fn(() => () => {}) }))
vi.mock('@/store/im/messages', () =>
  Object.fromEntries(
    ['addLatestRecord', 'findMessage', 'getHistory', 'getLatestRecord', 'markRead', 'unreadOf'].map((name) => [
      name,
      vi.fn(),
    ]),
  ),
)

const message = (id: number, rest: Partial<VnxMessage> = {}): VnxMessage => ({
  messageId: id,
  messageUId: `M${id}`,
  conversationType: 1,
  targetId: 'peer',
  senderUserId: 'peer',
  messageType: 'text',
  text: `${id}`,
  sentTime: id,
  sentStatus: 'sent',
  ...rest,
})
/** The server has the messages 1 to 100. */
const all = Array.from({ length: 100 }, (_, at) => message(at + 1))

// Message 40 was the last one read and 60 came after it, which fits the 100 in the history.
beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.mocked(service.getLatestRecord).mockResolvedValue(40)
  vi.mocked(service.unreadOf).mockResolvedValue(60)
  vi.mocked(service.findMessage).mockImplementation(async (id) => all[id - 1]!)
  // Both directions leave out the message at `time` itself and take those nearest to it: before 81
  // come 61 to 80, after 40 come 41 to 60.
  vi.mocked(service.getHistory).mockImplementation(async (_, { time = Infinity, before = true, count = 20 } = {}) =>
    before
      ? all.filter(({ sentTime }) => sentTime < time).slice(-count)
      : all.filter(({ sentTime }) => sentTime > time).slice(0, count),
  )
})
async function open() {
  // The composable registers an unmount hook, so it has to run in the setup of a mounted
  // component.
  let chat!: ReturnType<typeof useConversation>
  mountInPage({ setup: () => ((chat = useConversation('peer')), () => '') })
  await chat.open()
  const [hear] = vi.mocked(link.onChatMessage).mock.lastCall!
  return {
    chat,
    hear,
    // First id, last id and number of messages; if the number fits the ids, there are neither gaps
    // nor duplicates.
    shown: () => [chat.messages.value[0]!.messageId, chat.messages.value.at(-1)!.messageId, chat.messages.value.length],
  }
}

test('the newest messages, then older ones; a page that fails is asked for again, and what was there stays', async () => {
  const { chat, shown } = await open()
  expect(shown()).toEqual([81, 100, 20])
  vi.mocked(service.getHistory).mockRejectedValueOnce(new Error('offline'))
  await chat.loadOlder()
  expect([shown(), chat.older.value]).toEqual([[81, 100, 20], 'failed'])
  // Four full pages lead down to message 1, but a full page still means `more`. Only the fifth,
  // which is empty, sets `end`.
  for (let page = 0; page < 5; page++) await chat.loadOlder()
  expect([shown(), chat.older.value]).toEqual([[1, 100, 100], 'end'])
})

test('what is said meanwhile joins the end, once, and changes where it stands; other chats say it elsewhere', async () => {
  const { chat, hear, shown } = await open()
  hear(message(101))
  // The same message with a later time replaces the first one instead of standing there twice.
  hear(message(101, { sentTime: 102 }))
  hear(message(102, { targetId: 'somebody' }))
  hear(message(90, { messageType: 'recall' }))
  // Message 3 is not loaded and is older than the first one shown, so its recall must not appear
  // at the top of the list.
  hear(message(3, { messageType: 'recall' }))
  expect(shown()).toEqual([81, 101, 21])
  expect(
    chat.messages.value.filter(({ messageType }) => messageType === 'recall').map(({ messageId }) => messageId),
  ).toEqual([90])
})

test('the way to the first new message shows those around it; new ones wait until the way back', async () => {
  const { chat, hear, shown } = await open()
  // Message 40 is fetched first, then the 20 after it. Of 30 that leaves 30 - 20 - 1 = 9 before
  // it, so the list runs from 31 to 60.
  expect(await chat.toLastRead()).toBe(true)
  expect([shown(), chat.older.value, chat.newer.value]).toEqual([[31, 60, 30], 'more', 'more'])
  // Showing 101 right below 60 would hide the gap between them. It is only remembered, and joins
  // once the newest page is loaded.
  hear(message(101))
  expect(shown()).toEqual([31, 60, 30])
  await chat.loadNewer()
  expect(shown()).toEqual([31, 80, 50])
  await chat.toNewest()
  expect([shown(), chat.newer.value]).toEqual([[81, 101, 21], 'end'])
})

test('a way that can not be found leaves the list as it is', async () => {
  const { chat, shown } = await open()
  vi.mocked(service.findMessage).mockRejectedValueOnce(new Error('offline'))
  expect(await chat.toLastRead()).toBe(false)
  expect([shown(), chat.state.value]).toEqual([[81, 100, 20], 'ready'])
})

test('what is said while the newest messages are still on their way is not lost', async () => {
  // The message comes before the answer, which lacks it. `open` has not returned yet, so the
  // handler is taken from the mock.
  vi.mocked(service.getHistory).mockImplementationOnce(async () => {
    vi.mocked(link.onChatMessage).mock.lastCall![0](message(101))
    return all.slice(-20)
  })
  const { chat, hear, shown } = await open()
  expect(shown()).toEqual([81, 101, 21])

  await chat.toLastRead()
  // The empty page sets `end`, and at that moment the messages heard meanwhile have to be added.
  vi.mocked(service.getHistory).mockImplementationOnce(async () => {
    hear(message(102))
    return []
  })
  await chat.loadNewer()
  expect([chat.newer.value, chat.messages.value.at(-1)!.messageId]).toEqual(['end', 102])
})

test('a failed way to the newest messages leaves the older ones to come', async () => {
  const { chat, shown } = await open()
  await chat.toLastRead()
  // Asks for its page at once, so the rejection set up next hits `toNewest`. As that fails, the
  // list is not replaced and the older page, 11 to 30, still counts.
  const older = chat.loadOlder()
  vi.mocked(service.getHistory).mockRejectedValueOnce(new Error('offline'))
  expect(await chat.toNewest()).toBe(false)
  await older
  expect([shown(), chat.older.value]).toEqual([[11, 60, 50], 'more'])
})

test('an own message that has not gone out hides nothing that was read above it', async () => {
  const { chat, hear } = await open()
  // Without a `messageUId` it counts as not sent. `seen` passes over it and marks message 100, the
  // last one with an id from the server.
  const failed = message(101, { messageUId: '', sentStatus: 'failed' })
  hear(failed)
  chat.seen(failed)
  expect(service.markRead).toHaveBeenLastCalledWith('peer', 100)
  expect(service.addLatestRecord).toHaveBeenLastCalledWith(100, 'peer')
})
