import type { PermissionCode } from './rights'

/** The session of the signed-in user. */
export interface UserSession {
  userId: string
  username: string
  nickname: string
  shopId: string
  merchantId: string
  token: string
  /** For the embedded web pages; `token` stands in when it is empty. */
  accessToken: string
  expiresAt: string
  reToken: string
  reExpiresAt: string
  modules?: unknown
  /** When `token` expires, in seconds since 1970. */
  timeSpan: number
  /** The phone's own name for the sign-in; a renewed token keeps it. */
  signIn?: string
}

export interface UserInfo {
  userId: string
  /** The address of the photo. */
  userLogo?: string
  userName: string
  userLogin: string
  mobile?: string
  merchantName: string
  /** The push client id last registered for this user. */
  deviceId?: string
}

/** What the user may do, and for which merchant. */
export interface PermissionInfo {
  role?: { id: string; name: string }
  dept?: { id: string; name: string }
  powerList?: PermissionCode[]
  memberInfo?: { merchantId: string; shareId?: number }
}

/** A home feature that the user may use. */
export interface UserFeature {
  id: string
  /** 2 on common features that are new. */
  mark?: number
}

/** The common features in the user's order, counted from 1. */
export interface CommonModule {
  common: { id: string; sort: number }[]
}

/** The shop's ids on the distribution channels, empty or absent where it is not bound. */
export interface Distribution {
  /** Douyin */
  dd?: string
  /** 95分 */
  fen?: string
  /** 妃鱼 */
  feiyu?: string
  xianyu?: string
  /** Kuaishou: 1 bound, 2 not. */
  kwai: 1 | 2
}
