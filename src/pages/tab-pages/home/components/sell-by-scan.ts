import { getGoodByScan } from '@/hooks/scan-good'
import { obstacleToSale, toOrderLine } from '@/models/good/scanned-good'
import { openPage } from '@/shell'

/** Starts a sales order with the good whose label the user scans. */
export async function sellByScan() {
  const good = await getGoodByScan(obstacleToSale)
  if (good) await openPage('pages/sell/edit/edit', { product: toOrderLine(good) })
}
