import Big from 'big.js'
import { HIDDEN, isHidden } from '../hidden'
import type { PermissionCode } from '../rights'
import { today } from '@/utils/day'
import type { ConfigGroup, FormConfig, KeyedValue, Price, PriceKind } from './record'

/** The price kinds that every merchant has, and how an answer of the price dialog names them. */
export const priceNames = {
  sellPrice: '销售价',
  costPrice: '成本价',
  peerPrice: '同行价',
  livePrice: '直播价',
  shoppePrice: '专柜价',
} as const
export type PriceKey = keyof typeof priceNames
/** The right for seeing each price; everybody may see the counter price. */
export const priceRights: Partial<Record<PriceKey, PermissionCode>> = {
  sellPrice: 'products_manage_sellprice',
  costPrice: 'products_manage_costprice',
  peerPrice: 'products_manage_peerprice',
  livePrice: 'products_manage_liveprice',
}
/**
 * Whether the user may see a price of all items. Otherwise he can neither filter nor sort by it, because that would
 * reveal it.
 */
export const knowsPrice = (key: PriceKey, may: (right: PermissionCode) => boolean) =>
  (!priceRights[key] || may(priceRights[key])) &&
  (key !== 'costPrice' || may('products_manage_costprice_visible_products'))

export const GoodPriceType: Record<PriceKey, number> = {
  sellPrice: 1,
  costPrice: 2,
  peerPrice: 3,
  livePrice: 4,
  shoppePrice: 5,
}
/** `priceType` is a `GoodPriceType`. */
export interface PriceChange {
  id: string
  priceType: number
  price: string
  remark: string
}
/** The same with what the user saw before, and the key of the price: of `priceNames`, or the name of an own kind. */
export interface EnteredPrice extends PriceChange {
  key: string
  before?: Price
}

/**
 * The server numbers the merchant's own price kinds from 6 to 9. Kinds with their first names are known by these,
 * renamed ones by their keys. Undefined for any other name.
 */
export function otherPriceType(name: string, kinds: readonly PriceKind[] = []) {
  const key = kinds.find(({ groupName }) => groupName === name)?.groupKey ?? ''
  const number = (/^其他价格([1-4])$/.exec(name) ?? /^OtherPrice([1-4])$/.exec(key))?.[1]
  return number ? 5 + Number(number) : undefined
}

/**
 * An item's prices of the merchant's own kinds, in the order of the settings; only the kinds in use. `none` stands for a
 * price that the item doesn't have.
 */
export function chosenPrices(
  prices: KeyedValue<Price>[] | undefined,
  settings?: Pick<FormConfig, 'priceTypeStatus' | 'priceList'>,
  none = '0',
): KeyedValue<Price>[] {
  if (!settings) return prices ?? []
  if (settings.priceTypeStatus === 2) return []
  return (settings.priceList ?? [])
    .filter(({ checked }) => checked === 1)
    .map(({ groupName: key }) => prices?.find((price) => price.key === key) ?? { key, value: none })
}

/** The values of a list's row that change with a price. */
export function changedPrices(
  changes: readonly Pick<PriceChange, 'priceType' | 'price'>[],
  own: KeyedValue<Price>[],
  kinds: readonly PriceKind[],
) {
  const priceOf = (type?: number) => changes.find(({ priceType }) => priceType === type)?.price
  return {
    ...Object.fromEntries(
      Object.entries(GoodPriceType).flatMap(([key, type]) =>
        priceOf(type) === undefined ? [] : [[key, priceOf(type)]],
      ),
    ),
    priceList: own.map(({ key, value }) => ({ key, value: priceOf(otherPriceType(key, kinds)) ?? value })),
  }
}

/** The key of a row for the day of a price's last change. */
export const savedOn = (key: PriceKey) =>
  key.replace('Price', 'SaveTime') as `${'sell' | 'cost' | 'peer' | 'live' | 'shoppe'}SaveTime`

/** 1 raised, 2 lowered, 3 unchanged, also for a first price. */
function stepOf(before: number, after: number) {
  if (!before || before === after) return 3
  return after > before ? 1 : 2
}
/** The new values of a list's row, with mark and day for each changed price. */
export function withPriceMarks(row: Partial<Record<PriceKey, Price>>, change: Partial<Record<PriceKey, Price>>) {
  const marks = (Object.keys(priceNames) as PriceKey[]).flatMap((key) => {
    const [before, after] = [Number(row[key]), Number(change[key])]
    return after - before
      ? [
          [`${key}Up`, stepOf(before, after)],
          [savedOn(key), today()],
        ]
      : []
  })
  return { ...change, ...Object.fromEntries(marks) }
}

/** The new values of a list's row after one price was saved, even if it is unchanged. */
export const repriced = (row: Partial<Record<PriceKey, Price>>, key: PriceKey, price: string) => ({
  [key]: price,
  [`${key}Up`]: stepOf(Number(row[key]) || 0, Number(price)),
  [savedOn(key)]: today(),
})

/** The profit on the cost in percent, with two decimals; undefined without a cost. */
export const calculateProfitRate = (price: Price, cost: Price) =>
  Number(cost) ? new Big(price).minus(cost).div(cost).times(100).toFixed(2) : '--'

/** The profit for display: hidden if one of the prices is, "--" if one is missing. */
export function cprWithPermission(price: Price | undefined, cost: Price | undefined) {
  if (isHidden(price) || isHidden(cost)) return HIDDEN
  return Number(price) && Number(cost) ? calculateProfitRate(price!, cost!) : '--'
}

/** The profit with "%" if it is a number: "25.00%", "***", "--". */
export function profitRateText(price: Price | undefined, cost: Price | undefined) {
  const rate = cprWithPermission(price, cost)
  return Number.isFinite(Number(rate)) ? `${rate}%` : rate
}

/** Whether a value is filled in. An empty list counts: the user has removed the choices. */
export const isFilledIn = (value: unknown) => Array.isArray(value) || Boolean(value)
export const inOrder = (groups: readonly ConfigGroup[]) => [...groups].sort((one, other) => one.sort - other.sort)
