import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { timeOf } from '../day'

/** The day's failed calls, the newest first. */
export interface RequestErrorLog {
  /** "2025-03-01", in local time. */
  date: string
  list: RequestError[]
}
export interface RequestError {
  /** What the server answered, or why no answer came. */
  data: string
  /** -1 when no answer came. */
  statusCode: number
  /** "2025-03-01 09:30:00", in local time. */
  time: string
  url: string
}

const MOST = 50

/** Error pages like to repeat what was sent. */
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

let written: Promise<unknown> = Promise.resolve()
/** Never rejects. One entry is written after the other, so that none is lost. */
export function addRequestError({ data, statusCode, url }: Omit<RequestError, 'time'>) {
  const entry = { data: hideSecrets(data), statusCode, time: timeOf(new Date()), url: hideSecrets(url) }
  return (written = written.then(() => add(entry)).catch(console.error))
}
