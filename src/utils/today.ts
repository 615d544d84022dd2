import { serverNow } from './clock'

/** In ms: so far are the clocks in the shops ahead of UTC. */
const AHEAD = 8 * 3_600_000

/** Writes a moment, in ms, as servers do. */
export const timeOf = (moment: number) => new Date(moment + AHEAD).toISOString().slice(0, 19).replace('T', ' ')
export const dayOf = (moment: number) => timeOf(moment).slice(0, 10)
export const today = () => dayOf(serverNow())
