import { inContainer } from './container'
import { type TapOffer, isTapOld, tapMissing, withTap } from './fresh-tap'

async function openWindow(address: string) {
  // Chromium would tell the user about a blocked window.
  if (isTapOld()) throw tapMissing()
  const opened = window.open(address, '_blank') // with "noopener" it wouldn't say whether a window has opened
  if (!opened) throw tapMissing()
  opened.opener = null
}

let opening = ''
/** Opens a web address outside the app, in the phone's browser; after a double tap once. */
export async function openInBrowser(address: string, offer: TapOffer = { content: '是否在浏览器中打开网页？' }) {
  if (address === opening) return
  opening = address
  // The container hands foreign addresses to the browser. A new window would need a fresh tap on iPhones. But one that
  // begins like the app's own it would open in the app's place and with its rights, also files of other apps.
  if (!inContainer()) await withTap(() => openWindow(address), offer).catch(console.info)
  else if (new URL(address, location.href).origin !== location.origin) location.href = address
  opening = ''
}
