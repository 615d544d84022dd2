import { StorageTypes } from '@/configs/storage-keys'
import { type Draft, messaging } from '@/device/messaging'
import { isLocalFile, removeLocalFile } from '@/device/files'
import { storage } from '@/device/storage'
import {
  type ImageMessageExtra,
  type VnxMessage,
  ConversationType,
  SuperTargetId,
  isFresh,
  messagePicture,
  placeOf,
} from '@/models/chat'
import { commonService } from '@/services/common'
import { imService } from '@/services/im'
import { createQueue } from '@/shell/queue'
import { useUserStore } from '@/store/user'
import { get7NiuThumbnail } from '@/utils/image-address'
import { showToast } from '@/utils/toast'
import { ensureConnected, getAllUnRead, getUltraUnRead, notifyChatViews } from './link'
import { getUserForbidState } from './people'
import { useImState } from './state'

// Sends and loads messages. A conversation is named by the id of the group or of the other user. Views learn of changes
// by `onChatMessage`.

/** The messaging service's codes for failures. */
const BANNED = [20106, 24408]
const TOO_LATE = 25108
/** The number of conversations that are loaded at a time. */
export const CONVERSATIONS = 50

/** In ms: a message doesn't wait longer for the size of its picture, because the user may leave or close the app. */
const SIZE_WITHIN = 1000
/**
 * The size of a picture, which keeps its place while it loads; empty if it isn't known soon. A picture from the web is
 * measured by its thumbnail, which loads faster and has the same proportions.
 */
const sizeOf = (address: string) =>
  new Promise<ImageMessageExtra>((done) => {
    setTimeout(done, SIZE_WITHIN, {})
    const picture = new Image()
    picture.onload = () => done({ width: picture.naturalWidth, height: picture.naturalHeight })
    picture.onerror = () => done({})
    picture.src = get7NiuThumbnail(address, messagePicture)
  })

/** Pictures are uploaded one after the other, so that they arrive in order. */
const inTurn = createQueue()
/** It may take long: nobody waits for it. */
const upload = (address: string) => inTurn(() => commonService.uploadFile(address, () => true))

const underWay = new Set<number>()
/** Shows how the user's own message stands, but to nobody who has signed in meanwhile. */
const showOwn = (message: VnxMessage) => message.senderUserId === useUserStore().user.userId && notifyChatViews(message)
/** Sends a stored message, also after a failure. Its picture is uploaded first, but only once. */
export async function deliver(message: VnxMessage) {
  if (underWay.has(message.messageId)) return
  underWay.add(message.messageId)
  let now: VnxMessage = { ...message, sentStatus: 'sending' }
  showOwn(now)
  try {
    if (now.messageType === 'image' && !now.remote) {
      const { code, data } = await upload(now.local!)
      if (code !== 200 || !data) throw new Error('the picture was not taken')
      removeLocalFile(now.local!)
      now = { ...now, remote: data, local: undefined }
    }
    const { code, message: sent } = await messaging.send(now)
    now = { ...now, ...sent, sentStatus: code === 0 ? 'sent' : 'failed' }
    const isBanned = BANNED.includes(code)
    if (isBanned) showToast({ message: '您已被禁言' })
    const isFreed = code === 0 && useImState().bannedInfo?.status === false
    if (isBanned || isFreed) void getUserForbidState()
  } catch (error) {
    console.error(error)
    now = { ...now, sentStatus: 'failed' }
  }
  underWay.delete(message.messageId)
  showOwn(now)
}

/** Stores a message on the phone and begins to send it. Once this resolves, the message can't get lost. */
async function say(targetId: string, content: Pick<Draft, 'messageType' | 'text' | 'remote' | 'local' | 'extra'>) {
  const conversationType = targetId === SuperTargetId ? ConversationType.group : ConversationType.private
  const message = await messaging.save({
    conversationType,
    ...placeOf(targetId),
    senderUserId: useUserStore().user.userId,
    ...content,
  })
  void deliver(message)
  return message
}
export const sendText = (targetId: string, text: string) => say(targetId, { messageType: 'text', text })
/**
 * Sends a picture from the phone or from the web, with or without a text. The address may be a peer's, who gets his picture
 * back with a question: a path on this phone that he has written must not be read and uploaded.
 */
export async function sendPicture(targetId: string, address: string, text = '') {
  const extra = JSON.stringify({ ...(await sizeOf(address)), ...(text && { text }) })
  return say(targetId, {
    messageType: 'image',
    text: '',
    extra,
    ...(isLocalFile(address) ? { local: address } : { remote: address }),
  })
}

/** Recalls a message: users their own for a short time, managers of the group any message. */
export async function recallMessage(message: VnxMessage, manages: boolean) {
  const { senderUserId, messageId, messageUId } = message
  if (senderUserId !== useUserStore().user.userId || (manages && !isFresh(message))) {
    const { code } = await imService.recallMessage(messageUId)
    return code === 200
  }
  const { code } = await messaging.recall({ messageId })
  if (code !== 0) showToast({ message: code === TOO_LATE ? '发送超过2分钟的消息不能撤回' : '撤回失败，请重试' })
  return code === 0
}

/** Lets an operation wait until the service is connected and knows the user. */
const whenConnected =
  <Query, Answer>(operation: (query: Query) => Promise<Answer>) =>
  async (query: Query) => {
    await ensureConnected()
    return operation(query)
  }
const history = whenConnected(messaging.history)
/** Messages before or after a time, the oldest first. Fewer than `count` mean that there are no more on this side. */
export async function getHistory(
  targetId: string,
  { time = Date.now() * 2, before = true, count = 20 } = {},
): Promise<VnxMessage[]> {
  const { list } = await history({ ...placeOf(targetId), time, before, count })
  return list.map((message) => (underWay.has(message.messageId) ? { ...message, sentStatus: 'sending' } : message))
}
export const findMessage = whenConnected((messageId: number) => messaging.find({ messageId }))
export const getConversation = whenConnected((targetId: string) => messaging.conversation({ targetId }))
/** The private chats that were active before a time, the latest first. */
export const getConversations = whenConnected(
  async (time: number) => (await messaging.conversations({ time, count: CONVERSATIONS })).list,
)
export const unreadOf = whenConnected(async (targetId: string) => (await messaging.unread(placeOf(targetId))).count)

/** Notes up to where a conversation was read. Counting what is left reports it to the service. */
export function markRead(targetId: string, time: number) {
  useImState().reads[targetId] = time
  return targetId === SuperTargetId ? getUltraUnRead() : getAllUnRead()
}

interface LatestRecord {
  messageId: number
  targetId: string
}
async function latest() {
  const kept = await storage.getStorage<LatestRecord[]>(StorageTypes.VNX_CONVERSATION_LATEST)
  return Array.isArray(kept) ? kept : [] // an older build of the app may have kept something else
}
/** The last message of a conversation that the user has seen. */
export const getLatestRecord = async (targetId: string) =>
  (await latest()).find((record) => record.targetId === targetId)?.messageId
export async function addLatestRecord(messageId: number, targetId: string) {
  const others = (await latest()).filter((record) => record.targetId !== targetId)
  await storage.setStorage(StorageTypes.VNX_CONVERSATION_LATEST, [...others, { messageId, targetId }])
}
