import { ref } from 'vue'

/** Pixels of the window that the on-screen keyboard covers. */
export const keyboardHeight = ref(0)

/** Browsers and web views tell it only by what is left of the window. */
export function watchKeyboard() {
  const viewport = window.visualViewport
  if (!viewport) return
  const measure = () => {
    // Browser bars that come and go, and a page that is zoomed, are no keyboard.
    const covered = viewport.scale > 1.01 ? 0 : Math.round(window.innerHeight - viewport.height)
    keyboardHeight.value = covered > 120 ? covered : 0
  }
  viewport.addEventListener('resize', measure)
}
