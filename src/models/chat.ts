import type { VnxMessage } from '@/device/messages'
import { serverNow } from '@/utils/clock'
import { phoneDayOf, phoneTimeOf, readTime, timeOf } from '@/utils/day'
import { withoutTurns } from '@/utils/without-turns'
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
/** Whether a message belongs to a conversation. The group may have channels that aren't ours. */
export const isSaidIn = ({ targetId, channelId }: VnxMessage, place: string) =>
  targetId === place && (place !== SuperTargetId || channelId === SuperChannelId)
/** The sender of the system's messages, which report new and changed members. */
export const SuperUserId = 'vnx001'

/** A user of the chat. Somebody without a mobile number hasn't joined yet. */
export interface ChatUser {
  userId: string
  userName?: string
  portraitUri?: string
  mobileNo?: string
  responsible?: string
  wechatQrCodeUrl?: string
}
/** The profile as the server saves it. */
export interface ChatProfileForm {
  userId: string
  portraitUrl: string
  wechatQrCodeUrl: string
  userName: string
  responsible: string
  mobileNo: string
  updateStatus?: boolean
}
/** The user's profile for its forms. The server needs all of its values. */
export const toProfileForm = ({
  userId,
  portraitUri: portraitUrl = '',
  wechatQrCodeUrl = '',
  userName = '',
  responsible = '',
  mobileNo = '',
}: ChatUser): ChatProfileForm => ({ userId, portraitUrl, wechatQrCodeUrl, userName, responsible, mobileNo })
/** The server's code for the last profile that the user may see on this day. */
export const exceedCode = 100086

/** A member of the group in a list. */
export interface ChatMember {
  userCode: string
  name: string
  portraitUri?: string
  responsible?: string
  mobileNo?: string
  wechatQrCodeUrl?: string
  /** Whether the member may write. */
  status: boolean
  /** For how many more days the member is muted, since when and by whom. */
  restDay?: number | string
  bannedDate?: string
  operator?: string
}
export interface ChatMerchantInfo {
  merchantName: string
  durationMonths: number
  shopList?: { address?: string }[]
}
/** A merchant of the group. The people of a closed merchant may not write. */
export interface ChatShopBan {
  merchantname: string
  merchantcode: string
  status: boolean
}
/** Whether a user may write, and for how many more days he is muted. */
export interface ChatBannedInfo {
  status: boolean
  restDay?: number
}
export interface ChatNotice {
  id: string
  content?: string
}
/** The opening time of the group, and whether it is open. */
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
/** The size in which a message shows its picture. */
export const messagePicture = { width: 400, height: -1 }
/** A message in the results of the server's search. */
export interface ChatHistoryRecord {
  messageUId: string
  sentUserId: string
  text?: string
  imageUrl?: string
  sentTime: number
  extra?: string
  /** The searched words stand in the picture. */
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

function parseJson<Value extends object>(text: string | undefined): Partial<Value> {
  try {
    const clean = (_: string, value: unknown) => (typeof value === 'string' ? withoutTurns(value) : value)
    return Object(JSON.parse(text || '{}', clean)) as Partial<Value>
  } catch {
    return {}
  }
}
export const extraOf = ({ extra }: Pick<VnxMessage, 'extra'>) => parseJson<ImageMessageExtra>(extra)
/** The member whom a system message is about. */
export const memberOf = ({ text }: Pick<VnxMessage, 'text'>) => parseJson<{ userId: string; userName: string }>(text)
/**
 * The text of a message, without marks that would turn round what stands behind it. Other phones may have sent anything in
 * its place, such as a number.
 */
export function wordsOf({ messageType, text, extra }: Pick<VnxMessage, 'messageType' | 'text' | 'extra'>) {
  const words: unknown = messageType === 'image' ? extraOf({ extra }).text : messageType === 'text' && text
  return typeof words === 'string' || typeof words === 'number' ? withoutTurns(String(words)) : ''
}

/** A message as one line in the list of conversations. */
export function lineOf(message: Pick<VnxMessage, 'messageType' | 'text' | 'extra'>) {
  if (message.messageType === 'recall') return '撤回了一条消息'
  if (message.messageType === 'image') return wordsOf(message) ? '[图文消息]' : '[图片消息]'
  return wordsOf(message)
}

/** The time of a message, as lists show it; empty if the message has none. */
export function formatTime(time: number | undefined, now = serverNow()) {
  if (!time) return ''
  const [sent, today] = [phoneTimeOf(time), phoneDayOf(now)]
  if (sent.startsWith(today)) return sent.slice(11, 16)
  const isThisYear = sent.slice(0, 4) === today.slice(0, 4)
  return sent.slice(isThisYear ? 5 : 0, 10).replaceAll('-', '/')
}
/** A time that the server has written, by the phone's own clock. A day alone stays that day, any other text as it is. */
export function phoneTime(text: string) {
  const moment = readTime(text)
  if (!moment) return text
  return text.includes(':') ? phoneTimeOf(moment) : timeOf(moment)
}

const RECALL_SECONDS = 120
/** The sender can still take it back by himself. */
export const isFresh = ({ sentTime }: Pick<VnxMessage, 'sentTime'>, now = serverNow()) =>
  Math.floor((now - sentTime) / 1000) <= RECALL_SECONDS
export type MessageAction = 'copy' | 'ban' | 'rollback'
/** The actions on a message that a long press offers. Whoever `manages` the chat takes back messages of the group only. */
export function actionsOn(
  message: VnxMessage,
  { isSelf, manages, isGroup }: { isSelf: boolean; manages: boolean; isGroup: boolean },
  now = serverNow(),
): MessageAction[] {
  const fresh = isSelf && isFresh(message, now)
  return [
    ...(wordsOf(message) ? ['copy' as const] : []),
    ...(manages ? ['ban' as const] : []),
    ...((manages && isGroup) || fresh ? ['rollback' as const] : []),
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
