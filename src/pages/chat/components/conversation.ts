import { computed, onBeforeUnmount, ref, shallowRef } from 'vue'
import { type VnxMessage, isSaidIn, isSameMessage, joined } from '@/models/chat'
import { onChatMessage } from '@/store/im/link'
import { addLatestRecord, findMessage, getHistory, getLatestRecord, markRead, unreadOf } from '@/store/im/messages'
import { newestOnly } from '@/utils/newest'
import { showToast } from '@/utils/toast'

const PAGE = 20
/** How many messages are loaded around one that is looked up. */
const AROUND = 30

/** Whether the history goes on at one end of the loaded messages, and how its next page stands. */
export type End = 'more' | 'loading' | 'failed' | 'end'

/**
 * The messages of a conversation: a part of its history that grows at both ends, and the messages that arrive
 * meanwhile.
 */
export function useConversation(targetId: string) {
  const messages = shallowRef<VnxMessage[]>([])
  const state = ref<'loading' | 'failed' | 'ready'>('loading')
  const older = ref<End>('more')
  const newer = ref<End>('end')
  /** The last message that was read before, and how many came since. */
  const lastRead = ref<number>()
  const unread = ref(0)
  const newest = newestOnly()

  const marked = computed(() =>
    messages.value.at(-1)?.messageId === lastRead.value && newer.value === 'end' ? undefined : lastRead.value,
  )
  /** Messages that arrived while an answer was under way, which may lack them. */
  const heard: VnxMessage[] = []
  const withHeard = (list: VnxMessage[]) =>
    joined(
      list,
      heard.filter(({ sentTime }) => sentTime >= (list[0]?.sentTime ?? 0)),
    )
  /** Counts the loaded lists, so that a page that was asked for an earlier list is dropped. */
  let listNumber = 0
  const show = (list: VnxMessage[], ends: { older: End; newer: End }) => {
    listNumber++
    messages.value = ends.newer === 'end' ? withHeard(list) : list
    older.value = ends.older
    newer.value = ends.newer
    state.value = 'ready'
  }
  const endAfter = (list: unknown[], count = PAGE): End => (list.length < count ? 'end' : 'more')

  /** Loads the newest messages. The old ones stay until these are here; answers false if they couldn't be loaded. */
  async function toNewest(meanwhile?: () => Promise<unknown>) {
    const isNewest = newest.begin()
    try {
      const [list] = await Promise.all([getHistory(targetId), meanwhile?.()])
      if (isNewest()) show(list, { older: endAfter(list), newer: 'end' })
      return isNewest()
    } catch (error) {
      console.error(error)
      if (isNewest() && state.value !== 'ready') state.value = 'failed'
      return false
    }
  }
  async function findLastRead() {
    const [record, count] = await Promise.all([getLatestRecord(targetId), unreadOf(targetId)]).catch(() => [])
    lastRead.value = count ? record : undefined
    unread.value = count ?? 0
  }
  function open() {
    state.value = 'loading'
    return toNewest(findLastRead)
  }

  async function grow(end: typeof older, before: boolean) {
    const edge = messages.value.at(before ? 0 : -1)
    if (!edge || end.value === 'loading' || end.value === 'end') return
    const askedFor = listNumber
    end.value = 'loading'
    try {
      const list = await getHistory(targetId, { time: edge.sentTime, before })
      if (askedFor !== listNumber) return
      end.value = endAfter(list)
      const all = joined(messages.value, list)
      messages.value = newer.value === 'end' ? withHeard(all) : all
    } catch (error) {
      console.error(error)
      if (askedFor === listNumber) end.value = 'failed'
    }
  }

  /** Loads the last message that was read before, with those around it. */
  async function toLastRead() {
    if (messages.value.some(({ messageId }) => messageId === lastRead.value)) return true
    const isNewest = newest.begin()
    try {
      const lastMessage = await findMessage(lastRead.value!)
      const after = await getHistory(targetId, { time: lastMessage.sentTime, before: false })
      const count = Math.min(PAGE, AROUND - after.length - 1)
      const before = await getHistory(targetId, { time: lastMessage.sentTime, count })
      if (isNewest())
        show(joined([lastMessage], [...before, ...after]), { older: endAfter(before, count), newer: endAfter(after) })
      return isNewest()
    } catch (error) {
      console.error(error)
      showToast({ message: '获取目标信息异常' })
      return false
    }
  }

  let readUpTo = 0
  /**
   * Marks a message and all before it as read. Messages that are not sent yet have no time of the server and are passed
   * over.
   */
  function seen({ sentTime }: VnxMessage) {
    const last = messages.value.findLast((shownMessage) => shownMessage.messageUId && shownMessage.sentTime <= sentTime)
    if (!last || last.sentTime <= readUpTo) return
    readUpTo = last.sentTime
    void markRead(targetId, last.sentTime)
    void addLatestRecord(last.messageId, targetId)
  }

  onBeforeUnmount(
    onChatMessage((message) => {
      if (!isSaidIn(message, targetId)) return
      heard.push(message)
      const hasChanged = messages.value.some((shownMessage) => isSameMessage(shownMessage, message))
      const isNext = newer.value === 'end' && message.sentTime >= (messages.value[0]?.sentTime ?? 0)
      if (hasChanged || isNext) messages.value = joined(messages.value, [message])
    }),
  )

  return {
    messages,
    state,
    older,
    newer,
    lastRead: marked,
    unread,
    open,
    toNewest,
    toLastRead,
    seen,
    loadOlder: () => grow(older, true),
    loadNewer: () => grow(newer, false),
  }
}
export type Conversation = ReturnType<typeof useConversation>
