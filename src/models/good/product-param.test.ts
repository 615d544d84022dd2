/*
 * Checks how an item's details and base record are turned into the parameters handed to other
 * forms, for products in general and for appraisals.
 */
import { expect, it } from 'vitest'
import type { PriceInfo, ProductBase, ProductDetails } from './record'
import { toAppraisalProductParam, toProductParam } from './product-param'

/**
 * The casts allow an item with only the fields that matter here. `base` is spread last, so a case
 * can replace the empty picture list.
 */
const good = (priceInfo: Partial<PriceInfo> = {}, base: Partial<ProductBase> = {}) => ({
  id: '7',
  details: {
    showCode: 'A7',
    name: 'Kelly & Co',
    whName: '总仓',
    productCount: 3,
    identifyCount: 2,
    priceInfo,
  } as ProductDetails,
  base: { imgUrlList: [], ...base } as unknown as ProductBase,
})

it('hands over one piece, whatever the stock', () => {
  // The entry of type 1 must be taken as the picture although one of type 3 stands before it.
  const base = {
    source: { id: '2', name: '客户回收' },
    imgUrlList: [
      { url: 'film', type: 3 as const },
      { url: 'first', type: 1 as const },
    ],
  }
  // Prices lose trailing zeros, "8.50" becoming "8.5", while `realSellPrice` keeps its text. A
  // cost of 0 is a known price and gives "0".
  expect(toProductParam(good({ sellPrice: '8.50', costPrice: 0, sellShowPrice: '8.50' }, base))).toEqual({
    id: '7',
    showCode: 'A7',
    source: '客户回收',
    shopName: '',
    imgUrl: 'first',
    count: '1',
    productCount: 1,
    isBooked: 2,
    isPayDeposit: 2,
    name: 'Kelly & Co',
    dealPrice: '8.5',
    sellPrice: '8.5',
    costPrice: '0',
    realSellPrice: '8.50',
    depositPrice: '',
    wareHouse: '总仓',
  })
})

// A missing cost price must come out as "***" too, not as empty or "0".
it.each(['***', undefined])('keeps a hidden price hidden: %s', (costPrice) =>
  expect(toProductParam(good({ sellPrice: '***', costPrice }))).toMatchObject({
    dealPrice: '***',
    sellPrice: '***',
    costPrice: '***',
    imgUrl: '',
  }),
)

it('tells appraisers how often the item was appraised', () =>
  expect(toAppraisalProductParam(good())).toEqual({
    id: '7',
    showCode: 'A7',
    source: undefined,
    imgUrl: '',
    count: '5',
    name: 'Kelly & Co',
    appraisalCount: 2,
  }))
