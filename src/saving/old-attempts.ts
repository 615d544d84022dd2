import { StorageTypes } from '@/configs/storage-keys'
import { newId } from '@/device/new-id'
import { storage } from '@/device/storage'
import { otherTabs, ownTab } from '@/device/tabs'
import { serverNow } from '@/utils/clock'
import { session } from '@/utils/request/session'
import type { ApiResponse } from '@/utils/request/types'

/** A request without a readable answer: its record may have been created all the same. */
export interface Attempt {
  id: string
  userId: string
  /** The kind of record, and what tells it from others, such as customer and goods. */
  kind: string
  subject: string
  /** The sent form, by which the record can be recognised on the server, also after a restart. */
  sent?: string
  /** The answer came after the user had left the form: he may not have seen it. */
  isAnswered?: boolean
  /** By the server's clock. */
  time: number
  /** The records of this kind that the phone knew then: the lost one is none of them. */
  before?: string[]
  /** The tab that has sent it and, until it closes, may send it again. */
  tab?: string
  /** What only that tab knows, until there is an answer. */
  here?: Sending
}
interface Sending {
  /** The page that has sent it. */
  page?: number
  /** The form with its passwords, which aren't kept on the phone. */
  form: string
  answering: Promise<ApiResponse<unknown>>
}

const DAY = 86_400_000
/** Who hasn't seen an answer enters the same again soon. */
const isKept = ({ time, isAnswered }: Attempt) => time > serverNow() - (isAnswered ? DAY : 30 * DAY)

/** What this tab has sent. It also counts if the phone can't store it, such as for want of space. */
let own: Attempt[] = []
/** What this tab doesn't ask about any more. Other tabs still ask about what they have sent, as long as they are open. */
const settled = new Set<string>()

const KEY = StorageTypes.VNX_ATTEMPTS
/** What the phone has stored. Attempts from older builds of the app had no id. */
const readable = (stored: unknown): Attempt[] =>
  (Array.isArray(stored) ? stored : [])
    .filter((one: Partial<Attempt> | null) => one?.kind && one.time && typeof (one.sent ?? '') === 'string')
    .map((one: Attempt) => ({ ...one, id: one.id ?? `${one.kind} ${one.subject} ${one.time}` }))
/** What this tab and others have sent, but of the others only what isn't over. */
const withOwn = (stored: unknown, isOver: (attempt: Attempt) => boolean) =>
  [...readable(stored).filter((attempt) => attempt.tab !== ownTab && !isOver(attempt)), ...own].filter(isKept)
async function store() {
  const openTabs = await otherTabs()
  const isOver = ({ id, tab }: Attempt) => settled.has(id) && !openTabs.includes(tab)
  const change = (stored: unknown) => withOwn(stored, isOver).map(({ here, ...attempt }) => attempt)
  await storage.updateStorage<unknown>(KEY, change).catch(console.error)
}
async function readAttempts() {
  const { userId } = session.ids()
  const stored = await storage.getStorage(KEY).catch(console.error)
  return withOwn(stored, ({ id }) => settled.has(id)).filter((attempt) => attempt.userId === userId)
}

/** Which of these goods the user has sent today with a new record of this kind, without seeing an answer. */
export async function sentAmong(kind: string, ids: string[]) {
  const isIt = (one: Attempt) => one.kind === kind && one.time > serverNow() - DAY
  const sent = (await readAttempts()).flatMap((one) => (isIt(one) ? (one.sent ?? []) : []))
  return ids.filter((id) => sent.some((form) => form.includes(JSON.stringify(id))))
}

/** The user's unanswered requests for a record, kept on the phone until it is known whether they have succeeded. */
export function attemptsAt(kind: string, subject: string) {
  const { userId } = session.ids()
  const isThis = (attempt: Attempt) => attempt.userId === userId && attempt.kind === kind && attempt.subject === subject
  return {
    /** Those of other tabs, too: the user may enter the same here. */
    find: async () => (await readAttempts()).filter(isThis),
    /** The answer to a request that succeeds while the user tries again. */
    async arrival() {
      const attempt = own.findLast((one) => isThis(one) && one.here)
      const answer = await attempt?.here!.answering.catch(() => undefined)
      return answer?.code === 200 ? { attempt: attempt!, data: answer.data } : undefined
    },
    /** `time` is that of an earlier attempt at the same record, which may have succeeded, too. */
    async remember(sent?: string, time = serverNow(), before: string[] = []) {
      const attempt: Attempt = { id: newId(), userId, kind, subject, sent, time, before, tab: ownTab }
      own.push(attempt)
      await store()
      return attempt
    },
  }
}
/** What a page has sent last without getting an answer. */
export const lostBy = (kind: string, page?: number) =>
  own.findLast((one) => one.kind === kind && one.here && one.here.page === page)

/** Keeps an attempt whose answer the user may not have seen. */
export async function keepAnswered(attempt: Attempt) {
  Object.assign(attempt, { isAnswered: true, here: undefined })
  await store()
}
export async function settle(attempts: readonly Attempt[]) {
  if (!attempts.length) return
  for (const { id } of attempts) settled.add(id)
  own = own.filter(({ id }) => !settled.has(id))
  await store()
}
