import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { otherTabs, ownTab } from '@/device/tabs'
import { serverNow } from '@/utils/clock'
import { session } from '@/utils/request/session'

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
  /** The tab that has sent it and, until it closes, may send it again. */
  tab?: string
}

const DAY = 86_400_000
/** Who hasn't seen an answer enters the same again soon. */
const keptFor = ({ isAnswered }: Attempt) => (isAnswered ? DAY : 30 * DAY)
const KEY = StorageTypes.VNX_ATTEMPTS
type Change = (list: Attempt[]) => Attempt[]

/** Changes that the phone hasn't taken, such as for want of space. They count until the app closes. */
let waiting: Change[] = []
const withWaiting = (list: Attempt[] = []) =>
  waiting
    .reduce((changed, change) => change(changed), list)
    .filter((attempt) => attempt.time > serverNow() - keptFor(attempt))

const readAttempts = async () =>
  withWaiting((await storage.getStorage<Attempt[]>(KEY).catch(console.error)) ?? undefined)

async function changeAttempts(change: Change) {
  waiting.push(change)
  const taken = [...waiting]
  try {
    await storage.updateStorage<Attempt[]>(KEY, withWaiting)
    waiting = waiting.filter((one) => !taken.includes(one))
  } catch (error) {
    console.error(error)
  }
}

/** What other tabs have sent and this one doesn't ask about any more. */
const settledHere = new Set<string>()

const isOpenHere = ({ id, userId }: Attempt) => userId === session.ids().userId && !settledHere.has(id)
/** Which of these goods the user has sent today with a new record of this kind, without seeing an answer. */
export async function sentAmong(kind: string, ids: string[]) {
  const isIt = (one: Attempt) => one.kind === kind && one.time > serverNow() - DAY && isOpenHere(one)
  const sent = (await readAttempts()).flatMap((one) => (isIt(one) ? (one.sent ?? []) : []))
  return ids.filter((id) => sent.some((form) => form.includes(JSON.stringify(id))))
}

/** The user's unanswered requests for a record, kept on the phone until it is known whether they have succeeded. */
export function attemptsAt(kind: string, subject: string) {
  const { userId } = session.ids()
  const isThis = (attempt: Attempt) => attempt.userId === userId && attempt.kind === kind && attempt.subject === subject
  return {
    /** Those of other tabs, too: the user may enter the same here. */
    find: async () => (await readAttempts()).filter((attempt) => isThis(attempt) && !settledHere.has(attempt.id)),
    /** `time` is that of an earlier attempt at the same record, which may have succeeded, too. */
    async remember(
      sent?: string,
      { isAnswered = false, time = serverNow(), id = crypto.randomUUID() as string }: Partial<Attempt> = {},
    ) {
      const attempt: Attempt = { id, userId, kind, subject, sent, isAnswered, time, tab: ownTab }
      await changeAttempts((list) => [...list.filter(({ id }) => id !== attempt.id), attempt])
      return attempt
    },
    /** Other tabs go on asking about what they have sent themselves, as long as they are open. */
    async settle(attempts: readonly Attempt[]) {
      if (!attempts.length) return
      const others = await otherTabs()
      const ids = attempts.flatMap(({ id, tab }) => (others.includes(tab) ? settledHere.add(id) && [] : id))
      await changeAttempts((list) => list.filter((one) => !isThis(one) || !ids.includes(one.id)))
    },
  }
}
