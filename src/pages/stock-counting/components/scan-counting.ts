import { inventoryService } from '@/services/inventory'
import { openForAnswer, openPage } from '@/shell'
import { mpaasScan } from '@/utils/scan'
import { hideToast, showToast } from '@/utils/toast'

/**
 * Scans an item and opens it to be counted. If it is counted already, the user changes the result or scans the next
 * item.
 */
export async function scanCount(planId: string) {
  let answer
  do {
    const productId = await mpaasScan()
    if (!productId) return
    showToast({ type: 'loading', message: '加载中' })
    const { code, data: detail } = await inventoryService
      .getCheckDetailByScan({ id: planId, productId })
      .finally(hideToast)
    if (code !== 200 || !detail) return
    answer = detail.isStockChecked
      ? await openForAnswer('pages/stock-counting/repetition', { detail })
      : { type: 'edit' as const }
    if (answer?.type === 'edit') await openPage('pages/stock-counting/scan-detail', { detail, id: planId })
  } while (answer?.type === 'scanning')
}
