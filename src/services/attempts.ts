import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { serverNow } from '@/utils/clock'
import { session } from '@/utils/request/session'

/** Something that was sent and got no answer that could be read: it may have been made all the same. */
interface Attempt {
  userId: string
  /** What it made, and what tells it from others: the customer, the goods. */
  kind: string
  subject: string
  /** All that was sent, to recognise it on the server after a restart, too. */
  sent?: string
  /** By the server's clock. */
  time: number
}

const KEPT = 30 * 86_400_000
let attempts: Promise<Attempt[]> | undefined
const all = () => (attempts ??= storage.getStorage<Attempt[]>(StorageTypes.VNX_ATTEMPTS).then((list) => list ?? []))

async function change(edit: (list: Attempt[]) => Attempt[]) {
  const list = edit(await all()).filter(({ time }) => time > serverNow() - KEPT)
  attempts = Promise.resolve(list)
  await storage.setStorage(StorageTypes.VNX_ATTEMPTS, list)
}

/** The attempts of the signed-in user to make something, kept on the phone until it is known what became of them. */
export function attemptsAt(kind: string, subject: string) {
  const { userId } = session.ids()
  const isThis = (one: Attempt) => one.userId === userId && one.kind === kind && one.subject === subject
  return {
    find: async () => (await all()).find(isThis),
    /** Of several attempts the first one's time counts: each may have arrived. */
    remember: (sent?: string) =>
      change((list) => {
        const time = list.find(isThis)?.time ?? serverNow()
        return [...list.filter((one) => !isThis(one)), { userId, kind, subject, sent, time }]
      }),
    forget: () => change((list) => list.filter((one) => !isThis(one))),
  }
}
