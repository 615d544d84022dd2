import { useRowsWithFigures } from '@/layout-components/lists/summary-list/rows-with-figures'
import { SourcingState } from '@/models/sourcing'
import { orderService } from '@/services/order'

/** Of what was cancelled nothing is late any more. */
export function useSearches() {
  const { request, summary } = useRowsWithFigures(orderService.getFindGoodList)
  return {
    request,
    async summary(page: object) {
      const { data, ...rest } = await summary(page)
      const isCancelled =
        (page as { shortcut?: { orderStatus?: unknown } }).shortcut?.orderStatus === SourcingState.CANCELLED
      return { ...rest, data: data && isCancelled ? { ...data, timeoutQuantity: '0' } : data }
    },
  }
}
