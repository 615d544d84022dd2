import { type Ref, ref, shallowRef } from 'vue'

/** The rows of a list that is loaded page by page. Those without a `rowKey` are compared by their content. */
export function useListRows<Row>(rowKey?: string) {
  const rows = ref([]) as Ref<Row[]>
  /** The same as the server sent them. */
  const raw = shallowRef<Row[]>([])
  const total = ref(0)
  /** The rows that were removed since the first page came: answers that are still on their way may have them. */
  const left = new Set<unknown>()
  const keyOf = (row: Row) => (rowKey && (row as Record<string, unknown>)[rowKey]) || JSON.stringify(row)

  function setRows(list: Row[], count?: number) {
    rows.value = [...list]
    if (count !== undefined) total.value = count
  }

  return {
    rows,
    raw,
    total,
    keyOf,
    setRows,
    /** Begins anew with the rows of the first page. */
    begin(list: Row[]) {
      left.clear()
      raw.value = list
      setRows(list)
    },
    empty() {
      left.clear()
      raw.value = []
      setRows([], 0)
    },
    /** Adds a page's rows, and those that have moved up onto the pages before. False if all of them are there already. */
    append(list: Row[], former: Row[]) {
      // A row that was added at the top meanwhile pushes the last one onto the next page, so it comes again.
      const keys = new Set(raw.value.map(keyOf))
      const isKnown = (row: Row) => keys.has(keyOf(row)) || left.has(keyOf(row))
      const movedUp = former.slice(former.findLastIndex(isKnown) + 1)
      for (const row of movedUp) keys.add(keyOf(row))
      const fresh = [...movedUp, ...list.filter((row) => !isKnown(row))]
      raw.value = [...raw.value, ...fresh]
      rows.value.push(...fresh)
      return fresh.length > 0
    },
    replace(index: number, row: Row) {
      raw.value = raw.value.map((other, at) => (at === index ? row : other))
      rows.value.splice(index, 1, row)
    },
    /** Removes a row, and answers it. */
    remove(index: number): Row | undefined {
      const removed = raw.value[index]
      if (removed) left.add(keyOf(removed))
      rows.value.splice(index, 1)
      raw.value = raw.value.filter((_, at) => at !== index)
      total.value = Math.max(0, total.value - 1)
      return removed
    },
    /** Drops all rows but the first. */
    keep(count: number) {
      raw.value = raw.value.slice(0, count)
      rows.value = rows.value.slice(0, count)
    },
  }
}
export type ListRows<Row> = ReturnType<typeof useListRows<Row>>
