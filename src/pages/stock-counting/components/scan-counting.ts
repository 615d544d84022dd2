import { choosePlace } from '@/hooks/scan-good'
import { isInTransit } from '@/models/good/states'
import type { Named } from '@/models/named'
import { goodService } from '@/services/good'
import { inventoryService } from '@/services/inventory'
import { openForAnswer, openPage } from '@/shell'
import { mpaasScan } from '@/utils/scan'
import { hideToast, showToast } from '@/utils/toast'

/** Pieces of an item may lie in several of the counted warehouses: the user says which of them he has before him. */
async function placeOfScan(code: string, warehouses: Named[]) {
  if (warehouses.length < 2) return code
  const { data } = await goodService.getGoodByScan([code])
  const counted = (data ?? []).filter(
    (good) => good.productCount && !isInTransit(good) && warehouses.some(({ name }) => name === good.wareHouse?.name),
  )
  return counted.length > 1 ? (await choosePlace(counted))?.productCode : code
}

/**
 * Scans an item and opens it to be counted. If it is counted already, the user changes the result or scans the next
 * item.
 */
export async function scanCount(planId: string, warehouses: Named[]) {
  let answer
  do {
    const code = await mpaasScan()
    const productId = code && (await placeOfScan(code, warehouses))
    if (!productId) return
    showToast({ type: 'loading', message: '加载中' })
    const { code: result, data: detail } = await inventoryService
      .getCheckDetailByScan({ id: planId, productId })
      .finally(hideToast)
    if (result !== 200 || !detail) return
    answer = detail.isStockChecked
      ? await openForAnswer('pages/stock-counting/repetition', { detail })
      : { type: 'edit' as const }
    if (answer?.type === 'edit') await openPage('pages/stock-counting/scan-detail', { detail, id: planId })
  } while (answer?.type === 'scanning')
}
