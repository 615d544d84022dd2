import { channels } from '@/models/good/channels'
import type { KeyedValue, Price, PriceInfo } from '@/models/good/record'
import { strPriceFormat } from '@/utils/price'

/** The sales channels in the order in which their prices are shown. */
const priced = ['dd', 'kwai', 'fen', 'feiyu', 'xianyu'] as const

/** The merchant's own price kinds and the prices on sales channels, where the item has them. */
export function furtherPrices(info: PriceInfo, own: readonly KeyedValue<Price>[]) {
  const onChannels = priced.map((key) => ({ name: channels[key].name, price: info[channels[key].price] }))
  return [...own.map(({ key, value }) => ({ name: key, price: value as Price | undefined })), ...onChannels]
    .map(({ name, price }) => ({ name, price: strPriceFormat(price) }))
    .filter(({ price }) => price)
}

/** The lowest and the highest price. A hidden price ("***") can't be compared and counts only if it is the last one. */
export function priceRange(prices: readonly Price[]) {
  const keepWhile = (isKept: (kept: number, next: number) => boolean) =>
    prices.reduce((kept, next) => (isKept(Number(kept), Number(next)) ? kept : next))
  const lowest = keepWhile((kept, next) => kept < next)
  const highest = keepWhile((kept, next) => kept > next)
  return [lowest, highest] as const
}
