import type { PreviewImageItem } from '@/models/check-market'
import { imService } from '@/services/im'
import { useImStore } from '@/store/im'
import { useUserStore } from '@/store/user'

/** The server's codes for what users do in the chat, and for actions on pictures. */
const actionTypes = {
  chat_enter_ultra: undefined,
  chat_leave_ultra: undefined,
  chat_enter_private: undefined,
  chat_leave_private: undefined,
  chat_from_preview: 1,
  chat_from_ultra: 2,
  chat_view_origin: 3,
  chat_download: 4,
  chat_find_similar: 4,
  chat_stay_preview: 5,
}
const contentOf = ({ url, text }: PreviewImageItem) => (url ? (text ? 3 : 2) : 1)

/**
 * Reports what the user has done to the chat's server, with the picture or the person concerned. Nothing waits for the
 * report.
 */
export const logChat = (
  eventName: keyof typeof actionTypes | (string & {}),
  { picture, partner = '' }: { picture?: PreviewImageItem; partner?: string } = {},
) =>
  void imService
    .uploadOptLog({
      userCode: useImStore().userDetail.userId || useUserStore().user.userId,
      eventName,
      actionTime: Date.now(),
      actionType: actionTypes[eventName as keyof typeof actionTypes],
      sourceMessageId: picture?.messageId ?? '',
      sourceMessageType: picture ? contentOf(picture) : -1,
      sourceMessageTime: picture?.sentTime ?? 0,
      sourceSenderCode: picture?.user?.userId ?? partner,
      sourceMessageContent: '',
      extra: '',
    })
    .catch(console.info)
