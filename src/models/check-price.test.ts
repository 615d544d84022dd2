/*
 * Checks which country's price an official item takes, and what a stock-in draft and a purchase
 * carry over from the item. All three functions read the same price list, but differ where the
 * mainland has no price yet: the shown price moves on to the dearest country, the draft leaves its
 * price undefined, and the purchase takes 0.
 */
import { expect, test } from 'vitest'
import { type OfficialPrice, type OfficialProduct, goodDraft, purchaseProduct, shownPrice } from './check-price'

/**
 * The tag defaults to the country's code, so a row counts as the mainland's only if "CNY" is
 * passed.
 */
const row = (country: string, cnPrice?: number, priceTag = country): OfficialPrice => ({
  id: country,
  country,
  cnPrice,
  priceTag,
})
const item = (changes: Partial<OfficialProduct> = {}): OfficialProduct => ({
  productName: 'Classic Flap',
  skuNo: 'A01112',
  brandId: 10091,
  brandName: 'Chanel',
  categoryId: 1,
  categoryName: '箱包',
  color: '黑色',
  size: '',
  spec: '小羊皮',
  productMarket: '',
  productNote: '',
  status: 1,
  skuInfoNO: '',
  skuInfoName: '',
  ...changes,
})

// After the list come the shown price, the draft's price and the purchase. The mainland wins with
// 800 although 950 is higher; without it the highest price counts.
test.each([
  [
    'the mainland, though it is dearer elsewhere',
    [row('FR', 900), row('CHN', 800, 'CNY'), row('JPY', 950)],
    { price: 800, country: '中国大陆' },
    '800',
    { price: 800, area: '中国大陆' },
  ],
  [
    'where it is dearest',
    [row('FR', 900), row('JPY', 950)],
    { price: 950, country: 'JPY' },
    '950',
    { price: 950, area: '日本' },
  ],
  [
    'a mainland that has no price yet',
    [row('FR', 900), row('CHN', undefined, 'CNY')],
    { price: 900, country: 'FR' },
    undefined,
    { price: 0, area: '中国大陆' },
  ],
  ['a country without a name', [row('XX', 700)], { price: 700, country: 'XX' }, '700', { price: 700, area: undefined }],
  ['nowhere', [], { price: 0, country: '中国大陆' }, '0', { price: 0, area: '' }],
])('what an item costs: %s', (_, productPriceList, shown, stocked, wanted) => {
  expect(shownPrice(productPriceList)).toEqual(shown)
  expect(goodDraft(item({ productPriceList })).shoppePrice).toBe(stocked)
  expect(purchaseProduct(item({ productPriceList }), '7')).toMatchObject(wanted)
})

test('a new item follows the official one, and the style that it is', () => {
  const productImageList = [
    { imageUrl: 'side.jpg', type: 0 },
    { imageUrl: 'front.jpg', type: 1 },
  ]
  // The way through JSON drops keys that are undefined, such as `sku` and `dimension`. Without a
  // price list the price is "0".
  expect(JSON.parse(JSON.stringify(goodDraft(item({ productImageList, categoryId: 4 }))))).toEqual({
    productType: 1,
    name: 'Classic Flap',
    productNewOrOld: '10002001',
    brandId: { id: '10091', name: 'Chanel' },
    productCategoryId: '10025',
    materialDescription: '小羊皮',
    color: '黑色',
    shoppePrice: '0',
    pictures: ['side.jpg', 'front.jpg'],
  })
  // The style's name replaces the product's, and front.jpg is its picture because the type 0 of
  // side.jpg doesn't mark a main one.
  expect(goodDraft(item({ productImageList, skuInfoNO: 'V20100', skuInfoName: '经典翻盖包' }))).toMatchObject({
    name: '经典翻盖包',
    sku: { id: 'V20100', name: '经典翻盖包', type: 1, imgUrl: 'front.jpg' },
  })
})
