import { type RefreshKey, dispatchRefreshEvent } from './refresh-event'

type State = number | boolean

/**
 * For the page of an order: lets the list from which it was opened load again if that shows other states, `listed`. Since
 * then the customer may have paid a code, or a colleague collected the money, shipped the goods or cancelled the order.
 * Only the row is loaded again, unless the first of the states differs: then it may belong to another tab now.
 */
export function followOrder(list: 'sale' | 'reservation' | 'sourcing', id: string, listed?: string) {
  return (...states: [State, ...State[]]) => {
    if (listed !== undefined && listed !== states.join())
      if (listed.split(',')[0] === String(states[0])) dispatchRefreshEvent(list, { id, isOutdated: true })
      else dispatchRefreshEvent(list)
    listed = undefined // later changes renew both
  }
}

/**
 * The same for other records, which colleagues have sent, received, finished or paid. The whole list loads again: the row
 * may belong to another tab now.
 */
export function followStates(list: RefreshKey, listed?: number | string) {
  return (...states: State[]) => {
    if (listed !== undefined && String(listed) !== states.join()) dispatchRefreshEvent(list)
    listed = undefined
  }
}
