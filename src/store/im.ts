import type { ChatUser } from '@/models/chat'
import { defineStore } from './define'

const noProfile = () => ({
  createTime: '', isActivate: false, portraitUri: '', token: '', updateTime: '',
  userId: '', userName: '', mobileNo: '', responsible: '', wechatQrCodeUrl: '',
})

/** The chat between dealers. It does not connect yet. */
export const useImStore = defineStore(() => ({
  engine: undefined as unknown,
  /** 1 connected, 2 connecting, anything else not connected. */
  connectState: 0,
  token: '',
  superMsg: [] as unknown[],
  listeners: [] as unknown[],
  recallListeners: [] as unknown[],
  reconnectListeners: [] as unknown[],
  channelUsers: {} as Record<string, ChatUser>,
  unread: 0,
  superUnRead: 0,
  /** The user's own chat profile. */
  userDetail: noProfile(),
  privateWarning: '',
  bannedInfo: undefined as unknown,
  topUserInfo: { list: [] as unknown[], total: 0 },
  /** What the group is to read. `visible`: the user has not yet. */
  noticeInfo: undefined as { visible: boolean } | undefined,
  async init() {},
  /** The next user of this phone has a profile of his own. */
  async logout() {
    this.userDetail = noProfile()
  },
  async initChatOpenState() {},
  async initChannelUsers() {},
  refreshOpenState() {},
}))
