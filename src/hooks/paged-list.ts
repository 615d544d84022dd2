import { computed, reactive } from 'vue'
import { newestOnly } from '@/utils/newest'
import { quietly } from '@/utils/request/request'
import type { ApiResponse, PageData } from '@/utils/request/types'
import { type ListPages, type PagesOptions, useListPages } from './list-pages'
import { type ListRows, useListRows } from './list-rows'

export type PageRequest = { pageIndex: number; pageSize: number; resultId?: string; listTotal?: boolean } & Record<
  string,
  unknown
>
/** The server's list operation: a page record and the current query in, rows and their total out. */
export type DataListRequest<Raw> = (request: PageRequest) => Promise<ApiResponse<PageData<Raw>>>

/** Turns an operation that answers only rows into a `DataListRequest`. */
export const asPage =
  <Raw>(load: (request: PageRequest) => Promise<ApiResponse<Raw[]>>): DataListRequest<Raw> =>
  async (request) => {
    const { data, ...answer } = await load(request)
    const list = data ?? [] // some operations answer null for an empty list
    return { ...answer, data: answer.code === 200 ? { list, total: list.length } : null }
  }

/** A `DataListRequest` whose rows are converted for the list. */
export const withRows =
  <Raw, Row>(load: DataListRequest<Raw>, toRow: (row: Raw) => Row): DataListRequest<Row> =>
  async (request) => {
    const { data, ...answer } = await load(request)
    return { ...answer, data: data && { ...data, list: (data.list ?? []).map(toRow) } }
  }

/** Turns an operation that answers all rows at once into a `DataListRequest`. */
export const allAtOnce = <Raw>(load: () => Promise<ApiResponse<{ list?: Raw[] | null }>>) =>
  asPage(async () => {
    const { data, ...answer } = await load()
    return { ...answer, data: data?.list ?? [] }
  })

interface PagedListOptions<Row> extends PagesOptions<Row> {
  /** The key of a row, by which no row appears twice; without it rows are compared by their content. */
  rowKey?: string
  before?: (request: PageRequest) => void
  /** With `kept` the rows that were there before have loaded again, and the user keeps his place among them. */
  received?: (data: PageData<Row>, page: { pageIndex: number; pageSize: number }, kept: boolean) => void
}

interface PagedList<Row> {
  /** The rows of the list, and the same as the server sent them. */
  rows: Row[]
  raw: Row[]
  total: number
  page: { pageIndex: number; pageSize: number }
  query: object
  state: {
    /** A request is running; `reloading` if it is for the first page. */
    loading: boolean
    reloading: boolean
    /** The first request has ended, also with a failure. */
    loaded: boolean
    failed: boolean
    complete: boolean
  }
  isEmpty: boolean
  /** Loads the first page again; with `keeps` as many as are loaded, if they belong to the same query. */
  refresh(keeps?: boolean): Promise<void>
  /** Loads the next page, or again the one that has failed. */
  next(): Promise<void> | undefined
  /** Sets a new query, and loads its first page; `keeps` as above. */
  setQuery(query: object, keeps?: boolean): Promise<void>
  setRows(rows: Row[], total?: number): void
  /** Removes a row, and loads one more at the end. */
  removeRow(index: number, key?: string): Promise<void>
  /** Loads one row again, with the page that it stands on. */
  renewRow(index: number): Promise<RenewedRow>
  /** Drops all pages but the first, which are loaded again on scrolling. */
  keepFirst(): void
  clean(): void
}

/** What loading one row again has shown; "unknown" without an answer, or if the whole list has loaded meanwhile. */
type RenewedRow = 'same' | 'changed' | 'gone' | 'unknown'

/** So many pages load again at once so that the user keeps his place. */
const MOST_KEPT = 25

/** A list of the server, loaded page by page. Only the answer to the latest request counts. */
export function usePagedList<Row>(options: PagedListOptions<Row>): PagedList<Row> {
  const list = useListRows<Row>(options.rowKey)
  const pages = useListPages(options, list.total)
  const { query, page, resultId } = pages
  const state = reactive({ loading: false, reloading: false, loaded: false, failed: false, complete: false })
  /** The query that the rows belong to. */
  let answered = ''
  /** How often the server has refused the next page. */
  let refusals = 0
  const newest = newestOnly()
  /** Runs while a row is loaded for one that was removed: the next page comes behind it. */
  let filling: Promise<void> | undefined
  /** The latest further page: a row that is removed while it loads is made up for behind it. */
  let paging: Promise<void> | undefined
  /** Begins with each first page: a row that is asked for again may wait while further pages load. */
  const begun = newestOnly()

  async function load(pageIndex: number, mayKeep = false) {
    const isNewest = newest.begin()
    if (pageIndex === 1) begun.begin()
    state.loading = true
    state.reloading = pageIndex === 1
    const request = pages.requestFor(pageIndex)
    const asked = JSON.stringify(query.value)
    const keeps = mayKeep && asked === answered
    if (pageIndex === 1) {
      // Reset before the answer: after a failure the first page is the next one to load.
      page.pageIndex = 0
      state.complete = false
    }
    options.before?.(request)
    const { answer, former = [] } = (await pages.ask(request).catch(console.error)) ?? {}
    if (!isNewest()) return
    const data = answer?.code === 200 ? answer.data : undefined
    const further = data && keeps ? await furtherPages(data) : []
    if (!isNewest()) return
    refusals = answer && !data ? refusals + 1 : 0
    Object.assign(state, { loading: false, reloading: false, loaded: true, failed: !data })
    if (data) {
      take(data, pageIndex, former)
      answered = asked
      options.received?.(data, { ...page }, keeps)
      for (const [at, next] of further.entries()) if (!state.complete) take(next.answer.data!, at + 2, next.former)
    } else if (asked !== answered) list.empty() // the old rows belong to another query
  }
  /** The pages behind the first one that are shown now. */
  async function furtherPages(first: PageData<Row>) {
    resultId.value = first.resultId ?? resultId.value
    list.total.value = first.total ?? 0 // tells whether rows have left the list since
    const count = Math.min(Math.ceil(list.rows.value.length / page.pageSize), MOST_KEPT)
    const ask = (at: number) => quietly(() => pages.ask(pages.requestFor(at + 2))).catch(console.error)
    const answers = await Promise.all(Array.from({ length: Math.max(0, count - 1) }, (_, at) => ask(at)))
    const missing = answers.findIndex((page) => page?.answer.code !== 200 || !page.answer.data)
    return answers.slice(0, missing < 0 ? undefined : missing).flatMap((page) => page ?? [])
  }
  /** Takes over a page, with the rows that have moved up onto the `former` ones. */
  function take(data: PageData<Row>, pageIndex: number, former: Row[]) {
    const rows = data.list ?? []
    const hasGrown = data.total > list.total.value
    page.pageIndex = pageIndex
    list.total.value = data.total ?? 0
    state.complete = rows.length < page.pageSize
    if (pageIndex === 1) {
      resultId.value = data.resultId ?? resultId.value
      list.begin(rows)
    } else if (!list.append(rows, former) && !hasGrown) {
      // An operation without pages answers the same rows again, but so does a list with a page of new rows at its top.
      state.complete = true
    }
  }

  const refresh = (keeps = false) => load(1, keeps)
  const paged = {
    rows: list.rows,
    raw: list.raw,
    total: list.total,
    page,
    query,
    state,
    isEmpty: computed(() => !list.rows.value.length && !state.loading),
    refresh,
    next(): Promise<void> | undefined {
      if (state.loading || state.complete) return
      if (filling) return filling.then(() => paged.next())
      // After a second refusal the list begins anew: the server may have dropped the results that the page belongs to.
      if (resultId.value && refusals > 1) return load(1)
      return (paging = load(page.pageIndex + 1, !page.pageIndex)) // a reload that has failed before
    },
    setQuery(value: object, keeps = false) {
      query.value = { ...value }
      return refresh(keeps)
    },
    setRows: list.setRows,
    async removeRow(index: number, key = options.rowKey ?? 'id') {
      const removed = list.remove(index)
      if (state.reloading) return refresh(true) // the rows that are on their way still have it
      if (state.complete || !removed || !page.pageIndex) return
      const isNewest = newest.current()
      const fill = () => fillUp(removed, key, list, pages, isNewest)
      const own = state.loading || filling ? Promise.all([paging, filling]).then(() => quietly(fill)) : fill()
      filling = own
      await own
      if (filling === own) filling = undefined
    },
    renewRow: (index: number) => renewRow(index, list, pages, begun.current()),
    keepFirst() {
      if (state.reloading || page.pageIndex < 2) return
      newest.begin()
      page.pageIndex = 1
      list.keep(page.pageSize)
      Object.assign(state, { loading: false, failed: false, complete: false })
    },
    clean() {
      newest.begin()
      begun.begin()
      Object.assign(state, { loading: false, reloading: false, complete: false })
      page.pageIndex = 0
      list.empty()
    },
  }
  return reactive(paged) as PagedList<Row>
}

/** Adds the rows that have moved up onto the last page because one was removed. */
async function fillUp<Row>(
  removed: Row,
  key: string,
  list: ListRows<Row>,
  { page, unfilled, askAgain }: ListPages<Row>,
  isNewest: () => boolean,
) {
  const idOf = (row: Row) => (row as Record<string, unknown>)[key]
  const answer = await askAgain(page.pageIndex).catch(console.error)
  if (!isNewest()) return
  if (answer?.code !== 200 || !answer.data) return void unfilled.value++
  const { list: rows, total } = answer.data
  // Colleagues may have removed rows, too, so that several have moved up.
  list.append(
    [],
    (rows ?? []).filter((row) => idOf(row) !== idOf(removed)),
  )
  // Rows that have come at the top count, too: otherwise they would hide how many leave the list from now on.
  if (total && list.total.value > page.pageSize) list.total.value = total
}

/** Loads the page of one row again, and takes over that row. */
async function renewRow<Row>(
  index: number,
  list: ListRows<Row>,
  pages: ListPages<Row>,
  isNewest: () => boolean,
): Promise<RenewedRow> {
  const { rows, raw, keyOf } = list
  const shown = JSON.stringify(rows.value[index])
  const former = raw.value[index]
  const key = former && keyOf(former)
  const isIt = (row: Row) => keyOf(row) === key
  const { pageSize } = pages.page
  const load = (page: number) => quietly(() => pages.askAgain(page)).catch(console.error)
  const page = Math.floor(index / pageSize) + 1
  const answers = [await load(page)]
  const own = answers[0]?.data?.list ?? []
  // Rows that have come or gone above it may have moved it onto the next page, or the one before.
  const neighbours = [...(own.length < pageSize ? [] : [page + 1]), ...(page > 1 ? [page - 1] : [])]
  if (answers[0]?.code === 200 && !own.some(isIt)) answers.push(...(await Promise.all(neighbours.map(load))))
  const row = answers.flatMap((answer) => answer?.data?.list ?? []).find(isIt)
  const at = raw.value.findIndex(isIt)
  if (answers.some((answer) => answer?.code !== 200) || at < 0 || !isNewest()) return 'unknown'
  if (!row) return 'gone'
  // Its price may have changed since it was asked for.
  if (JSON.stringify(rows.value[at]) !== shown) return renewRow(at, list, pages, isNewest)
  list.replace(at, row)
  return JSON.stringify(row) === JSON.stringify(former) ? 'same' : 'changed'
}
