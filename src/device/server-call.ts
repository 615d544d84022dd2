import { inContainer } from './container'

export interface ServerCall {
  method?: string
  headers?: Headers
  body?: string
}
export interface ServerAnswer {
  status: number
  body: string
  date: string | null
}

async function callFromPage(url: string, call: ServerCall, signal: AbortSignal): Promise<ServerAnswer> {
  const answer = await fetch(url, { ...call, signal })
  return { status: answer.status, body: await answer.text(), date: answer.headers.get('date') }
}

async function callFromPhone(
  url: string,
  { method = 'GET', headers, body }: ServerCall,
  signal: AbortSignal,
): Promise<ServerAnswer> {
  const { CapacitorHttp } = await import('@capacitor/core')
  const givenUp = new Promise<never>((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)))
  const call = CapacitorHttp.request({
    url,
    method,
    headers: Object.fromEntries(headers ?? []),
    data: body,
    responseType: 'text',
  })
  const { status, data, headers: answerHeaders } = await Promise.race([call, givenUp])
  // The phone reads JSON by itself, whatever it is asked for.
  return {
    status,
    body: typeof data === 'string' ? data : JSON.stringify(data),
    date: new Headers(answerHeaders).get('date'),
  }
}

/**
 * Sends a request and answers the server's response, whatever its status. The installed app sends it natively, because
 * its web view would need the server's permission for our headers. Rejects without a response, with a "TimeoutError"
 * after `patience` ms.
 */
export async function callServer(url: string, call: ServerCall, patience: number): Promise<ServerAnswer> {
  const stop = new AbortController()
  const timer = setTimeout(() => stop.abort(new DOMException('no answer in time', 'TimeoutError')), patience)
  try {
    return await (inContainer() ? callFromPhone : callFromPage)(url, call, stop.signal)
  } finally {
    clearTimeout(timer)
  }
}
