import type { UploadToken } from '@/models/upload'
import { relaunch, type PagePath } from '@/shell'
import { showToast } from '../toast'
import type { ApiResponse } from './types'

/** What the request layer has to know of the signed-in user. The stores hand it over at start-up. */
interface Session {
  /** Another one after each sign-out. A renewed token keeps it. */
  number(): number
  /** The bearer token; empty when nobody is signed in. */
  token(): string
  /** When the token expires, in seconds since 1970. */
  expiresAt(): number
  /** Fetches and keeps a new token. Code 200: done; 0: no answer came; any other: the server refuses. */
  refresh(): Promise<Pick<ApiResponse, 'code'>>
  /** Asks what the user may do, unless that was done less than `age` ago. */
  renewRights(age?: number): unknown
  /** Signs out on this phone. When it returns, `number` and `token` have changed. */
  end(): void
  signInPage(): PagePath
  /** Empty texts until they are known. */
  ids(): { userId: string; merchantId: string }
  /** Fresh, where the server could be reached. */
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
  uploadToken: async () => ({ token: '', host: '', lastdate: 0 }),
}
export const setSession = (current: Session) => (session = current)

export const SIGN_IN_AGAIN = '登录已失效，请重新登录'

/**
 * The server has ended the session. However many calls report it, this happens once: the answers to the
 * others belong to a session that is over by then.
 */
export async function endSession(message: string) {
  if (session.token()) {
    session.end()
    await relaunch(session.signInPage(), {}, 'slide-in-bottom')
  }
  showToast({ message })
}
