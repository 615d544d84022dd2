import { StorageTypes } from '@/configs/storage-keys'
import { newId } from '@/device/new-id'
import { storage } from '@/device/storage'
import { lastAnswered, serverNow } from '@/utils/clock'
import { session } from '@/utils/request/session'
import type { Origin } from './origin'

/** A request of which nobody knows yet whether it has succeeded. The phone keeps it, also over a restart. */
export interface Attempt {
  id: string
  userId: string
  /** The kind of record. */
  kind: string
  /** The sent form, without passwords. */
  sent: string
  /** By the server's clock. */
  time: number
  /** When the server had answered last: whatever the attempt has made is younger, also if somebody has set the phone's clock. */
  since: number
  /** Records like this that were there already: the new one is none of them. Missing if the server hadn't answered in time. */
  before?: string[]
  /** What other attempts have made since. */
  others?: string[]
  /** What the user has read of it, if he had to go on without an answer. */
  told?: 'saved' | 'missing'

  // Not stored, but known as long as the app runs.
  /** The page of its form. */
  page?: object
  /** The sent form with its passwords. */
  text?: string
  /** Lasts until the app no longer waits for an answer, which may still come. */
  waiting?: Promise<unknown>
  /** What it has made, as an answer has said that came later still. */
  made?: Origin & { found: unknown }
}

const KEY = StorageTypes.VNX_ATTEMPTS
const MONTH = 30 * 86_400_000
/** What the phone has stored. Older builds of the app lack some values, and have kept what was answered late. */
type Stored = Pick<Attempt, 'userId' | 'kind' | 'time'> & Partial<Attempt> & { isAnswered?: boolean }
const readable = (stored: unknown) =>
  (Array.isArray(stored) ? stored : [])
    .filter((one: Stored | null) => one && one.time > serverNow() - MONTH && typeof (one.sent ?? '') === 'string')
    .filter(({ isAnswered }: Stored) => !isAnswered)
    .map((one: Stored): Attempt => ({ id: `${one.kind} ${one.time}`, sent: '', since: one.time, ...one }))
const change = (to: (attempts: Attempt[]) => Attempt[]) =>
  storage.updateStorage<unknown>(KEY, (stored) => to(readable(stored))).catch(console.error)

/** What this tab has sent: its forms may still be open, whatever other tabs settle, or whether the phone can store it. */
let own: Attempt[] = []

export async function remember(kind: string, sent: string, since = lastAnswered()) {
  const { userId } = session.ids()
  const attempt: Attempt = { id: newId(), userId, kind, sent, time: serverNow(), since }
  await change((attempts) => [...attempts, attempt])
  own.push(attempt)
  return attempt
}
/** Notes what has become known of an attempt. */
export async function note(attempt: Attempt, news: Pick<Attempt, 'before' | 'others' | 'told'>) {
  Object.assign(attempt, news)
  await change((attempts) => attempts.map((one) => (one.id === attempt.id ? { ...one, ...news } : one)))
}
/** With `staysOwn` this tab goes on knowing it. */
export async function settle({ id }: Attempt, staysOwn = false) {
  const others = (attempts: Attempt[]) => attempts.filter((one) => one.id !== id)
  if (!staysOwn) own = others(own)
  await change(others)
}
/** The user's open attempts at a kind of record, also those of other tabs. */
export async function openAttempts(kind: string) {
  const { userId } = session.ids()
  const stored = readable(await storage.getStorage(KEY).catch(console.error))
  return withoutDoubles([...own, ...stored]).filter((one) => one.kind === kind && one.userId === userId)
}
/** Of equal ones the first counts. */
export const withoutDoubles = (attempts: Attempt[]) =>
  attempts.filter(({ id }, at) => attempts.findIndex((one) => one.id === id) === at)
