import { serverNow } from '@/utils/clock'

/** When this phone has made what since it was started. */
const made = new Map<string, number>()
/** Servers name a new record in several ways. */
export function keepMade(answer: unknown) {
  const { id, customerCode, order } = (answer ?? {}) as { id?: string; customerCode?: string; order?: { id: string } }
  const name = id ?? customerCode ?? order?.id
  if (name) made.set(String(name), serverNow())
}
export const isMadeHere = (id: string, moment = 0) => (made.get(String(id)) ?? -1) >= moment
