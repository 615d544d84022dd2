import {
  type ChatBannedInfo,
  type ChatHistoryRecord,
  type ChatImageQuery,
  type ChatImageRecord,
  type ChatMember,
  type ChatMerchantInfo,
  type ChatNotice,
  type ChatShopBan,
  type ChatUser,
  SuperChannelId,
  SuperTargetId,
  type UserBehaviorLog,
} from '@/models/chat'
import type { ChatImageHit, ChatImageSearch } from '@/models/check-market'
import { chat } from '@/utils/request/side-services'

/** Milliseconds become seconds, seconds stay. */
const inSeconds = (time: number) => (time >= 1e12 ? Math.floor(time / 1000) : time)

const group = { groupId: SuperTargetId, busChannel: SuperChannelId }
interface Search {
  keyWords: string
  pageIndex: number
  pageSize: number
}

export const imService = {
  getUserToken: chat.post<{ userToken: string }>('/IM/api/User/GetUserToken'),
  getConversationUsers: chat.post<ChatUser[], { groupId?: string; userId?: string }>('/IM/api/User/GetUserInfoInDb'),
  getChatUserList: chat.post<{ list: ChatMember[]; count: number }, Search & { filterMobileNo?: boolean }>(
    '/IM/api/User/QueryUserList',
  ),
  getUserForbidState: chat.post<ChatBannedInfo, { userCode: string }>('/IM/api/User/GetUserStatus'),
  getForbidShopList: chat.post<{ list: ChatShopBan[]; count?: number }, Search>('/IM/api/User/GetShopList'),
  forbidShop: chat.post<null, { shopMerchantCode: string }>('/IM/api/User/CloseShop'),
  unForbidShop: chat.post<null, { shopMerchantCode: string }>('/IM/api/User/ReOpenShop'),
  getMerchantInfo: chat.post<ChatMerchantInfo, { userId: string }>('/IM/api/User/GetMerchantInfo'),
  getMemberFromMerchant: (userId: string) =>
    chat.post<ChatUser[]>('/IM/api/User/GetOtherMerchantMemberInGroupList')({ userId, groupId: SuperTargetId }),
  uploadOptLog: (log: UserBehaviorLog) =>
    chat.post('/IM/api/CallBack/UploadUserBehavior', { ignoreError: true })({
      ...log,
      actionTime: inSeconds(log.actionTime),
      sourceMessageTime: inSeconds(log.sourceMessageTime),
    }),
  getConnectedCount: () =>
    chat.post<{ count: number }>('/IM/api/User/GetUserStatusCount')({
      groupId: SuperTargetId,
      status: 0,
      filterMobileNo: false,
    }),

  getNetworkHistory: chat.post<
    ChatHistoryRecord[],
    {
      conversationType: number
      targetId: string
      keyWord: string
      channelId: string
      pageIndex: number
      pageSize: number
    }
  >('/IM/api/HistoryMessage/Query'),
  getPrivateWarning: () => chat.post<string>('/IM/api/HistoryMessage/NotifyMessage')(),
  getImageHistory: chat.post<{ list: ChatImageRecord[] }, ChatImageQuery>(
    '/IM/api/HistoryMessage/QueryHistoryMessageImage',
  ),
  getMessageContext: (messageId: string) =>
    chat.post<ChatHistoryRecord[]>('/IM/api/HistoryMessage/MessageOverview')({ messageId, rank: 20 }),
  searchAliCloudImages: chat.post<ChatImageHit[], ChatImageSearch>('/IM/api/HistoryMessage/SearchAliCloudImages', {
    ignoreError: true,
  }),

  getChatNotice: () =>
    chat.post<ChatNotice>('/IM/api/AultraGroup/GetUltralGroupMessageNotice')({ groupId: SuperTargetId }),
  /** For so many days. */
  forbidUser: (userId: string, period: number) =>
    chat.post('/IM/api/AultraGroup/AddUltralGroupUserBanned')({ ...group, userIds: [userId], period }),
  unForbidUser: (userId: string) =>
    chat.post('/IM/api/AultraGroup/DelUltralGroupUserBanned')({ ...group, userIds: [userId] }),
  getCountDownInfo: () =>
    chat.post<{ openDate: string }>('/IM/api/AultraGroup/GetCountDonwnInfo', { ignoreError: true })({
      groupId: SuperTargetId,
    }),
  /** An administrator takes back what somebody else has sent. */
  recallMessage: (messageId: string) =>
    chat.post('/IM/api/AultraGroup/UltralGroupMessageRecall')({ messageId, isAdmin: true }),
  getImageViewCount: chat.post<{ viewCount: number }, { messageUid: string }>('/IM/api/AultraGroup/GetImageViewCount', {
    ignoreError: true,
  }),
}
