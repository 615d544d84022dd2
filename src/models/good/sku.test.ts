/*
 * Checks how a style fills the stock-in form and how brand ids carry their group. The fill cases
 * vary one complete style, and the brand cases build ids of group and number, then split them
 * again.
 */
import { expect, test } from 'vitest'
import { type SkuDetail, brandGroups, brandQuery, fillFrom } from './sku'

const style: SkuDetail = {
  productImageList: [
    { imgUrl: 'detail.jpg', type: 1 },
    { imgUrl: 'cover.jpg', type: 0 },
  ],
  productPriceList: [{ id: '1', country: 'CHN', price: '82400' }],
  brandID: 11,
  brandName: 'Chanel/香奈儿',
  categoryID: 1,
  categoryName: '箱包',
  productName: 'Classic Flap',
  skuno: 'A01112',
  size: '25 cm',
  spec: '小羊皮',
  color: '黑色',
  productMarket: '经典款',
  productNote: '',
  status: 1,
  shoppePrice: '82400',
  vnxSkuNo: 'V1',
}

test('a form takes over what the style knows', () => {
  // The cover wins by its type 0 although it comes second. The argument 2 ends up in sku.type;
  // fillType is 2 regardless.
  expect(fillFrom(style, 'V1', 2)).toEqual({
    fillType: 2,
    productType: 1,
    productCategoryId: '10001',
    sku: { id: 'V1', name: 'Classic Flap', type: 2, imgUrl: 'cover.jpg' },
    brandId: { id: '11', name: 'Chanel/香奈儿' },
    shoppePrice: '82400',
    color: '黑色',
    dimension: '25 cm',
    name: 'Classic Flap',
    articleContent: '经典款',
    materialDescription: '小羊皮',
  })
})

test('and nothing that it does not know, so that no filled row is emptied', () => {
  const empty: SkuDetail = {
    ...style,
    productPriceList: [],
    brandID: '',
    categoryID: 0,
    productName: '',
    size: '',
    spec: '',
    color: '',
    productMarket: '',
    shoppePrice: '',
    vnxSkuNo: '',
  }
  // Falsy values are dropped, and category 0 never reaches the '10029' fallback. productType is
  // always sent: without official prices it is 2.
  expect(fillFrom(empty, 'W1', 1)).toEqual({ fillType: 2, productType: 2 })
})

// No group has the id 2, so it falls back to '10029'.
test.each([
  [4, '10025'],
  [7, '10029'],
  [2, '10029'],
])('category %i becomes %s', (categoryID, productCategoryId) => {
  expect(fillFrom({ ...style, categoryID }, 'V1', 1)).toMatchObject({ productCategoryId })
})

test('a brand is known by its group, and shown by its Chinese name', () => {
  const [bags, watches] = brandGroups({
    bagBrandList: [{ id: 9, name: 'Cartier/卡地亚' }],
    watchBrandList: [
      { id: 9, name: 'Cartier' },
      { id: 3, name: 'IWC/' },
    ],
    jewelryBrandList: [],
  })
  expect(bags!.children).toEqual([{ id: 'bag-9', name: '卡地亚' }])
  // 'IWC/' has nothing after the slash, so the part before it is shown.
  expect(watches!.children.map(({ name }) => name)).toEqual(['Cartier', 'IWC'])
  // An unknown group such as 'shoe' counts as bags, and an id without a hyphen gives an empty
  // brandId.
  expect(['bag-9', 'watch-9', 'jewelry-9', 'shoe-9', 'bag'].map(brandQuery)).toEqual([
    { brandId: '9', categoryId: 1 },
    { brandId: '9', categoryId: 4 },
    { brandId: '9', categoryId: 7 },
    { brandId: '9', categoryId: 1 },
    { brandId: '', categoryId: 1 },
  ])
})
