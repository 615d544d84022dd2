/** The id of the dealers' group. */
export const SuperTargetId = 'VNX_ERP_Group'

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
