import { type SourceItem, toList } from '@/models/source-item'
import type { Range } from './ranges'
import type { FilterValues } from './section'
import type { PagePath } from '@/shell'

interface RangeKey {
  /** The key of the range in the list's filter. */
  id: string
  name: string
  /** Where the filter has a key for each end instead. */
  ends?: readonly [from: string, to: string]
  shown?: () => boolean
}

/**
 * A row of the table that a list's filter page and its query are made of. Beside its name it says what it
 * offers: `options`, a `page` that picks records, `brands` or a `range`.
 */
export interface FilterSection {
  /** The key of its value in the list's filter. */
  name: string
  label: string
  /** False leaves it out, its value too: for lack of a right or of a second shop. */
  shown?: () => boolean
  /** What "重置" leaves instead of nothing. */
  reset?: unknown

  options?: readonly SourceItem[] | (() => readonly SourceItem[])
  /** Options of the server that stand in front, asked for when the page opens. */
  load?: () => Promise<SourceItem[]>
  several?: boolean
  /** One option, which the server takes as a list. */
  asList?: boolean
  /** The options stand in groups. */
  grouped?: boolean
  /** The section that offers these groups themselves: an option is chosen only together with its group. */
  groupsOf?: string

  page?: PagePath
  params?: object
  /** The text of the picked records; their names by default. */
  format?: (records: any[]) => string // eslint-disable-line @typescript-eslint/no-explicit-any -- whatever the page picks
  /** The field that names a picked record, `id` by default. */
  rowKey?: string

  brands?: boolean

  range?: 'date' | 'price' | 'day'
  /** The user chooses which of these ranges is meant; only one holds at a time. */
  kinds?: RangeKey[]
  ends?: RangeKey['ends']
  /** What the message about a range that ends before it begins calls it, if not `label`; false: it isn't checked. */
  errorName?: string | false

  /** Its key in the server's query, where that is another. */
  queryKey?: string
  /** Its value in the query, where it isn't what is usual for its kind. Nothing leaves the key out. */
  toQuery?: (value: any, filter: FilterValues) => unknown // eslint-disable-line @typescript-eslint/no-explicit-any -- each section has values of its own
}

const rangesOf = ({ range, kinds, name, label, ends }: FilterSection): readonly RangeKey[] =>
  range ? (kinds ?? [{ id: name, name: label, ends }]) : []
const isSet = (range: unknown) => toList(range).some(Boolean)

/** Turns a list's filter into the values of the sections. */
export function toValues(sections: readonly FilterSection[], filter: FilterValues): FilterValues {
  const values = { ...filter }
  for (const { id, ends } of sections.flatMap(rangesOf)) if (ends) values[id] = ends.map((key) => filter[key])
  return values
}

export const isShown = ({ shown }: { shown?: () => boolean }) => shown?.() ?? true
/** The kind that the page begins with: the last one that holds a range. */
export const kindOf = (kinds: readonly RangeKey[], values: FilterValues) =>
  (kinds.findLast(({ id }) => isSet(values[id])) ?? kinds[0])?.id

/** Turns the values of the sections into what the list keeps. */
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

/** What is wrong with the values, for the user. */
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

/** A list's filter as the server takes it: picked records become their ids. Keys without a section stay as they are. */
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
