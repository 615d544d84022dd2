import { type PluginListenerHandle, registerPlugin } from '@capacitor/core'
import type { ChatConversation, VnxMessage } from './messages'

/** A message before it has a name and a time. */
export type Draft = Pick<
  VnxMessage,
  'conversationType' | 'targetId' | 'channelId' | 'senderUserId' | 'messageType' | 'text' | 'remote' | 'local' | 'extra'
>
/** A conversation: a channel of the group, or another user. */
export type Place = Pick<VnxMessage, 'targetId' | 'channelId'>
/** Part of a conversation: before a time or after it, always the oldest first. */
export interface HistoryQuery extends Place {
  time: number
  before: boolean
  count: number
}

/** The plug-in of the messaging service. Calls are rejected if the service doesn't answer. */
export interface MessagingPlugin {
  /** From then on the plug-in keeps up the connection by itself, and reports its state. */
  connect(login: { key: string; token: string; userId: string }): Promise<void>
  disconnect(): Promise<void>
  /** `refused`: the token is no longer valid. */
  addListener(
    event: 'status',
    hear: (change: { status: number; refused?: boolean }) => void,
  ): Promise<PluginListenerHandle>
  /** A new or changed message, such as a recalled one. Missed messages come first, in their order. */
  addListener(event: 'message', hear: (news: { message: VnxMessage }) => void): Promise<PluginListenerHandle>

  /** Stores a new message on the phone until it is sent. */
  save(draft: Draft): Promise<VnxMessage>
  /**
   * Sends a stored message, also another time, but only as long as its sender is connected. Code 0 is a success, -1 no
   * answer; any other code is the service's reason.
   */
  send(message: VnxMessage): Promise<{ code: number; message: VnxMessage }>
  /** Code 0 is a success. */
  recall(message: { messageId: number }): Promise<{ code: number }>

  history(query: HistoryQuery): Promise<{ list: VnxMessage[] }>
  find(message: { messageId: number }): Promise<VnxMessage>
  /** The private conversations, the latest first. */
  conversations(query: { time: number; count: number }): Promise<{ list: ChatConversation[] }>
  conversation(query: { targetId: string }): Promise<ChatConversation>
  /** Counts the unread messages of a conversation, or of all private ones. */
  unread(query: Partial<Place>): Promise<{ count: number }>
  markRead(query: Place & { time: number }): Promise<void>
}

let standIn: Promise<MessagingPlugin> | undefined
/** The stand-in is kept as a promise, so that calls while it loads don't create a second one. */
const web = () => (standIn ??= import('./messaging.web').then(({ MessagingWeb }) => new MessagingWeb()))
/** Development has a stand-in. Everywhere else, where the plug-in is missing, its calls reject with the code "UNIMPLEMENTED". */
export const messaging = registerPlugin<MessagingPlugin>('Messaging', import.meta.env.DEV ? { web } : {})
/** The stand-in needs no key. */
export const needsKey = !import.meta.env.DEV
