import { expect, test } from 'vitest'
import type { GoodForm, LoadedGood } from '@/models/good/record'
import { listItemOf, recordOf } from './record'
import { rowsOf } from './rows'
import { type GoodValues, blankValues, draftOf, hasContent, newValues, valuesOf } from './values'

const config: GoodForm = {
  shopGoodNoStatus: 1,
  priceTypeStatus: 1,
  priceList: [{ id: '751', groupName: '活动价' }],
  list: [{ id: '701', groupName: '刻印', formType: 1, optionList: [], sort: 1 }],
  clockList: { apperance: [], material: [], movement: [] },
}
const anna = { id: '9', name: '安娜' }
const media = { imgUrlList: [{ url: 'bag.jpg', type: 1 as const }], showimgUrlList: [] }
const loaded = {
  id: '1',
  name: '手提包',
  brand: { id: '3', name: 'Chanel' },
  productCategory: { id: '10001' },
  productNewOrOld: { id: '10002002' },
  productSource: { id: '2', name: '客户回收' },
  productProvider: { id: '7', name: '张婉', codeName: '0003' },
  wareHouse: { id: '5', name: '静安仓' },
  buyer: anna,
  identifier: [anna],
  maintainer: [],
  size: { id: '34' },
  material: [{ id: '1', name: '羊皮' }],
  tagList: [{ id: '21', name: '特价' }],
  annexList: [{ id: '31', name: '防尘袋' }],
  costPrice: 100.5,
  sellPrice: 200,
  peerPrice: 0,
  livePrice: 0,
  shoppePrice: 300,
  priceList: [
    { key: '751', value: 180 },
    { key: '799', value: 170 },
  ],
  choosable: [
    { key: '701', value: 'Z' },
    { key: '790', value: ['old'] },
  ],
  clockList: [{ key: '795', value: '36' }],
  payAccount: '',
  isB2BSync: 1,
  productType: 1,
  stockInDate: '2026-12-01',
  maintainStatus: 2,
  sku: { id: '', name: '', type: 1, imgUrl: '' },
  lockStatus: 2,
  costPaymentStatus: 1,
  settlemenStauts: 2,
  status: 3,
  ...media,
  isExternalShow: 2,
} as unknown as LoadedGood

const everything = () => true
const rows = (situation: Partial<Parameters<typeof rowsOf>[0]> = {}) =>
  rowsOf({
    editing: true,
    inTransit: false,
    costHidden: false,
    productCount: '1',
    config,
    isOnMarketplace: true,
    may: everything,
    ...situation,
  })
const edited = (good: LoadedGood) => ({ good, updateTime: 5, remarks: { sellPrice: '年末' } })
function edit(good = loaded, change: Partial<GoodValues> = {}, may: (...rights: string[]) => boolean = everything) {
  const values = { ...blankValues(), ...valuesOf(good), ...change }
  return recordOf(values, {
    config,
    rows: rows({ may, costHidden: good.costPrice === '***' }),
    parentCategoryId: '1',
    edited: edited(good),
  })
}

test('an edit sends back what it has loaded, also what has no row', () => {
  expect(edit()).toMatchObject({
    id: '1',
    updateTime: 5,
    sellMemo: '年末',
    costMemo: '',
    brandId: '3',
    productCategoryId: '10001',
    productNewOrOld: '10002002',
    productSource: '2',
    productProvider: '7',
    wareHouseId: '5',
    buyerId: '9',
    size: '34',
    identifierIds: ['9'],
    material: ['1'],
    tagList: ['21'],
    annexList: ['31'],
    costPrice: '100.5',
    peerPrice: '0',
    isB2BSync: 1,
    priceList: [
      { key: '751', value: '180' },
      { key: '799', value: '170' },
    ],
    choosable: loaded.choosable,
    clockList: loaded.clockList,
  })
  expect(
    Object.entries(edit()).filter(([key, value]) => value !== undefined && ['status', 'productCount'].includes(key)),
  ).toEqual([])
})

test('rows that were emptied are sent as empty', () => {
  const record = edit(loaded, {
    tagList: [],
    annexList: [],
    size: null,
    choosable: { 701: '', 790: [] },
    priceList: { 751: '' },
  })
  expect(record).toMatchObject({
    tagList: [],
    annexList: [],
    size: '',
    choosable: [{ key: '790', value: [] }],
    priceList: [],
  })
  expect(edit({ ...loaded, size: undefined }).size).toBeUndefined()
})

test('what the user may not see is neither sent nor lost', () => {
  const hidden = '***'
  const good = {
    ...loaded,
    costPrice: hidden,
    sellPrice: hidden,
    peerPrice: hidden,
    livePrice: hidden,
    priceList: [
      { key: '751', value: hidden },
      { key: '799', value: 170 },
    ],
  }
  for (const may of [() => false, everything]) {
    const record = JSON.parse(JSON.stringify(edit(good, {}, may)))
    expect(Object.keys(record)).not.toEqual(
      expect.arrayContaining([expect.stringMatching(/costPrice|sellPrice|peerPrice|livePrice|priceList/)]),
    )
    expect(JSON.stringify(record)).not.toContain(hidden)
    expect(record).toMatchObject({
      shoppePrice: '300',
      productProvider: '7',
      isB2BSync: 1,
      productSource: may() ? '2' : null,
    })
  }
  expect(edit(good, { sellPrice: '250' }).sellPrice).toBe('250')
  expect([edit(), edit(good), edit(good, { productProvider: anna })].map(({ payAccount }) => payAccount)).toEqual([
    '',
    undefined,
    '',
  ])
})

test('a copy is a new item: what is hidden is blank, fields of former times stay behind', () => {
  const good = { ...loaded, costPrice: '***', productSource: { id: '2', name: '***' }, productCount: '0' }
  const values = { ...blankValues(), ...valuesOf(good, { hidden: '' }) }
  const record = recordOf(values, { config, rows: rows({ editing: false }), parentCategoryId: '1', status: 3 })
  expect(record).toMatchObject({
    costPrice: '',
    productSource: null,
    productCount: '1',
    status: 3,
    priceList: [{ key: '751', value: '180' }],
    choosable: [{ key: '701', value: 'Z' }],
    clockList: [],
  })
  expect(record).not.toHaveProperty('id')
})

test('lists get the row as it was saved', () => {
  const values = { ...blankValues(), ...valuesOf(loaded), priceList: {} }
  const record = { ...edit(), livePrice: undefined }
  expect(listItemOf(record, values, '客户回收', config)).toEqual({
    name: '手提包',
    imgUrl: 'bag.jpg',
    source: '客户回收',
    provider: '张婉',
    wareHouse: '静安仓',
    costPrice: '100.5',
    sellPrice: '200',
    peerPrice: '0',
    shoppePrice: '300',
    stockInDate: '2026-12-01',
    priceList: [{ key: '活动价', value: '' }],
  })
})

test.each<[string, Partial<GoodValues>, boolean]>([
  [
    'what the form fills in by itself',
    { productNewOrOld: '10002001', productProvider: anna, wareHouseId: anna, productCount: '3' },
    false,
  ],
  ['attributes that were emptied', { choosable: { 701: '' }, priceList: { 751: '' } }, false],
  ['a price', { sellPrice: '1' }, true],
  ['an attribute', { choosable: { 701: 'Z' } }, true],
  ['a style', { sku: { id: '1', name: '', type: 1, imgUrl: '' } }, true],
])('worth a draft: %s', (_, change, worth) => {
  const draft = draftOf({ ...newValues(anna), ...change }, { productSource: '' })
  expect(hasContent(draft)).toBe(worth)
})

test('the date of a draft that is used later is the one of that day, unless the user has chosen another', () => {
  const values = { ...newValues(anna), arrivalDate: '2026-11-30' }
  const draft = JSON.parse(JSON.stringify(draftOf(values, { productSource: '' })))
  expect(valuesOf(draft)).toMatchObject({ arrivalDate: '2026-11-30' })
  expect(valuesOf(draft)).not.toHaveProperty('stockInDate')
})

/** A new item in whose form everything is filled in. */
const whole: GoodValues = {
  name: '腕表',
  productCategoryId: '10025',
  brandId: { id: '4', name: 'Dior' },
  productNewOrOld: '10002001',
  productSource: '3',
  productProvider: { id: '7', name: '张婉(0003)' },
  wareHouseId: { id: '5', name: '静安仓' },
  shopGoodNo: 'A-1',
  costPrice: '8',
  sellPrice: '12.5',
  peerPrice: '11',
  livePrice: '12',
  shoppePrice: '20',
  payAccount: '6222',
  priceList: { 751: '9' },
  choosable: { 701: ['a'] },
  clockList: { 795: '36' },
  isB2BSync: false,
  sku: { id: '6', name: '经典款', type: 2, imgUrl: 'style.jpg' },
  productType: 2,
  size: '36',
  dimension: '20 x 12',
  material: [{ id: '1', name: '羊皮' }],
  materialDescription: '内里小牛皮',
  color: '奶油白',
  productCount: '4',
  arrivalDate: '2026-11-30',
  stockInDate: '2026-11-29',
  buyerId: anna,
  identifierIds: [anna],
  maintainerIds: [{ id: '10', name: '徐凯' }],
  maintainStatus: 1,
  tagList: [{ id: '21', name: '特价' }],
  annexList: [{ id: '31', name: '防尘袋' }],
  articleContent: '九成新',
  memo: '五金有划痕',
  imgUrlList: [{ url: 'bag.jpg', type: 1 }],
  showimgUrlList: [{ url: 'film.mp4', type: 3 }],
}
test('a draft comes back as it was, with each field', () => {
  const draft = draftOf(whole, {
    productCategory: { id: '10025' },
    productNewOrOld: { id: '10002001' },
    productSource: { id: '3' },
  })
  expect(valuesOf(JSON.parse(JSON.stringify(draft)))).toEqual(whole)
})

test('a new item is worth a draft as soon as anything was entered that the form does not fill in by itself', () => {
  const worthless = Object.entries(whole).filter(([key, value]) => {
    const values = { ...newValues(anna), [key]: value }
    return !hasContent(draftOf(values, { productSource: values.productSource ?? '' }))
  })
  expect(worthless.map(([key]) => key)).toEqual([
    'productNewOrOld',
    'productProvider',
    'wareHouseId',
    'isB2BSync',
    'productType',
    'productCount',
    'arrivalDate',
    'stockInDate',
    'buyerId',
    'maintainStatus',
  ])
})

test.each<[string, Parameters<typeof rows>[0], boolean]>([
  ['one piece', {}, true],
  ['several pieces', { editing: false, productCount: '2' }, false],
  ['a sold item', { productCount: '0', status: 4 }, true],
  ['switched off', { config: { ...config, shopGoodNoStatus: 2 } }, false],
])('the shop number has a row: %s', (_, situation, shown) => {
  expect(rows(situation).shopGoodNo).toBe(shown)
})
