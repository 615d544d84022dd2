/*
 * Plays the chat's server for phones: it sends, recalls, lists and counts messages on request, and
 * pushes new ones over a socket. The operations know the user only by the token, which
 * memberByToken turns into a member before any message is read or stored. Stored messages go out
 * through asSeen with the reader's id, since the answer depends on who looks. A phone that
 * connects through listen joins `world.chat.lines`, where its `tell` passes messages on.
 */
import { type ChatConversation, type VnxMessage, ConversationType, SuperChannelId, SuperTargetId } from '@/models/chat'
import {
  type Sent,
  asSeen,
  banOf,
  findMember,
  isMember,
  markRead,
  messagesWith,
  post,
  privatePartners,
  recall,
  sees,
  unreadOf,
} from '../store/chat.ts'
import { refuse } from '../store/context.ts'
import { holderOf } from '../store/tokens.ts'
import type { World } from '../store/world.ts'
import type { Anybody, OtherOperations } from './operations.ts'

interface WithToken {
  token: string
}
interface Place extends WithToken {
  targetId: string
  channelId?: string
}
/** Only the group has a channel, and it is found only with that. */
function checkPlace({ targetId, channelId }: Omit<Place, 'token'>) {
  // The expected channel is SuperChannelId for the group and undefined for a private chat, so a
  // private chat with any channel, even an empty one, is refused.
  if (channelId !== (targetId === SuperTargetId ? SuperChannelId : undefined)) refuse('会话不存在', 404)
}
/** One message that isn't as phones send it would take the search and the pictures from everybody. */
function checkContent({ messageType, text, remote = '', extra = '' }: VnxMessage) {
  // text has no default, so a message without it is refused, while a missing remote or extra
  // counts as an empty string.
  const wrong = Object.entries({ text, remote, extra }).find(([, value]) => typeof value !== 'string')
  if (wrong) refuse(`参数有误：${wrong[0]}`, 400)
  if (messageType === 'image' && !remote) refuse('参数有误：remote', 400)
}

/** The member who sends the request, known by the token that the chat's server has given him. */
function memberByToken(world: World, token: string) {
  const member = holderOf(world, token, 'chat')
  return isMember(member) ? member : refuse('暂无群聊权限', 401)
}
/** The codes for refused messages: the sender is muted, the other user is, or it is too late to recall. */
const BANNED = 24408
const DEAF = 24409
const TOO_LATE = 25108
const RECALL = 120_000

const toConversation = (world: World, userId: string, targetId: string): ChatConversation => {
  // The list runs from oldest to newest. A conversation without messages gets an operationTime of
  // 0 and no lastMessage.
  const last = messagesWith(world, userId, targetId).at(-1)
  return {
    targetId,
    unreadCount: unreadOf(world, userId, targetId),
    lastMessage: last && asSeen(last, userId),
    operationTime: last?.changed ?? 0,
  }
}
const findMessage = (world: World, userId: string, test: (sent: Sent) => boolean) =>
  world.chat.messages.findLast((sent) => test(sent) && sees(sent, userId))

export const open: OtherOperations<Anybody> = {
  /** If the phone sends a message again, it gets the stored one. */
  '/IM/api/Engine/Send': ({ token, message }: WithToken & { message: VnxMessage }, { world }) => {
    checkPlace(message)
    checkContent(message)
    const member = memberByToken(world, token)
    const { userId } = member.user
    const { messageId, targetId, messageType, text, remote, extra } = message
    // This comes before the checks for mutes, so a message that was stored before its sender was
    // muted can still be confirmed. The sender is compared too, so that another user's message
    // with the same messageId isn't taken for this one.
    const known = findMessage(world, userId, (sent) => sent.messageId === messageId && sent.from === userId)
    if (known) return asSeen(known, userId)
    if (!banOf(world, member).status) refuse('您已被禁言', BANNED)
    const isGroup = targetId === SuperTargetId
    // The receiver's mute matters only in private chats. A status of true means that the user may
    // write.
    if (!isGroup && !banOf(world, findMember(world, targetId)).status) refuse('暂时无法向对方发送消息', DEAF)
    const sent = post(world, {
      messageId,
      from: userId,
      to: targetId,
      type: isGroup ? ConversationType.group : ConversationType.private,
      kind: messageType === 'image' ? 'image' : 'text',
      text,
      remote,
      extra,
    })
    // Whoever writes is taken to have read the conversation up to his own message.
    markRead(world, userId, targetId, sent.time)
    return asSeen(sent, userId)
  },
  '/IM/api/Engine/Recall': ({ token, messageId }: WithToken & { messageId: number }, { world }) => {
    const {
      user: { userId },
    } = memberByToken(world, token)
    const sent =
      findMessage(world, userId, (one) => one.messageId === messageId && one.from === userId) ??
      refuse('消息不存在', 404)
    if (Date.now() - sent.time > RECALL) refuse('发送超过2分钟的消息不能撤回', TOO_LATE)
    recall(world, sent, 'sender')
    return asSeen(sent, userId)
  },

  '/IM/api/Engine/History': (
    { token, time, before, count, ...place }: Place & { time: number; before: boolean; count: number },
    { world },
  ) => {
    checkPlace(place)
    const {
      user: { userId },
    } = memberByToken(world, token)
    const { targetId } = place
    const all = messagesWith(world, userId, targetId)
    // Both ways the result runs from oldest to newest and leaves out `time` itself. With messages
    // at 10, 20, 30 and 40, the two before 40 are 20 and 30, and the two after 10 are the same.
    const found = before
      ? all.filter((sent) => sent.time < time).slice(-count)
      : all.filter((sent) => sent.time > time).slice(0, count)
    return found.map((sent) => asSeen(sent, userId))
  },
  '/IM/api/Engine/Find': ({ token, messageId }: WithToken & { messageId: number }, { world }) => {
    const {
      user: { userId },
    } = memberByToken(world, token)
    // Compares the id as this user gets it from asSeen, unlike Recall, which takes the stored id
    // and accepts only the user's own messages.
    const sent = findMessage(world, userId, (one) => asSeen(one, userId).messageId === messageId)
    return sent ? asSeen(sent, userId) : refuse('消息不存在', 404)
  },
  '/IM/api/Engine/Conversations': ({ token, time, count }: WithToken & { time: number; count: number }, { world }) => {
    const {
      user: { userId },
    } = memberByToken(world, token)
    // For the next page, the phone can pass the operationTime of the last conversation as `time`;
    // the comparison is strict, so that one isn't repeated.
    return privatePartners(world, userId)
      .map((targetId) => toConversation(world, userId, targetId))
      .filter(({ operationTime }) => operationTime < time)
      .sort((one, other) => other.operationTime - one.operationTime)
      .slice(0, count)
  },
  '/IM/api/Engine/Conversation': ({ token, targetId }: Place, { world }) =>
    toConversation(world, memberByToken(world, token).user.userId, targetId),
  /** Counts the unread messages of one conversation or, without one, of all private chats. */
  '/IM/api/Engine/Unread': ({ token, targetId, channelId }: WithToken & Partial<Place>, { world }) => {
    if (targetId) checkPlace({ targetId, channelId })
    const {
      user: { userId },
    } = memberByToken(world, token)
    return (targetId ? [targetId] : privatePartners(world, userId)).reduce(
      (sum, one) => sum + unreadOf(world, userId, one),
      0,
    )
  },
  '/IM/api/Engine/Read': ({ token, time, ...place }: Place & { time: number }, { world }) => {
    checkPlace(place)
    markRead(world, memberByToken(world, token).user.userId, place.targetId, time)
  },
}

interface Socket {
  send(text: string): void
  close(): void
  on(event: 'message' | 'close', hear: (data: unknown) => void): unknown
}
/**
 * Connects a phone, which then gets new messages at once. It names the last message that it has, and first gets all
 * that came since.
 */
export function listen(world: World, socket: Socket) {
  const say = (event: object) => socket.send(JSON.stringify(event))
  socket.on('message', (data) => {
    try {
      const { token, since } = JSON.parse(String(data)) as WithToken & { since: number }
      const { userId } = memberByToken(world, token).user
      const line = {
        token,
        userId,
        tell: (message: VnxMessage) => say({ message, time: world.chat.now() }),
        close: () => socket.close(),
      }
      // The line is added before the missed messages are gathered. As nothing here waits, no
      // message can fall between the two steps.
      world.chat.lines.add(line)
      socket.on('close', () => world.chat.lines.delete(line))
      // For a first connection: the phone may have loaded the history just before.
      const from = since || Date.now() - 30_000
      // Compared by `changed`, not by `time`, so older messages that have changed since come
      // again, in the order of their changes.
      const missed = world.chat.messages
        .filter((sent) => sent.changed > from && sees(sent, userId))
        .sort((one, other) => one.changed - other.changed)
      say({ ready: true, missed: missed.map((sent) => asSeen(sent, userId)), time: world.chat.now() })
    } catch {
      // Unreadable JSON and an unknown token both end here. The answer must be sent before the
      // socket is closed.
      say({ refused: true })
      socket.close()
    }
  })
}
