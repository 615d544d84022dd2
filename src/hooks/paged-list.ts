import { type Ref, computed, reactive, ref, shallowRef } from 'vue'
import { newestOnly } from '@/utils/newest'
import type { ApiResponse, PageData } from '@/utils/request/types'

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

interface PagedListOptions<Row> {
  request: DataListRequest<Row>
  query?: object
  pageSize?: number
  /** The number of rows to ask for, if it isn't the number by which a page counts as full. */
  size?: number
  listTotal?: boolean
  /** The key of a row, by which no row appears twice; without it rows are compared by their content. */
  rowKey?: string
  before?: (request: PageRequest) => void
  received?: (data: PageData<Row>, page: { pageIndex: number; pageSize: number }) => void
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
  refresh(): Promise<void>
  /** Loads the next page, or again the one that has failed. */
  next(): Promise<void> | undefined
  /** Sets a new query, and loads its first page. */
  setQuery(query: object): Promise<void>
  setRows(rows: Row[], total?: number): void
  /** Removes a row, and loads one more at the end. */
  removeRow(index: number, key?: string): Promise<void>
  /** Loads one row again, with the page that it stands on. */
  renewRow(index: number): Promise<void>
  /** Drops all pages but the first, which are loaded again on scrolling. */
  keepFirst(): void
  clean(): void
}

/** A list of the server, loaded page by page. Only the answer to the latest request counts. */
export function usePagedList<Row>(options: PagedListOptions<Row>): PagedList<Row> {
  const pageSize = options.pageSize ?? 20
  const rows = ref([]) as Ref<Row[]>
  const raw = shallowRef<Row[]>([])
  const total = ref(0)
  const query = shallowRef<object>(options.query ?? {})
  const page = reactive({ pageIndex: 0, pageSize })
  const state = reactive({ loading: false, reloading: false, loaded: false, failed: false, complete: false })
  let resultId: string | undefined
  /** The query that the rows belong to. */
  let answered = ''
  /** How often the server has refused the next page. */
  let refusals = 0
  const newest = newestOnly()

  const keyOf = (row: Row) =>
    (options.rowKey && (row as Record<string, unknown>)[options.rowKey]) ?? JSON.stringify(row)

  const requestFor = (pageIndex: number): PageRequest => ({
    pageIndex,
    pageSize: page.pageSize,
    ...query.value,
    ...(pageIndex > 1 && resultId !== undefined && { resultId }),
    listTotal: options.listTotal ?? false,
    ...(options.size && { pageSize: options.size }),
  })

  /**
   * Asks for a page. If rows have left the list since the last answer, as many that were to come have moved up onto the
   * pages before it: then these are asked for again, too.
   */
  async function ask(request: PageRequest): Promise<{ answer: ApiResponse<PageData<Row>>; former: Row[] }> {
    const { pageIndex } = request
    const answer = await options.request(request)
    // Operations without a total answer none, or the number of a page's rows.
    const hasTotal = !!answer.data?.total && total.value > page.pageSize
    const gone = hasTotal ? total.value - answer.data!.total : 0
    const count = Math.min(pageIndex - 1, Math.ceil(gone / page.pageSize))
    const pages = Array.from({ length: count }, (_, at) => pageIndex - count + at)
    const answers = await Promise.all(pages.map((at) => options.request(requestFor(at))))
    const failed = answers.find(({ data }) => !data)
    return { answer: failed ?? answer, former: answers.flatMap(({ data }) => data?.list ?? []) }
  }
  /** Adds a page's rows, and those that have moved up onto the pages before. False if all of them are there already. */
  function append(list: Row[], former: Row[]) {
    // A row that was added at the top meanwhile pushes the last one onto the next page, so it comes again.
    const keys = new Set(raw.value.map(keyOf))
    const isKnown = (row: Row) => keys.has(keyOf(row))
    const movedUp = former.slice(former.findLastIndex(isKnown) + 1)
    for (const row of movedUp) keys.add(keyOf(row))
    const fresh = [...movedUp, ...list.filter((row) => !isKnown(row))]
    raw.value = [...raw.value, ...fresh]
    rows.value.push(...fresh)
    return fresh.length > 0
  }

  async function load(pageIndex: number) {
    const isNewest = newest.begin()
    state.loading = true
    state.reloading = pageIndex === 1
    const request = requestFor(pageIndex)
    const asked = JSON.stringify(query.value)
    if (pageIndex === 1) {
      // Reset before the answer: after a failure the first page is the next one to load.
      page.pageIndex = 0
      state.complete = false
    }
    options.before?.(request)
    const { answer, former = [] } = (await ask(request).catch(console.error)) ?? {}
    if (!isNewest()) return
    const data = answer?.code === 200 ? answer.data : undefined
    refusals = answer && !data ? refusals + 1 : 0
    Object.assign(state, { loading: false, reloading: false, loaded: true, failed: !data })
    if (!data) {
      if (asked !== answered) empty() // the old rows belong to another query
      return
    }

    const list = data.list ?? []
    const hasGrown = data.total > total.value
    page.pageIndex = pageIndex
    total.value = data.total ?? 0
    state.complete = list.length < page.pageSize
    if (pageIndex === 1) {
      answered = asked
      resultId = data.resultId ?? resultId
      raw.value = list
      rows.value = [...list]
    } else if (!append(list, former) && !hasGrown) {
      // An operation without pages answers the same rows again, but so does a list with a page of new rows at its top.
      state.complete = true
    }
    options.received?.(data, { ...page })
  }

  const refresh = () => load(1)
  function next() {
    if (state.loading || state.complete) return
    // After a second refusal the list begins anew: the server may have dropped the results that the page belongs to.
    return load(resultId && refusals > 1 ? 1 : page.pageIndex + 1)
  }

  function setRows(list: Row[], count?: number) {
    rows.value = [...list]
    if (count !== undefined) total.value = count
  }
  function empty() {
    raw.value = []
    setRows([], 0)
  }

  async function removeRow(index: number, key = options.rowKey ?? 'id') {
    const isNewest = newest.current()
    const removed = raw.value[index] as Record<string, unknown> | undefined
    rows.value.splice(index, 1)
    raw.value = raw.value.filter((_, at) => at !== index)
    total.value = Math.max(0, total.value - 1)
    if (state.complete || !removed || !page.pageIndex) return
    const request = requestFor(page.pageIndex)
    try {
      const { code, data } = await options.request(request)
      // Colleagues may have removed rows, too, so that several have moved up.
      const others = (data?.list ?? []).filter((row) => (row as typeof removed)[key] !== removed[key])
      if (code === 200 && isNewest()) append([], others)
    } catch (error) {
      console.error(error)
    }
  }

  async function renewRow(index: number): Promise<void> {
    const isNewest = newest.current()
    const shown = JSON.stringify(rows.value[index])
    const key = raw.value[index] && keyOf(raw.value[index])
    const request = requestFor(Math.floor(index / page.pageSize) + 1)
    const answer = await options.request(request).catch(console.error)
    const row = answer?.code === 200 ? answer.data?.list?.find((candidate) => keyOf(candidate) === key) : undefined
    const at = raw.value.findIndex((candidate) => keyOf(candidate) === key)
    if (!row || at < 0 || !isNewest()) return
    if (JSON.stringify(rows.value[at]) !== shown) return renewRow(at) // its price may have changed since it was asked for
    raw.value = raw.value.map((candidate, place) => (place === at ? row : candidate))
    rows.value.splice(at, 1, row)
  }

  return reactive({
    rows,
    raw,
    total,
    page,
    query,
    state,
    isEmpty: computed(() => !rows.value.length && !state.loading),
    refresh,
    next,
    removeRow,
    renewRow,
    setRows,
    setQuery(value: object) {
      query.value = { ...value }
      return refresh()
    },
    keepFirst() {
      if (state.reloading || page.pageIndex < 2) return
      newest.begin()
      page.pageIndex = 1
      raw.value = raw.value.slice(0, page.pageSize)
      rows.value = rows.value.slice(0, page.pageSize)
      Object.assign(state, { loading: false, failed: false, complete: false })
    },
    clean() {
      newest.begin()
      Object.assign(state, { loading: false, reloading: false, complete: false })
      page.pageIndex = 0
      empty()
    },
  }) as PagedList<Row>
}
