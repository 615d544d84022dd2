import { ref } from 'vue'
import type { Figure } from '@/layout-components/lists/summary-list/figures'
import type { TransferScope, TransferSummary } from '@/models/transfer'
import { inventoryService } from '@/services/inventory'
import { useUserStore } from '@/store/user'

/** The figures over the list, and what they count. There are none without a range of days. */
export interface Overview extends Partial<TransferSummary> {
  scope: TransferScope
}
/** The parts of a figure. */
export interface Breakdown {
  title: string
  statisticsType: 1 | 2
  scope: TransferScope
}

/**
 * The figures over the list. They follow the list's days only, and count the user's own transfers or those of the whole
 * shop.
 */
export function useOverview(days: () => TransferScope['operateTimeRange'], explain: (breakdown: Breakdown) => void) {
  const ofWholeShop = ref(false)
  async function summary() {
    const range = days()
    const scope: TransferScope = {
      ...(range?.startTime && { operateTimeRange: range }),
      ...(!ofWholeShop.value && { iQueryOwn: 1 }),
    }
    const { data, ...answer } = await inventoryService.getTransferStatistics(scope)
    return { ...answer, data: answer.code === 200 ? { ...data?.[0], scope } : null }
  }

  /** While the figures load, their places are shown. */
  const isCounted = (overview?: Overview) => !overview || overview.productCount !== undefined
  const countsPeople = (overview?: Overview) =>
    overview?.productCount !== undefined &&
    !overview.scope.iQueryOwn &&
    useUserStore().hasPermission('products_stocktransfer_all')
  const figures: Figure<Overview>[] = [
    { key: 'productCount', title: '移库商品', missing: '0', shown: isCounted },
    {
      key: 'operatorCount',
      title: '移库人',
      missing: '0',
      shown: countsPeople,
      open: ({ scope }) => explain({ title: '移入人', statisticsType: 2, scope }),
    },
    {
      key: 'wareHouseCount',
      title: '移入仓库',
      missing: '0',
      shown: isCounted,
      open: ({ scope }) => explain({ title: '移入仓库', statisticsType: 1, scope }),
    },
  ]
  return { ofWholeShop, figures, summary }
}
