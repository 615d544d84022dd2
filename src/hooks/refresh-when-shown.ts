import { onShow, usePage } from '@/shell'
import { type RefreshKey, useRefreshEvent } from './refresh-event'

/** Like `useRefreshEvent`, but while the page is covered it waits: however many events have come, it runs once when the page is shown again. */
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
