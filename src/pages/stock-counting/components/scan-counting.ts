import { chooseScanned } from '@/hooks/scan-good'
import { isInTransit } from '@/models/good/states'
import type { Named } from '@/models/named'
import { goodService } from '@/services/good'
import { inventoryService } from '@/services/inventory'
import { openForAnswer, openPage } from '@/shell'
import { quietly } from '@/utils/request/request'
import { mpaasScan } from '@/utils/scan'
import { hideToast, showToast } from '@/utils/toast'

/** The goods in stock that a code stands for: those in the counted warehouses or, if none should be there, the others. */
async function goodsInStock(code: string, warehouses: Named[]) {
  const answer = await quietly(() => goodService.getGoodByScan([code])).catch(console.error)
  const inStock = (answer?.data ?? []).filter(({ productCount }) => productCount)
  const counted = inStock.filter(
    (good) => !isInTransit(good) && warehouses.some(({ name }) => name === good.wareHouse?.name),
  )
  return counted.length ? counted : inStock
}
const load = (id: string, productId: string) => {
  showToast({ type: 'loading', message: '加载中' })
  return inventoryService.getCheckDetailByScan({ id, productId }).finally(hideToast)
}
/** The line of a scanned code. If it stands for several goods, the user says which of them he has before him. */
async function lineOfScan(planId: string, code: string, warehouses: Named[]) {
  // Asked at once, because hardly any code does.
  const [line, goods] = await Promise.all([load(planId, code), goodsInStock(code, warehouses)])
  // The server may mean a sold item: shops give one that they buy back its old number.
  const isMeant = goods.length === 1 && goods[0]!.productCode === line.data?.productInfo.id
  if (!line.data || !goods.length || isMeant) return line
  const good = await chooseScanned(goods)
  return good && load(planId, good.productCode)
}

/**
 * Scans an item and opens it to be counted. If it is counted already, the user changes the result or scans the next
 * item.
 */
export async function scanCount(planId: string, warehouses: Named[]) {
  let answer
  do {
    const code = await mpaasScan()
    const line = code && (await lineOfScan(planId, code, warehouses))
    if (!line || line.code !== 200 || !line.data) return
    const { data: detail } = line
    answer = detail.isStockChecked
      ? await openForAnswer('pages/stock-counting/repetition', { detail })
      : { type: 'edit' as const }
    if (answer?.type === 'edit') await openPage('pages/stock-counting/scan-detail', { detail, id: planId })
  } while (answer?.type === 'scanning')
}
