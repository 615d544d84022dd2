import type { Page } from '@/shell'

/** Whom the failure of a request concerns. */
interface Concern {
  /** The user isn't told of a missing right, a request without an answer, or any failure. */
  silentAbout?: 'rights' | 'losses' | 'all'
  /** The page that has asked, if that isn't the one on top. Once he has left it he isn't told, unless it still saves. */
  page?: Page
  /** It changes something: he is told wherever he is by then. */
  isChange?: boolean
}
let current: Concern = {}
/** Whom a request concerns that begins now. */
export const concern = () => current
export function concerning<Sending>(other: Concern, send: () => Sending) {
  const before = current
  current = { ...before, ...other, ...(before.silentAbout === 'all' && { silentAbout: 'all' }) }
  try {
    return send()
  } finally {
    current = before
  }
}
/** Sends a change. */
export const writing = <Sending>(send: () => Sending) => concerning({ isChange: true }, send)
