import { onBeforeUnmount, ref } from 'vue'
import { removeLocalFile } from '@/device/files'
import { ConnectState } from '@/models/chat'
import { createQueue } from '@/shell/queue'
import { useImStore } from '@/store/im'
import { sendPicture, sendText } from '@/store/im/messages'
import { useUserStore } from '@/store/user'
import { oneAtATime } from '@/utils/one-at-a-time'
import { showToast } from '@/utils/toast'
import type { Conversation } from './conversation'

/** In ms: the second tap of a double tap finds the field empty, about which nobody has to be told. */
const PAUSE = 1000

/** The message that the user is writing. The text stays in the field until the phone has stored the message. */
export function useMessageInput(targetId: string, conversation: Conversation, toEnd: () => unknown) {
  const im = useImStore()
  const writer = useUserStore().user.userId
  const text = ref('')
  const picture = ref('')
  let sentAt = -PAUSE
  const sending = ref(false)

  /** A sent message stands below the newest ones, so these are loaded first; answers whether they are there. */
  const showNewest = async () => conversation.newer.value === 'end' || conversation.toNewest()

  /**
   * Answers whether the phone has stored the message. One that has waited for the line must not go out under the name of
   * whoever has signed in meanwhile.
   */
  async function post(message: () => Promise<unknown>) {
    if (useUserStore().user.userId !== writer) return false
    try {
      await message()
      toEnd()
      return true
    } catch (error) {
      console.error(error)
      const isMissing = im.connectState === ConnectState.missing
      showToast({ message: isMissing ? '聊天服务未配置，暂时无法收发消息' : '发送失败，请重试' })
      return false
    }
  }
  async function postFromField(message: () => Promise<unknown>) {
    if (await showNewest()) return post(message)
    showToast({ message: '消息加载失败，请重试' })
    return false
  }

  const send = oneAtATime(async () => {
    const [words, photo] = [text.value, picture.value]
    if (!words.trim() && !photo)
      return performance.now() - sentAt < PAUSE ? undefined : showToast({ message: '消息不能为空' })
    sentAt = performance.now()
    const isKept = await postFromField(() =>
      photo ? sendPicture(targetId, photo, words.trim()) : sendText(targetId, words),
    )
    if (!isKept) return
    if (text.value.startsWith(words)) text.value = text.value.slice(words.length) // the next message may have begun
    picture.value = ''
  }, sending)

  /** Drops the chosen picture. One that is sent leaves the memory once it is uploaded. */
  function dropPicture() {
    if (sending.value) return
    removeLocalFile(picture.value)
    picture.value = ''
  }
  onBeforeUnmount(dropPicture)

  const inTurn = createQueue()
  return {
    text,
    picture,
    dropPicture,
    send,
    /** A question about a picture, with one tap. */
    async ask(photo: string, question: string) {
      if (await postFromField(() => sendPicture(targetId, photo, question))) text.value = ''
    },
    /** Sends pictures one after the other, in the order in which they were chosen. */
    sendPictures(photos: string[]) {
      for (const photo of photos)
        void inTurn(async () => {
          await showNewest()
          await post(() => sendPicture(targetId, photo))
        })
    },
    /** Writing begins at the newest messages. */
    async begin() {
      await showNewest()
      toEnd()
    },
  }
}
