/** Removes the picture that covers the app until its first page is shown. */
export function closeLaunchScreen() {
  const screen = document.getElementById('launch')
  if (!screen) return
  screen.style.opacity = '0'
  screen.style.pointerEvents = 'none'
  setTimeout(() => screen.remove(), 250)
}
