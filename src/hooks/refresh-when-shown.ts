import { onShow, usePage } from '@/shell'
import { type RefreshKey, useRefreshEvent } from './refresh-event'

/** Like `useRefreshEvent`, but waits while the page is covered, and then runs once. */
export function useRefreshWhenShown(watched: RefreshKey | RefreshKey[], renew: () => void) {
  const page = usePage()
  let isStale = false
  function renewIfShown() {
    if (!isStale || !page.shown) return
    isStale = false
    renew()
  }
  useRefreshEvent(watched, () => ((isStale = true), renewIfShown()))
  onShow(renewIfShown)
}
