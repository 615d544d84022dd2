import { type ScannedGood, itemOf, placeOf } from '@/models/good/scanned-good'
import { goodService } from '@/services/good'
import { openForAnswer } from '@/shell'
import { mpaasScan } from '@/utils/scan'
import { hideToast, showToast } from '@/utils/toast'

/**
 * A label may stand for several goods: the pieces of an item in several places or states, each an item of its own, or
 * different items to which the shop has given one number. The user is asked which he has before him, also if only one of
 * them can be taken: that may be a piece in another shop.
 */
export async function chooseScanned(
  goods: ScannedGood[],
  refusal: (good: ScannedGood) => string | undefined = () => undefined,
) {
  const inStock = goods.filter(({ productCount }) => productCount > 0)
  const found = inStock.length ? inStock : goods
  const good = found.length > 1 && !found.every(refusal) ? await ask(found) : found[0]!
  const message = good && refusal(good)
  if (message) showToast({ message })
  else return good
}
async function ask(goods: ScannedGood[]) {
  const isOneItem = goods.every(({ showCode }) => showCode === goods[0]!.showCode)
  const title = isOneItem ? '该商品有多条库存，请选择' : '多件商品编号相同，请选择'
  const props = { title, dataSource: goods.map(isOneItem ? placeOf : itemOf), label: true }
  const id = await openForAnswer('pages/modal/simple-picker', { props })
  return goods.find(({ productCode }) => productCode === id)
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
      const good = await chooseScanned(data, refusal)
      return good && { ...good, showCode: good.shopGoodNo || good.showCode }
    }
  }
  showToast({ message: '请扫描正确的商品二维码' })
}
