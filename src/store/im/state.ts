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

/** What all pages know of the chat between dealers. */
export const useImState = defineStore(() => ({
  /** `ConnectState` */
  connectState: 0,
  token: '',
  /** The members, by their ids. */
  channelUsers: {} as Record<string, ChatUser>,
  /** Messages to the user, and of the group, that he hasn't read. */
  unread: 0,
  superUnRead: 0,
  /** The user's own chat profile. */
  userDetail: noProfile(),
  privateWarning: '',
  bannedInfo: undefined as ChatBannedInfo | undefined,
  topUserInfo: { list: [] as ChatMember[], total: 0 },
  /** What the group is to read. `visible`: the user has not yet. */
  noticeInfo: undefined as (ChatNotice & { visible: boolean }) | undefined,
  openInfo: undefined as ChatOpenInfo | undefined,
}))
