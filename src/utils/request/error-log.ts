import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { createQueue } from '@/shell/queue'
import { timeOf } from '../day'

/** The failed requests of a day, the newest first. */
export interface RequestErrorLog {
  /** "2025-03-01", in local time. */
  date: string
  list: RequestError[]
}
export interface RequestError {
  /** The server's answer, or the reason why there was none. */
  data: string
  /** -1 if there was no answer. */
  statusCode: number
  /** "2025-03-01 09:30:00", in local time. */
  time: string
  url: string
}

const MOST = 50

/** Hides passwords and tokens, because error pages may repeat what was sent. */
const hideSecrets = (text: string) =>
  text
    .replace(
      /((?:token|pwd|password|verificationCode)\\*["']?\s*[:=]\s*)(?:\\*"(?:\\.|[^"\\])*"?|[^\s"'&,;}<]+)/gi,
      '$1***',
    )
    .replace(/(Bearer\s+)[\w.~+/=-]+/gi, '$1***')

async function add(entry: RequestError) {
  const date = entry.time.slice(0, 10)
  const log = await storage.getStorage<RequestErrorLog>(StorageTypes.VNX_ERROR_STORE)
  const earlier = log?.date === date ? log.list : []
  await storage.setStorage(StorageTypes.VNX_ERROR_STORE, {
    date,
    list: [entry, ...earlier].slice(0, MOST),
  } satisfies RequestErrorLog)
}

const inTurn = createQueue()
/** Adds an entry after those that are still being written, so that none is lost. Never rejects. */
export function addRequestError({ data, statusCode, url }: Omit<RequestError, 'time'>) {
  const entry = { data: hideSecrets(data), statusCode, time: timeOf(Date.now()), url: hideSecrets(url) }
  return inTurn(() => add(entry)).catch(console.error)
}
