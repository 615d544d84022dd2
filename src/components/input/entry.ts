import { ref, watch } from 'vue'
import { insertClean } from '@/utils/plain-number'
import { showToast } from '@/utils/toast'

/** What the user means by what is written in a field; undefined if it can't be meant there. */
export type Reading = (written: string) => string | undefined

/**
 * A field whose owner gets what the user means, of "¥43 000" the number 43000, with every key: so it doesn't matter when
 * the form is sent. What is typed stays as it is until the field is left; what is copied goes in as it is meant. What can't
 * be meant there, such as "-" in a price, or is longer than `limit`, doesn't get in, but everything can be deleted.
 */
export function useEntry({
  bound,
  read,
  limit,
  take,
}: {
  bound: () => string | number | null | undefined
  read: Reading
  /** How many characters may be meant; any number if it's below 0. An amount may have more of them for its cents. */
  limit: (meant: string) => number
  take: (meant: string) => void
}) {
  const written = ref('')
  const given = () => String(bound() ?? '')
  /** What the owner has given. Who writes it again means just that, also where it can't be read, such as a hidden amount. */
  let known = ''
  const meant = (text: string) => (text === known ? known : read(text))
  watch(given, (text) => void (text !== (meant(written.value) ?? '') && (written.value = known = text)), {
    immediate: true,
  })

  let selection: [start: number | null, end: number | null] = [null, null]
  function begin({ target, isComposing }: Event & { isComposing?: boolean }) {
    const field = target as HTMLInputElement
    if (!isComposing) selection = [field.selectionStart, field.selectionEnd]
  }
  /** Puts in what a copied text means, unless that would be another number here: behind "12", "000.50" isn't 0.5. */
  function insert(event: InputEvent) {
    begin(event)
    if (event.isComposing) return
    const { value } = event.target as HTMLInputElement
    const [start, end] = selection
    const meantWith = (text: string) => meant(value.slice(0, start!) + text + value.slice(end!))
    insertClean(event, (copied) => {
      const clean = read(copied) ?? copied
      return meantWith(clean) === meantWith(copied) ? clean : copied
    })
  }
  function typed({ target, isComposing, inputType }: Event & Partial<InputEvent>) {
    const field = target as HTMLInputElement
    const now = meant(field.value)
    const most = limit(now ?? '')
    const isTooLong = most >= 0 && (now ?? '').length > Math.max(most, (meant(written.value) ?? '').length)
    if (inputType?.startsWith('delete') || (now !== undefined && !isTooLong)) {
      written.value = field.value
      take(now ?? '')
    } else if (!isComposing) {
      field.value = written.value
      field.setSelectionRange(...selection)
      if (isTooLong) showToast({ message: `最多${limit('')}位` })
    }
  }
  /** Shows what was meant, if something was written. */
  function leave() {
    if (written.value !== given()) written.value = read(written.value) ?? ''
  }
  const listeners = { beforeinput: insert, compositionstart: begin, input: typed, compositionend: typed, blur: leave }
  return { written, listeners }
}
