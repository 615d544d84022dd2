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
  /** By the server's clock. */
  time: number
}

const KEPT = 30 * 86_400_000
let attempts: Attempt[] = []
let reading: Promise<void> | undefined

async function readEarlier() {
  const earlier = await storage.getStorage<Attempt[]>(StorageTypes.VNX_ATTEMPTS).catch((error) => {
    if (!(error instanceof SyntaxError)) throw error // a broken text stays broken: the list begins anew
  })
  attempts = [...(earlier ?? []), ...attempts]
}
/** Adds the attempts from before the start of the app. Answers false if the phone can't read them now. */
async function hasEarlier() {
  try {
    await (reading ??= readEarlier())
    return true
  } catch (error) {
    console.error(error)
    reading = undefined // the next call tries again
    return false
  }
}

async function changeAttempts(edit: (list: Attempt[]) => Attempt[]) {
  const isWhole = await hasEarlier()
  attempts = edit(attempts).filter(({ time }) => time > serverNow() - KEPT)
  // A phone without free space must still be able to save: it remembers them until the app closes.
  if (isWhole) await storage.setStorage(StorageTypes.VNX_ATTEMPTS, attempts).catch(console.error)
}

/** The user's unanswered requests for a record, kept on the phone until it is known whether they have succeeded. */
export function attemptsAt(kind: string, subject: string) {
  const { userId } = session.ids()
  const isThis = (attempt: Attempt) => attempt.userId === userId && attempt.kind === kind && attempt.subject === subject
  return {
    async find() {
      await hasEarlier()
      return attempts.find(isThis)
    },
    /** Each of several attempts may have succeeded, so the time of the first one counts. */
    remember: (sent?: string) =>
      changeAttempts((list) => {
        const time = list.find(isThis)?.time ?? serverNow()
        return [...list.filter((one) => !isThis(one)), { userId, kind, subject, sent, time }]
      }),
    forget: () => changeAttempts((list) => list.filter((attempt) => !isThis(attempt))),
  }
}
