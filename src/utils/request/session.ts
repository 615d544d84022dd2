import type { PermissionCode } from '@/models/rights'
import type { UploadToken } from '@/models/upload'
import { relaunch, type PagePath } from '@/shell'
import { showToast } from '../toast'
import type { ApiResponse } from './types'

/** What the request layer needs to know about the signed-in user. The stores provide it when the app starts. */
interface Session {
  /** Changes with each sign-in and sign-out, but not when the token is renewed. */
  number(): number
  /** The bearer token; empty if nobody is signed in. */
  token(): string
  /** When the token expires, in seconds since 1970. */
  expiresAt(): number
  /** Renews the token. Code 200: done, 0: no answer, any other: refused by the server. */
  refresh(): Promise<Pick<ApiResponse, 'code'>>
  /** Loads the user's rights again, unless that was done less than `age` ms ago. */
  renewRights(age?: number): unknown
  /** Ends the session on this phone, which changes `number` and `token` at once. */
  end(): void
  signInPage(): PagePath
  /** Empty texts as long as they are unknown. */
  ids(): { userId: string; merchantId: string }
  /** As records name who has made them; empty as long as it is unknown. */
  userName(): string
  may(right: PermissionCode): boolean
  /** A valid token, if the server could be reached. */
  uploadToken(): Promise<UploadToken>
}

export let session: Session = {
  number: () => 0,
  token: () => '',
  expiresAt: () => 0,
  refresh: async () => ({ code: 0 }),
  renewRights: () => {},
  end: () => {},
  signInPage: () => 'pages/login/index',
  ids: () => ({ userId: '', merchantId: '' }),
  userName: () => '',
  may: () => true,
  uploadToken: async () => ({ token: '', host: '', lastdate: 0 }),
}
export const setSession = (current: Session) => (session = current)

export const SIGN_IN_AGAIN = '登录已失效，请重新登录'

/**
 * Signs the user out because the server has ended the session. This happens once, even if several requests report it.
 */
export async function endSession(message: string) {
  if (session.token()) {
    session.end()
    await relaunch(session.signInPage(), {}, 'slide-in-bottom')
  }
  showToast({ message })
}
