import { type Ref, computed, onBeforeMount, ref, shallowRef } from 'vue'
import { ignoreTapUnderWay } from '@/shell/double-tap'
import { newestOnly } from '@/utils/newest'
import { isGone } from '@/utils/request/codes'
import type { ApiResponse } from '@/utils/request/types'
import type { RefreshKey } from './refresh-event'
import { useRefreshWhenShown } from './refresh-when-shown'

/**
 * "renewing" and "outdated": an old record is on show, while the new one loads or after it failed. It can be read, but
 * not changed.
 */
export type LoadState = 'failed' | 'loading' | 'outdated' | 'renewing' | 'ready'

interface Part {
  state: Readonly<Ref<LoadState>>
  reload: () => unknown
}

/**
 * The record that a page shows or edits; undefined until it has loaded. It loads again after a change of
 * `refreshOn`. Only the latest answer counts, and a success without data is a failure. Without `load` the page makes a new
 * record; with `lazy` the page itself starts the first loading; `initial` is used until the record has loaded.
 */
export function useRecord<T>(
  load: (() => Promise<ApiResponse<T> | undefined>) | undefined,
  { refreshOn = [] as RefreshKey[], lazy = false, initial = undefined as T | undefined, loaded = (_: T) => {} } = {},
) {
  const record = shallowRef(initial)
  const answer = ref<'awaited' | 'here' | 'missing'>(load ? 'awaited' : 'here')
  /** What the server says of a record that `isGone`: trying again is useless. */
  const gone = ref('')
  const state = computed<LoadState>(() => {
    if (answer.value === 'here') return 'ready'
    if (answer.value === 'awaited') return record.value ? 'renewing' : 'loading'
    return record.value ? 'outdated' : 'failed'
  })
  const newest = newestOnly()

  async function reload() {
    answer.value = load ? 'awaited' : 'here'
    await renew()
  }
  /** The record that is on show stays in use until the new one has come. */
  async function renew() {
    if (!load) return
    const isNewest = newest.begin()
    const answered = await load().catch(console.error)
    if (!isNewest()) return
    gone.value = answered && isGone(answered) ? answered.msg : ''
    if (answer.value === 'here' && answered?.code !== 200 && !gone.value) return
    const data = answered?.code === 200 ? answered.data : undefined
    if (data === undefined || data === null) return void (answer.value = 'missing')
    if (answer.value === 'here' && JSON.stringify(data) !== JSON.stringify(record.value)) ignoreTapUnderWay()
    record.value = data
    try {
      loaded(data)
      answer.value = 'here'
    } catch (error) {
      // The page may be half filled, and must not be saved.
      console.error(error)
      record.value = undefined
      answer.value = 'missing'
    }
  }

  if (!lazy) onBeforeMount(reload) // the request is sent before the page is drawn, to save time
  const isOfPage = refreshOn.some((key) => key.endsWith('Page'))
  const back = isOfPage ? () => answer.value !== 'awaited' && renew() : undefined
  if (refreshOn.length) useRefreshWhenShown(refreshOn, reload, { below: true, back })
  return { record, state, reload, gone }
}

/** One answer with the data of two; a failure if either has failed or has no data. */
export async function joinAnswers<First, Second, Whole>(
  answering: [Promise<ApiResponse<First>>, Promise<ApiResponse<Second>>],
  join: (first: First, second: Second) => Whole,
): Promise<ApiResponse<Whole>> {
  const [first, second] = await Promise.all(answering)
  const failed = [first, second].find(({ code, data }) => code !== 200 || !data)
  return { ...(failed ?? first), data: failed ? null : join(first.data!, second.data!) }
}

const worstFirst: LoadState[] = ['failed', 'loading', 'outdated', 'renewing', 'ready']

/**
 * One loading state for several records that a page needs, and one function that loads the missing ones again, or all
 * if none is missing.
 */
export const joinRecords = (...parts: Part[]) => ({
  state: computed(() => worstFirst.find((state) => parts.some((part) => part.state.value === state)) ?? 'ready'),
  reload() {
    const missing = parts.filter(({ state }) => ['failed', 'outdated'].includes(state.value))
    for (const { reload } of missing.length ? missing : parts) void reload()
  },
})
