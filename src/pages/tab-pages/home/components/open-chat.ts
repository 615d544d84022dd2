import { enterChat } from '@/hooks/enter-chat'
import { openPage } from '@/shell'
import { useImStore } from '@/store/im'

/** Opens the dealers' group from the home tab, after its notice if that is new. */
export const openChat = (from?: string) =>
  enterChat(() =>
    useImStore().noticeInfo?.visible
      ? openPage('pages/chat/notice-preview')
      : openPage('pages/chat/index', from ? { from } : {}),
  )
