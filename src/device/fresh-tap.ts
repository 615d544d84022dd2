import { showModal } from '@/shell'

/** What the user reads before he taps once more: first what has succeeded already, then what the tap does. */
export interface TapOffer {
  title?: string
  content: string
  confirmText?: string
}

const ask = (offer: TapOffer) => showModal({ title: '提示', ...offer })
/** Whether the last tap is too long ago for anything. Old iPhones can't tell. */
export const isTapOld = () => navigator.userActivation?.isActive === false

/**
 * For choosing photos, which can't be tried: a phone that wants another tap does nothing and says nothing. False if the
 * user declines.
 */
export const freshTap = async (offer: TapOffer) => !isTapOld() || ask(offer)

/** The error of a browser that wants another tap. */
export const tapMissing = () => new DOMException('the browser allows it only after a tap', 'NotAllowedError')

/**
 * Does what browsers allow only shortly after a tap: copying, sharing, opening windows. How long that is, and what uses
 * it up, differs and can't be asked, so it is tried; if the browser refuses, the user is asked for another tap. False if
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
