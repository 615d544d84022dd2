import type { ChatBannedInfo, ChatMember, ChatNotice, ChatOpenInfo, ChatUser } from '@/models/chat'
import { defineStore } from '../define'

export const noProfile = () => ({
  createTime: '',
  isActivate: false,
  portraitUri: '',
  token: '',
  updateTime: '',
  userId: '',
  userName: '',
  mobileNo: '',
  responsible: '',
  wechatQrCodeUrl: '',
})

/** What all pages know about the dealers' chat. */
export const useImState = defineStore(() => ({
  /** `ConnectState` */
  connectState: 0,
  token: '',
  /** The members by id. */
  channelUsers: {} as Record<string, ChatUser>,
  /** The number of unread messages: in private chats, and in the group. */
  unread: 0,
  superUnRead: 0,
  /** Up to what time conversations were read, by their id, as long as the messaging service doesn't know it. */
  reads: {} as Record<string, number>,
  /** The user's own chat profile. */
  userDetail: noProfile(),
  privateWarning: '',
  bannedInfo: undefined as ChatBannedInfo | undefined,
  topUserInfo: { list: [] as ChatMember[], total: 0 },
  /** The group's notice; `visible` until the user has read it. */
  noticeInfo: undefined as (ChatNotice & { visible: boolean }) | undefined,
  openInfo: undefined as ChatOpenInfo | undefined,
}))
