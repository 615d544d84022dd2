import { createHmac, randomUUID } from 'node:crypto'
import { stamp } from '../utils/time.ts'
import { refuse, type Context } from './context.ts'
import { type Employee, shopsOf } from './organisation.ts'
import type { World } from './world.ts'
import { isFrozen } from '@/models/in-use'
import type { UploadToken } from '@/models/upload'
import type { UserSession } from '@/models/user'

type Use = 'session' | 'refresh' | 'upload' | 'chat'
const now = () => Math.floor(Date.now() / 1000)
const signature = (claim: string, secret: string) =>
  createHmac('sha256', secret).update(claim).digest('hex').slice(0, 24)

/**
 * A token contains its user, its purpose and its end, and is signed with the user's password. So it stays valid when
 * the sandbox restarts, and a new password ends all sessions but the one that has changed it.
 */
function sign(use: Use, holder: string, session: string, expires: number, secret: string) {
  const claim = [use, holder, session, expires, randomUUID().slice(0, 8)].join('.')
  return `${claim}.${signature(claim, secret)}`
}
function read(token: string, use: Use) {
  const [kind, holder = '', session = '', expires] = token.split('.')
  if (kind !== use || !(Number(expires) > now())) return undefined
  const claim = token.slice(0, token.lastIndexOf('.'))
  return { holder, session, signedWith: (secret: string) => token === `${claim}.${signature(claim, secret)}` }
}
const secretOf = (user: Employee, session: string) => user.keptSessions.get(session) ?? user.password

/** The user of a token. Expired tokens are refused, and those from before a change of password. */
export function holderOf(world: World, token: string, use: Exclude<Use, 'upload'>): Context {
  const ticket = read(token, use)
  const found = ticket && world.findUser((user) => user.userId === ticket.holder)
  if (!found) refuse('登录已失效，请重新登录', 401)
  if (!ticket!.signedWith(secretOf(found.user, ticket!.session))) refuse('账号或密码已被修改', 1401)
  if (isFrozen(found.user)) refuse('账号已被冻结，请联系管理员', 1401)
  return { world, token, ...found }
}

export function startSession({ world, merchant, user, token }: Context): UserSession {
  const session = token.split('.')[2] ?? randomUUID().slice(0, 8)
  const [expires, lastRefresh] = [now() + world.tokenSeconds, now() + 30 * 86400]
  const issue = (use: Use, until: number) => sign(use, user.userId, session, until, secretOf(user, session))
  return {
    userId: user.userId,
    username: user.userLogin,
    nickname: user.userName,
    shopId: shopsOf({ merchant, user })[0]!.shopId,
    merchantId: merchant.merchantId,
    token: issue('session', expires),
    accessToken: issue('session', expires),
    reToken: issue('refresh', lastRefresh),
    timeSpan: expires,
    expiresAt: stamp(expires * 1000),
    reExpiresAt: stamp(lastRefresh * 1000),
  }
}

/** The token with which a user signs in to the messaging service. */
export function chatToken({ user, token }: Context) {
  const session = token.split('.')[2]!
  return sign('chat', user.userId, session, now() + 30 * 86400, secretOf(user, session))
}

export function changePassword({ user, token }: Context, password: string) {
  const session = token.split('.')[2]!
  user.keptSessions = new Map([[session, secretOf(user, session)]])
  user.password = password
}
/** Sets a password for somebody else, which ends all of his sessions. */
export const givePassword = (user: Employee, password: string) =>
  void Object.assign(user, { password, keptSessions: new Map() })

export function uploadToken(): UploadToken {
  const lastdate = now() + 3600
  return { token: sign('upload', 'anyone', 'store', lastdate, 'uploads'), host: '/storage', lastdate }
}
export const mayUpload = (token: string) => Boolean(read(token, 'upload')?.signedWith('uploads'))
