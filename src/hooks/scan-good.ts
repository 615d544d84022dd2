import type { ScannedGood } from '@/models/good/scanned-good'
import { goodService } from '@/services/good'
import { mpaasScan } from '@/utils/scan'
import { hideToast, showToast } from '@/utils/toast'

/**
 * Scans a label and answers its item. Undefined if there is none or the user leaves the scanner; he has been told why.
 */
export async function getGoodByScan(): Promise<ScannedGood | undefined> {
  const scanned = await mpaasScan()
  if (scanned === undefined) return
  if (scanned) {
    showToast({ type: 'loading', message: '加载中' })
    const { code, data } = await goodService.getGoodByScan([scanned]).finally(hideToast)
    if (code !== 200) return
    const [good] = data ?? []
    if (good) return { ...good, showCode: good.shopGoodNo || good.showCode }
  }
  showToast({ message: '请扫描正确的商品二维码' })
}
