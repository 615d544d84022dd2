import { SuperTargetId, type UserBehaviorLog } from '@/models/chat'
import type { ChatImageHit, ChatImageSearch } from '@/models/check-market'
import { chat } from '@/utils/request/side-services'

/** Milliseconds become seconds, seconds stay. */
const inSeconds = (time: number) => (time >= 1e12 ? Math.floor(time / 1000) : time)

export const imService = {
  getUserToken: chat.post('/IM/api/User/GetUserToken'),
  getConversationUsers: chat.post('/IM/api/User/GetUserInfoInDb'),
  getChatUserList: chat.post('/IM/api/User/QueryUserList'),
  getUserForbidState: chat.post('/IM/api/User/GetUserStatus'),
  getForbidShopList: chat.post('/IM/api/User/GetShopList'),
  forbidShop: chat.post('/IM/api/User/CloseShop'),
  unForbidShop: chat.post('/IM/api/User/ReOpenShop'),
  getMerchantInfo: chat.post('/IM/api/User/GetMerchantInfo'),
  getMemberFromMerchant: chat.post('/IM/api/User/GetOtherMerchantMemberInGroupList'),
  uploadOptLog: (log: UserBehaviorLog) =>
    chat.post('/IM/api/CallBack/UploadUserBehavior', { ignoreError: true })({
      ...log,
      actionTime: inSeconds(log.actionTime),
      sourceMessageTime: inSeconds(log.sourceMessageTime),
    }),
  getConnectedCount: chat.post('/IM/api/User/GetUserStatusCount'),

  getNetworkHistory: chat.post('/IM/api/HistoryMessage/Query'),
  getPrivateWarning: () => chat.post('/IM/api/HistoryMessage/NotifyMessage')(),
  getImageHistory: chat.post('/IM/api/HistoryMessage/QueryHistoryMessageImage'),
  getMessageContext: chat.post('/IM/api/HistoryMessage/MessageOverview'),
  searchAliCloudImages: chat.post<ChatImageHit[], ChatImageSearch>('/IM/api/HistoryMessage/SearchAliCloudImages', { ignoreError: true }),

  getChatNotice: () => chat.post('/IM/api/AultraGroup/GetUltralGroupMessageNotice')({ groupId: SuperTargetId }),
  forbidUser: chat.post('/IM/api/AultraGroup/AddUltralGroupUserBanned'),
  unForbidUser: chat.post('/IM/api/AultraGroup/DelUltralGroupUserBanned'),
  getCountDownInfo: () => chat.post('/IM/api/AultraGroup/GetCountDonwnInfo', { ignoreError: true })({ groupId: SuperTargetId }),
  recallMessage: (message: object) => chat.post('/IM/api/AultraGroup/UltralGroupMessageRecall')({ ...message, isAdmin: true }),
  getImageViewCount: chat.post('/IM/api/AultraGroup/GetImageViewCount', { ignoreError: true }),
}
