import { openInBrowser } from '@/device/browser'
import { openPage } from '@/shell'
import { isOwnAddress } from './own-address'

/** Opens our own web pages inside the app, all others in the phone's browser. */
export const openWeb = (url: string) =>
  isOwnAddress(url) ? openPage('pages/webview/webview', { url }) : openInBrowser(url)
