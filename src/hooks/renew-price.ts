import { type SellFormLine, lineOfRow } from '@/models/order/lines'
import { goodService } from '@/services/good'
import { quietly } from '@/utils/request/request'
import { showToast } from '@/utils/toast'
import { hasAmount } from './create-once'

/**
 * Asks for the price of an item that another page has handed to a form. It may be another one by now: that page may be
 * old, or the app may have been started again.
 */
export async function renewPrice(form: { lines: SellFormLine[] }, id: string) {
  const { data } = await quietly(() => goodService.getGoodListNew({ pageIndex: 1, pageSize: 1, productId: [id] }))
  const line = form.lines.find((one) => one.id === id)
  if (!line || !data?.list[0]) return
  const { sellPrice, realSellPrice } = lineOfRow(data.list[0])
  if (hasAmount(sellPrice, line.sellPrice)) return
  if (line.dealPrice === line.sellPrice) line.dealPrice = sellPrice
  Object.assign(line, { sellPrice, realSellPrice })
  showToast({ message: `「${line.name}」的售价已改为¥${sellPrice}` })
}
