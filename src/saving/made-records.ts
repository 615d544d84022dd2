import { serverNow } from '@/utils/clock'

/** When this phone has made what since it was started. */
const made = new Map<string, number>()
export const keepMade = (id: string) => void made.set(String(id), serverNow())
export const isMadeHere = (id: string, moment = 0) => (made.get(String(id)) ?? -1) >= moment
