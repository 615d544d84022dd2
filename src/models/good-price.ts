import Big from 'big.js'
import type { ConfigGroup, Price, PriceKind } from './good-record'

/** The price kinds that every merchant has, and how an answer of the price dialog names them. */
export const priceNames = {
  sellPrice: '销售价',
  costPrice: '成本价',
  peerPrice: '同行价',
  livePrice: '直播价',
  shoppePrice: '专柜价',
} as const
export type PriceKey = keyof typeof priceNames
/** The right to see each; the counter price is public. */
export const priceRights: Partial<Record<PriceKey, string>> = {
  sellPrice: 'products_manage_sellprice',
  costPrice: 'products_manage_costprice',
  peerPrice: 'products_manage_peerprice',
  livePrice: 'products_manage_liveprice',
}

export const GoodPriceType: Record<PriceKey, number> = { sellPrice: 1, costPrice: 2, peerPrice: 3, livePrice: 4, shoppePrice: 5 }

/** The server knows a merchant's own price kinds as 6 to 9, whatever they are called. */
export function otherPriceType(kinds: readonly PriceKind[], name: string) {
  const at = kinds.findIndex(({ groupName }) => groupName === name)
  const number = /^OtherPrice([1-4])$/.exec(kinds[at]?.groupKey ?? '')?.[1]
  return number ? 5 + Number(number) : 6 + at
}

/** Profit on the cost in percent, with two decimals; nothing can be earned on no cost. */
export const calculateProfitRate = (price: Price, cost: Price) =>
  Number(cost) ? new Big(price).minus(cost).div(cost).times(100).toFixed(2) : '--'

/** The same for display: hidden where one of the two is, "--" where one is missing. */
export function cprWithPermission(price: Price | undefined, cost: Price | undefined) {
  if (price === '***' || cost === '***') return '***'
  return Number(price) && Number(cost) ? calculateProfitRate(price!, cost!) : '--'
}

/** A group holds a value also where a multiple choice was emptied again. */
export const holdsValue = (value: unknown) => Array.isArray(value) || Boolean(value)
export const inOrder = (groups: readonly ConfigGroup[]) => [...groups].sort((one, other) => one.sort - other.sort)
