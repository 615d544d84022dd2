import { inSteps } from './request'
import { RequestFailure } from './transport'
import type { ApiResponse, PageData, Paging } from './types'

/**
 * All rows that a list's search finds, page by page, such as to look for a record whose answer got lost. Throws if the
 * server doesn't answer, because then nobody knows whether it exists.
 */
export async function* allRows<Row>(load: (paging: Paging) => Promise<ApiResponse<PageData<Row>>>) {
  const step = inSteps()
  let resultId: string | undefined
  for (let pageIndex = 1, seen = 0; ; pageIndex++) {
    const paging = { pageIndex, pageSize: 20, listTotal: true, ...(resultId && { resultId }) }
    const { code, data, msg } = await step(() => load(paging))
    if (!data) throw new RequestFailure(code, msg)
    resultId ??= data.resultId // only the first page has to name it
    const rows = data.list ?? []
    yield* rows
    seen += rows.length
    if (!rows.length || seen >= data.total) return
  }
}
