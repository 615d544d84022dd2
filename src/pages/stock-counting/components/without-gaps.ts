import type { DataListRequest } from '@/hooks/paged-list'

/**
 * Pages of a list whose rows leave it while they are looked at, as lines do that are counted: those behind them move
 * up, also past the page that was asked for last. The next one is the first that may hold rows not seen yet.
 */
export function withoutGaps<Row extends { id: string }>(ask: DataListRequest<Row>): DataListRequest<Row> {
  let list = { seen: new Set<string>(), total: 0, left: 0 }

  return async function next(request) {
    const { pageIndex, pageSize } = request
    const isNew = pageIndex === 1
    if (isNew) list = { seen: new Set(), total: 0, left: 0 }
    const known = list
    const firstOpen = () => Math.max(0, Math.floor((known.seen.size - known.left) / pageSize)) + 1

    let at = isNew ? 1 : Math.min(pageIndex, firstOpen())
    let earliest = at
    for (;;) {
      const answer = await ask({ ...request, pageIndex: at })
      if (answer.code !== 200 || !answer.data) return answer
      const { list: rows = [], total = 0 } = answer.data
      if (isNew) known.total = total
      known.left = known.total - total
      const unseen = rows.filter(({ id }) => !known.seen.has(id))
      if (firstOpen() < earliest) at = earliest = firstOpen()
      else if (!unseen.length && rows.length === pageSize) at++
      else {
        for (const { id } of unseen) known.seen.add(id)
        return answer
      }
    }
  }
}
