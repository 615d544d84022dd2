/** A finger that rests on a picture asks for goods that look like it. There is one finger, so one timer serves all rows. */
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
/** After a long press, lifting the finger is no tap. */
export function endLongPress(event: Event) {
  cancelLongPress()
  if (held) event.preventDefault()
}
