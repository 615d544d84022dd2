import { inContainer } from './container'

/** The part of the window that the app draws on: on a wide screen it is a phone's width. */
export function getWindowSize() {
  const { clientWidth, clientHeight } = document.querySelector('.shell') ?? document.documentElement
  return { width: clientWidth, height: clientHeight }
}

/** How much of each edge belongs to the phone: notch, rounded corners, home bar. In pixels. */
export function getSafeAreaInsets() {
  const probe = document.createElement('div')
  probe.style.cssText =
    'position:fixed;visibility:hidden;padding:env(safe-area-inset-top) env(safe-area-inset-right) env(safe-area-inset-bottom) env(safe-area-inset-left)'
  document.body.append(probe)
  const { paddingTop, paddingRight, paddingBottom, paddingLeft } = getComputedStyle(probe)
  const insets = {
    top: parseFloat(paddingTop),
    right: parseFloat(paddingRight),
    bottom: parseFloat(paddingBottom),
    left: parseFloat(paddingLeft),
  }
  probe.remove()
  return insets
}

/** Browsers allow it only to a page that fills the screen, and reject otherwise. */
export async function lockPortrait() {
  if (!inContainer())
    return (screen.orientation as ScreenOrientation & { lock(to: string): Promise<void> }).lock('portrait-primary')
  const { ScreenOrientation } = await import('@capacitor/screen-orientation')
  return ScreenOrientation.lock({ orientation: 'portrait-primary' })
}
