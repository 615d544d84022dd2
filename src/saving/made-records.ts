import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { serverNow } from '@/utils/clock'
import { learnRecord } from './known-records'

/** When this phone has made what lately. The next record that gets lost isn't taken for it, also after a restart. */
type Made = Record<string, number>
const KEY = StorageTypes.VNX_MADE_RECORDS
const isRecent = ([, time]: [string, number]) => time > serverNow() - 86_400_000

/** Records of another kind may have the same id. */
const nameOf = (kind: string, record: string) => `${kind} ${record}`

/** Learns what the phone has made of a kind. Other tabs may have made more. */
export async function recallMade(kind: string) {
  const made = await storage.getStorage<Made>(KEY).catch(console.error)
  for (const [name, time] of Object.entries(made ?? {}))
    if (name.startsWith(nameOf(kind, ''))) learnRecord(name.slice(nameOf(kind, '').length), time)
}
/** `record` is its id or, if no answer tells it, stands for what was sent. */
export function keepMade(kind: string, record: string, time: number) {
  learnRecord(record, time)
  const add = (made?: Made): Made =>
    Object.fromEntries([...Object.entries(made ?? {}).filter(isRecent), [nameOf(kind, record), time]])
  storage.updateStorage(KEY, add).catch(console.error)
}
