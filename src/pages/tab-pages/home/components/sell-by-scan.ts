import { getGoodByScan } from '@/hooks/scan-good'
import { obstacleToSale, toOrderLine } from '@/models/good/scanned-good'
import { openPage } from '@/shell'
import { showToast } from '@/utils/toast'

/** Starts a sales order with the good whose label the user scans. */
export async function sellByScan() {
  const good = await getGoodByScan()
  if (!good) return
  const obstacle = obstacleToSale(good)
  if (obstacle) showToast({ message: obstacle })
  else await openPage('pages/sell/edit/edit', { product: toOrderLine(good) })
}
