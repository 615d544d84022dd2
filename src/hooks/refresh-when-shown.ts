import { onShow, usePage } from '@/shell'
import { type RefreshKey, useRefreshEvent } from './refresh-event'

/** For what loads again only when it is looked at: all that was told while its page was covered is heard once, when that is shown. */
export function useRefreshWhenShown(watched: RefreshKey | RefreshKey[], renew: () => void) {
  const page = usePage()
  let isStale = false
  function look() {
    if (!isStale || !page.shown) return
    isStale = false
    renew()
  }
  useRefreshEvent(watched, () => ((isStale = true), look()))
  onShow(look)
}
