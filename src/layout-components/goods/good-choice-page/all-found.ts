import type { DataListRequest } from '@/hooks/paged-list'
import { type ConfirmOptions, confirm } from '@/utils/dialogs'
import type { ApiResponse } from '@/utils/request/types'
import { showToast } from '@/utils/toast'

interface AllFound {
  /** The list on show, and the operation that it asks. */
  list: { query: object; total: number; refresh: () => unknown }
  request: DataListRequest<unknown>
  /** Stores all that the list finds on the server, and answers its id. */
  store: () => Promise<ApiResponse<string>>
  /** Undefined if the user can't be told what he has to know: then nothing is changed. */
  question: (count: number) => ConfirmOptions | Promise<ConfirmOptions | undefined>
}

/**
 * Asks whether all goods that a list finds may be changed, and answers the id under which the server has stored them.
 * That happens before the question: what colleagues add meanwhile isn't changed. If the list finds another number by the
 * time of the answer, the user is asked again. Undefined: nothing may be changed.
 */
export async function confirmAll({ list, request, store, question }: AllFound): Promise<string | undefined> {
  async function count() {
    const { data } = await request({ ...list.query, pageIndex: 1, pageSize: 1, listTotal: true })
    if (data && data.total !== list.total) void list.refresh()
    return data?.total
  }
  for (;;) {
    const asked = await count()
    const stored = await store()
    const options = asked ? await question(asked) : undefined
    if (asked === 0) return void showToast({ message: '当前条件下暂无商品' })
    if (asked === undefined || stored.code !== 200 || !stored.data || !options) return
    if ((await confirm(options)) !== 'confirm') return
    if ((await count()) === asked) return stored.data
  }
}
