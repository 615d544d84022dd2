import type { DataListRequest } from '@/hooks/paged-list'

/**
 * Pages of a list from which rows disappear while the user looks at it, as counted lines do. The rows behind them move
 * up to earlier pages, so the next page to load is the first that may have unseen rows.
 */
export function withoutGaps<Row extends { id: string }>(load: DataListRequest<Row>): DataListRequest<Row> {
  /** The rows seen since the first page, the total at that time, and how many rows have disappeared since. */
  let list = { seen: new Set<string>(), firstTotal: 0, gone: 0 }

  return async function next(request) {
    const { pageIndex, pageSize } = request
    const isNew = pageIndex === 1
    if (isNew) list = { seen: new Set(), firstTotal: 0, gone: 0 }
    // Kept to notice that the list has begun anew while an answer was under way.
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
      // More rows have disappeared meanwhile, so an earlier page may have unseen rows.
      if (firstUnseenPage() < earliest) at = earliest = firstUnseenPage()
      else if (!unseen.length && rows.length === pageSize) at++
      else {
        for (const { id } of unseen) current.seen.add(id)
        return answer
      }
    }
  }
}
