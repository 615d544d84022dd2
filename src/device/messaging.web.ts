/*
 * Imitates the messaging service's plug-in with a WebSocket for what arrives and POST requests for
 * what the app asks. `connect` opens the socket, which sends the token and the time of the last
 * message heard; the server answers with the missed messages, and a lost connection is opened
 * again after a growing pause. Messages of the user's own are first kept in storage by `save`,
 * then sent in turn by `send`, and leave the list when the server has taken them. Until then
 * `history` mixes them into the server's answer.
 */
import { WebPlugin } from '@capacitor/core'
import { createQueue } from '@/shell/queue'
import { type ChatConversation, ConnectState, type VnxMessage, joined } from './messages'
import type { Draft, HistoryQuery, MessagingPlugin, Place } from './messaging'
import { storage } from './storage'

/** In ms: how long the app tries to send a message. */
const TIMEOUT = 30_000
const LONGEST_PAUSE = 8000
const KEPT = 'VNX_CHAT_UNSENT'

/**
 * `ready` answers the token that a new socket sends, `refused` rejects it, and the third form
 * brings a single message.
 */
type Heard =
  { ready: true; missed: VnxMessage[]; time: number } | { refused: true } | { message: VnxMessage; time: number }

/**
 * Tells an answer of the service from a failed connection: `deliver` gives up on the first and
 * tries again after the second.
 */
class Refused extends Error {
  constructor(readonly code: number) {
    super(`the messaging service answered ${code}`)
  }
}

/** Stands in for the messaging service's plug-in. The sandbox passes the messages on. */
export class MessagingWeb extends WebPlugin implements MessagingPlugin {
  private token = ''
  private userId = ''
  private socket?: WebSocket
  private pause = 0
  private timer?: ReturnType<typeof setTimeout>
  /** The server's time of the last message that was received. */
  private heard = 0
  private status: number = ConnectState.lost
  private unsent?: Promise<VnxMessage[]>
  private lastNumber = 0

  constructor(private server = location.origin) {
    super()
    addEventListener('online', this.hurry)
    document.addEventListener('visibilitychange', this.hurry)
  }

  async connect({ token, userId }: { token: string; userId: string }) {
    // Another user must get all his missed messages, not just those since the last one of the user
    // before.
    if (userId !== this.userId) this.heard = 0
    Object.assign(this, { token, userId })
    this.pause = 0
    this.open()
  }
  async disconnect() {
    // Comes before closing, so that the socket's `onclose` finds another token and doesn't connect
    // again.
    this.token = ''
    clearTimeout(this.timer)
    this.socket?.close()
    this.tell(ConnectState.lost)
  }

  private tell(status: number, refused?: boolean) {
    // A repeated state isn't reported, but a refusal is, even if the state was "lost" already.
    if (status === this.status && !refused) return
    this.status = status
    this.notifyListeners('status', { status, refused })
  }
  /** Tries again at once when the network or the app is back. */
  private hurry = () => {
    if (!this.token || this.status !== ConnectState.lost || document.visibilityState === 'hidden') return
    this.pause = 0
    this.open()
  }
  private open() {
    clearTimeout(this.timer)
    this.socket?.close()
    const { token } = this
    const socket = (this.socket = new WebSocket(`${this.server.replace(/^http/, 'ws')}/IM/live`))
    // A replaced socket can still report messages or its end; without this check it would start a
    // second connection beside the new one.
    const isCurrent = () => socket === this.socket && token === this.token
    this.tell(ConnectState.connecting)
    socket.onopen = () => socket.send(JSON.stringify({ token, since: this.heard }))
    socket.onmessage = ({ data }) => isCurrent() && this.hear(JSON.parse(data) as Heard)
    socket.onclose = () => {
      if (!isCurrent() || !token) return
      this.tell(ConnectState.lost)
      // Doubles from 500: 0 gives 500, then 1000, 2000, 4000, and 8000 from there on. A successful
      // connection sets it back to 0.
      this.pause = Math.min(LONGEST_PAUSE, this.pause * 2 || 500)
      this.timer = setTimeout(() => this.open(), this.pause)
    }
  }
  private hear(heard: Heard) {
    if ('refused' in heard) {
      // Without a token neither `onclose` nor `hurry` tries again with one that the server has
      // refused.
      this.token = ''
      return this.tell(ConnectState.lost, true)
    }
    for (const message of 'ready' in heard ? heard.missed : [heard.message])
      this.notifyListeners('message', { message })
    // Set after the listeners were told; the next connection asks for what came since this time.
    this.heard = heard.time
    if (!('ready' in heard)) return
    this.pause = 0
    this.tell(ConnectState.connected)
  }

  private async ask<Answer>(operation: string, query: object, signal?: AbortSignal): Promise<Answer> {
    const answer = await fetch(`${this.server}/IM/api/Engine/${operation}`, {
      method: 'POST',
      body: JSON.stringify({ token: this.token, ...query }),
      signal,
    })
    const { code, data } = await answer.json()
    if (code !== 200) throw new Refused(code)
    return data
  }

  // Messages that are not sent yet. Texts are kept when the app restarts.

  private kept = () =>
    (this.unsent ??= storage.getStorage<VnxMessage[]>(KEPT).then((list) => (Array.isArray(list) ? list : [])))
  /**
   * The change is chained to the list's promise before anything is awaited, so changes made at the
   * same time build on each other instead of overwriting. A picture without `remote` stays in
   * memory only.
   */
  private async keep(change: (list: VnxMessage[]) => VnxMessage[]) {
    const list = await (this.unsent = this.kept().then(change))
    await storage.setStorage(
      KEPT,
      list.filter(({ messageType, remote }) => messageType === 'text' || remote),
    )
  }

  async save(draft: Draft): Promise<VnxMessage> {
    // Numbers rise even within a millisecond or when the clock goes back: if the last one ended in
    // 700 and the new one would end in 200, it becomes 701.
    this.lastNumber = Math.max(Date.now() * 1000 + Math.floor(Math.random() * 1000), this.lastNumber + 1)
    // The time lies after the last message heard, even if the phone's clock is slow: heard 5000
    // and clock 4000 give 5001. The state is "failed" until the server has the message, so it
    // never looks sent after a restart.
    const message: VnxMessage = {
      ...draft,
      messageId: this.lastNumber,
      messageUId: '',
      sentTime: Math.max(Date.now(), this.heard + 1),
      sentStatus: 'failed',
    }
    await this.keep((list) => [...list, message])
    return message
  }

  /** Messages are sent one after the other, so that they arrive in order. */
  private inTurn = createQueue()
  send = (message: VnxMessage) => this.inTurn(() => this.deliver(message))
  private async deliver(message: VnxMessage): Promise<{ code: number; message: VnxMessage }> {
    const patience = new AbortController()
    // Starts when the message's turn comes, so waiting behind others doesn't use up its time.
    // Aborting also ends a request that hangs.
    const timer = setTimeout(() => patience.abort(), TIMEOUT)
    const { local: _, ...what } = message
    // Stores the message as it is now, for example with the picture's address that `save` didn't
    // have yet.
    await this.keep((list) =>
      list.map((stored) => (stored.messageId === message.messageId ? { ...message, sentStatus: 'failed' } : stored)),
    )
    // Stops if somebody else has signed in meanwhile.
    while (message.senderUserId === this.userId && !patience.signal.aborted) {
      try {
        const sentMessage = await this.ask<VnxMessage>('Send', { message: what }, patience.signal)
        clearTimeout(timer)
        await this.keep((list) => list.filter(({ messageId }) => messageId !== message.messageId))
        return { code: 0, message: sentMessage }
      } catch (error) {
        // A refusal is final for this call, but the message stays in the list and can be sent
        // another time.
        if (error instanceof Refused) return { code: error.code, message }
        await new Promise((done) => setTimeout(done, 1000))
      }
    }
    return { code: -1, message }
  }
  async recall({ messageId }: { messageId: number }) {
    try {
      const message = await this.ask<VnxMessage>('Recall', { messageId })
      // The app hears of its own recall in the same way as of a changed message from elsewhere.
      this.notifyListeners('message', { message })
      return { code: 0 }
    } catch (error) {
      return { code: error instanceof Refused ? error.code : -1 }
    }
  }

  async history(query: HistoryQuery) {
    const { targetId, time, before, count } = query
    const list = (await this.ask<VnxMessage[] | null>('History', query)) ?? []
    // Messages that are not sent yet stand at the time when they were written.
    const [from, to] = before
      ? [list.length < count ? 0 : list[0]!.sentTime, time]
      : [time, list.length < count ? Infinity : list.at(-1)!.sentTime]
    // Only the stretch that this page covers: if 20 messages before 900 are asked for and 20 come,
    // the oldest from 500, those between 500 and 900 are added. With fewer than 20 the history
    // ends here, and everything older is added too.
    const waiting = (await this.kept()).filter(
      (message) =>
        message.senderUserId === this.userId &&
        message.targetId === targetId &&
        message.sentTime > from &&
        message.sentTime < to,
    )
    // The server's messages are joined second, so they replace a waiting one with the same number.
    return { list: joined(waiting, list) }
  }
  find = ({ messageId }: { messageId: number }) => this.ask<VnxMessage>('Find', { messageId })
  conversations = async (query: { time: number; count: number }) => ({
    list: (await this.ask<ChatConversation[] | null>('Conversations', query)) ?? [],
  })
  conversation = (query: { targetId: string }) => this.ask<ChatConversation>('Conversation', query)
  unread = async (query: Partial<Place>) => ({ count: await this.ask<number>('Unread', query) })
  markRead = (query: Place & { time: number }) => this.ask<void>('Read', query)
}
