import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { type ChatMember, type ChatProfileForm, type ChatUser, SuperTargetId } from '@/models/chat'
import { chatService } from '@/services/chat'
import { imService } from '@/services/im'
import { inForm } from '@/store/kept'
import { useUserStore } from '@/store/user'
import { session } from '@/utils/request/session'
import { serverNow } from '@/utils/clock'
import { readTime, timeOf } from '@/utils/day'
import type { ApiResponse } from '@/utils/request/types'
import { useImState } from './state'

// The members of the chat, its notices, and whether the user may write.

/** The picture that the chat's server sets for users without one. */
const nobody = import.meta.env.VITE_CHAT_DEFAULT_PORTRAIT || undefined

/** Shows the copy from the last time, then the server's answer. Answers after a sign-out are ignored. */
async function loadAndKeep<Data, Value>(
  key: string,
  initial: Value,
  load: () => Promise<ApiResponse<Data>>,
  of: (data: Data) => Value,
  show: (value: Value) => void,
) {
  const number = session.number()
  const isCurrentUser = () => number === session.number()
  try {
    const copy = await storage.getStorage(key).catch(console.error)
    if (copy && isCurrentUser()) show(inForm(copy, initial))
    const { code, data } = await load()
    if (code !== 200 || !data || !isCurrentUser()) return
    const value = of(data)
    show(value)
    await storage.setStorage(key, value)
  } catch (error) {
    console.error(error)
  }
}

const shortName = (name = '') => {
  const at = name.lastIndexOf('(商户)')
  return at < 0 ? name : name.slice(0, at) + name.slice(at + '(商户)'.length)
}
export const initChannelUsers = () =>
  loadAndKeep(
    StorageTypes.VNX_CONVERSATION_USERS,
    {} as Record<string, ChatUser>,
    () => imService.getConversationUsers({ groupId: SuperTargetId }),
    (users) =>
      Object.fromEntries(
        users.map((user): [string, ChatUser] => [user.userId, { ...user, userName: shortName(user.userName) }]),
      ),
    (users) => (useImState().channelUsers = users),
  )
/** Loads a member who is new, or has changed his name or picture. */
export async function getSingleUser(userId: string) {
  const answer = await imService.getConversationUsers({ userId }).catch(console.error)
  const user = answer?.code === 200 && answer.data?.[0]
  if (!user) return
  const im = useImState()
  im.channelUsers[userId] = user
  await storage.setStorage(StorageTypes.VNX_CONVERSATION_USERS, im.channelUsers).catch(console.error)
}

type Profile = Required<ChatUser>
function showOwn(user: Profile) {
  const im = useImState()
  Object.assign(im.userDetail, user)
  im.channelUsers[user.userId] = { ...im.channelUsers[user.userId], ...user }
}
/** The user's own profile. For his forms, missing values are empty texts. */
export const ownOf = ({
  userId,
  userName = '',
  portraitUri = '',
  mobileNo = '',
  responsible = '',
  wechatQrCodeUrl = '',
}: ChatUser): Profile => ({
  userId,
  userName,
  portraitUri: portraitUri === nobody ? '' : portraitUri,
  mobileNo,
  responsible,
  wechatQrCodeUrl,
})
export const getUserDetail = () =>
  loadAndKeep(
    StorageTypes.VNX_CONVERSATION_SELF,
    ownOf({ userId: '' }),
    () => chatService.getUserInfo(),
    ownOf,
    showOwn,
  )
/** Shows the user's profile once it has loaded. */
export const showProfile = (user: ChatUser) => showOwn(ownOf(user))
/**
 * Shows the profile that the user has saved. The phone's copies change, too, because they are shown first the next
 * time.
 */
export function updateUserDetail({ portraitUrl: portraitUri, updateStatus: _, ...user }: ChatProfileForm) {
  showOwn({ ...user, portraitUri })
  const { userDetail, channelUsers } = useImState()
  for (const [key, value] of [
    [StorageTypes.VNX_CONVERSATION_SELF, userDetail],
    [StorageTypes.VNX_CONVERSATION_USERS, channelUsers],
  ] as const)
    storage.setStorage(key, value).catch(console.error)
}

export const getTopUsers = () =>
  loadAndKeep(
    StorageTypes.VNX_TOP_RECORD_USER,
    { list: [] as ChatMember[], total: 0 },
    () => imService.getChatUserList({ pageIndex: 1, pageSize: 6, keyWords: '', filterMobileNo: true }),
    ({ list, count: total }) => ({ list: list ?? [], total: total ?? 0 }),
    (users) => (useImState().topUserInfo = users),
  )
export const getPrivateWarning = () =>
  loadAndKeep(
    StorageTypes.VNX_CONVERSATION_WARING,
    '',
    imService.getPrivateWarning,
    (text) => text,
    (text) => (useImState().privateWarning = text),
  )

/** Loads whether the user may write. */
export async function getUserForbidState() {
  const im = useImState()
  const answer = await imService
    .getUserForbidState({ userCode: im.userDetail.userId || useUserStore().user.userId })
    .catch(console.error)
  if (answer?.code === 200 && answer.data) im.bannedInfo = answer.data
}

export async function initNotice() {
  const [read, answer] = await Promise.all([
    storage.getStorage<string>(StorageTypes.VNX_CHAT_NOTICE_PREVIEW).catch(console.error),
    imService.getChatNotice(),
  ]).catch((error) => (console.error(error), []))
  if (answer?.code === 200 && answer.data)
    useImState().noticeInfo = { ...answer.data, visible: !read || read !== answer.data.id }
}
export function readNotice() {
  const { noticeInfo } = useImState()
  if (!noticeInfo) return
  noticeInfo.visible = false
  storage.setStorage(StorageTypes.VNX_CHAT_NOTICE_PREVIEW, noticeInfo.id).catch(console.error)
}

/** Whether the group's opening time has passed. A time that can't be read counts as passed. */
const isPast = (openDate: string) => (readTime(openDate) ?? 0) <= serverNow()
/** Loads the group's opening time. It may change until the group has opened, which is final. */
export async function initChatOpenState() {
  const im = useImState()
  try {
    const kept = await storage.getStorage<{ openDate: string }>(StorageTypes.VNX_CHAT_OPEN_TIME).catch(console.error)
    if (kept?.openDate) im.openInfo = { ...kept, allowed: isPast(kept.openDate) }
    if (im.openInfo?.allowed) return
    const { code, data } = await imService.getCountDownInfo()
    if (code !== 200 || !data?.openDate) return
    const time = readTime(data.openDate)
    im.openInfo = { openDate: time ? timeOf(time) : data.openDate, allowed: isPast(data.openDate) }
    if (time) await storage.setStorage(StorageTypes.VNX_CHAT_OPEN_TIME, im.openInfo)
  } catch (error) {
    console.error(error)
  }
}
/** Checks whether the group has opened meanwhile. If not, its opening time is loaded again. */
export function refreshOpenState() {
  const { openInfo } = useImState()
  if (openInfo) openInfo.allowed = isPast(openInfo.openDate)
  if (!openInfo?.allowed) void initChatOpenState()
}
