import { showModal } from '@/shell'

// Browsers copy, share, and open windows or photos only shortly after a tap. How long that is, and what uses it up, differs.

/** What the user reads before he taps once more: first what has succeeded already, then what the tap does. */
export interface TapOffer {
  title?: string
  content: string
  confirmText?: string
}
const ask = (offer: TapOffer) => showModal({ title: '提示', ...offer })

/** The error of a browser that wants another tap. */
export const tapMissing = () => new DOMException('the browser allows it only after a tap', 'NotAllowedError')

/**
 * Does what needs a tap. It is simply tried, and the user is asked for another tap only if the browser refuses. False if
 * he declines.
 */
export async function withTap(act: () => Promise<unknown>, offer: TapOffer): Promise<boolean> {
  // WebKit counts what follows a server's quick answer as part of the tap only after a timer.
  await new Promise((done) => setTimeout(done))
  try {
    await act()
  } catch (error) {
    if ((error as Error).name !== 'NotAllowedError') throw error
    if (!(await ask(offer))) return false
    await act()
  }
  return true
}

/** Whether the last tap is too long ago for anything. Old iPhones can't tell. */
export const isTapOld = () => navigator.userActivation?.isActive === false

/**
 * Asks for another tap if the last one is old, for what can't be tried: a phone that refuses to open the photos doesn't
 * say so. False if the user declines.
 */
export const freshTap = async (offer: TapOffer) => !isTapOld() || ask(offer)
