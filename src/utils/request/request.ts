import { getVnxEnv } from '@/configs'
import { getNetworkType } from '@/device/network'
import { system } from '@/device/system'
import { type Page, hasLeft, topPage } from '@/shell'
import { showToast } from '../toast'
import { learnServerTime } from '../clock'
import { MISSING_RIGHT, errorHandlers } from './codes'
import { concern, concerning } from './concern'
import { SIGN_IN_AGAIN, endSession, session } from './session'
import { NotAdmitted, isTokenTimeout, renewToken } from './token'
import { RequestFailure, TRY_LATER, readEnvelope, report, send } from './transport'
import type { ApiResponse, RequestOptions } from './types'

const UNAUTHORIZED = 401
/** In ms: what takes the server long has more time than other requests. */
const LONG = 120_000
/** In characters: no form sends as much, only a list of hundreds of records. */
const MUCH = 10_000

const isCompleteUrl = (url: string) => /^https?:/i.test(url)

function queryOf(data: object) {
  const query = new URLSearchParams()
  for (const [name, value] of Object.entries(data))
    if (value != null) query.set(name, typeof value === 'object' ? JSON.stringify(value) : String(value))
  return query.toString()
}

function addressOf({ url, method, data = {} }: RequestOptions) {
  const address = isCompleteUrl(url) ? url : getVnxEnv().url + url
  const query = method === 'GET' && queryOf(data)
  return query ? `${address}?${query}` : address
}

/** The phone's data for the server's log. A header may only contain ASCII characters. */
function getDeviceHeaderStr() {
  const { deviceId, model, manufacturer, systemName, systemVersion } = system
  const pairs = {
    DeviceId: deviceId,
    DeviceModel: model,
    Manufacturer: manufacturer,
    NetworkType: getNetworkType(),
    SystemName: systemName,
    SystemVersion: systemVersion,
  }
  return Object.entries(pairs)
    .map(([name, value]) => `${name}=${value};`)
    .join('')
    .replace(/[^ -~]/g, '?')
}

function headersOf({ header, method }: RequestOptions) {
  const headers = new Headers({ Authorization: `Bearer ${session.token()}` })
  if (method !== 'GET') headers.set('Content-Type', 'application/json')
  for (const [name, value] of Object.entries(header ?? {})) headers.set(name, value)
  headers.set('DeviceInfo', getDeviceHeaderStr())
  return headers
}

async function baseRequest(options: RequestOptions): Promise<ApiResponse> {
  const { method = 'POST', data } = options
  const text = method === 'POST' ? JSON.stringify(data) : undefined
  const call = { method, headers: headersOf(options), body: text }
  const takesLong = options.takesLong || (text?.length ?? 0) > MUCH
  const asked = Date.now()
  const { status, body, date } = await send(addressOf(options), call, takesLong ? LONG : undefined)
  if (!isCompleteUrl(options.url)) learnServerTime(date, asked)
  const envelope = readEnvelope(body)
  if (status !== 200 || Number.isNaN(envelope.code)) throw new RequestFailure(status, body)
  return envelope
}

/** Sends a request. If the server refuses the token, a new one is fetched and the request is sent once more. */
async function sendWithToken(options: RequestOptions, checkSession: () => void, renewed = false): Promise<ApiResponse> {
  const token = session.token()
  try {
    const envelope = await baseRequest(options)
    if (envelope.code === UNAUTHORIZED) throw new RequestFailure(UNAUTHORIZED, envelope.msg)
    return envelope
  } catch (error) {
    checkSession()
    if (!(error instanceof RequestFailure) || error.statusCode !== UNAUTHORIZED) throw error
    if (renewed) {
      if (isCompleteUrl(options.url)) throw error
      void endSession(SIGN_IN_AGAIN)
      throw new NotAdmitted(options.url)
    }
    if (token === session.token()) await renewToken() // unless another request has done so
    checkSession()
    return sendWithToken(options, checkSession, true)
  }
}

/**
 * Loads a page's data again after a change, or before a save. The user isn't told of failures, because he would take
 * them for the result of what he does: the page itself says it.
 */
export const quietly = <Loading>(load: () => Loading) => concerning({ silentAbout: 'all' }, load)
/** Loads a document that belongs to the page's own. The user may not be allowed to see it: the page copes with that. */
export const ifAllowed = <Loading>(load: () => Loading) => concerning({ silentAbout: 'rights' }, load)
/** Sends what the app finds out about by itself if there is no answer. Of a refusal the user is told. */
export const unlessLost = <Sending>(send: () => Sending) => concerning({ silentAbout: 'losses', isChange: true }, send)
/**
 * For a load in several steps: after an `await` nobody knows any more whether it began in silence, and on which page. Called
 * before the first one, this gives the function through which the later steps ask like the first.
 */
export function inSteps() {
  const atFirst = { page: topPage(), ...concern() }
  return <Loading>(load: () => Loading) => concerning(atFirst, load)
}

/** Who has gone on must not take the failure for that of the page on top. */
const failureOf = (page: Page | undefined, text: string) => (page && hasLeft(page) ? `上个页面操作失败：${text}` : text)
function handleFailure({ code, msg }: ApiResponse, ignoreError?: boolean, requestingPage?: Page) {
  const handler = errorHandlers.get(code)
  if (handler) handler(requestingPage)
  else if (!ignoreError) showToast({ message: failureOf(requestingPage, msg || TRY_LATER) })
}

/**
 * Sends a request and resolves with the server's envelope, whatever its code; the user has been told of a failure.
 * Rejects without a valid answer, and if the session has ended meanwhile.
 */
export async function request(options: RequestOptions): Promise<ApiResponse> {
  const { url, successCode = 200, interceptor, header, ignoreError } = options
  const { silentAbout, isChange, page: requestingPage = topPage() } = concern()
  const hasGoneOn = () => !!requestingPage && !requestingPage.saving && hasLeft(requestingPage)
  const isUnheard = () => silentAbout === 'all' || (!isChange && hasGoneOn())
  const number = session.number()
  const checkSession = () => {
    if (number !== session.number()) throw new Error(`the session has ended: ${url}`)
  }

  const usesToken = interceptor !== false && session.token() !== '' && !header?.Authorization
  if (usesToken && isTokenTimeout()) await renewToken()
  checkSession()
  const sending = usesToken ? sendWithToken(options, checkSession) : baseRequest(options)
  const envelope = await sending.catch((error) => {
    if (!(error instanceof NotAdmitted)) checkSession()
    if (error instanceof RequestFailure) {
      const isQuiet = ignoreError || silentAbout === 'losses' || isUnheard()
      report(error, url, isQuiet, failureOf(requestingPage, error.advice))
    }
    throw error
  })
  checkSession()
  const isLeftToThePage = envelope.code === MISSING_RIGHT && (silentAbout === 'rights' || isUnheard())
  if (envelope.code !== successCode && !isLeftToThePage)
    handleFailure(envelope, ignoreError || isUnheard(), requestingPage)
  return envelope
}
