import { ref } from 'vue'

/** The height of the on-screen keyboard in pixels, 0 while it is closed. */
export const keyboardHeight = ref(0)

/** Follows the keyboard's height. Browsers don't tell it, so it is what the keyboard takes from the window. */
export function watchKeyboard() {
  const viewport = window.visualViewport
  if (!viewport) return
  const measure = () => {
    // The browser's own bars and zooming make the window smaller, too.
    const covered = viewport.scale > 1.01 ? 0 : Math.round(window.innerHeight - viewport.height)
    keyboardHeight.value = covered > 120 ? covered : 0
  }
  viewport.addEventListener('resize', measure)
}

/**
 * Undoes what an iPhone does when the keyboard opens: it moves the whole window up, to show the focused field. What makes
 * room for the keyboard by itself would be moved twice, and end above the screen.
 */
export const moveWindowBack = () => scrollTo(0, 0)
