import { inContainer } from './container'

const KEY = 'open-web-views'
const read = (): string[] => JSON.parse(sessionStorage.getItem(KEY) ?? '[]')
const write = (ids: string[]) => sessionStorage.setItem(KEY, JSON.stringify(ids))

export const rememberWebView = (id: string) => write([...read(), id])
export const forgetWebView = (id: string) => write(read().filter((one) => one !== id))

/** Closes the phone's web views that were open when the app started anew: they stay, and would cover it for ever. */
export async function closeLeftWebViews() {
  const ids = read()
  if (!ids.length) return
  const { InAppBrowser } = await import('@capgo/capacitor-inappbrowser')
  for (const id of ids) {
    forgetWebView(id)
    await InAppBrowser.close({ id, isAnimated: false })
  }
}

const FORMER = 'former-web-logins'
/**
 * Signs the next user out of the marketplaces and other web pages where the former one has signed in. The phone's web views
 * share their cookies, which outlive the app; those of a browser aren't ours. Older iPhones can't delete them while no web
 * view is open, so the next one begins with that.
 */
export function forgetWebLogins() {
  if (inContainer()) localStorage.setItem(FORMER, 'yes')
}
export const formerLogins = {
  areLeft: () => localStorage.getItem(FORMER) !== null,
  areGone: () => localStorage.removeItem(FORMER),
}
