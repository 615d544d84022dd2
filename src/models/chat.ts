import type { VnxMessage } from '@/device/messages'
import { serverNow } from '@/utils/clock'
import { dayOf, timeOf } from '@/utils/day'
import type { PreviewImageItem } from './check-market'

export {
  type ChatConversation,
  type VnxMessage,
  ConnectState,
  ConversationType,
  isSameMessage,
  joined,
} from '@/device/messages'

/** The dealers' group, and its channel. */
export const SuperTargetId = 'VNX_ERP_Group'
export const SuperChannelId = 'VNX10001'
/** A conversation as the messaging service names it. */
export const placeOf = (targetId: string) => ({
  targetId,
  ...(targetId === SuperTargetId && { channelId: SuperChannelId }),
})
/** Whether a message was said there; the group may have channels that are not ours. */
export const isSaidIn = ({ targetId, channelId }: VnxMessage, place: string) =>
  targetId === place && (place !== SuperTargetId || channelId === SuperChannelId)
/** Whose messages tell of members: that one has joined, or has changed. */
export const SuperUserId = 'vnx001'

/** Who somebody is in the chat. One without a mobile number has not joined yet. */
export interface ChatUser {
  userId: string
  userName?: string
  portraitUri?: string
  mobileNo?: string
  responsible?: string
  wechatQrCodeUrl?: string
}
/** The same as the server saves it. */
export interface ChatProfileForm {
  userId: string
  portraitUrl: string
  wechatQrCodeUrl: string
  userName: string
  responsible: string
  mobileNo: string
  updateStatus?: boolean
}
/** The user's own profile as its forms edit it. The server takes it whole. */
export const toProfileForm = ({
  userId,
  portraitUri: portraitUrl = '',
  wechatQrCodeUrl = '',
  userName = '',
  responsible = '',
  mobileNo = '',
}: ChatUser): ChatProfileForm => ({ userId, portraitUrl, wechatQrCodeUrl, userName, responsible, mobileNo })
/** The profile comes, but no more of them today. */
export const exceedCode = 100086

/** A member as the group's lists have him. */
export interface ChatMember {
  userCode: string
  name: string
  portraitUri?: string
  responsible?: string
  mobileNo?: string
  wechatQrCodeUrl?: string
  /** Whether he may speak. */
  status: boolean
  /** How many days more he may not, since when, and who has decided it. */
  restDay?: number | string
  bannedDate?: string
  operator?: string
}
export interface ChatMerchantInfo {
  merchantName: string
  durationMonths: number
  shopList?: { address?: string }[]
}
/** A merchant of the group; a closed one's people may not speak. */
export interface ChatShopBan {
  merchantname: string
  merchantcode: string
  status: boolean
}
/** Whether somebody may speak, and how many days of silence are left. */
export interface ChatBannedInfo {
  status: boolean
  restDay?: number
}
export interface ChatNotice {
  id: string
  content?: string
}
/** When the group opens, and whether it has. */
export interface ChatOpenInfo {
  openDate: string
  allowed: boolean
}

/** What a picture says of itself: its size in pixels, and the words sent with it. */
export interface ImageMessageExtra {
  width?: number
  height?: number
  text?: string
}
/** How large a message shows its picture. */
export const messagePicture = { width: 400, height: -1 }
/** A message as the server's search and its surroundings tell it. */
export interface ChatHistoryRecord {
  messageUId: string
  sentUserId: string
  text?: string
  imageUrl?: string
  sentTime: number
  extra?: string
  /** The words stand in the picture. */
  isImageMatch?: boolean
}
export interface ChatImageRecord {
  id: string
  imageUri: string
  content?: string
  messageTime: number
  userId: string
}
export interface ChatImageQuery {
  conversationType: number
  targetId: string
  keyWords: string
  includeDays: number
  pageSize: number
  /** True: older pictures, the newest first. False: newer ones, the oldest first. */
  orderbyAscending: boolean
  /** The time from which on; 0 is the newest. */
  pageIndex: number
}

/** What someone did in the chat, and with which picture. Times in milliseconds. */
export interface UserBehaviorLog {
  userCode: string
  eventName: string
  actionTime: number
  actionType?: number
  sourceMessageId: string
  sourceMessageType: number
  sourceMessageTime: number
  sourceSenderCode: string
  sourceMessageContent: string
  extra: string
}

function parsed<Value extends object>(text: string | undefined): Partial<Value> {
  try {
    return Object(JSON.parse(text || '{}')) as Partial<Value>
  } catch {
    return {}
  }
}
export const extraOf = ({ extra }: Pick<VnxMessage, 'extra'>) => parsed<ImageMessageExtra>(extra)
/** Whom a message of the system is about. */
export const memberOf = ({ text }: Pick<VnxMessage, 'text'>) => parsed<{ userId: string; userName: string }>(text)
/** What a message says in words. */
export const wordsOf = (message: Pick<VnxMessage, 'messageType' | 'text' | 'extra'>) =>
  (message.messageType === 'image' ? extraOf(message).text : message.messageType === 'text' ? message.text : '') ?? ''

/** A message in one line of the conversations. */
export function lineOf(message: Pick<VnxMessage, 'messageType' | 'text' | 'extra'>) {
  if (message.messageType === 'recall') return '撤回了一条消息'
  if (message.messageType === 'image') return wordsOf(message) ? '[图文消息]' : '[图片消息]'
  return message.text
}

/** The time of a message in a list. */
export function formatTime(time: number, now = new Date(serverNow())) {
  const [sent, today] = [timeOf(new Date(time)), dayOf(now)]
  if (sent.startsWith(today)) return sent.slice(11, 16)
  const isThisYear = sent.slice(0, 4) === today.slice(0, 4)
  return sent.slice(isThisYear ? 5 : 0, 10).replaceAll('-', '/')
}

const RECALL_SECONDS = 120
/** The sender can still take it back by himself. */
export const isFresh = ({ sentTime }: Pick<VnxMessage, 'sentTime'>, now = serverNow()) =>
  Math.floor((now - sentTime) / 1000) <= RECALL_SECONDS
export type MessageAction = 'copy' | 'ban' | 'rollback'
/** What a long press offers. */
export function actionsOn(
  message: VnxMessage,
  { isSelf, manages }: { isSelf: boolean; manages: boolean },
  now = serverNow(),
): MessageAction[] {
  const fresh = isSelf && isFresh(message, now)
  return [
    ...(wordsOf(message) ? ['copy' as const] : []),
    ...(manages ? ['ban' as const] : []),
    ...(manages || fresh ? ['rollback' as const] : []),
  ]
}

export const pictureOf = (message: VnxMessage, user?: ChatUser): PreviewImageItem => ({
  url: message.remote || message.local || '',
  user,
  sentTime: message.sentTime,
  text: wordsOf(message),
  messageId: message.messageUId,
})
export const pictureOfRecord = (
  { id, imageUri, content, messageTime }: ChatImageRecord,
  user?: ChatUser,
): PreviewImageItem => ({ url: imageUri, user, sentTime: messageTime, text: content, messageId: id })
