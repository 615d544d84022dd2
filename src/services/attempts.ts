import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { serverNow } from '@/utils/clock'
import { session } from '@/utils/request/session'

/** A request without a readable answer: its record may have been created all the same. */
interface Attempt {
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
}

const KEPT = 30 * 86_400_000
const KEY = StorageTypes.VNX_ATTEMPTS
type Change = (list: Attempt[]) => Attempt[]

/** Changes that the phone hasn't taken, such as for want of space. They count until the app closes. */
let waiting: Change[] = []
const withWaiting = (list: Attempt[] = []) =>
  waiting.reduce((changed, change) => change(changed), list).filter(({ time }) => time > serverNow() - KEPT)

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

/** The user's unanswered requests for a record, kept on the phone until it is known whether they have succeeded. */
export function attemptsAt(kind: string, subject: string) {
  const { userId } = session.ids()
  const isThis = (attempt: Attempt) => attempt.userId === userId && attempt.kind === kind && attempt.subject === subject
  return {
    find: async () => (await readAttempts()).find(isThis),
    /** Each of several attempts may have succeeded, so the time of the first one counts. */
    remember: (sent?: string, isAnswered?: boolean) =>
      changeAttempts((list) => {
        const time = list.find(isThis)?.time ?? serverNow()
        return [...list.filter((one) => !isThis(one)), { userId, kind, subject, sent, isAnswered, time }]
      }),
    forget: () => changeAttempts((list) => list.filter((attempt) => !isThis(attempt))),
  }
}
