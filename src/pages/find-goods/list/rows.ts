import { useRowsWithFigures } from '@/layout-components/lists/summary-list/rows-with-figures'
import { SourcingState } from '@/models/sourcing'
import { orderService } from '@/services/order'

/** The requests for the list and its figures. Among cancelled orders none is late, so that figure is 0. */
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
