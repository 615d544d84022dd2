import { onBeforeUnmount, onMounted } from 'vue'
import { bus } from '@/shell'

/** The name of a list or detail that has to load again, such as "good-list". */
export type RefreshKey = string

const REFRESH_EVENT = 'REFRESH_EVENT'

/** Tells all lists and details that watch one of the keys; what follows may name the changed record. */
export const dispatchRefreshEvent = (keys: RefreshKey | RefreshKey[], ...details: unknown[]) => void bus.emit(REFRESH_EVENT, keys, ...details)

/** Listens as long as the component exists, also while its page is covered. */
export function useRefreshEvent(key: RefreshKey, handler: (...details: any[]) => void) { // eslint-disable-line @typescript-eslint/no-explicit-any -- each key has details of its own
  let stop: () => void
  onMounted(() => {
    stop = bus.on(REFRESH_EVENT, (keys: RefreshKey | RefreshKey[], ...details) => {
      if ([keys].flat().includes(key)) handler(...details)
    })
  })
  onBeforeUnmount(() => stop?.())
}
