/*
 * Covers the price rules of goods: profit rates, the numbers of price kinds, which prices are
 * shown, and how a saved price changes a list's row. The functions are pure apart from reading the
 * current day, so each case passes plain values and compares the result.
 */
import { expect, it } from 'vitest'
import { today } from '@/utils/day'
import {
  type PriceKey,
  changedPrices,
  chosenPrices,
  cprWithPermission,
  knowsPrice,
  otherPriceType,
  priceNames,
  repriced,
  withPriceMarks,
} from './price'

// The hidden check comes first, so "0" with "***" stays hidden instead of giving "--". A price of
// 0 also counts as missing, though the bare formula would give -100.00.
it.each([
  ['118000', '88500', '33.33'],
  ['80', '100', '-20.00'],
  ['0.3', '0.1', '200.00'],
  ['0', '100', '--'],
  ['100', '0', '--'],
  ['100', '', '--'],
  ['***', '100', '***'],
  ['0', '***', '***'],
])('a price of %s and a cost of %s give a profit of %s %%', (price, cost, rate) =>
  expect(cprWithPermission(price, cost)).toBe(rate),
)

// First names carry their number, so "其他价格4" gives 5 + 4 = 9 without a key; "闲鱼价" gets 5 + 3 = 8
// from its key. "内部价" isn't among the kinds and gives undefined.
it.each([
  ['其他价格4', 9],
  ['其他价格1', 6],
  ['闲鱼价', 8],
  ['内部价', undefined],
])('the price called %s is changed as %s, in whatever order the server lists the kinds', (name, type) => {
  const kinds = [
    { id: 'd', groupName: '其他价格4' },
    { id: 'a', groupName: '其他价格1' },
    { id: 'c', groupName: '闲鱼价', groupKey: 'OtherPrice3' },
  ]
  expect(otherPriceType(name, kinds)).toBe(type)
})

const kinds = [
  { id: 'a', groupName: '内部价', checked: 1 as const },
  { id: 'b', groupName: '旧价', checked: 2 as const },
  { id: 'c', groupName: '闲鱼价', groupKey: 'OtherPrice3', checked: 1 as const },
]
// Without settings the prices pass through as they are. Status 2 hides them all. Otherwise the
// settings decide: "旧价" is dropped as not in use, and "内部价", which the item has no price for, gets
// "0".
it.each([
  [
    undefined,
    [
      ['闲鱼价', '9'],
      ['旧价', '8'],
    ],
  ],
  [{ priceTypeStatus: 2 as const, priceList: kinds }, []],
  [
    { priceTypeStatus: 1 as const, priceList: kinds },
    [
      ['内部价', '0'],
      ['闲鱼价', '9'],
    ],
  ],
])('prices of own kinds follow the settings %j', (settings, shown) => {
  const prices = [
    { key: '闲鱼价', value: '9' },
    { key: '旧价', value: '8' },
  ]
  expect(chosenPrices(prices, settings).map(({ key, value }) => [key, value])).toEqual(shown)
})

it('tells lists only the prices that have changed, and all of the own kinds', () => {
  // "内部价" has no number because it lacks a key, so no change can match it and its hidden value
  // stays.
  const own = [
    { key: '内部价', value: '***' },
    { key: '闲鱼价', value: '9' },
  ]
  expect(
    changedPrices(
      [
        { priceType: 1, price: '100' },
        { priceType: 8, price: '7' },
      ],
      own,
      kinds,
    ),
  ).toEqual({
    sellPrice: '100',
    priceList: [
      { key: '内部价', value: '***' },
      { key: '闲鱼价', value: '7' },
    ],
  })
})

it('knows every kind of price by the number of the server, and shows it by its right', () => {
  const changes = [1, 2, 3, 4, 5].map((priceType) => ({ priceType, price: String(priceType) }))
  expect(changedPrices(changes, [], [])).toEqual({
    sellPrice: '1',
    costPrice: '2',
    peerPrice: '3',
    livePrice: '4',
    shoppePrice: '5',
    priceList: [],
  })
  const known = (...rights: string[]) =>
    (Object.keys(priceNames) as PriceKey[]).filter((key) => knowsPrice(key, (right) => rights.includes(right)))
  expect(known()).toEqual(['shoppePrice'])
  // The cost price stays unknown here, since it also needs the right to see the cost of visible
  // products.
  expect(known('products_manage_costprice', 'products_manage_peerprice')).toEqual(['peerPrice', 'shoppePrice'])
})

it('marks and dates the prices that a change raises or lowers, as far as the old one is known', () => {
  const change = { sellPrice: '9.5', costPrice: '100', peerPrice: '7', livePrice: '8' }
  // Prices are compared as numbers, so "7.00" and "7" are equal and get no mark. "***" and the
  // counter price missing from the change both become NaN, which marks nothing either.
  expect(
    withPriceMarks({ sellPrice: 10, costPrice: 99, peerPrice: '7.00', livePrice: '***', shoppePrice: 5 }, change),
  ).toEqual({ ...change, sellPriceUp: 2, sellSaveTime: today(), costPriceUp: 1, costSaveTime: today() })
})

// An empty old price counts as 0, and a first price gets 3 like an unchanged one. Unlike
// `withPriceMarks`, `repriced` sets a mark even then.
it.each([
  [1000, '800', 2],
  [800, '800', 3],
  ['', '800', 3],
  ['800', '900.5', 1],
])('a price of %j that is saved as %s gets the mark %i', (before, price, mark) =>
  expect(repriced({ sellPrice: before }, 'sellPrice', price)).toMatchObject({ sellPrice: price, sellPriceUp: mark }),
)
