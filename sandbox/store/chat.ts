import {
  type ChatUser,
  type VnxMessage,
  ConversationType,
  SuperChannelId,
  SuperTargetId,
  SuperUserId,
} from '@/models/chat'
import { isFrozen } from '@/models/in-use'
import { stamp } from '../utils/time.ts'
import { type Context, refuse } from './context.ts'
import type { Merchant } from './merchant.ts'
import type { Employee } from './organisation.ts'
import { may } from './rights.ts'
import { holderOf } from './tokens.ts'
import type { World } from './world.ts'

/**
 * A message as the server stores it. `messageId` is the number that the sender's phone gave it. `to` is a user or the
 * group; it is empty for messages from the system to all phones.
 */
export interface Sent extends Pick<VnxMessage, 'messageId' | 'text' | 'remote' | 'extra'> {
  uid: string
  type: number
  kind: 'text' | 'image'
  from: string
  to: string
  time: number
  /** The time of the last change. Phones that reconnect ask for everything that changed since. */
  changed: number
  recalledBy?: 'sender' | 'manager'
}
/** The connection to a phone. */
export interface Line {
  token: string
  userId: string
  tell(message: VnxMessage): void
  close(): void
}
interface Ban {
  until: number
  since: string
  operator: string
}

const DAY = 86_400_000

export class Chat {
  /** All messages, the oldest first. */
  messages: Sent[] = []
  lines = new Set<Line>()
  bans = new Map<string, Ban>()
  /** The merchants whose employees may not write. */
  closed = new Set<string>()
  /** The time up to which a user has read a conversation. */
  reads = new Map<string, number>()
  /** How many profiles a user has opened on his last day. */
  looks = new Map<string, { day: string; count: number }>()
  /** How often each picture was opened. */
  views = new Map<string, number>()
  notice = {
    id: 'N20261201',
    content:
      '欢迎加入同行群聊。\n1. 请发布真实在手的商品，图片清晰，注明成色与价格。\n2. 禁止售假、刷屏和与交易无关的广告。\n3. 交易前请核实对方身份，谨防诈骗。\n4. 违反规则者将被禁言，情节严重的移出群聊。',
  }
  openDate = '2024-03-01 09:00:00'
  warning = '交易请走平台担保或当面验货，谨防诈骗，切勿先行转账。'
  #last = 0

  /** The current time, but later at each call, so that no two messages have the same. */
  now(time = Date.now()) {
    return (this.#last = Math.max(time, this.#last + 1))
  }
  hangUp() {
    for (const line of this.lines) line.close()
  }
}

// The members, and whether they may write.

interface Member {
  merchant: Merchant
  user: Employee
}
export const isMember = (member: Member) => !isFrozen(member.user) && may(member, 'peer_group')
export const membersOf = (world: World): Member[] =>
  world.merchants.flatMap((merchant) => merchant.employees.map((user) => ({ merchant, user }))).filter(isMember)
export const findMember = (world: World, userId: string) =>
  world.findUser((user) => user.userId === userId) ?? refuse('未找到该用户')
export const profileOf = ({ userId, userName, userLogo, chat }: Employee): Required<ChatUser> => ({
  userId,
  userName,
  portraitUri: userLogo,
  mobileNo: '',
  responsible: '',
  wechatQrCodeUrl: '',
  ...chat,
})

export function banOf({ chat }: World, { merchant, user }: Member) {
  const ban = chat.bans.get(user.userId)
  if (ban && ban.until > Date.now())
    return {
      status: false,
      restDay: Math.ceil((ban.until - Date.now()) / DAY),
      bannedDate: ban.since,
      operator: ban.operator,
    }
  return { status: !chat.closed.has(merchant.merchantId) }
}
export function ban({ world, user }: Context, userIds: string[], days: number) {
  if (!(days >= 1)) refuse('请输入大于0的天数')
  for (const userId of userIds)
    world.chat.bans.set(userId, { until: Date.now() + days * DAY, since: stamp(), operator: user.userName })
}

// Messages, as each of their users sees them.

export const sees = ({ type, from, to }: Sent, userId: string) =>
  type !== ConversationType.private || from === userId || to === userId
/** The id of the conversation for one of its users: that of the group, or of the other user. */
export const placeOf = ({ type, from, to }: Sent, userId: string) =>
  type === ConversationType.private && from !== userId ? from : to
export const asSeen = (sent: Sent, userId: string): VnxMessage => ({
  messageId: sent.from === userId ? sent.messageId : sent.time,
  messageUId: sent.uid,
  conversationType: sent.type,
  targetId: placeOf(sent, userId),
  ...(sent.type === ConversationType.group && { channelId: SuperChannelId }),
  senderUserId: sent.from,
  messageType: sent.recalledBy ? 'recall' : sent.kind,
  sentTime: sent.time,
  sentStatus: 'sent',
  ...(sent.recalledBy
    ? { text: '', byAdmin: sent.recalledBy === 'manager' }
    : { text: sent.text, remote: sent.remote, extra: sent.extra }),
})
export const messagesWith = ({ chat }: World, userId: string, targetId: string) =>
  chat.messages.filter((sent) => sees(sent, userId) && placeOf(sent, userId) === targetId)

/**
 * Sends a message to all connected phones that may read it. Phones whose user has lost the right or the session are
 * disconnected.
 */
function tell(world: World, sent: Sent) {
  for (const line of world.chat.lines) {
    try {
      if (!isMember(holderOf(world, line.token, 'chat'))) refuse('')
      if (sees(sent, line.userId)) line.tell(asSeen(sent, line.userId))
    } catch {
      line.close()
    }
  }
}

export const uidOf = (time: number) => `M${time.toString(36).toUpperCase()}`
type New = Pick<Sent, 'from' | 'to' | 'type'> & Partial<Sent>
export function post(world: World, { time, ...message }: New) {
  const { chat } = world
  const sentAt = chat.now(time)
  const sent: Sent = {
    kind: 'text',
    text: '',
    messageId: sentAt * 1000,
    uid: uidOf(sentAt),
    ...message,
    time: sentAt,
    changed: sentAt,
  }
  chat.messages.push(sent)
  tell(world, sent)
  return sent
}
export function recall(world: World, sent: Sent, recalledBy: 'sender' | 'manager') {
  Object.assign(sent, { recalledBy, changed: world.chat.now() })
  tell(world, sent)
}

/** Tells all phones that a member has a new name or picture. The group is told of new members. */
export function announce(world: World, { userId, userName }: ChatUser, isNew: boolean) {
  const text = JSON.stringify({ userId, userName })
  if (isNew) post(world, { from: SuperUserId, to: SuperTargetId, type: ConversationType.group, text })
  post(world, { from: SuperUserId, to: '', type: ConversationType.system, text })
}

// Which messages were read.

const keyOf = (userId: string, targetId: string) => `${userId} ${targetId}`
export function markRead({ chat }: World, userId: string, targetId: string, time: number) {
  const key = keyOf(userId, targetId)
  chat.reads.set(key, Math.max(time, chat.reads.get(key) ?? 0))
}
export const unreadOf = (world: World, userId: string, targetId: string) =>
  messagesWith(world, userId, targetId).filter(
    ({ from, time, recalledBy }) =>
      from !== userId &&
      from !== SuperUserId &&
      !recalledBy &&
      time > (world.chat.reads.get(keyOf(userId, targetId)) ?? 0),
  ).length
export const privatePartners = ({ chat }: World, userId: string) => [
  ...new Set(
    chat.messages
      .filter((sent) => sent.type === ConversationType.private && sees(sent, userId))
      .map((sent) => placeOf(sent, userId))
      .toReversed(),
  ),
]
