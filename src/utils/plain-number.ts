/**
 * A phone number, a code or a count as it was meant: Chinese and Japanese keyboards may write it in full width, and
 * copied ones contain blanks and invisible marks.
 */
export const plainNumber = (written: string) => written.normalize('NFKC').replace(/[\s\p{Cf}]/gu, '')
/** A name or code without the invisible blanks and marks around it, which copied texts and keyboards' words have. */
export const bare = (written: string) => written.replace(/^[\s\p{Cf}]+|[\s\p{Cf}]+$/gu, '')
/**
 * A phone number that was copied as "+86 138 0013 8000", "138-0013-8000" or "(0571) 8888-6666". Japanese ones keep their
 * hyphens.
 */
export const plainPhone = (written: string) =>
  plainNumber(written)
    .replace(/^\+86-?/, '')
    .replace(/^(1\d\d)-(\d{4})-(\d{4})$/, '$1$2$3')
    .replace(/^\((0\d+)\)-?(\d+)-?(\d+)$/, '$1-$2$3')
/** The last digits of a phone number, which may be written whole; undefined for another text. */
export function phoneTail(written: string) {
  const digits = plainPhone(written).replace(/^1\d{6}(?=\d{4}$)/, '')
  return /^\d*$/.test(digits) ? digits : undefined
}

/**
 * Selects the number in the focused field, so that typing replaces it: a 3 behind the present 1 would make 13. WebKit
 * puts the caret where the finger was when it lifts, so the number is selected once more after the tap.
 */
export function selectNumber() {
  const field = document.activeElement as HTMLInputElement
  const number = field.value
  const selectAgain = () =>
    setTimeout(() => field === document.activeElement && field.value === number && field.select())
  field.select()
  selectAgain()
  field.addEventListener('click', selectAgain, { once: true })
}

/**
 * Handles `beforeinput`: a copied text that is pasted, or that the keyboard offers, goes into the field as `clean` answers
 * it, before the field's `maxlength` cuts it off.
 */
export function insertClean(event: InputEvent, clean: (copied: string) => string) {
  const copied = event.data ?? ''
  if (copied.length < 2 || !event.cancelable) return // a key, or a word that is still being composed
  const text = clean(copied)
  // If this browser can't insert a text, it inserts the copied one.
  if (text !== copied && document.execCommand('insertText', false, text)) event.preventDefault()
}
