/** The id of the dealers' group. */
export const SuperTargetId = 'VNX_ERP_Group'

/** Who somebody is in the chat. One without a mobile number has not joined yet. */
export interface ChatUser {
  userId: string
  userName: string
  portraitUri: string
  mobileNo: string
  responsible?: string
  wechatQrCodeUrl?: string
}

/** What someone did in the chat, and with which picture. Times in milliseconds. */
export interface UserBehaviorLog {
  userCode: string
  eventName: string
  actionTime: number
  actionType?: number
  sourceMessageId: string
  sourceMessageType: number
  sourceMessageTime: number
  sourceSenderCode: string
  sourceMessageContent: string
  extra: string
}
