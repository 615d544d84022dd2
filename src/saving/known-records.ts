import { serverNow } from '@/utils/clock'

/** When this phone learned of each record, from the answer to it or by looking for it. */
const knownSince = new Map<string, number>()
export function learnRecord(id: string, moment = serverNow()) {
  if (!knownSince.has(id)) knownSince.set(id, moment)
}
export const learnedAt = (id: string) => knownSince.get(id)
/** Whether the phone knew a record at a moment: a request that was sent then has made another one, however alike. */
export const wasKnown = (id: string, moment: number) => (knownSince.get(id) ?? Infinity) <= moment
/** Whether the phone has learned of a record since a moment, such as one that the user has made. */
export const isLearnedSince = (id: string, moment: number) => (knownSince.get(id) ?? -Infinity) >= moment
