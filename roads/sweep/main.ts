// The app itself, with a handle to open its pages, to tap on them, and to renew them, as after a change or a while in the
// pocket.
import '@/main'
import { refresh, refreshPages } from '@/services/changes'
import * as shell from '@/shell'

/** A tap so long ago that the shell takes the next one at once, which it would else ignore as the second of a double tap. */
function tap(control: HTMLElement) {
  const click = new MouseEvent('click', { bubbles: true, cancelable: true, composed: true })
  control.dispatchEvent(Object.defineProperty(click, 'timeStamp', { value: -Infinity }))
}

Object.assign(window, { shell, refresh, refreshPages, tap })
