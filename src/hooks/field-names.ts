import { type InjectionKey, inject } from 'vue'
import { namesOf } from '@/models/source-item'
import { type Fields, isRecord } from '@/utils/is-record'
import { isUnchanged, merge } from '@/utils/merge'

// How a form calls its values when it tells the user of a colleague's changes.

interface RowLabel {
  label: string
  /** Whether the row's value consists of ids, which mean nothing to the user. */
  hasIds: () => boolean
}
/** The labels of the form's rows, by the keys of their values. */
export const rowLabels: InjectionKey<Map<string, RowLabel>> = Symbol('labels of rows')
/** The labels of values that have no row of their own. */
export interface FieldLabels {
  [value: string]: string
}
export const labelsOf = (fields: FieldLabels) =>
  new Map<string, RowLabel>(Object.entries(fields).map(([value, label]) => [value, { label, hasIds: () => false }]))
/** Adds such labels from a component of the form, such as a line of goods with its price. */
export function useFieldLabels(fields: FieldLabels) {
  const labels = inject(rowLabels, undefined)
  for (const [value, label] of labelsOf(fields)) labels?.set(value, label)
}

const isAddress = (value: unknown) => typeof value === 'string' && /^https?:\/\/\S+$/.test(value)
/** A value as a question quotes it: texts and names, but no ids, and no addresses of pictures. */
function quote(value: unknown, { hasIds }: RowLabel) {
  if (hasIds() || typeof value === 'boolean' || isAddress(value)) return ''
  if (typeof value !== 'object' || !value) return String(value ?? '') || '（空）'
  const named = [value].flat().filter((one) => !!(one as { name?: string } | undefined)?.name) as { name: string }[]
  return namesOf(named)
}

/** The same value as the user has it in the form, as it was loaded, and as it is on the server now. */
export type Versions = [entered: Fields, before: Fields, now: Fields]

/** The versions of a record or, for a list, those of each record in it. Who has removed a record has none of its values. */
function recordVersions(entered: unknown, before: unknown, now: unknown): Versions[] {
  if (isRecord(entered) && isRecord(before) && isRecord(now)) return [[entered, before, now]]
  if (!Array.isArray(entered) || !Array.isArray(before) || !Array.isArray(now)) return []
  return before.flatMap((element) => {
    const versionIn = (list: Fields[]) => list.find(({ id }) => !!id && id === element.id) ?? {}
    return recordVersions(versionIn(entered), element, versionIn(now))
  })
}

/** How a message names values: which ones of a record, and what it says of each. */
interface Naming {
  find: (versions: Versions) => string[]
  tell: (label: string, now: string, entered: string) => string[]
}
export const conflicts: Naming = {
  find: (versions) => merge(...versions).conflicts,
  tell: (label, theirs, own) => (theirs && own ? [label, `对方：${theirs}`, `您：${own}`] : [label]),
}
export const restorations: Naming = {
  find: ([entered, , now]) => Object.keys(now).filter((key) => !isUnchanged(entered[key], now[key])),
  tell: (label, now) => [now ? `${label}：${now}` : label],
}

/**
 * Names values by their rows. Where a value belongs to a record in a list, that record's name stands before the label.
 */
export function describe(
  labels: Map<string, RowLabel>,
  keys: string[],
  [entered, before, now]: Versions,
  naming: Naming,
  prefix = '',
): string[] {
  return keys.flatMap((key) => {
    const row = labels.get(key)
    if (row) return naming.tell(prefix + row.label, quote(now[key], row), quote(entered[key], row))
    return recordVersions(entered[key], before[key], now[key]).flatMap((versions) => {
      const [element, { name = '' }] = versions
      const isInList = element !== entered[key]
      return describe(labels, naming.find(versions), versions, naming, isInList ? `${name} ` : prefix)
    })
  })
}
