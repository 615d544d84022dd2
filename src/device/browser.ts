import { inContainer } from './container'
import { freshTap } from './fresh-tap'

/** Opens a web address outside the app, in the phone's browser. */
export async function openInBrowser(address: string) {
  // The container hands foreign addresses to the browser. A new window would need a fresh tap on iPhones.
  if (inContainer()) location.href = address
  else if (await freshTap('是否在浏览器中打开网页？')) window.open(address, '_blank', 'noopener')
}
