import { isGivenUp } from '@/device/read-file'
import { type ServerAnswer, type ServerCall, callServer } from '@/device/server-call'
import { withoutTurns } from '../without-turns'
import { showToast } from '../toast'
import { addRequestError } from './error-log'
import type { ApiResponse } from './types'

export const TRY_LATER = '网络错误，请稍后重试'

/** A request without a valid answer; `statusCode` is -1 if there was no answer at all. */
export class RequestFailure extends Error {
  constructor(
    readonly statusCode: number,
    readonly data: string,
    readonly advice = TRY_LATER,
  ) {
    super(`${statusCode} ${data}`)
  }
}

const TOO_LATE = '请求超时，请稍后重试'
/** Browsers don't tell why a connection fails, only whether it took too long. */
export const noAnswer = (error: unknown) =>
  new RequestFailure(-1, String(error), isGivenUp(error) ? TOO_LATE : '网络不佳，请稍后重试')
/** Whether no answer came in time: on such a line the next request would wait as long. */
export const isSwallowed = (error: unknown) => error instanceof RequestFailure && error.advice === TOO_LATE

/** Sends a request and resolves with the answer, whatever its status. */
export async function send(url: string, call: ServerCall, patience?: number): Promise<ServerAnswer> {
  try {
    return await callServer(url, call, patience)
  } catch (error) {
    throw noAnswer(error)
  }
}

/** Adds a failure to the error log and tells the user, unless `quiet` is set. */
export function report({ statusCode, data, advice }: RequestFailure, url: string, quiet = false, message = advice) {
  void addRequestError({ data, statusCode, url })
  if (!quiet) showToast({ message })
}

/**
 * Removes null, which servers send for missing values, so that default values apply. A missing `list` becomes an empty
 * one. Texts lose what would turn round others behind them.
 */
function tidy(value: unknown) {
  if (typeof value !== 'object' || !value) return
  const fields = value as Record<string, unknown>
  for (const [name, field] of Object.entries(fields)) {
    if (field === null) fields[name] = name === 'list' ? [] : undefined
    else if (typeof field === 'string') fields[name] = withoutTurns(field)
    else tidy(field)
  }
}

/**
 * Parses the server's envelope. Anything else, such as a gateway's error page, gets the code NaN, which equals no other
 * code.
 */
export function readEnvelope(body: string): ApiResponse {
  try {
    const envelope = JSON.parse(body)
    if (typeof envelope?.code === 'number') {
      tidy(envelope.data)
      return envelope
    }
  } catch {
    // not JSON
  }
  return { code: NaN, msg: '', data: body }
}
