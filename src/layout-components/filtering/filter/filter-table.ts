import { type SourceItem, toList } from '@/models/source-item'
import { type Range, type RangeKind, rangeForms } from './ranges'
import type { FilterValues } from './section'
import type { PagePath } from '@/shell'

/**
 * A section of a list's filter page, from which the list's query is made, too. It offers `options`, a `page` that picks
 * records, `brands` or a `range`.
 */
export interface Section<Name extends string = string> {
  /** The key of the section's value in the list's filter. */
  name: Name
  label: string
  /** If it answers false, the section and its value are left out, for example without a right. */
  shown?: () => boolean
  /** The value after "重置", if not empty. */
  reset?: unknown

  options?: readonly SourceItem[] | (() => readonly SourceItem[])
  /** Loads further options from the server, which stand first. */
  load?: () => Promise<SourceItem[]>
  several?: boolean
  /** A single choice that the server takes as a list. */
  asList?: boolean
  /** The options stand in groups. */
  grouped?: boolean
  /**
   * The name of the section that offers the groups of these options: an option can be chosen only together with its
   * group.
   */
  groupsOf?: string

  page?: PagePath
  params?: object
  /** The text of the picked records; their names by default. */
  format?: (records: any[]) => string // eslint-disable-line @typescript-eslint/no-explicit-any -- whatever the page picks
  /** The field with the id of a picked record, `id` by default. */
  rowKey?: string

  brands?: boolean

  range?: RangeKind
  /** Ranges of the same group share a place on the page, with this title: one of them applies at a time. */
  group?: string
  /**
   * The name of a range in the message that it ends before it begins, `label` by default; false: this isn't checked.
   */
  errorName?: string | false

  /** The section's value in the query, if it isn't the usual one for its kind. Undefined leaves the key out. */
  toQuery?: (value: any, filter: FilterValues) => unknown // eslint-disable-line @typescript-eslint/no-explicit-any -- each section has values of its own
}
interface SameKey<Key extends string> extends Section<Key> {
  queryKey?: undefined
}
interface OtherKey<Key extends string> extends Section {
  /**
   * The section's key in the server's query, or false: it isn't sent. A range may have a key for each end, which the
   * list's filter has, too.
   */
  queryKey: Key | readonly [from: Key, to: Key] | false
}
/** A section for a query with these keys: its name is one of them, or it has a `queryKey`. */
export type FilterSection<Key extends string = string> = OtherKey<Key> | SameKey<Key>

const endsOf = ({ queryKey }: FilterSection) => (typeof queryKey === 'object' ? queryKey : undefined)

/** Turns a list's filter into the values of the page's sections. */
export function toValues(sections: readonly FilterSection[], filter: FilterValues): FilterValues {
  const values = { ...filter }
  for (const section of sections) {
    const ends = endsOf(section)
    if (ends) values[section.name] = ends.map((key) => filter[key])
  }
  return values
}

export const isShown = ({ shown }: Pick<Section, 'shown'>) => shown?.() ?? true
/** Turns the values of the page's sections into the list's filter. */
export function toFilter(sections: readonly FilterSection[], values: FilterValues): FilterValues {
  const filter = { ...values }
  for (const section of sections) {
    const range = filter[section.name] as Range | undefined
    const ends = endsOf(section)
    ends?.forEach((key, end) => (filter[key] = range?.[end]))
    if (ends) delete filter[section.name]
  }
  return filter
}

/** The message for a range that ends before it begins. Days can't be picked so. */
export function rangeError(sections: readonly FilterSection[], values: FilterValues) {
  for (const { name, label, range, errorName = label } of sections) {
    if (!range || !rangeForms[range].keypad || errorName === false) continue
    const [from, to] = toList(values[name])
    if (from && to && Number(from) > Number(to)) return errorName + rangeForms[range].hints.join('不可大于')
  }
}

function queryOf(
  { toQuery, range, page, brands, rowKey = 'id', several, asList, grouped }: FilterSection,
  value: unknown,
  filter: FilterValues,
) {
  if (toQuery) return toQuery(value, filter)
  if (range) return Object.fromEntries(rangeForms[range].keys.map((key, end) => [key, toList(value)[end] || undefined]))
  if (page || brands) return toList(value).map((record) => (record as FilterValues)[rowKey])
  return several || asList || grouped ? toList(value) : value
}

/**
 * Turns a list's filter into the server's query: picked records become their ids. Keys without a section stay as they
 * are.
 */
export function toSelect<Select>(sections: readonly FilterSection<keyof Select & string>[], filter: object): Select {
  const values: FilterValues = { ...filter }
  const withoutSection = Object.entries(values).filter(([key]) => !sections.some(({ name }) => name === key))
  const ofSections = sections.flatMap((section) => {
    const { name, queryKey = name } = section
    return typeof queryKey === 'string' ? [[queryKey, queryOf(section, values[name], values)] as const] : []
  })
  return Object.fromEntries([...withoutSection, ...ofSections].filter(([, value]) => value !== undefined)) as Select
}
