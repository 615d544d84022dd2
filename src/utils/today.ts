import { serverNow } from './clock'

/** In ms: so far are the clocks in the shops ahead of UTC. */
const AHEAD = 8 * 3_600_000

/** Writes a moment, in ms, as servers do. Empty if it is none, as when a server's time can't be read. */
export function timeOf(moment: number, ahead = AHEAD) {
  const date = new Date(moment + ahead)
  return Number.isNaN(date.getTime()) ? '' : date.toISOString().slice(0, 19).replace('T', ' ')
}
export const dayOf = (moment: number) => timeOf(moment).slice(0, 10)
export const today = () => dayOf(serverNow())
