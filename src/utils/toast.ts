import { GlobalEvents } from '@/configs/events'
import { bus, hideLoadingBox, showLoadingBox, showSystemToast } from '@/shell'
import { noteMessage } from './told'

export interface ToastOptions {
  message?: string
  /** In milliseconds. */
  duration?: number
  /** "loading" blocks the page until `hideToast`. */
  type?: 'text' | 'success' | 'warning' | 'loading'
  /** The animated logo in place of the spinner. */
  loadingType?: 'vnx'
}

/** Shows a message in the frame of the top page. If the page has none, the shell shows it. */
export function showToast(options: ToastOptions) {
  hideLoadingBox()
  if (options.message && options.type !== 'loading') noteMessage()
  if (bus.emit(GlobalEvents.SHOW_TOAST, options)) return
  if (options.type === 'loading') showLoadingBox(options.message)
  else if (options.message) showSystemToast(options.message, options.duration)
}

/** Closes a loading toast; the others close by themselves. */
export function hideToast() {
  bus.emit(GlobalEvents.HIDE_TOAST)
  hideLoadingBox()
}
