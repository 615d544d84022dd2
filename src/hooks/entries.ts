import { type InjectionKey, inject, provide } from 'vue'
import { textOf } from '@/utils/merge'

interface Entries {
  /** To be called before the user changes anything. */
  begin: () => void
  areThere: () => boolean
}
export const formEntries: InjectionKey<Entries> = Symbol('form entries')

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
      untouched ??= textOf(read())
    },
    areThere: () => !!around?.areThere() || (untouched !== undefined && textOf(read()) !== untouched),
    /** All that was entered is saved, or was replaced by a record. */
    settle: () => void (untouched = undefined),
  }
  provide(formEntries, entries)
  return entries
}
