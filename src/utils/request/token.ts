import { getVnxEnv } from '@/configs'
import type { UserSession } from '@/models/user'
import { learnServerTime, serverNow } from '../clock'
import { showToast } from '../toast'
import { SIGN_IN_AGAIN, endSession, session } from './session'
import { RequestFailure, readEnvelope, send } from './transport'
import type { ApiResponse } from './types'

const RENEW_BEFORE = 50_000

export const isTokenTimeout = () => session.token() !== '' && session.expiresAt() * 1000 - serverNow() < RENEW_BEFORE

/** Asks for a new session. Rejects, after a message, unless the server has clearly agreed or refused. */
export async function refreshToken(data: { reToken: string }): Promise<ApiResponse<UserSession>> {
  const number = session.number()
  const call = {
    method: 'POST',
    headers: new Headers({ 'Content-Type': 'application/json' }),
    body: JSON.stringify(data),
  }
  const asked = Date.now()
  try {
    const { status, body, date } = await send(`${getVnxEnv().url}/api/Login/GetToken`, call)
    learnServerTime(date, asked)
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

/** The server has refused a request together with the session. */
export class NotAdmitted extends Error {}

async function renew() {
  const number = session.number()
  const { code } = await session.refresh()
  if (code === 200) return
  if (code !== 0 && number === session.number()) void endSession(SIGN_IN_AGAIN)
  throw new NotAdmitted('the token could not be renewed')
}

let renewal: Promise<void> | undefined
/** Renews the token once for all requests that wait for it. Afterwards they go on in their order. */
export const renewToken = () => (renewal ??= renew().finally(() => (renewal = undefined)))
