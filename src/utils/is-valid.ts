import { showToast } from './toast'

/** Tells the user what is wrong with a form. True: nothing is. */
export function isValid(mistake?: string) {
  if (mistake) showToast({ message: mistake })
  return !mistake
}
