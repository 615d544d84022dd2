import { type Ref, computed, onBeforeMount, ref, shallowRef } from 'vue'
import { newestOnly } from '@/utils/newest'
import type { ApiResponse } from '@/utils/request/types'
import type { RefreshKey } from './refresh-event'
import { useRefreshWhenShown } from './refresh-when-shown'

/** "renewing" and "outdated" show a record whose successor is on its way or did not come: it can be read, not acted upon. */
export type LoadState = 'failed' | 'loading' | 'outdated' | 'renewing' | 'ready'

interface Part {
  state: Readonly<Ref<LoadState>>
  reload: () => unknown
}

/**
 * The record that a page shows or edits. Until it has come there is none: nothing invented is shown and
 * nothing can be done with it. It loads again when one of the `refreshOn` events comes. Only the answer to the
 * latest request counts, and a success without data is a failure. Without `load` the page
 * makes a new record; `lazy` leaves the first loading to the page; `initial` is shown until it has come.
 */
export function useRecord<T>(
  load: (() => Promise<ApiResponse<T> | undefined>) | undefined,
  { refreshOn = [] as RefreshKey[], lazy = false, initial = undefined as T | undefined, loaded = (_: T) => {} } = {},
) {
  const record = shallowRef(initial)
  const answer = ref<'awaited' | 'here' | 'missing'>(load ? 'awaited' : 'here')
  const state = computed<LoadState>(() => {
    if (answer.value === 'here') return 'ready'
    if (answer.value === 'awaited') return record.value ? 'renewing' : 'loading'
    return record.value ? 'outdated' : 'failed'
  })
  const newest = newestOnly()

  async function reload() {
    if (!load) return
    const isNewest = newest.begin()
    answer.value = 'awaited'
    const answered = await load().catch(console.error)
    if (!isNewest()) return
    const data = answered?.code === 200 ? answered.data : undefined
    if (data === undefined || data === null) return void (answer.value = 'missing')
    record.value = data
    try {
      loaded(data)
      answer.value = 'here'
    } catch (error) {
      // What it fills is incomplete, and must not be saved.
      console.error(error)
      record.value = undefined
      answer.value = 'missing'
    }
  }

  if (!lazy) onBeforeMount(reload) // the server works while the page is drawn
  if (refreshOn.length) useRefreshWhenShown(refreshOn, reload, { below: true })
  return { record, state, reload }
}

const worstFirst: LoadState[] = ['failed', 'loading', 'outdated', 'renewing', 'ready']

/** One state for all that a page needs before it can be used, and one retry: for what did not come, or for all where something is wrong in what came. */
export const joinRecords = (...parts: Part[]) => ({
  state: computed(() => worstFirst.find((state) => parts.some((part) => part.state.value === state)) ?? 'ready'),
  reload() {
    const missing = parts.filter(({ state }) => ['failed', 'outdated'].includes(state.value))
    for (const { reload } of missing.length ? missing : parts) void reload()
  },
})
