import { type ServerAnswer, type ServerCall, callServer } from '@/device/server-call'
import { showToast } from '../toast'
import { addRequestError } from './error-log'
import type { ApiResponse } from './types'

export const TRY_LATER = '网络错误，请稍后重试'

/** A call that got no proper answer. `statusCode` is -1 when none came at all. */
export class RequestFailure extends Error {
  constructor(
    readonly statusCode: number,
    readonly data: string,
    readonly advice = TRY_LATER,
  ) {
    super(`${statusCode} ${data}`)
  }
}

/** Browsers don't tell why a connection fails, only whether we gave up waiting. */
export const noAnswer = (error: unknown) =>
  new RequestFailure(
    -1,
    String(error),
    /^(Timeout|Abort)Error/.test(String(error)) ? '请求超时，请稍后重试' : '网络不佳，请稍后重试',
  )

/** Resolves with the answer, whatever its status. */
export async function send(url: string, call: ServerCall, patience: number): Promise<ServerAnswer> {
  try {
    return await callServer(url, call, patience)
  } catch (error) {
    throw noAnswer(error)
  }
}

/** Tells the user and the day's error log. */
export function report({ statusCode, data, advice }: RequestFailure, url: string, quiet = false) {
  void addRequestError({ data, statusCode, url })
  if (!quiet) showToast({ message: advice })
}

/** Servers say null for what is missing. Here both are one thing, so that a default holds for both; a page of a list has rows, or none. */
function dropNulls(value: unknown) {
  if (typeof value !== 'object' || !value) return
  const fields = value as Record<string, unknown>
  for (const name of Object.keys(fields)) {
    if (fields[name] === null) fields[name] = name === 'list' ? [] : undefined
    else dropNulls(fields[name])
  }
}

/** What is no envelope, such as a gateway's error page, gets one whose code equals nothing: no answer has come. */
export function readEnvelope(body: string): ApiResponse {
  try {
    const envelope = JSON.parse(body)
    if (typeof envelope?.code === 'number') {
      dropNulls(envelope.data)
      return envelope
    }
  } catch {
    // no JSON
  }
  return { code: NaN, msg: '', data: body }
}
