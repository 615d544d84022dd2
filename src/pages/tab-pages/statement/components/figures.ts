import { reactive, ref, shallowRef, watch } from 'vue'
import type { StatementQuery } from '@/models/statement'
import { newestOnly } from '@/utils/newest'
import type { ApiResponse } from '@/utils/request/types'

export interface Figures<Data> {
  data: Data
  /** The figures have loaded; before, `data` is empty. */
  loaded: boolean
  loading: boolean
  reload: () => Promise<void>
}

/**
 * One part of the report. Its figures belong to the chosen day and shops: after a change they begin empty, and only the
 * latest answer counts.
 */
export function useReportPart<Data>(
  load: (query: StatementQuery) => Promise<ApiResponse<Data> | void>,
  query: () => StatementQuery,
  empty: Data,
): Figures<Data> {
  const data = shallowRef(empty)
  const loaded = ref(false)
  const loading = ref(false)
  const newest = newestOnly()

  async function reload() {
    const isNewest = newest.begin()
    loading.value = true
    const answer = await load(query()).catch((error) => void console.error(error))
    if (!isNewest()) return
    loading.value = false
    if (answer?.code !== 200 || !answer.data) return
    data.value = answer.data
    loaded.value = true
  }

  watch(
    () => JSON.stringify(query()),
    () => {
      data.value = empty
      loaded.value = false
      void reload()
    },
    { immediate: true },
  )
  return reactive({ data, loaded, loading, reload }) as Figures<Data>
}
