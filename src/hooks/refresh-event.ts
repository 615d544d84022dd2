import { onBeforeUnmount, onMounted } from 'vue'
import { GlobalEvents } from '@/configs/events'
import type { Patch, RefreshKey } from '@/services/changes'
import { bus } from '@/shell'
import { quietly } from '@/utils/request/request'

export { type RefreshKey, dispatchRefreshEvent } from '@/services/changes'

/**
 * Calls the handler after changes, also while the page is covered, and keeps silent about what fails in it: the change
 * itself went well. A change of several of the watched kinds calls it once.
 */
export function useRefreshEvent<Key extends RefreshKey>(
  watched: Key | Key[],
  handler: (patch?: Patch<Key>) => unknown,
) {
  const has = (keys: RefreshKey | RefreshKey[]) => [watched].flat().some((key) => [keys].flat().includes(key))
  let stop: () => void
  onMounted(() => {
    stop = bus.on(GlobalEvents.REFRESH_EVENT, (keys, patch, patched) => {
      if (has(keys)) quietly(() => handler(...(has(patched) && patch ? [patch] : [])))
    })
  })
  onBeforeUnmount(() => stop?.())
}
