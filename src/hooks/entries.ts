import type { InjectionKey } from 'vue'
import { textOf } from '@/utils/merge'

/**
 * Notices whether the user has changed what `read` answers. Defaults that arrive late aren't his: what there was before he
 * first touched the form counts as its own.
 */
export function noticeEntries(read: () => unknown) {
  let untouched: string | undefined
  return {
    /** To be called before the user changes anything. */
    begin: () => void (untouched ??= textOf(read())),
    /** All that was entered is saved, or was replaced by a record. */
    settle: () => void (untouched = undefined),
    areThere: () => untouched !== undefined && textOf(read()) !== untouched,
  }
}
/** The entries of a form whose values `useEdited` knows. */
export const formEntries: InjectionKey<ReturnType<typeof noticeEntries>> = Symbol('form entries')
