import type { ApiResponse, PageData, Paging } from '@/utils/request/types'

/**
 * Goes through all that a list's search finds, page by page. So an attempt is found whose answer got lost: as long as the
 * server doesn't answer, nobody knows, and it throws.
 */
export async function* allRows<Row>(load: (paging: Paging) => Promise<ApiResponse<PageData<Row>>>) {
  for (let pageIndex = 1, seen = 0; ; pageIndex++) {
    const { data, msg } = await load({ pageIndex, pageSize: 20 })
    if (!data) throw new Error(msg)
    const rows = data.list ?? []
    yield* rows
    seen += rows.length
    if (!rows.length || seen >= data.total) return
  }
}
