import type { DataListRequest } from '@/hooks/paged-list'

/**
 * Pages of a list whose rows leave it while they are looked at, as lines do that are counted: those behind them move
 * up, also past the page that was asked for last. The next one is the first that may hold rows not seen yet.
 */
export function withoutGaps<Row extends { id: string }>(load: DataListRequest<Row>): DataListRequest<Row> {
  /** The rows seen since the first page, how many there were then, and how many have left since. */
  let list = { seen: new Set<string>(), firstTotal: 0, gone: 0 }

  return async function next(request) {
    const { pageIndex, pageSize } = request
    const isNew = pageIndex === 1
    if (isNew) list = { seen: new Set(), firstTotal: 0, gone: 0 }
    // An answer that comes after the list has begun anew doesn't count for the new one.
    const current = list
    const firstUnseenPage = () => Math.max(0, Math.floor((current.seen.size - current.gone) / pageSize)) + 1

    let at = isNew ? 1 : Math.min(pageIndex, firstUnseenPage())
    let earliest = at
    for (;;) {
      const answer = await load({ ...request, pageIndex: at })
      if (answer.code !== 200 || !answer.data) return answer
      const { list: rows = [], total = 0 } = answer.data
      if (isNew) current.firstTotal = total
      current.gone = current.firstTotal - total
      const unseen = rows.filter(({ id }) => !current.seen.has(id))
      // More rows have left meanwhile: those behind them have moved to an earlier page.
      if (firstUnseenPage() < earliest) at = earliest = firstUnseenPage()
      else if (!unseen.length && rows.length === pageSize) at++
      else {
        for (const { id } of unseen) current.seen.add(id)
        return answer
      }
    }
  }
}
