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
import type { Paging } from '@/utils/request/types'

/** Converts a time to seconds, unless it is in seconds already. */
const inSeconds = (time: number) => (time >= 1e12 ? Math.floor(time / 1000) : time)

const inGroup = { groupId: SuperTargetId }
const inChannel = { ...inGroup, busChannel: SuperChannelId }
interface Search extends Paging {
  keyWords: string
}
interface Muted {
  groupId: string
  busChannel: string
  userIds: string[]
}

export const imService = {
  /** The server expects an empty record as the body. */
  getUserToken: () => chat.post<{ userToken: string }, Record<string, never>>('/IM/api/User/GetUserToken')({}),
  getConversationUsers: chat.list<ChatUser, { groupId?: string; userId?: string }>('/IM/api/User/GetUserInfoInDb'),
  getChatUserList: chat.post<{ list: ChatMember[]; count: number }, Search & { filterMobileNo?: boolean }>(
    '/IM/api/User/QueryUserList',
  ),
  getUserForbidState: chat.post<ChatBannedInfo, { userCode: string }>('/IM/api/User/GetUserStatus'),
  getForbidShopList: chat.post<{ list: ChatShopBan[] }, Search>('/IM/api/User/GetShopList'),
  forbidShop: chat.post<unknown, { shopMerchantCode: string }>('/IM/api/User/CloseShop'),
  unForbidShop: chat.post<unknown, { shopMerchantCode: string }>('/IM/api/User/ReOpenShop'),
  getMerchantInfo: chat.post<ChatMerchantInfo, { userId: string }>('/IM/api/User/GetMerchantInfo'),
  getMemberFromMerchant: (userId: string) =>
    chat.list<ChatUser, { userId: string; groupId: string }>('/IM/api/User/GetOtherMerchantMemberInGroupList')({
      userId,
      ...inGroup,
    }),
  uploadOptLog: (log: UserBehaviorLog) =>
    chat.post<unknown, UserBehaviorLog>('/IM/api/CallBack/UploadUserBehavior', { ignoreError: true })({
      ...log,
      actionTime: inSeconds(log.actionTime),
      sourceMessageTime: inSeconds(log.sourceMessageTime),
    }),
  getConnectedCount: () =>
    chat.post<{ count: number }, { groupId: string; status: number; filterMobileNo: boolean }>(
      '/IM/api/User/GetUserStatusCount',
    )({ ...inGroup, status: 0, filterMobileNo: false }),

  getNetworkHistory: chat.list<
    ChatHistoryRecord,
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
  getImageHistory: chat.post<{ list?: ChatImageRecord[] }, ChatImageQuery>(
    '/IM/api/HistoryMessage/QueryHistoryMessageImage',
  ),
  getMessageContext: (messageId: string) =>
    chat.list<ChatHistoryRecord, { messageId: string; rank: number }>('/IM/api/HistoryMessage/MessageOverview')({
      messageId,
      rank: 20,
    }),
  searchAliCloudImages: chat.list<ChatImageHit, ChatImageSearch>('/IM/api/HistoryMessage/SearchAliCloudImages', {
    ignoreError: true,
  }),

  getChatNotice: () =>
    chat.post<ChatNotice, { groupId: string }>('/IM/api/AultraGroup/GetUltralGroupMessageNotice')(inGroup),
  /** Mutes a member of the group for some days. */
  forbidUser: (userId: string, period: number) =>
    chat.post<unknown, Muted & { period: number }>('/IM/api/AultraGroup/AddUltralGroupUserBanned')({
      ...inChannel,
      userIds: [userId],
      period,
    }),
  unForbidUser: (userId: string) =>
    chat.post<unknown, Muted>('/IM/api/AultraGroup/DelUltralGroupUserBanned')({ ...inChannel, userIds: [userId] }),
  getCountDownInfo: () =>
    chat.post<{ openDate?: string }, { groupId: string }>('/IM/api/AultraGroup/GetCountDonwnInfo', {
      ignoreError: true,
    })(inGroup),
  /** Recalls somebody else's message, which only administrators may do. */
  recallMessage: (messageId: string) =>
    chat.post<unknown, { messageId: string; isAdmin: boolean }>('/IM/api/AultraGroup/UltralGroupMessageRecall')({
      messageId,
      isAdmin: true,
    }),
  getImageViewCount: chat.post<{ viewCount: number }, { messageUid: string }>('/IM/api/AultraGroup/GetImageViewCount', {
    ignoreError: true,
  }),
}
