// What phones and the messaging service know of a message.

/** 1 connected, 2 connecting, 0 not connected; -1 where there is no messaging service. */
export const ConnectState = { missing: -1, lost: 0, connected: 1, connecting: 2 } as const

/** System messages are for the app, not for its user. */
export const ConversationType = { private: 1, system: 6, group: 10 } as const

type SentStatus = 'sending' | 'sent' | 'failed'
/** A message as every phone keeps it. */
export interface VnxMessage {
  /** The message's number on this phone; other phones have other numbers. */
  messageId: number
  /** The server's id, which is the same on all phones; empty until the message has been sent. */
  messageUId: string
  conversationType: number
  /** The id of the group or of the other user. */
  targetId: string
  /** Only the group has channels. */
  channelId?: string
  senderUserId: string
  /** A recalled message keeps its place in the conversation. */
  messageType: 'text' | 'image' | 'recall'
  text: string
  /** The picture's address, and its path on the phone that has sent it. */
  remote?: string
  local?: string
  /** `ImageMessageExtra` as text. */
  extra?: string
  /** The server's time, which rises from message to message; before the message is sent, the phone's. */
  sentTime: number
  sentStatus: SentStatus
  /** Recalled by an administrator. */
  byAdmin?: boolean
}
export interface ChatConversation {
  targetId: string
  unreadCount: number
  lastMessage?: VnxMessage
  /** The last time that something happened in it. */
  operationTime: number
}

/** Whether two objects are the same message. Until it has the server's id, it is compared by the phone's number. */
export const isSameMessage = (one: VnxMessage, other: VnxMessage) =>
  one.messageUId && other.messageUId ? one.messageUId === other.messageUId : one.messageId === other.messageId

/**
 * Adds messages to a list, the oldest first. Messages that the list has already are replaced, because they may have
 * changed.
 */
export function joined(list: readonly VnxMessage[], news: readonly VnxMessage[]) {
  const all = [...list]
  for (const message of news) {
    const at = all.findLastIndex((one) => isSameMessage(one, message))
    const stored = all[at]
    // The message has been sent, although an answer that got lost says otherwise.
    if (stored?.sentStatus === 'sent' && message.sentStatus !== 'sent') continue
    if (stored) all[at] = { ...(stored.local && { local: stored.local }), ...message }
    else all.push(message)
  }
  return all.sort((one, other) => one.sentTime - other.sentTime)
}
