import { beforeEach, expect, it } from 'vitest'
import type { LoadedGood } from '@/models/good/record'
import { createSandbox } from './app'
import { answersTo, openSandbox } from './testing'

let app: ReturnType<typeof createSandbox>
beforeEach(() => {
  app = createSandbox({ isStrict: false })
})
async function as(userName: string) {
  const ask = await openSandbox(app)(userName)
  return (path: string, body?: object) => ask(`Product/${path}`, body)
}
const form = (
  { id, brand, wareHouse, buyer, productNewOrOld, productCategory }: Required<LoadedGood>,
  name: string,
) => ({
  id,
  name,
  brandId: brand.id,
  wareHouseId: wareHouse.id,
  buyerId: buyer.id,
  productNewOrOld: productNewOrOld.id,
  productCategoryId: productCategory.id,
  productSource: null,
})

it('keeps what another user saved meanwhile', async () => {
  const [boss, manager] = [await as('boss'), await as('chenhao')]
  const {
    data: { id },
  } = await boss('AddProductInfo', {
    ...form((await boss('GetProductInfo', { id: '100100' })).data, '新包'),
    id: undefined,
    productSource: '3',
    status: 1,
    sellPrice: '99.5',
  })
  const { data } = await boss('GetProductInfo', { id })
  const updateTime = Date.now() - 1
  expect((await manager('SaveProductInfo', { ...form(data, '经理改过'), updateTime: Date.now() })).code).toBe(200)
  expect((await boss('SaveProductInfo', { ...form(data, '老板改过'), updateTime })).code).toBe(10001)
  const now = (await boss('GetProductInfo', { id })).data
  expect([now.name, now.sellPrice, now.productSource.id]).toEqual(['经理改过', '99.5', '3'])
})

it('notes in the history only what a form has changed', async () => {
  const boss = await as('boss')
  const id = '100100'
  const loaded = (await boss('GetProductInfo', { id })).data
  const { imgUrlList, stockInDate } = loaded
  const save = (name: string) =>
    boss('SaveProductInfo', { ...form(loaded, name), imgUrlList, stockInDate, updateTime: Date.now() })
  const history = async () => (await boss('GetOperatingRecord', { id })).data
  const before = [await history(), (await boss('GetProductBase', { id })).data.stockInDate]
  await save(loaded.name)
  expect([await history(), (await boss('GetProductBase', { id })).data.stockInDate]).toEqual(before)
  await save('新名称')
  expect((await history())[0].content).toBe('修改了商品名称')
  await boss('SaveProductInfo', { id, sellPrice: '123', sellMemo: '年末', updateTime: Date.now() })
  expect((await history())[0].content).toMatch(/^销售价.*改为123，备注：年末$/)
  await boss('SaveProductInfo', {
    id,
    wareHouseId: '170004',
    livePrice: `${loaded.livePrice}.0`,
    updateTime: Date.now(),
  })
  expect((await history())[0]).toMatchObject({
    operateName: '更换仓库',
    content: `由${loaded.wareHouse.name}移到直播间仓`,
  })
})

it('proposes for a new item the corrected values of the one before it, and its warehouse, wherever it has gone since', async () => {
  const boss = await as('boss')
  const { data } = await boss('GetProductInfo', { id: '100100' })
  const given = { ...form(data, '新包'), productSource: '3', productProvider: '110001', status: 3 }
  const { id } = (await boss('AddProductInfo', given)).data
  await boss('SaveProductInfo', { id, wareHouseId: '170004', productProvider: '110002', updateTime: Date.now() })
  const { wareHouse, productProvider } = (await boss('GetAddProductInfo')).data
  expect([wareHouse.id, productProvider.id]).toEqual([data.wareHouse.id, '110002'])
})

it('keeps the draft of an item until that one is taken in', async () => {
  const boss = await as('boss')
  const { data } = await boss('GetProductInfo', { id: '100100' })
  await boss('AddProductDraft', { status: 1, draft: JSON.stringify({ name: '半成品' }) })
  const drafts = []
  for (const name of ['另一只包', '半成品']) {
    await boss('AddProductInfo', { ...form(data, name), imgUrlList: [], productSource: '3', status: 3 })
    drafts.push((await boss('GetProductDraft', { status: 1 })).data !== '')
  }
  expect(drafts).toEqual([true, false])
})

it('tells in the history of an item who has deleted and restored it', async () => {
  const [boss, manager] = [await as('boss'), await as('chenhao')]
  const { data } = await boss('GetProductInfo', { id: '100100' })
  const { id } = (await boss('AddProductInfo', { ...form(data, '新包'), productSource: '3', status: 3 })).data
  await manager('DeleteProductInfo', { id })
  await boss('RestoreProductInfo', { id })
  const [restored, deleted] = (await boss('GetOperatingRecord', { id })).data
  expect([restored, deleted]).toMatchObject([
    { operateName: '恢复商品', operator: '林婉清' },
    { operateName: '删除商品', operator: '陈浩' },
  ])
})

it('keeps the cost for which an item is settled with its consignor', async () => {
  const ask = answersTo(await openSandbox(app)('boss'))
  const waiting = { shortcut: { orderStatus: 1 }, pageIndex: 1, pageSize: 20 }
  const { list } = await ask('ConsignmentSettlement/GetSettlementOrderDataList', waiting)
  const [{ customer, products }] = list
  const [{ productInfo, costPrice, count, orderNo }] = products
  const { id } = productInfo
  await ask('ConsignmentSettlement/AddSettlementOrder', {
    customerId: customer.id,
    products: [{ id, orderNo, count, saleType: 1 }],
    settlementAmount: costPrice * count,
  })
  const boss = await as('boss')
  const dearer = String(Number(costPrice) + 100)
  expect((await boss('SavePriceInfo', [{ id, priceType: 2, price: dearer, remark: '' }])).msg).toBe('成本价不可修改')
  await boss('SaveProductInfo', { id, updateTime: Date.now(), costPrice: dearer, memo: '有盒' })
  expect((await boss('GetProductInfo', { id })).data).toMatchObject({ costPrice, memo: '有盒' })
})

it('leaves an item that is being counted in its warehouse', async () => {
  const boss = await as('boss')
  const { list } = (await boss('GetProductDataList', { select: { status: [3] }, pageIndex: 1, pageSize: 500 })).data
  const { id } = list.find(({ checkStatus }: { checkStatus: number }) => checkStatus === 1)
  const record = { ...form((await boss('GetProductInfo', { id })).data, '新名称'), updateTime: Date.now() }
  expect((await boss('SaveProductInfo', { ...record, wareHouseId: '170001' })).msg).toContain('盘点锁定中')
  expect((await boss('SaveProductInfo', record)).code).toBe(200)
})

it('hides prices from who may not see them', async () => {
  const [boss, sales] = [await as('boss'), await as('sales')]
  const [seen, hidden] = [
    (await boss('GetProductDetails', { id: '100100' })).data.priceInfo,
    (await sales('GetProductDetails', { id: '100100' })).data.priceInfo,
  ]
  expect(Number(seen.costPrice)).toBeGreaterThan(0)
  expect([hidden.costPrice, hidden.sellPrice]).toEqual(['***', seen.sellPrice])
})

it('finds among 20000 items, and pages through what was found', async () => {
  await app.request('/sandbox/settings', { method: 'POST', body: JSON.stringify({ goods: 20_000 }) })
  const boss = await as('boss')
  const query = {
    select: { status: [3], category: [{ parentCategoryId: '1', children: ['10002'] }], maxSellPrice: '60000' },
    shortcut: { priceSort: 3 },
    pageSize: 24,
  }
  const first = (await boss('GetProductDataList', { ...query, keyWords: 'Classic Flap', pageIndex: 1 })).data
  expect(first.total).toBeGreaterThan(200)
  const others = ({ name, status }: { name: string; status: number }) => !name.includes('Classic Flap') || status !== 3
  expect(first.list.filter(others)).toEqual([])
  const prices = first.list.map(({ sellPrice }: { sellPrice: string }) => Number(sellPrice))
  expect(prices).toEqual(prices.toSorted((one: number, other: number) => other - one))

  await boss('SaveStatusInfo', { ids: [first.list[0].id], status: 1 })
  const second = (await boss('GetProductDataList', { ...query, pageIndex: 2, resultId: first.resultId })).data
  expect(second.total).toBe(first.total)
  expect(second.list.map(({ id }: { id: string }) => id)).not.toContain(first.list.at(-1).id)
})

it('lists only the item whose label was scanned, also if others have its short number in theirs', async () => {
  const boss = await as('boss')
  const values = {
    '100100': { shopGoodNo: '7' },
    '100101': { shopGoodNo: '17' },
    '100102': { memo: '对方商品编号：P-9' },
  }
  for (const [id, change] of Object.entries(values))
    await boss('SaveProductInfo', { id, ...change, updateTime: Date.now() + 60_000 })
  const find = async (keyWords: string, richScan?: 1) =>
    (await boss('GetProductDataList', { keyWords, richScan, pageIndex: -1 })).data.list.map(({ id }: LoadedGood) => id)
  expect((await find('7')).length).toBeGreaterThan(2)
  expect([await find('7', 1), await find('P-9', 1)]).toEqual([['100100'], ['100102']])
})

it("keeps an accessory that an item still has, be it ours or a customer's", async () => {
  const ask = await openSandbox(app)('boss')
  const remove = (id: string) => ask('ProductAccessory/DelProductAccessoryById', { id })
  const { annexList } = (await ask('Product/GetProductInfo', { id: '100100' })).data as Required<LoadedGood>
  expect((await remove(annexList[0]!.id)).msg).toBe('已有关联商品，不可删除')
  await ask('ProductAccessory/AddProductAccessoryInfo', { name: '徽章' })
  const [added] = (await ask('ProductAccessory/GetProductAccessoryList', { name: '徽章', pageIndex: 1 })).data.list
  const { id: customer } = (await ask('Customers/GetCustomersListById', { pageIndex: 1 })).data.list[0]
  await ask('Appraisal/AddExternalAppraisal', {
    status: 2,
    cycle: 3,
    hasCost: 2,
    hasIncome: 2,
    customer,
    products: [{ name: 'Kelly', attachment: [added.id] }],
  })
  expect((await remove(added.id)).msg).toBe('已有关联订单，不可删除')
  await ask('ProductAccessory/AddProductAccessoryInfo', { name: '挂绳' })
  const [unused] = (await ask('ProductAccessory/GetProductAccessoryList', { name: '挂绳', pageIndex: 1 })).data.list
  expect((await remove(unused.id)).code).toBe(200)
})

it('finds goods by what has become of them, and by whom they suit', async () => {
  const ask = answersTo(await openSandbox(app)('boss'))
  const found = async (select: object): Promise<{ id: string }[]> =>
    (await ask('Product/GetProductDataList', { select, pageIndex: -1 })).list
  const idsWith = async (businessType: number) => (await found({ businessType: [businessType] })).map(({ id }) => id)
  const idsIn = async (list: string) =>
    (await ask(list, { pageIndex: -1 })).list.flatMap(({ products }: { products: { productInfo: { id: string } }[] }) =>
      products.map(({ productInfo }) => productInfo.id),
    )
  const [sold, broughtBack, sentBack] = await Promise.all([1, 2, 3].map(idsWith))
  expect(new Set(sentBack)).toEqual(new Set(await idsIn('PurchaseReturn/GetPurchaseReturnList')))
  expect(broughtBack!.length).toBeGreaterThan(0)
  expect(await idsIn('AfterSales/GetAfterSalesList')).toEqual(expect.arrayContaining(broughtBack!))
  expect(sold!.filter((id) => sentBack!.includes(id))).toEqual([])
  expect([await found({ businessType: [6] }), await found({ businessType: [7] })]).toMatchObject([
    [{ is_dd: 1 }],
    [{ is_fen: 1 }],
  ])

  const choosable = [{ key: '702', value: '7021' }]
  await ask('Product/SaveProductInfo', { id: '100100', choosable, updateTime: Date.now() + 60_000 })
  expect(await found({ targetUserType: [2] })).toMatchObject([{ id: '100100' }])
})

it('names the same sales channels on the page of an item as in lists, and only those that the shop is bound to', async () => {
  const boss = await as('boss')
  const bound = (await boss('../Shop/GetShopBind')).data
  const keys = ['dd', 'fen', 'feiyu', 'kwai', 'xianyu']
  const channels = (good: Record<string, unknown>) => keys.filter((key) => good[key])
  const offered = (await boss('GetProductDataList', { pageIndex: -1 })).data.list.filter(
    (good: Record<string, unknown>) => channels(good).length,
  )
  expect(offered.length).toBeGreaterThan(0)
  for (const good of offered) {
    expect(channels((await boss('GetProductDetails', { id: good.id })).data)).toEqual(channels(good))
    expect(channels(bound)).toEqual(expect.arrayContaining(channels(good)))
  }
})
