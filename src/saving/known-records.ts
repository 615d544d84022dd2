import { StorageTypes } from '@/configs/storage-keys'
import { storage } from '@/device/storage'
import { serverNow } from '@/utils/clock'

interface Named {
  id: string
}

/** The records of each kind that the phone knows: another kind may have the same ids. Some servers answer them as numbers. */
const known = new Map<string, Set<string>>()
export const knownRecords = (kind: string) => [...(known.get(kind) ?? [])]
export const learnRecords = (kind: string, records: readonly Named[]) =>
  void known.set(kind, new Set([...knownRecords(kind), ...records.map(({ id }) => String(id))]))

/** When this phone has made what lately: it is known also after a restart. */
const made = new Map<string, number>()
const KEY = StorageTypes.VNX_MADE_RECORDS
const isRecent = ([, time]: [string, number]) => time > serverNow() - 86_400_000

/** Learns what the phone has made of a kind. Other tabs may have made more. */
export async function recallMade(kind: string) {
  const stored = await storage.getStorage<Record<string, number>>(KEY).catch(console.error)
  const names = Object.keys(stored ?? {}).filter((name) => name.startsWith(`${kind} `))
  learnRecords(
    kind,
    names.map((name) => ({ id: name.slice(kind.length + 1) })),
  )
}
/** Not all servers answer the id of a new record. */
export function keepMade(kind: string, { id }: Partial<Named>) {
  if (id === undefined) return
  learnRecords(kind, [{ id }])
  made.set(String(id), serverNow())
  const add = (stored?: Record<string, number>) =>
    Object.fromEntries([...Object.entries(stored ?? {}).filter(isRecent), [`${kind} ${id}`, serverNow()]])
  storage.updateStorage(KEY, add).catch(console.error)
}
/** Whether the phone has made a record since a moment, and since it was started. */
export const isMadeHere = (id: string, moment = 0) => (made.get(id) ?? -1) >= moment
