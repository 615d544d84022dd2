import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { otherTabs, ownTab } from '@/device/tabs'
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
  /** The tab that has sent it and, until it closes, may send it again. */
  tab?: string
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

/** What other tabs have sent and this one doesn't ask about any more. */
const settledHere = new Set<string>()
const nameOf = ({ tab, time }: Attempt) => `${tab} ${time}`

/**
 * The user's unanswered requests for a record, kept on the phone until it is known whether they have succeeded. Each tab has
 * its own, and takes over those of closed ones.
 */
export function attemptsAt(kind: string, subject: string) {
  const { userId } = session.ids()
  const isThis = (attempt: Attempt) => attempt.userId === userId && attempt.kind === kind && attempt.subject === subject
  const isOpen = (attempt: Attempt) => isThis(attempt) && !settledHere.has(nameOf(attempt))
  async function isOwn() {
    const others = await otherTabs()
    return (attempt: Attempt) => isThis(attempt) && !others.includes(attempt.tab)
  }
  return {
    /** Another tab's attempt is found, too: the user may enter the same here. */
    async find() {
      const [list, isMine] = await Promise.all([readAttempts(), isOwn()])
      const found = list.filter(isOpen)
      return found.find(isMine) ?? found[0]
    },
    /** Each of several attempts may have succeeded, so the time of the first one counts. */
    async remember(sent?: string, isAnswered?: boolean) {
      const isMine = await isOwn()
      await changeAttempts((list) => {
        const time = list.filter(isOpen).find(isMine)?.time ?? serverNow()
        return [...list.filter((one) => !isMine(one)), { userId, kind, subject, sent, isAnswered, time, tab: ownTab }]
      })
    },
    async forget() {
      const isMine = await isOwn()
      await changeAttempts((list) => {
        const others = list.filter((attempt) => !isMine(attempt))
        for (const attempt of others.filter(isThis)) settledHere.add(nameOf(attempt))
        return others
      })
    },
  }
}
