import { StorageTypes } from '@/configs/storage-keys'
import { newId } from '@/device/new-id'
import { storage } from '@/device/storage'
import { lastAnswered, serverNow } from '@/utils/clock'
import { session } from '@/utils/request/session'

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
  /** The records of this kind that the phone knew then: the new one is none of them. */
  before: string[]
  /** The phone may not have known them all. */
  isUnsure?: boolean
}

const KEY = StorageTypes.VNX_ATTEMPTS
/** Older builds of the app have also kept what was answered. */
type Stored = Partial<Attempt> & { isAnswered?: boolean }
const isOpen = (one: Stored | null) =>
  !!one?.id &&
  !!one.before &&
  typeof one.sent === 'string' &&
  !one.isAnswered &&
  one.time! > serverNow() - 30 * 86_400_000
const readable = (stored: unknown) =>
  (Array.isArray(stored) ? stored : [])
    .filter(isOpen)
    .map((one: Attempt): Attempt => ({ ...one, since: one.since ?? one.time }))

/** What this app has sent also counts if the phone can't store it, such as for want of space. */
let unstored: Attempt[] = []
const change = (to: (attempts: Attempt[]) => Attempt[]) =>
  storage.updateStorage<unknown>(KEY, (stored) => to(readable(stored)))

export async function remember(kind: string, sent: string, before: string[] = [], isUnsure = false) {
  const { userId } = session.ids()
  const moments = { time: serverNow(), since: lastAnswered() }
  const attempt: Attempt = { id: newId(), userId, kind, sent, ...moments, before, isUnsure }
  await change((attempts) => [...attempts, attempt]).catch((error) => {
    console.error(error)
    unstored.push(attempt)
  })
  return attempt
}
export async function settle({ id }: Attempt) {
  const others = (attempts: Attempt[]) => attempts.filter((one) => one.id !== id)
  unstored = others(unstored)
  await change(others).catch(console.error)
}
/** The user's open attempts at a kind of record, also those of other tabs. */
export async function openAttempts(kind: string) {
  const { userId } = session.ids()
  const stored = readable(await storage.getStorage(KEY).catch(console.error))
  return [...stored, ...unstored].filter((one) => one.kind === kind && one.userId === userId)
}
