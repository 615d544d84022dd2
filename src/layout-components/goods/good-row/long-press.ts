/**
 * Starts a search for similar goods after a long press on a picture. One timer serves all rows, because one finger
 * presses at a time.
 */
let timer: ReturnType<typeof setTimeout>
let held = false

export function startLongPress(done: () => void) {
  cancelLongPress()
  held = false
  timer = setTimeout(() => {
    held = true
    done()
  }, 1000)
}
export const cancelLongPress = () => clearTimeout(timer)
/** Ends the press. After a long one the browser's click is prevented, which would open the item. */
export function endLongPress(event: Event) {
  cancelLongPress()
  if (held) event.preventDefault()
}
