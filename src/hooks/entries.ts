import { type InjectionKey, inject, provide } from 'vue'
import { isRecord } from '@/utils/is-record'
import { textOf } from '@/utils/merge'

interface Entries {
  /** To be called before the user changes anything. */
  begin: () => void
  areThere: () => boolean
}
export const formEntries: InjectionKey<Entries> = Symbol('form entries')

/**
 * Who chooses again what was chosen has entered nothing, though a picker may name it otherwise, or answer several in another
 * order.
 */
function asChosen(_: string, part: unknown) {
  if (isRecord(part) && part.id && Object.keys(part).every((key) => key === 'id' || key === 'name'))
    return { id: part.id }
  if (Array.isArray(part) && part.every((one) => isRecord(one) && one.id))
    return part.sort((one, other) => (one.id < other.id ? -1 : 1))
  return part
}
const entered = (value: unknown) => textOf(JSON.parse(JSON.stringify(value ?? null), asChosen))

/**
 * Notices whether the user has changed what `read` answers, or what the page around this part of it reads. Defaults that
 * arrive late aren't his: what there was before he first touched the form counts as its own.
 */
export function useEntries(read: () => unknown) {
  const around = inject(formEntries, undefined)
  let untouched: string | undefined
  const entries = {
    begin() {
      around?.begin()
      untouched ??= entered(read())
    },
    areThere: () => !!around?.areThere() || (untouched !== undefined && entered(read()) !== untouched),
    /** All that was entered is saved, or was replaced by a record. */
    settle: () => void (untouched = undefined),
  }
  provide(formEntries, entries)
  return entries
}
