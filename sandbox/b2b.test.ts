/*
 * Tries out the marketplace between merchants: boss changes goods, prices and settings, and peer
 * searches to see what comes of it. Both sign in to a sandbox that is opened anew before each
 * test, so no test depends on what an earlier one has offered. The last test goes past the
 * requests: it calls operations and store functions directly, with two contexts that share one
 * seeded world, because it sets fields of a good by hand.
 */
import { beforeEach, expect, it } from 'vitest'
import { operations as allocation } from './areas/allocation'
import { operations as b2b } from './areas/b2b'
import { operations as market } from './areas/check-market'
import { joined } from './areas/operations'
import { numberOf, styles } from './constants/styles'
import { seededWorld } from './seed/world'
import { fetchBatch, sendBatch } from './store/allocations'
import type { Context } from './store/context'
import { type Good, isFree, offerToPeers } from './store/goods'
import { type Ask, openSandbox } from './testing'

interface Own {
  id: string
  name: string
  peerPrice: string
  status: number
}

let boss: Ask
let peer: Ask
beforeEach(async () => {
  // Both sign-ins go through the result of one openSandbox call, which lets peer find the goods
  // that boss uploads.
  const signIn = openSandbox()
  ;[boss, peer] = [await signIn('boss'), await signIn('peer')]
})
/**
 * The status asked for picks one of the merchant's lists and differs from the status of a row:
 * onShelf asks for list 1 and then keeps the rows with status 3.
 */
const own = async (status: number) =>
  (await boss('B2BProducts/GetList', { status, timeSort: 1, pageIndex: 1, pageSize: 100 })).data.list as Own[]
/** On the shelf, and held by nobody: neither the latest nor the oldest. */
const onShelf = async () => (await own(1)).filter(({ status }) => status === 3).slice(10) as [Own, Own]
/** What the other merchant would pay for an item of ours; nothing for one that he doesn't find. */
async function found(id: string) {
  const { list } = (await peer('B2BProducts/SearchProductList', { page_index: 1, page_size: 500 })).data
  return list.find(({ productId }: { productId: string }) => productId === id)?.peerPrice as number | undefined
}
/**
 * The price of 1 that goes along doesn't count: the first test finds the item at the peerPrice
 * that it had before.
 */
const upload = (...goods: { id: string }[]) =>
  boss('B2BProducts/BatchUpload', { param: goods.map(({ id }) => ({ id, peerPrice: '1' })) })
const price = (id: string, peerPrice: string) =>
  boss('Product/SavePriceInfo', [{ id, price: peerPrice, priceType: 3, remark: '' }])

it('shows peers what is offered, at the price of the day, as long as that is above 100', async () => {
  const [{ id, peerPrice }] = await onShelf()
  expect(await found(id)).toBeUndefined()
  await upload({ id })
  expect(await found(id)).toBe(Number(peerPrice))
  // 80 is below the limit, so peers lose the item, but it stays in list 2 and needs no new upload
  // when the price rises to 5000.
  await price(id, '80')
  expect([await found(id), (await own(2)).map((good) => good.id)]).toEqual([undefined, [id]])
  await price(id, '5000')
  expect(await found(id)).toBe(5000)
  await boss('Product/SaveStatusInfo', { ids: [id], status: 1 })
  expect(await found(id)).toBeUndefined()
})

it('lists only the goods of a chosen warehouse', async () => {
  const listed = async (status: number, select = {}) =>
    (await boss('B2BProducts/GetList', { status, select, pageIndex: -1 })).data.list as { wareHouse: string }[]
  const here = (await listed(1)).filter(({ wareHouse }) => wareHouse === '徐汇门店仓')
  // Without this, two empty lists would be equal and the next line would prove nothing.
  expect(here.length).toBeGreaterThan(0)
  expect(await listed(1, { wareHousrList: ['170002'] })).toEqual(here)
})

it('takes all goods of an upload, or names the one that it can not take', async () => {
  const [first, cheap] = await onShelf()
  // Exactly 100 is still too cheap, since the price has to be above it.
  await price(cheap.id, '100')
  expect((await upload(first, cheap)).msg).toContain(cheap.name)
  // The first item was fit to be offered, but the refusal of the other holds for the whole upload.
  expect(await found(first.id)).toBeUndefined()
  await boss('MiniProgramSetting/SaveSyncStatus', { syncInformation: 2, defaultUpload: 2 })
  expect((await upload(first)).code).not.toBe(200)
})

it('takes the goods of a merchant along who leaves the marketplace', async () => {
  const [{ id }] = await onShelf()
  await upload({ id })
  await boss('MiniProgramSetting/SaveSyncStatus', { syncInformation: 2, defaultUpload: 2 })
  // Joining again doesn't bring the old offers back.
  await boss('MiniProgramSetting/SaveSyncStatus', { syncInformation: 1, defaultUpload: 1 })
  expect([await found(id), await own(3)]).toEqual([undefined, []])
})

it('keeps one to five contacts', async () => {
  const linkman = { name: '新人', tel: '13700000000', weChat: '', duty: '箱包', oRCode: '' }
  const contacts = async () => (await boss('MiniProgramSetting/GetB2BSetting')).data.list as { id: string }[]
  for (let at = 0; at < 5; at++) await boss('Linkman/AddLinkmanInfo', linkman)
  expect(await contacts()).toHaveLength(5)
  // The contacts are asked for once, before the loop, so it tries to delete all five; one has to
  // stay.
  for (const { id } of await contacts()) await boss('Linkman/DelLinkmanInfoById', { id })
  expect(await contacts()).toHaveLength(1)
})

it('finds the same model first, and orders and narrows what a photo has found without a new search', async () => {
  // The given fields come last, so that they replace the defaults.
  const look = (query: object) =>
    peer('B2BProducts/ImgSearchProductList', {
      page_index: 1,
      page_size: 5,
      imgUrl: '/storage/goods/flap-black-gold/0.jpg',
      resultId: '',
      conditionType_id: [],
      productId: '',
      ...query,
    })
  for (const model of ['flap-black-gold', 'flap-sky-steel']) {
    const like = await look({ imgUrl: `/storage/goods/${model}/2.jpg` })
    expect(like.data.list[0].productImg).toContain(model)
  }
  const { data } = await look({})
  const dearest = (await look({ resultId: data.resultId, priceSort: 2 })).data
  expect(dearest.total).toBe(data.total)
  const prices = dearest.list.map(({ peerPrice }: { peerPrice: number }) => peerPrice)
  // toSorted returns a copy. Sorting in place would compare the prices with themselves.
  expect(prices).toEqual(prices.toSorted((one: number, other: number) => other - one))
  expect((await look({ resultId: data.resultId, conditionType_id: ['none'] })).data.list).toEqual([])
})

it('shows peers an item only with the pictures for outsiders, wherever they find it', () => {
  const world = seededWorld()
  const [owner, other] = world.merchants.map((merchant) => ({
    world,
    merchant,
    user: merchant.employees[0]!,
    token: '',
  })) as [Context, Context]
  const styleOf = ({ brandId }: Good) => styles.find(({ brandID }) => brandID === brandId)
  // The item has to be free, dearer than 100 and of a brand with a known style, so that both the
  // marketplace and the search by style number can show it.
  const good = owner.merchant.goods.find((one) => isFree(one) && Number(one.peerPrice) > 100 && styleOf(one))!
  const url = '/storage/goods/outside.jpg'
  Object.assign(good, { showimgUrlList: [{ url, type: 1 }], isExternalShow: 1 })
  offerToPeers(good, true)
  // Some operations page by pageIndex, others by page_index; with both spellings one query serves
  // them all.
  const all = { pageIndex: 1, pageSize: 500, page_index: 1, page_size: 500 }
  const operations = joined(b2b, market, allocation)
  const shown = (path: string, query: object) => {
    const { list } = operations[path]!({ ...all, ...query } as never, other) as { list: Record<string, string>[] }
    // The lists name an item by productId or by productCode, and its picture by productImg or by
    // imgUrl.
    const found = list.find(({ productId, productCode }) => [productId, productCode].includes(good.id))
    return found!.productImg ?? found!.imgUrl
  }
  const offered = [
    shown('/api/B2BProducts/SearchProductList', {}),
    shown('/market/api/SearchMarket/GetSearchMarketB2BSimilar', { skuNo: numberOf(styleOf(good)!) }),
  ]
  const batch = sendBatch(owner, {
    priceType: 3,
    imgType: 2,
    hasOldProductShowCode: 2,
    remark: '',
    products: [good.id],
  })
  fetchBatch(other, batch.code)
  expect([...offered, shown('/api/PeerAllocation/GetAllocationInfo', { id: batch.id })]).toEqual([url, url, url])
})
