import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { serverNow } from '@/utils/clock'

interface Named {
  id: string
}

/** The records of each kind that the phone knows: another kind may have the same ids. Some servers answer them as numbers. */
const known = new Map<string, Set<string>>()
export const knownRecords = (kind: string) => [...(known.get(kind) ?? [])]
const learn = (kind: string, ids: string[]) => void known.set(kind, new Set([...knownRecords(kind), ...ids]))

const KEY = StorageTypes.VNX_MADE_RECORDS // the key of older builds, which only kept what the phone had made
const isRecent = ([, time]: [string, number]) => time > serverNow() - 86_400_000
/** Learns records that there are already: none of them is what is sent from now on. For a day that lasts over a restart. */
export function learnRecords(kind: string, records: readonly Named[]) {
  const ids = records.map(({ id }) => String(id)).filter((id) => !known.get(kind)?.has(id))
  if (!ids.length) return
  learn(kind, ids)
  const add = (stored?: Record<string, number>) =>
    Object.fromEntries([
      ...Object.entries(stored ?? {}).filter(isRecent),
      ...ids.map((id) => [`${kind} ${id}`, serverNow()]),
    ])
  storage.updateStorage(KEY, add).catch(console.error)
}
/** Learns what the phone has known of a kind before a restart, and what other tabs know. */
export async function recallRecords(kind: string) {
  const stored = await storage.getStorage<Record<string, number>>(KEY).catch(console.error)
  const names = Object.keys(stored ?? {}).filter((name) => name.startsWith(`${kind} `))
  learn(
    kind,
    names.map((name) => name.slice(kind.length + 1)),
  )
}

/** When this phone has made what since it was started. */
const made = new Map<string, number>()
/** Not all servers answer the id of a new record. */
export function keepMade(kind: string, { id }: Partial<Named>) {
  if (id === undefined) return
  learnRecords(kind, [{ id }])
  made.set(String(id), serverNow())
}
/** Whether the phone has made a record since a moment, and since it was started. */
export const isMadeHere = (id: string, moment = 0) => (made.get(id) ?? -1) >= moment
