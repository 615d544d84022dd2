import { type Ref, reactive, ref, shallowRef } from 'vue'
import { inSteps } from '@/utils/request/request'
import type { ApiResponse, PageData } from '@/utils/request/types'
import type { DataListRequest, PageRequest } from './paged-list'

export interface PagesOptions<Row> {
  request: DataListRequest<Row>
  query?: object
  pageSize?: number
  /** The number of rows to ask for, if it isn't the number by which a page counts as full. */
  size?: number
  listTotal?: boolean
  /** New rows come at the end and not at the top, so that the total may stay the same although others have left. */
  growsAtEnd?: boolean
}

/** Asks the server for the pages of a list, which has `total` rows as far as it is known. */
export function useListPages<Row>(
  { request, query: first = {}, pageSize = 20, size, listTotal = false, growsAtEnd = false }: PagesOptions<Row>,
  total: Ref<number>,
) {
  const query = shallowRef<object>(first)
  /** The last page that was loaded. */
  const page = reactive({ pageIndex: 0, pageSize })
  /** What the server calls the rows that it has found, so that further pages come from the same ones. */
  const resultId = shallowRef<string>()

  /** Rows that were removed here, but for which none could be loaded at the end. */
  const unfilled = ref(0)

  const requestFor = (pageIndex: number): PageRequest => ({
    pageIndex,
    pageSize: page.pageSize,
    ...query.value,
    ...(pageIndex > 1 && resultId.value !== undefined && { resultId: resultId.value }),
    listTotal,
    ...(size && { pageSize: size }),
  })
  const askAgain = (pageIndex: number) => request(requestFor(pageIndex))

  /**
   * Asks for a further page. If rows have left the list since the last answer, as many that were to come have moved up
   * onto the pages before it: then these are asked for again, too.
   */
  async function ask(wanted: PageRequest): Promise<{ answer: ApiResponse<PageData<Row>>; former: Row[] }> {
    const step = inSteps()
    const { pageIndex } = wanted
    const known = total.value // the user may remove a row before the answer comes
    const answer = await request(wanted)
    // Operations without a total answer none, or the number of a page's rows.
    const hasTotal = !!answer.data?.total && known > page.pageSize
    const gone = hasTotal ? known - answer.data!.total + unfilled.value : 0
    const count = Math.min(pageIndex - 1, Math.max(Math.ceil(gone / page.pageSize), Number(growsAtEnd)))
    const former = Array.from({ length: count }, (_, at) => pageIndex - count + at)
    const answers = await Promise.all(former.map((page) => step(() => askAgain(page))))
    const failed = answers.find(({ data }) => !data)
    if (answer.data && !failed) unfilled.value = 0
    return { answer: failed ?? answer, former: answers.flatMap(({ data }) => data?.list ?? []) }
  }

  return { query, page, resultId, unfilled, requestFor, ask, askAgain }
}
export type ListPages<Row> = ReturnType<typeof useListPages<Row>>
