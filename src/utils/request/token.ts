import { getVnxEnv } from '@/configs'
import type { UserSession } from '@/models/user'
import { showToast } from '../toast'
import { session, endSession } from './session'
import { RequestFailure, readEnvelope, send } from './transport'
import type { ApiResponse } from './types'

const RENEW_BEFORE = 50_000

export const isTokenTimeout = () => session.token() !== '' && session.expiresAt() * 1000 - Date.now() < RENEW_BEFORE

/** Asks for a new session. Rejects, after a toast, unless the server itself says yes or no. */
export async function refreshToken(data: { reToken: string }): Promise<ApiResponse<UserSession>> {
  const number = session.number()
  const call = {
    method: 'POST',
    headers: new Headers({ 'Content-Type': 'application/json' }),
    body: JSON.stringify(data),
  }
  try {
    const { status, body } = await send(`${getVnxEnv().url}/api/Login/GetToken`, call, 60_000)
    const answer = readEnvelope(body)
    if (number !== session.number()) throw new Error('the session has ended')
    if (Number.isNaN(answer.code)) {
      if (status === 400 || status === 401) return { code: status, msg: '', data: null }
      throw new RequestFailure(status, body)
    }
    return answer as ApiResponse<UserSession>
  } catch (error) {
    if (error instanceof RequestFailure) showToast({ message: error.advice })
    throw error
  }
}

async function renew() {
  const number = session.number()
  const { code } = await session.refresh()
  if (code === 200) return
  if (code !== 0 && number === session.number()) void endSession('登录已失效，请重新登录')
  throw new Error('the token could not be renewed')
}

let renewal: Promise<void> | undefined
/** One renewal for all calls that need it; they go on in the order in which they came. */
export const renewToken = () => (renewal ??= renew().finally(() => (renewal = undefined)))
