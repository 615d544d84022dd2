import { computed, reactive, ref, shallowRef } from 'vue'
import { onShow } from '@/shell'
import type { PermissionCode } from '@/models/rights'
import { newestOnly } from '@/utils/newest'
import type { ApiResponse } from '@/utils/request/types'

type Ask<Data> = (query: object) => Promise<ApiResponse<Data>>

/** A line of a breakdown: level 0 is a sum, 1 a part of it, 2 a part of that part. */
interface FigureLine {
  level: 0 | 1 | 2
  name: string
  note?: string
  value: string
}
/** A link beside the title of a breakdown, to the page where its rules are set. */
interface Rules {
  name: string
  permission: PermissionCode[]
  open: () => unknown
}
/** The parts of a figure. They are loaded when the user opens them or, without `ask`, taken from the summary. */
export interface Breakdown {
  ask?: Ask<object>
  lines: (data: object) => FigureLine[]
  rules?: Rules
  /** The title, by default the figure's. */ title?: string
}
export const breakdown = <Data extends object>(
  ask: Ask<Data> | undefined,
  lines: (data: Partial<Data>) => FigureLine[],
  rules?: Rules,
): Breakdown => ({ ask, lines, rules })

/** A figure over a list, a text such as "35/件" from the list's summary. */
export interface Figure<Summary> {
  key: keyof Summary & string
  title: string
  /** The text for an empty value. */
  missing?: string
  /** The unit, if the value is a bare number. */
  unit?: string
  /** Shown in the primary colour. */
  primary?: boolean
  parts?: Breakdown
  /** Opens something else than a breakdown. */
  open?(summary: Summary): unknown
  /** Whether the figure is shown. The summary may not have loaded yet. */
  shown?(summary?: Summary): boolean
}

/** The answer for a query. After a change of the query the old answer is shown until the new one has come. */
function useAnswer<Data>(ask: Ask<Data>, query: () => object) {
  const answer = shallowRef<{ query: object; data: Data }>()
  /** The query whose answer is under way. */
  const asking = shallowRef<object>()
  const settled = ref(false)
  const fresh = computed(() => answer.value?.query === query())
  /** What the answer counts has changed since. */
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
    /** Loads the answer unless it is up to date or under way. */
    need: () => ((fresh.value || asking.value === query()) && !outdated ? undefined : load()),
    outdate: () => void (outdated = true),
  })
}

/** The figures over a list, and their breakdowns. A new query object makes all of them outdated. */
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
  // The open breakdown links to a page with its rules, so it loads again when the user comes back.
  onShow(() => visible.value && void shownParts.value?.load())

  return reactive({
    summary: computed(() => summary.data),
    /** The first answer has come or failed. */
    ready: computed(() => summary.settled),
    /** The figures belong to the former query. */
    outdated: computed(() => summary.loading && !summary.fresh),
    /** Loads the figures with the rows, or after a change of what they count. An old breakdown would contradict them. */
    renew(request: object) {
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
