import { onRenew, onReturn, onShow, openPages, usePage } from '@/shell'
import { quietly } from '@/utils/request/request'
import { type RefreshKey, useRefreshEvent } from './refresh-event'

/** For so many milliseconds what has loaded counts as the present state: a form closes a moment after its save. */
const FRESH = 3000

/**
 * Like `useRefreshEvent`, but waits while the page is covered, and then runs once. With `below` the page right below the
 * one on top doesn't wait, so that it is ready when the user comes back to it. `back` runs when he comes back from another
 * page and nothing was renewed just now: that page may have shown what colleagues have changed.
 */
export function useRefreshWhenShown(
  watched: RefreshKey | RefreshKey[],
  renew: () => void,
  { below = false, back }: { below?: boolean; back?: () => unknown } = {},
) {
  const page = usePage()
  const isNext = () =>
    openPages()
      .filter(({ route }) => !route.transparent)
      .at(-2) === page
  let isStale = false
  let renewedAt = -Infinity
  function renewIfSeen() {
    if (!isStale || !(page.shown || (below && isNext()))) return
    isStale = false
    renewedAt = performance.now()
    quietly(renew)
  }
  const outdate = () => ((isStale = true), renewIfSeen())
  useRefreshEvent(watched, outdate)
  onRenew(outdate)
  onShow(renewIfSeen)
  if (back) onReturn(() => performance.now() - renewedAt > FRESH && quietly(back))
}
