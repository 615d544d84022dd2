import { onBeforeUnmount, onMounted } from 'vue'
import { GlobalEvents } from '@/configs/events'
import { bus } from '@/shell'
import type { RefreshEvents, RefreshKey } from '@/utils/refresh-event'

export { type RefreshEvents, type RefreshKey, dispatchRefreshEvent } from '@/utils/refresh-event'

/**
 * Calls the handler after events, also while the page is covered. An event with several of the watched keys calls it
 * once.
 */
export function useRefreshEvent<Key extends RefreshKey>(
  watched: Key | Key[],
  handler: (...details: RefreshEvents[Key]) => void,
) {
  const has = (keys: RefreshKey | RefreshKey[]) => [watched].flat().some((key) => [keys].flat().includes(key))
  let stop: () => void
  onMounted(() => {
    stop = bus.on(GlobalEvents.REFRESH_EVENT, (keys, change, patched) => {
      if (has(keys)) handler(...((has(patched) && change ? [change] : []) as RefreshEvents[Key]))
    })
  })
  onBeforeUnmount(() => stop?.())
}
