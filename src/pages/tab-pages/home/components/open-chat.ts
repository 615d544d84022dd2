import { enterChat } from '@/hooks/enter-chat'
import { openPage } from '@/shell'
import { useImStore } from '@/store/im'

/** From the home tab into the dealers' group. A new notice comes first. */
export const openChat = (from?: string) =>
  enterChat(() =>
    useImStore().noticeInfo?.visible
      ? openPage('pages/chat/notice-preview')
      : openPage('pages/chat/index', from ? { from } : {}),
  )
