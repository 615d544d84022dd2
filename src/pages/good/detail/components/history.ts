/*
 * Turns the entries of an item's history into rows for a timeline. `timelineRows` either keeps the
 * given order, with a line joining the rows, or, once kinds are chosen, gathers them into groups
 * without a line. Nothing is sorted here, so callers must pass the entries in the order to be
 * shown.
 */
import { lineType } from '@/layout-components/frames/line-type'

/** Something that happened to an item. */
export interface HistoryEntry {
  title: string
  time: string
  contents: { label: string; content: string }[]
}
/** The entry as a row of the timeline. */
interface TimelineRow<Entry> {
  entry: Entry
  title: string
  time: string
  dataList: HistoryEntry['contents']
  lineType: string
  headerShown: boolean
  customMargin: number
}

/**
 * A Set keeps the order of first appearance, which also settles the order of the groups.
 */
export const kindsOf = (entries: readonly HistoryEntry[]) => [...new Set(entries.map(({ title }) => title))]

/** The entries by time, one row each. */
const inTime = <Entry extends HistoryEntry>(entries: readonly Entry[]): TimelineRow<Entry>[] =>
  entries.map((entry, index) => ({
    entry,
    title: entry.title,
    time: entry.time,
    dataList: entry.contents,
    lineType: lineType(index, entries.length),
    headerShown: true,
    customMargin: 0,
  }))

/** The entries of the chosen kinds, grouped under one title each. */
function inGroups<Entry extends HistoryEntry>(
  entries: readonly Entry[],
  kinds: readonly string[],
  counted?: boolean,
): TimelineRow<Entry>[] {
  // Starting from the kinds present rather than the chosen ones means that no group is empty.
  const groups = kindsOf(entries)
    .filter((kind) => kinds.includes(kind))
    .map((kind) => entries.filter(({ title }) => title === kind))
  // Two groups of two get the margins 16, 48, 16 and 0.
  return groups.flatMap((group, at) =>
    group.map((entry, index) => {
      const last = index === group.length - 1
      // Each row carries the title though only the first of its group shows it; the time moves
      // into the data list.
      return {
        entry,
        title: counted ? `${entry.title}（${group.length}）` : entry.title,
        time: '',
        dataList: [{ label: '操作时间', content: entry.time }, ...entry.contents],
        lineType: 'hidden',
        headerShown: index === 0,
        customMargin: !last ? 16 : at === groups.length - 1 ? 0 : 48,
      }
    }),
  )
}

/**
 * No chosen kind means everything, not nothing, and `counted` then has no effect.
 */
export const timelineRows = <Entry extends HistoryEntry>(
  entries: readonly Entry[],
  kinds: readonly string[],
  counted?: boolean,
) => (kinds.length ? inGroups(entries, kinds, counted) : inTime(entries))
