import { onBeforeMount, ref, shallowRef } from 'vue'
import { newestOnly } from '@/utils/newest'
import type { ApiResponse } from '@/utils/request/types'
import { type RefreshKey, useRefreshEvent } from './refresh-event'

export type LoadState = 'loading' | 'ready' | 'failed'

/**
 * The record that a page shows or edits. Until it has come there is none: nothing invented is shown and
 * nothing can be done with it. It loads again when one of its refresh keys is announced; an answer that a
 * newer question has overtaken does not count. Without `load` the page makes a new record; `later` leaves
 * the first loading to the page.
 */
export function useRecord<T>(load: (() => Promise<ApiResponse<T>>) | undefined, { refreshOn = [] as RefreshKey[], later = false, loaded = (_: T) => {} } = {}) {
  const record = shallowRef<T>()
  const state = ref<LoadState>(load ? 'loading' : 'ready')
  const newest = newestOnly()

  async function reload() {
    if (!load) return
    const counts = newest.ask()
    if (!record.value) state.value = 'loading'
    const answer = await load().catch((error) => void console.error(error))
    if (!counts()) return
    if (answer?.code === 200) {
      record.value = answer.data
      state.value = 'ready'
      loaded(answer.data)
    } else if (!record.value) state.value = 'failed'
  }

  if (!later) onBeforeMount(reload) // the server works while the page is drawn
  for (const key of refreshOn) useRefreshEvent(key, reload)
  return { record, state, reload }
}
