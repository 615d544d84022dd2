import { freshTap } from './fresh-tap'

/** Opens a web address outside the app, in the phone's browser. */
export async function openInBrowser(address: string) {
  if (await freshTap('是否在浏览器中打开网页？')) window.open(address, '_system', 'noopener')
}
