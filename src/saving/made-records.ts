import { serverNow } from '@/utils/clock'
import type { Attempt } from './attempts'

/** What this phone has made since it was started, when, and by which attempt. */
const made: { id: string; time: number; attempt: Attempt }[] = []
export const keepMade = (id: string, attempt: Attempt) => void made.push({ id: String(id), time: serverNow(), attempt })
export const isMadeHere = (id: string, moment = 0) => made.some((one) => one.id === String(id) && one.time >= moment)
/** Another kind may have the same ids. */
export const isMadeByOther = (id: string, { id: own, kind }: Attempt) =>
  made.some(({ id: known, attempt }) => known === id && attempt.kind === kind && attempt.id !== own)
