import { showToast } from './toast'

/** Shows the mistake in a form to the user; true if there is none. */
export function isValid(mistake?: string) {
  if (mistake) showToast({ message: mistake })
  return !mistake
}
