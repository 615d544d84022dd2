/*
 * Plays the device's messaging plugin to the chat store and follows what is connected, stored,
 * shown and reported, above all when one user of a phone follows another. The code under test
 * registers its listeners with the fake plugin, and the tests call them through `tell` for the
 * state of the connection and `bring` for messages. Before each test the services are set to
 * refuse, so a test replaces only the answers that it needs. The first import puts a database in
 * place before the storage module loads.
 */
import 'fake-indexeddb/auto'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { messaging } from '@/device/messaging'
import { storage } from '@/device/storage'
import { ConnectState, type VnxMessage } from '@/models/chat'
import { chatService } from '@/services/chat'
import { imService } from '@/services/im'
import { ok } from '@/services/testing'
import { forgetStores } from '@/store/define'
import { useUserStore } from '@/store/user'
import { connectSession } from '@/store/session'
import { useImStore } from '.'
import { onChatMessage } from './link'
import { deliver, markRead, sendPicture } from './messages'
import { initChatOpenState, updateUserDetail } from './people'

type Status = Parameters<Parameters<typeof messaging.addListener>[1]>[0] & { status: number; refused?: boolean }
const plugin = vi.hoisted(() => ({
  tell: (_: object) => {},
  bring: (_: object) => {},
  markRead: vi.fn(async (_: object) => {}),
  connect: vi.fn(async (_: { token: string; userId: string }) => {}),
  disconnect: vi.fn(async () => {}),
  unread: vi.fn(async () => ({ count: 3 })),
  save: vi.fn(async (draft: object) => draft),
  send: vi.fn(async (message: object) => ({ code: 0, message })),
  addListener: vi.fn(),
}))
vi.stubGlobal('addEventListener', () => {})
vi.mock('@/device/messaging', () => ({ messaging: plugin, needsKey: false }))

const getToken = vi.spyOn(imService, 'getUserToken')
plugin.addListener.mockImplementation(async (event: string, hear: (change: Status) => void) => {
  plugin[event === 'status' ? 'tell' : 'bring'] = hear as never
})
function signIn(userId: string) {
  const user = useUserStore()
  user.setUser({ userId, token: userId } as never)
  user.permission.powerList = ['peer_group']
  getToken.mockImplementation(async () => ok({ userToken: `chat of ${useUserStore().user.userId}` }))
}
const logins = () => plugin.connect.mock.calls.map(([{ token, userId }]) => [token, userId])

beforeEach(async () => {
  vi.spyOn(console, 'info').mockReturnValue()
  const refused = async () => ({ code: 500, msg: '', data: null })
  vi.spyOn(imService, 'getConversationUsers').mockImplementation(refused)
  vi.spyOn(imService, 'getChatNotice').mockImplementation(refused)
  vi.spyOn(imService, 'getCountDownInfo').mockImplementation(refused)
  vi.spyOn(chatService, 'getUserInfo').mockImplementation(refused)
  await useImStore().logout()
  forgetStores()
  connectSession()
  vi.clearAllMocks()
  plugin.connect.mockResolvedValue()
})

test('the next user of a phone has a token of his own, even if the former one could not disconnect', async () => {
  signIn('boss')
  await useImStore().init()
  plugin.disconnect.mockRejectedValueOnce(new Error('offline'))
  useUserStore().logout()
  await useImStore().logout()
  expect([useImStore().token, await storage.getStorage('VNX_CHAT_TOKEN')]).toEqual(['', undefined])
  signIn('chenhao')
  await useImStore().init()
  expect(logins()).toEqual([
    ['chat of boss', 'boss'],
    ['chat of chenhao', 'chenhao'],
  ])
})

test("a connection that is still being made when somebody signs out is none of the next user's", async () => {
  signIn('boss')
  let answer = () => {}
  getToken.mockImplementationOnce(() => new Promise((done) => (answer = () => done(ok({ userToken: 'late' })))))
  const begun = useImStore().init()
  await vi.waitFor(() => expect(getToken).toHaveBeenCalled())
  useUserStore().logout()
  void useImStore().logout()
  answer()
  await begun
  expect([logins(), await storage.getStorage('VNX_CHAT_TOKEN')]).toEqual([[], undefined])
  signIn('chenhao')
  await useImStore().init()
  expect(logins()).toEqual([['chat of chenhao', 'chenhao']])
})

test('what failed is tried again when the chat is entered; a refused token is fetched anew, once', async () => {
  signIn('boss')
  getToken.mockRejectedValueOnce(new Error('offline'))
  await useImStore().init()
  expect([logins(), useImStore().connectState]).toEqual([[], ConnectState.lost])
  await useImStore().init()
  expect(logins()).toHaveLength(1)
  plugin.tell({ status: ConnectState.lost, refused: true })
  await vi.waitFor(() => expect(logins()).toHaveLength(2))
  plugin.tell({ status: ConnectState.lost, refused: true })
  expect(getToken).toHaveBeenCalledTimes(3)
  await useImStore().init()
  expect(getToken).toHaveBeenCalledTimes(4)
  plugin.tell({ status: ConnectState.connected })
})

test('a connection that could not be begun is begun again when the chat is entered', async () => {
  signIn('boss')
  plugin.connect.mockRejectedValueOnce(new Error('no network'))
  await useImStore().init()
  expect(useImStore().connectState).toBe(ConnectState.lost)
  await useImStore().init()
  expect(logins()).toHaveLength(2)
})

test('what was read on a bad line counts as read once the line is back', async () => {
  signIn('boss')
  await useImStore().init()
  plugin.markRead.mockRejectedValueOnce(new Error('offline'))
  await markRead('peer', 5)
  plugin.markRead.mockClear()
  plugin.tell({ status: ConnectState.connected })
  await vi.waitFor(() => expect(plugin.markRead).toHaveBeenCalledWith({ targetId: 'peer', time: 5 }))
  await vi.waitFor(() => expect(useImStore().reads).toEqual({}))
})

test('what somebody has read is not reported for the next user of the phone', async () => {
  signIn('boss')
  await useImStore().init()
  plugin.markRead.mockRejectedValue(new Error('offline'))
  await markRead('peer', 5)
  let fail = () => {}
  plugin.markRead.mockImplementationOnce(() => new Promise((_, reject) => (fail = () => reject(new Error('offline')))))
  const reading = markRead('other', 6)
  await useImStore().logout()
  plugin.markRead.mockReset()
  signIn('chenhao')
  await useImStore().init()
  fail()
  await reading
  expect(plugin.markRead).not.toHaveBeenCalled()
})

test('who signs in while a message is on its way sees nothing of it', async () => {
  signIn('boss')
  const heard = vi.fn()
  onTestFinished(onChatMessage(heard))
  plugin.send.mockImplementationOnce(async (message) => {
    signIn('chenhao')
    return { code: -1, message }
  })
  await deliver({ messageId: 1, senderUserId: 'boss', messageType: 'text' } as VnxMessage)
  expect(heard.mock.calls.map(([{ sentStatus }]) => sentStatus)).toEqual(['sending'])
})

test('once a message of a muted user goes out, the chat knows that he may write again', async () => {
  signIn('boss')
  useImStore().bannedInfo = { status: false, restDay: 3 }
  vi.spyOn(imService, 'getUserForbidState').mockResolvedValue(ok({ status: true }))
  await deliver({ messageId: 1, senderUserId: 'boss', messageType: 'text' } as VnxMessage)
  await vi.waitFor(() => expect(useImStore().bannedInfo).toEqual({ status: true }))
})

test('what was read on another phone no longer counts as new once the chat is entered', async () => {
  signIn('boss')
  await useImStore().init()
  plugin.tell({ status: ConnectState.connected })
  await vi.waitFor(() => expect(useImStore().unread).toBe(3))
  plugin.unread.mockResolvedValue({ count: 0 })
  await useImStore().init()
  await vi.waitFor(() => expect(useImStore().unread).toBe(0))
})

test("what was saved of the profile isn't undone by the copy of an earlier day", async () => {
  signIn('boss')
  await storage.setStorage('VNX_CONVERSATION_SELF', { userId: 'boss', userName: '旧名' })
  await useImStore().init()
  await vi.waitFor(() => expect(useImStore().userDetail.userName).toBe('旧名'))
  updateUserDetail({
    userId: 'boss',
    userName: '新名',
    portraitUrl: 'a.png',
    wechatQrCodeUrl: '',
    responsible: '',
    mobileNo: '',
  })
  const asked = vi.mocked(chatService.getUserInfo)
  asked.mockClear()
  await useImStore().init()
  await vi.waitFor(() => expect(asked).toHaveBeenCalled())
  expect(useImStore().userDetail.userName).toBe('新名')
})

test('what the system tells about a member renews him, whatever its kind; another channel of the group is not ours', async () => {
  signIn('boss')
  await useImStore().init()
  const heard: unknown[] = []
  onTestFinished(onChatMessage(({ text }) => heard.push(text)))
  const asked = vi.mocked(imService.getConversationUsers)
  asked.mockClear()
  const bring = (message: object) => plugin.bring({ message: { senderUserId: '1', targetId: '1', ...message } })
  const group = { conversationType: 10, targetId: 'VNX_ERP_Group' }
  bring({ ...group, channelId: 'VNX10001', text: '早' })
  bring({ ...group, channelId: 'OTHER', text: '别处' })
  bring({ conversationType: 1, text: '在吗' })
  for (const conversationType of [1, 6])
    bring({ conversationType, senderUserId: 'vnx001', targetId: 'vnx001', text: '{"userId":"7"}' })
  expect(heard).toEqual(['早', '在吗'])
  expect(asked.mock.calls).toEqual([[{ userId: '7' }], [{ userId: '7' }]])
})

test.each([
  ['2024/1/5 9:00:00', { openDate: '2024-01-05 09:00:00', allowed: true }],
  ['2099/1/5 9:00:00', { openDate: '2099-01-05 09:00:00', allowed: false }],
  ['即日起', { openDate: '即日起', allowed: true }],
  [undefined, undefined],
])('the group that opens on %s', async (openDate, state) => {
  await storage.removeStorage('VNX_CHAT_OPEN_TIME')
  vi.mocked(imService.getCountDownInfo).mockResolvedValue(ok({ openDate }))
  await initChatOpenState()
  expect(useImStore().openInfo).toEqual(state)
})

test.each(['https://store/bag.jpg', '/_capacitor_content_/media/external/images/media/1'])(
  'a question about the picture %s is kept at once, however long that takes to load, and reads no file of this phone',
  async (remote) => {
    vi.stubGlobal('Image', class {})
    vi.useFakeTimers()
    onTestFinished(() => void vi.useRealTimers())
    void sendPicture('peer', remote, '求细节')
    await vi.advanceTimersByTimeAsync(1000)
    expect(plugin.save).toHaveBeenCalledWith(expect.objectContaining({ remote, extra: '{"text":"求细节"}' }))
  },
)

test('copies that an older build has stored as something else keep nobody from his profile, without which he may not write', async () => {
  signIn('boss')
  for (const key of ['VNX_CONVERSATION_USERS', 'VNX_CONVERSATION_SELF', 'VNX_TOP_RECORD_USER'])
    await storage.setStorage(key, 5)
  vi.mocked(chatService.getUserInfo).mockResolvedValue(ok({ userId: 'boss', userName: '林婉清' }))
  await useImStore().init()
  await vi.waitFor(() => expect(useImStore().userDetail.userName).toBe('林婉清'))
  expect(useImStore().topUserInfo.list).toEqual([])
})
