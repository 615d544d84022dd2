/*
 * Offers the actions for a long-pressed message and carries them out. `openMenu` works out what is
 * allowed, and `run` closes the menu and copies, recalls or begins a ban. A ban takes two steps:
 * `run` only notes the user in `bannedUser`, and `ban` sends the request once the days are known.
 */
import { ref, shallowRef } from 'vue'
import { type MessageAction, type VnxMessage, actionsOn, wordsOf } from '@/models/chat'
import { imService } from '@/services/im'
import { recallMessage } from '@/store/im/messages'
import { useUserStore } from '@/store/user'
import { setClipboardData } from '@/utils/clipboard'
import { hideToast, showToast } from '@/utils/toast'

interface Pressed {
  message: VnxMessage
  bubble: DOMRect
}

/** What a long press on a message offers. */
export function useMessageActions(isGroup: boolean) {
  const user = useUserStore()
  const menu = shallowRef<Pressed & { actions: MessageAction[] }>()
  /** The user to be muted, while a dialog asks for how long. */
  const bannedUser = ref('')

  const manages = () => user.hasPermission('peer_group_manager')
  function openMenu({ message, bubble }: Pressed) {
    const isSelf = message.senderUserId === user.user.userId
    const actions = actionsOn(message, { isSelf, manages: manages(), isGroup })
    // With nothing to offer no menu opens, and one that was open goes away.
    menu.value = actions.length ? { message, bubble, actions } : undefined
  }
  const closeMenu = () => void (menu.value = undefined)

  // Needs an open menu. The message is read first, because closing clears it.
  async function run(action: MessageAction) {
    const { message } = menu.value!
    closeMenu()
    if (action === 'copy') return setClipboardData(wordsOf(message))
    if (action === 'ban') return void (bannedUser.value = message.senderUserId)
    showToast({ type: 'loading', message: '加载中' })
    try {
      // The loading toast is hidden before the `catch` runs, so it does not take the error toast
      // with it.
      await recallMessage(message, isGroup && manages()).finally(hideToast)
    } catch (error) {
      console.error(error)
      showToast({ message: '撤回失败，请重试' })
    }
  }
  async function ban(days: number) {
    // Kept before clearing, which ends the question while the request still needs the user.
    const userId = bannedUser.value
    bannedUser.value = ''
    showToast({ type: 'loading', message: '加载中' })
    // A failed request is logged and becomes undefined, so it shows no success.
    const answer = await imService.forbidUser(userId, days).catch(console.error).finally(hideToast)
    if (answer?.code === 200) showToast({ type: 'success', message: '禁言成功' })
  }

  return { menu, openMenu, closeMenu, run, bannedUser, ban }
}
