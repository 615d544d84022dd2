import { inContainer } from './container'

/** The size of the app's part of the window: on a wide screen the app is as wide as a phone. */
export function getWindowSize() {
  const { clientWidth, clientHeight } = document.querySelector('.shell') ?? document.documentElement
  return { width: clientWidth, height: clientHeight }
}

/** The width of each edge that belongs to the phone, such as the notch or the home bar, in pixels. */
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

/** Browsers allow this only for full-screen pages, and reject it otherwise. */
export async function lockPortrait() {
  if (!inContainer())
    return (screen.orientation as ScreenOrientation & { lock(to: string): Promise<void> }).lock('portrait-primary')
  const { ScreenOrientation } = await import('@capacitor/screen-orientation')
  return ScreenOrientation.lock({ orientation: 'portrait-primary' })
}
