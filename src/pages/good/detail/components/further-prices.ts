import type { KeyedValue, Price, PriceInfo } from '@/models/good/record'
import { strPriceFormat } from '@/utils/price'

const channels = { ddPrice: '抖音', kwaiPrice: '快手', fenPrice: '95分', feiYuPrice: '妃鱼', xianyuPrice: '闲鱼' } as const

/** The merchant's own prices and those of the sales channels, as far as the item has them. */
export function furtherPrices(info: PriceInfo, own: readonly KeyedValue<Price>[]) {
  const onChannels = Object.entries(channels).map(([key, name]) => ({ name, price: info[key as keyof typeof channels] }))
  return [...own.map(({ key, value }) => ({ name: key, price: value as Price | undefined })), ...onChannels]
    .map(({ name, price }) => ({ name, price: strPriceFormat(price) }))
    .filter(({ price }) => price)
}

/** The lowest and the highest. A hidden price compares with none: it counts only where it comes last. */
export function priceRange(prices: readonly Price[]) {
  const last = (stays: (one: number, next: number) => boolean) => prices.reduce((one, next) => (stays(Number(one), Number(next)) ? one : next))
  return [last((one, next) => one < next), last((one, next) => one > next)] as const
}
