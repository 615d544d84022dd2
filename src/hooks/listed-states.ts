import { type RefreshKey, dispatchRefreshEvent } from './refresh-event'

/**
 * For the page of an order: lets the list from which it was opened load its row again if that shows another state of
 * payment, `listed`. Since then the customer may have paid a code, or a colleague collected the money.
 */
export function followReceipt(list: 'sale' | 'reservation' | 'sourcing', id: string, listed?: number) {
  return ({ receiptStatus }: { receiptStatus: number }) => {
    if (listed !== undefined && listed !== receiptStatus) dispatchRefreshEvent(list, { id, isOutdated: true })
    listed = undefined // later changes renew both
  }
}

/**
 * The same for other records, which colleagues have sent, received, finished or paid. The whole list loads again: the row
 * may belong to another tab now.
 */
export function followStates(list: RefreshKey, listed?: number | string) {
  return (...states: (number | boolean)[]) => {
    if (listed !== undefined && String(listed) !== states.join()) dispatchRefreshEvent(list)
    listed = undefined
  }
}
