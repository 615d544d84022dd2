import { showSystemToast } from '@/shell'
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
async function leaveFor(address: string, offer: TapOffer = { content: '是否在浏览器中打开网页？' }) {
  if (address === opening) return
  opening = address
  // The container hands foreign addresses to the browser. A new window would need a fresh tap on iPhones. But one that
  // begins like the app's own it would open in the app's place and with its rights, also files of other apps.
  if (!inContainer()) await withTap(() => openWindow(address), offer).catch(console.info)
  else if (new URL(address, location.href).origin !== location.origin) location.href = address
  opening = ''
}

const isOfWeb = (address: string) =>
  URL.canParse(address, location.href) && /^https?:$/.test(new URL(address, location.href).protocol)

/**
 * Opens a web address outside the app, in the phone's browser; after a double tap once. Somebody else may have written it:
 * any other kind could run as a script with the app's rights, or start another app.
 */
export const openInBrowser = async (address: string, offer?: TapOffer) =>
  isOfWeb(address) ? leaveFor(address, offer) : showSystemToast('暂不支持打开该页面')

/** Opens the app's page in the phone's store. Its address comes from our own settings, and begins like the store's app. */
export const openInStore = (address: string) => leaveFor(address)
