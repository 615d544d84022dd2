import { type ScannedGood, placeOf } from '@/models/good/scanned-good'
import { goodService } from '@/services/good'
import { openForAnswer } from '@/shell'
import { mpaasScan } from '@/utils/scan'
import { hideToast, showToast } from '@/utils/toast'

/**
 * The pieces of an item may lie in several places, each of which is an item of its own. The user is asked which he means,
 * unless only those of one place are left and can be taken.
 */
export async function choosePlace(
  places: ScannedGood[],
  refusal: (good: ScannedGood) => string | undefined = () => undefined,
) {
  const inStock = places.filter(({ productCount }) => productCount > 0)
  const found = inStock.length ? inStock : places
  const offered = found.filter((good) => !refusal(good))
  if (!offered.length) return void showToast({ message: refusal(found[0]!) })
  if (offered.length === 1) return offered[0]
  const props = { title: '商品在多处，请选择', dataSource: offered.map(placeOf), label: true }
  const id = await openForAnswer('pages/modal/simple-picker', { props })
  return offered.find(({ productCode }) => productCode === id)
}

/**
 * Scans a label and answers its item. Undefined if there is none, if the user leaves the scanner, or if there is a
 * `refusal` for it: a message that says why the item can't be taken. He has been told why.
 */
export async function getGoodByScan(
  refusal?: (good: ScannedGood) => string | undefined,
): Promise<ScannedGood | undefined> {
  const scanned = await mpaasScan()
  if (scanned === undefined) return
  if (scanned) {
    showToast({ type: 'loading', message: '加载中' })
    const { code, data } = await goodService.getGoodByScan([scanned]).finally(hideToast)
    if (code !== 200) return
    if (data?.length) {
      const good = await choosePlace(data, refusal)
      return good && { ...good, showCode: good.shopGoodNo || good.showCode }
    }
  }
  showToast({ message: '请扫描正确的商品二维码' })
}
