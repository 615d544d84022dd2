import { computed, reactive, ref, shallowRef } from 'vue'
import { onShow } from '@/shell'
import type { PermissionCode } from '@/models/rights'
import { newestOnly } from '@/utils/newest'
import type { ApiResponse } from '@/utils/request/types'

type Ask<Data> = (query: object) => Promise<ApiResponse<Data>>

/** Level 0 is a sum, 1 a part of it, 2 a part of that part. */
interface FigureLine {
  level: 0 | 1 | 2
  name: string
  note?: string
  value: string
}
/** Beside the title of a breakdown: where its rules are set. */
interface Rules {
  name: string
  permission: PermissionCode[]
  open: () => unknown
}
/** What a figure is made of. The server counts it when the user wants to know; without a question the summary itself tells. */
export interface Breakdown {
  ask?: Ask<object>
  lines: (data: object) => FigureLine[]
  rules?: Rules
  /** In place of the figure's own. */ title?: string
}
export const breakdown = <Data extends object>(
  ask: Ask<Data> | undefined,
  lines: (data: Partial<Data>) => FigureLine[],
  rules?: Rules,
): Breakdown => ({ ask, lines, rules })

/** One of the figures over a list: a text such as "35/件" of the list's summary. */
export interface Figure<Summary> {
  key: keyof Summary & string
  title: string
  /** Stands for a value that is empty. */
  missing?: string
  /** Of a bare number. */
  unit?: string
  /** In the main colour. */
  primary?: boolean
  parts?: Breakdown
  /** Opens something of the page's own, in place of `parts`. */
  open?(summary: Summary): unknown
  /** Whether the summary tells it, and to whom; nothing may be known yet. */
  shown?(summary?: Summary): boolean
}

/** An answer belongs to the query that it was asked with: under another one it is shown only until the next has come. */
function useAnswer<Data>(ask: Ask<Data>, query: () => object) {
  const answer = shallowRef<{ query: object; data: Data }>()
  /** The query that is being asked with. */
  const asking = shallowRef<object>()
  const settled = ref(false)
  const fresh = computed(() => answer.value?.query === query())
  /** What was counted has changed since. */
  let outdated = false
  const newest = newestOnly()

  async function load(request = query()) {
    const isNewest = newest.begin()
    const asked = query()
    asking.value = asked
    outdated = false
    const reply = await ask(request).catch(console.error)
    if (!isNewest()) return
    asking.value = undefined
    settled.value = true
    if (reply?.code === 200 && reply.data) answer.value = { query: asked, data: reply.data }
    else outdated = true
  }
  return reactive({
    settled,
    fresh,
    load,
    loading: computed(() => !!asking.value),
    data: computed(() => (fresh.value || asking.value ? answer.value?.data : undefined)),
    /** Asks only for what is neither there nor on its way. */
    need: () => ((fresh.value || asking.value === query()) && !outdated ? undefined : load()),
    outdate: () => void (outdated = true),
  })
}

/** The figures over a list and what they are made of. A new query object outdates them all. */
export function useListFigures<Summary extends object>(
  figures: Figure<Summary>[],
  askSummary: Ask<Summary>,
  query: () => object,
) {
  const summary = useAnswer(askSummary, query)
  const parts = new Map(figures.flatMap(({ key, parts }) => (parts?.ask ? [[key, useAnswer(parts.ask, query)]] : [])))
  const visible = ref(false)
  const shown = shallowRef<Figure<Summary>>()
  const shownParts = computed(() => shown.value && (parts.get(shown.value.key) ?? summary))
  // What is counted, and how, can be changed on a page over the open drawer.
  onShow(() => visible.value && void shownParts.value?.load())

  return reactive({
    summary: computed(() => summary.data),
    /** The first answer has come, or failed. */
    ready: computed(() => summary.settled),
    /** The figures still belong to an earlier query. */
    outdated: computed(() => summary.loading && !summary.fresh),
    renew: (request: object) => void summary.load(request),
    /** Something that they count has changed. */
    recount(request: object) {
      for (const part of parts.values()) part.outdate()
      void summary.load(request)
    },

    drawer: computed(() => ({
      figure: shown.value,
      visible: visible.value,
      data: shownParts.value?.data,
      spinning: shownParts.value?.loading,
    })),
    open(figure: Figure<Summary>) {
      shown.value = figure
      visible.value = true
      void shownParts.value!.need()
    },
    close: () => void (visible.value = false),
  })
}
