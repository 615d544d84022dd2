import { inContainer } from './container'
import { system } from './system'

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

/** Browsers must not keep the answers: they would give them to the next user, who asks at the same address. */
async function callFromPage(url: string, call: ServerCall, signal: AbortSignal): Promise<ServerAnswer> {
  const answer = await fetch(url, { ...call, cache: 'no-store', signal })
  return { status: answer.status, body: await answer.text(), date: answer.headers.get('date') }
}

/**
 * Android sends a request again by itself, also one that writes, when it fails on a connection that an earlier one has
 * left open. So none leaves its connection open. And what is given up here must not be sent later, so the time to
 * connect is limited too; iPhones would take that limit for the whole call.
 */
const androidRules = (patience: number) => ({
  connectTimeout: Math.round(patience / 4),
  headers: { Connection: 'close' },
})

async function callFromPhone(
  url: string,
  { method = 'GET', headers, body }: ServerCall,
  signal: AbortSignal,
  patience: number,
): Promise<ServerAnswer> {
  const { CapacitorHttp } = await import('@capacitor/core')
  const givenUp = new Promise<never>((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)))
  const rules = system.platform === 'android' ? androidRules(patience) : undefined
  const call = CapacitorHttp.request({
    url,
    method,
    data: body,
    responseType: 'text',
    readTimeout: patience,
    ...rules,
    headers: { ...Object.fromEntries(headers ?? []), ...rules?.headers },
  })
  const { status, data, headers: answerHeaders } = await Promise.race([call, givenUp])
  // The phone reads JSON by itself, whatever it is asked for.
  return {
    status,
    body: typeof data === 'string' ? data : JSON.stringify(data),
    // Not as `Headers`: these refuse all if one has Chinese in it.
    date: Object.entries(answerHeaders).find(([name]) => name.toLowerCase() === 'date')?.[1] ?? null,
  }
}

let awaited = 0
/** Whether an answer of a server is awaited: who leaves now doesn't learn whether something was saved. */
export const isAwaiting = () => awaited > 0
export function awaitAnswer<Answer>(answering: Promise<Answer>) {
  awaited++
  return answering.finally(() => awaited--)
}

/** In ms: then nobody believes any more that an answer comes, and can try again. */
const PATIENCE = 30_000

/**
 * Sends a request and answers the server's response, whatever its status. The installed app sends it natively, because
 * its web view would need the server's permission for our headers. Rejects without a response, with a "TimeoutError"
 * after `patience` ms.
 */
export async function callServer(url: string, call: ServerCall, patience = PATIENCE): Promise<ServerAnswer> {
  const stop = new AbortController()
  const timer = setTimeout(() => stop.abort(new DOMException('no answer in time', 'TimeoutError')), patience)
  try {
    return await awaitAnswer((inContainer() ? callFromPhone : callFromPage)(url, call, stop.signal, patience))
  } finally {
    clearTimeout(timer)
  }
}
