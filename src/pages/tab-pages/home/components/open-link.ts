import { openInBrowser } from '@/device/browser'
import { openAddress } from '@/shell'

/** Opens what a banner or a help entry leads to: a page of the app, or a web page in the phone's browser. */
export const openLink = (address: string) =>
  /^\s*https?:/i.test(address) ? openInBrowser(address.trim()) : openAddress(address)
