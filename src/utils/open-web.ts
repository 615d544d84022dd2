import { openInBrowser } from '@/device/browser'
import { openPage } from '@/shell'
import { isOwnAddress, plainAddress } from './own-address'

/**
 * Opens an address from outside: our own web pages inside the app, all others in the phone's browser. One that
 * brings a token opens there, too: inside the app the user would take somebody else's account for his own.
 */
export const openWeb = (url: string) =>
  isOwnAddress(url) && !/token/i.test(plainAddress(url))
    ? openPage('pages/webview/webview', { url })
    : openInBrowser(url)
