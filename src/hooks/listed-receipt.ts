import { type RefreshKey, dispatchRefreshEvent } from './refresh-event'

/**
 * For the page of an order: lets the list from which it was opened load again if that shows another state of payment,
 * `listed`. Since it was loaded the customer may have paid a code, or a colleague collected the money.
 */
export function followReceipt(list: RefreshKey, listed?: number) {
  return ({ receiptStatus }: { receiptStatus: number }) => {
    if (listed !== undefined && listed !== receiptStatus) dispatchRefreshEvent(list)
    listed = undefined // later changes reload both
  }
}
