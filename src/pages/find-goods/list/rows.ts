import { useRowsWithFigures } from '@/layout-components/lists/summary-list/rows-with-figures'
import { SourcingState } from '@/models/sourcing'
import { orderService } from '@/services/order'

/** Of what was cancelled nothing is late any more. */
export function useSourcingList() {
  const { request, summary } = useRowsWithFigures(orderService.getFindGoodList)
  return {
    request,
    async summary(query: { shortcut?: { orderStatus?: number | null } }) {
      const { data, ...answer } = await summary(query)
      const isCancelled = query.shortcut?.orderStatus === SourcingState.CANCELLED
      return { ...answer, data: data && isCancelled ? { ...data, timeoutQuantity: '0' } : data }
    },
  }
}
