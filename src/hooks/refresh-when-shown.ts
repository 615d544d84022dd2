import { onShow, openPages, usePage } from '@/shell'
import { type RefreshKey, useRefreshEvent } from './refresh-event'

/**
 * Like `useRefreshEvent`, but while the page is covered it waits: however many events have come, it runs once when the
 * page is shown again. `below`: the page that the user comes back to next doesn't wait, so that it is ready by then.
 */
export function useRefreshWhenShown(watched: RefreshKey | RefreshKey[], renew: () => void, { below = false } = {}) {
  const page = usePage()
  const isNext = () =>
    openPages()
      .filter(({ route }) => !route.transparent)
      .at(-2) === page
  let isStale = false
  function renewIfSeen() {
    if (!isStale || !(page.shown || (below && isNext()))) return
    isStale = false
    renew()
  }
  useRefreshEvent(watched, () => ((isStale = true), renewIfSeen()))
  onShow(renewIfSeen)
}
