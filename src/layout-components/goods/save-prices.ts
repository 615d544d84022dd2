import { type EnteredPrice, type PriceChange, type PriceKey, priceNames } from '@/models/good/price'
import type { GoodRefreshPayload, Price } from '@/models/good/record'
import { isCostFixed } from '@/models/good/states'
import { changedMeanwhile } from '@/saving/change-once'
import { type Merged, refresh } from '@/services/changes'
import { goodService } from '@/services/good'
import { askWhose } from '@/utils/dialogs'
import { compare } from '@/utils/money'
import { type ApiResponse, notSent } from '@/utils/request/types'

/**
 * Saves new prices of an item. They are read again first: where a colleague has changed one since the user saw it, the
 * user decides. `toRow` says what lists then show.
 */
export async function savePrices(
  entered: EnteredPrice[],
  toRow: (prices: EnteredPrice[]) => Record<string, unknown>,
): Promise<ApiResponse> {
  const { id } = entered[0]!
  const { code, data: good } = await goodService.getGoodBaseDetail({ id })
  if (code !== 200 || !good) return notSent
  // Not every list tells whether its goods are settled, and a colleague may have settled them just now.
  if (isCostFixed(good) && entered.some(({ key }) => key === 'costPrice'))
    return changedMeanwhile('goodPage', '商品已锁定、已结款或成本已付，成本价不可修改')
  const ownKinds = Object.fromEntries((good.priceList ?? []).map(({ key, value }) => [key, value]))
  const pricesNow: Record<string, Price | undefined> = { ...ownKinds, ...good.priceInfo }
  const now = ({ key }: EnteredPrice) => String(pricesNow[key] ?? 0)

  const conflicts = entered.filter((one) => compare(now(one), one.before) !== 0 && compare(now(one), one.price) !== 0)
  const lines = conflicts.flatMap((one) => [
    priceNames[one.key as PriceKey] ?? one.key,
    `对方：¥${now(one)}`,
    `您：¥${one.price}`,
  ])
  const whose = conflicts.length ? await askWhose([good.name, ...lines]) : 'mine'
  if (!whose) return notSent

  const theirs = whose === 'theirs' ? conflicts : []
  const mine = entered.filter((one) => !theirs.includes(one))
  const row = (): GoodRefreshPayload => ({
    type: 'update-good',
    detail: { id, item: toRow([...mine, ...theirs.map((one) => ({ ...one, price: now(one) }))]) },
  })
  if (mine.length) {
    const changes: PriceChange[] = mine.map(({ priceType, price, remark }) => ({ id, priceType, price, remark }))
    return goodService.changeGoodPrice(changes as Merged<PriceChange[]>, row)
  }
  refresh('good', row())
  return { code: 200, msg: '', data: null }
}
