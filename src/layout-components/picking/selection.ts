import { type Ref, computed, ref } from 'vue'
import { showToast } from '@/utils/toast'

/** What a page that picks is opened with, besides keys of its own. Its frame reads it there. */
export interface PickerQuery {
  title?: string
  /** 1: several may be picked. */
  multiple?: number
  /** The record, or records, picked so far. */
  value?: object
}

/** The rows that are picked, in the order of picking; a row is known by its key. */
export function useSelection<Row>(
  key: (row: Row) => unknown,
  options: { chosen?: Row[]; max?: () => number | undefined; /** Told to who wants more. */ full?: string } = {},
) {
  const keyOf = (row: Row) => String(key(row)) // a number here, a text there
  const rows = ref([...(options.chosen ?? [])]) as Ref<Row[]>
  const keys = computed(() => new Set(rows.value.map(keyOf)))
  const has = (row: Row) => keys.value.has(keyOf(row))
  function toggle(row: Row) {
    const max = options.max?.()
    if (has(row)) rows.value = rows.value.filter((one) => keyOf(one) !== keyOf(row))
    else if (max && rows.value.length >= max) showToast({ message: options.full ?? `单次最多可选${max}个` })
    else rows.value = [...rows.value, row]
  }
  return { rows, has, toggle, clear: () => void (rows.value = []) }
}

/** The records that a page was opened with, one or a list; what is none is left out. */
export const recordsOf = <Row>(value: unknown) =>
  [value].flat().filter((row): row is Row => !!row && typeof row === 'object')

/** Whether a text holds the searched words, whatever the case of their letters. */
export const containsWords = (text: string | undefined, words: string) =>
  (text ?? '').toLowerCase().includes(words.trim().toLowerCase())
