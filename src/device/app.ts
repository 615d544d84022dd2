import { inContainer } from './container'

/**
 * Restarts the app at its first page. A reload alone would open the former pages again. On a bad line it takes long, and
 * the browser can stop it: whoever has the phone by then may neither read the former user's pages nor go on in them.
 */
export function restartApp() {
  document.body.innerHTML = '<div class="launch">Vornex</div>' // as in index.html
  history.replaceState({ ...history.state, stack: undefined }, '', '#/')
  location.reload()
}

/** Gives Android's back key to the app, whose `press` says whether it has used it; if not, the app is left. */
export async function followBackKey(press: () => boolean) {
  if (!inContainer()) return // browsers go back in their history, which the shell watches
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', () => void (press() || App.exitApp()))
}

/** The number on the app's icon; 0 takes it away. */
export async function setBadge(count: number) {
  if (!inContainer()) return navigator.setAppBadge(count)
  const { Badge } = await import('@capawesome/capacitor-badge')
  // An iPhone asks the user before it sets a badge. Without his consent there is none to take away.
  if (!count && (await Badge.checkPermissions()).display !== 'granted') return
  return Badge.set({ count })
}
