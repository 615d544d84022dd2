import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { serverNow } from '@/utils/clock'
import { learnRecord } from './known-records'

/** When this phone has made what lately. The next record that gets lost isn't taken for it, also after a restart. */
type Made = Record<string, number>
const KEY = StorageTypes.VNX_MADE_RECORDS
const isRecent = ([, time]: [string, number]) => time > serverNow() - 86_400_000

/** Other tabs may have made more. */
export async function recallMade() {
  const made = await storage.getStorage<Made>(KEY).catch(console.error)
  for (const [name, time] of Object.entries(made ?? {})) learnRecord(name, time)
}
/** `name` is the id of the record or, if no answer tells it, what was sent. */
export async function keepMade(name: string, time: number) {
  learnRecord(name, time)
  const add = (made?: Made): Made => Object.fromEntries([...Object.entries(made ?? {}).filter(isRecent), [name, time]])
  await storage.updateStorage(KEY, add).catch(console.error)
}
