/** A finger that rests on a picture asks for goods that look like it. There is one finger, so one timer serves all rows. */
let timer: ReturnType<typeof setTimeout>
let held = false

export function hold(done: () => void) {
  release()
  held = false
  timer = setTimeout(() => {
    held = true
    done()
  }, 1000)
}
export const release = () => clearTimeout(timer)
/** The finger that has asked does not tap as well. */
export function lift(event: Event) {
  release()
  if (held) event.preventDefault()
}
