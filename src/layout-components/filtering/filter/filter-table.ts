import { type SourceItem, toList } from '@/models/source-item'
import type { Range } from './ranges'
import type { FilterValues } from './section'
import type { PagePath } from '@/shell'

interface RangeKey {
  /** The range's key in the list's filter. */
  id: string
  name: string
  /** The keys of both ends, if the filter has one for each instead. */
  ends?: readonly [from: string, to: string]
  shown?: () => boolean
}

/**
 * A section of a list's filter page, from which the list's query is made, too. It offers `options`, a `page` that picks
 * records, `brands` or a `range`.
 */
export interface FilterSection {
  /** The key of the section's value in the list's filter. */
  name: string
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

  range?: 'date' | 'price' | 'day'
  /** The ranges that the section offers, of which one applies at a time. */
  kinds?: RangeKey[]
  ends?: RangeKey['ends']
  /**
   * The name of a range in the message that it ends before it begins, `label` by default; false: this isn't checked.
   */
  errorName?: string | false

  /** The section's key in the server's query, if it is another one. */
  queryKey?: string
  /** The section's value in the query, if it isn't the usual one for its kind. Undefined leaves the key out. */
  toQuery?: (value: any, filter: FilterValues) => unknown // eslint-disable-line @typescript-eslint/no-explicit-any -- each section has values of its own
}

const rangesOf = ({ range, kinds, name, label, ends }: FilterSection): readonly RangeKey[] =>
  range ? (kinds ?? [{ id: name, name: label, ends }]) : []
const isSet = (range: unknown) => toList(range).some(Boolean)

/** Turns a list's filter into the values of the page's sections. */
export function toValues(sections: readonly FilterSection[], filter: FilterValues): FilterValues {
  const values = { ...filter }
  for (const { id, ends } of sections.flatMap(rangesOf)) if (ends) values[id] = ends.map((key) => filter[key])
  return values
}

export const isShown = ({ shown }: { shown?: () => boolean }) => shown?.() ?? true
/** The range that the page shows at first: the last one with a value. */
export const kindOf = (kinds: readonly RangeKey[], values: FilterValues) =>
  (kinds.findLast(({ id }) => isSet(values[id])) ?? kinds[0])?.id

/** Turns the values of the page's sections into the list's filter. */
export function toFilter(sections: readonly FilterSection[], values: FilterValues): FilterValues {
  const filter = { ...values }
  for (const { id, ends } of sections.flatMap(rangesOf)) {
    if (!ends) continue
    const range = filter[id] as Range | undefined
    ends.forEach((key, end) => (filter[key] = range?.[end]))
    delete filter[id]
  }
  return filter
}

/** The message for a range that ends before it begins. */
export function rangeError(sections: readonly FilterSection[], values: FilterValues) {
  for (const section of sections) {
    if (section.range === 'date' || section.errorName === false) continue
    for (const { id, name } of rangesOf(section)) {
      const [from, to] = toList(values[id])
      if (from && to && Number(from) > Number(to))
        return (
          (section.errorName ?? name) +
          (section.range === 'day' ? '最小天数不可大于最大天数' : '最小金额不可大于最大金额')
        )
    }
  }
}

const endsInQuery = {
  date: ['startTime', 'endTime'],
  price: ['lowValue', 'highValue'],
  day: ['minValue', 'maxValue'],
} as const

function queryOf(
  { toQuery, range, page, brands, rowKey = 'id', several, asList, grouped }: FilterSection,
  value: unknown,
  filter: FilterValues,
) {
  if (toQuery) return toQuery(value, filter)
  if (range) return Object.fromEntries(endsInQuery[range].map((key, end) => [key, toList(value)[end] || undefined]))
  if (page || brands) return toList(value).map((record) => (record as FilterValues)[rowKey])
  return several || asList || grouped ? toList(value) : value
}

/**
 * Turns a list's filter into the server's query: picked records become their ids. Keys without a section stay as they
 * are.
 */
export function toSelect<Select = FilterValues>(sections: readonly FilterSection[], filter: object): Select {
  const values = filter as FilterValues
  const entries = sections.flatMap((section) =>
    (section.range
      ? rangesOf(section)
          .filter(({ ends }) => !ends)
          .map(({ id }) => id)
      : [section.name]
    ).map((key) => ({ section, key })),
  )
  const withoutSection = Object.entries(values).filter(([key]) => !entries.some((entry) => entry.key === key))
  const ofSections = entries.map(
    ({ section, key }) => [section.queryKey ?? key, queryOf(section, values[key], values)] as const,
  )
  return Object.fromEntries([...withoutSection, ...ofSections].filter(([, value]) => value !== undefined)) as Select
}
