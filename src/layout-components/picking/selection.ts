import { type Ref, computed, ref } from 'vue'
import { showToast } from '@/utils/toast'

/** The common props of pages for choosing records. Their frame reads them from the page's query. */
export interface PickerQuery {
  title?: string
  /** 1: several records can be chosen. */
  multiple?: number
  /** The records that are chosen already. */
  value?: object
}

/** The chosen rows, in the order of choosing. Rows are compared by their key. */
export function useSelection<Row>(
  key: (row: Row) => unknown,
  options: {
    chosen?: Row[]
    max?: () => number | undefined
    /** The message if the user chooses more than `max`. */ full?: string
  } = {},
) {
  const keyOf = (row: Row) => String(key(row)) // ids may be numbers or texts
  const rows = ref([...(options.chosen ?? [])]) as Ref<Row[]>
  const keys = computed(() => new Set(rows.value.map(keyOf)))
  const has = (row: Row) => keys.value.has(keyOf(row))
  function toggle(row: Row) {
    const max = options.max?.()
    if (has(row)) rows.value = rows.value.filter((other) => keyOf(other) !== keyOf(row))
    else if (max && rows.value.length >= max) showToast({ message: options.full ?? `单次最多可选${max}个` })
    else rows.value = [...rows.value, row]
  }
  return { rows, has, toggle, clear: () => void (rows.value = []) }
}

/** The records that a page was opened with, as a list. */
export const recordsOf = <Row>(value: unknown) =>
  [value].flat().filter((row): row is Row => !!row && typeof row === 'object')

/** Whether a text contains the searched words, whatever the case of the letters. */
export const containsWords = (text: string | undefined, words: string) =>
  (text ?? '').toLowerCase().includes(words.trim().toLowerCase())
