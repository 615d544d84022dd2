import { type RefreshKey, dispatchRefreshEvent, useRefreshEvent } from './refresh-event'

type State = number | boolean

/**
 * Calls `renew` whenever the page of a record has loaded other states than the list below it shows, `listed`: on opening,
 * or later, when the phone has lain in the pocket.
 */
function useListedStates(list: RefreshKey, listed: string | undefined, renew: (listed: string, now: string) => void) {
  useRefreshEvent(list, () => (listed = undefined)) // the list loads the present states itself
  return (...states: [State, ...State[]]) => {
    const now = states.join()
    if (listed !== undefined && listed !== now) renew(listed, now)
    listed = now
  }
}

/**
 * For the page of an order: lets the list from which it was opened load again if that shows other states, `listed`. Since
 * then the customer may have paid a code, or a colleague collected the money, shipped the goods or cancelled the order.
 * Only the row is loaded again, unless the first of the states differs: then it may belong to another tab now.
 */
export function followOrder(list: 'sale' | 'reservation' | 'sourcing', id: string, listed?: string) {
  const stage = (states: string) => states.split(',')[0]
  return useListedStates(list, listed, (before, now) =>
    stage(before) === stage(now) ? dispatchRefreshEvent(list, { id, isOutdated: true }) : dispatchRefreshEvent(list),
  )
}

/**
 * The same for other records, which colleagues have sent, received, finished or paid. The whole list loads again: the row
 * may belong to another tab now.
 */
export const followStates = (list: RefreshKey, listed?: number | string) =>
  useListedStates(list, listed?.toString(), () => dispatchRefreshEvent(list))
