import { beforeEach, expect, it } from 'vitest'
import { seededWorld } from './seed/world'
import { isFree } from './store/goods'
import { answersTo, openSandbox } from './testing'
import { day } from './utils/time'

let as: (userName: string) => Promise<ReturnType<typeof answersTo>>
beforeEach(() => {
  const signIn = openSandbox()
  as = async (userName) => answersTo(await signIn(userName))
})

const { customers, goods, orders } = seededWorld().merchants[0]!
const sold = 3,
  outside = 6,
  consigned = 7,
  recycled = 8

it.each(['boss', 'sales'])('counts for %s what the lists behind the figures show', async (userName) => {
  const ask = await as(userName)
  for (const { customerId: id } of customers) {
    const figure = async (type: number, of: number) =>
      (await ask('Customers/GetConsumeStats', { id, type })).records.find((one: { type: number }) => one.type === of)
    const sales = await ask('Order/GetOrderListStats', {
      select: { customerId: [id], orderStatus: [1, 2, 3, 4], sellTimeRange: {} },
    })
    expect(await figure(1, sold)).toMatchObject({ amount: sales.saleAmount, count: sales.orderCount })
    for (const [type, source] of [
      [recycled, ['2', '5']],
      [consigned, ['3', '4']],
    ] as const)
      expect((await figure(2, type)).count).toBe(
        `${(await ask('Product/GetHistoryStats', { select: { provider: [id], source } })).historyStock}/件`,
      )
  }
})

it('tells of each order what the list of sales tells, also after an exchange', async () => {
  const ask = await as('boss')
  const order = orders.find(
    ({ state, parcel, collection }) => state === 1 && parcel.done && collection.accounts.length,
  )!
  const [line] = order.lines
  const free = goods.find(isFree)!
  await ask('AfterSales/AddAfterSalesInfo', {
    orderId: order.id,
    afterSalesType: 2,
    returnProducts: [{ id: line!.good.id, count: '1' }],
    products: [{ id: free.id, dealPrice: String(Number(line!.dealPrice) + 100.5), count: '1' }],
  })
  const compare = async () => {
    const rows = (await ask('Order/GetOrderDataList', { pageIndex: -1 })).list
    for (const { customerId: id } of customers)
      for (const record of (await ask('OrderStats/GetConsumeRecords', { id, pageIndex: -1 })).list) {
        const row = rows.find(({ orderId }: { orderId: string }) => orderId === record.id)
        if (record.type !== 3 || row.orderStatus === 3) continue
        const receiptStatus = row.receiptStatus === 5 ? 1 : row.receiptStatus
        expect(record).toMatchObject({ totalCount: row.productCount, totalAmount: row.realAmount, receiptStatus })
      }
    return rows.find(({ orderId }: { orderId: string }) => orderId === order.id).receiptStatus
  }
  expect(await compare()).toBe(5)
  // The difference is collected with the order.
  const { receivablesInfo, afterSales } = await ask('Order/GetOrderDetail', { id: order.id })
  const [{ accountId }] = receivablesInfo.accounts
  await ask('Receivables/ModifyReceivablesInfo', {
    vnxBusType: 'order',
    orderCode: order.id,
    imgList: [],
    walletAmount: receivablesInfo.walletAmount,
    accounts: [...receivablesInfo.accounts, { accountId, colType: 1, amount: '100.5' }],
  })
  expect(await compare()).toBe(2)
  expect(await ask('AfterSales/GetAfterSalesDetail', { id: afterSales[0].id })).toMatchObject({ payStatus: 2 })
})

it('asks nobody for money for a service that costs the customer nothing', async () => {
  const ask = await as('boss')
  const { customerId } = customers[0]!
  const product = { categoryId: '10002', brandId: '1', name: '手袋', imgUrlList: [], cost: '80', appraisalStatus: 1 }
  const order = { status: 1, serverType: 1, startTime: day(), cycle: '3', hasCost: 1, hasIncome: 2, isTransfer: 2 }
  await ask('Appraisal/AddExternalAppraisal', { ...order, account: 'a', customer: customerId, products: [product] })
  const { list } = await ask('OrderStats/GetConsumeRecords', { id: customerId })
  expect(list[0]).toMatchObject({ type: 4, totalAmount: 0, receiptStatus: 3 })
})

it('lists cancelled orders too, and amounts only for who may see them', async () => {
  const { id: orderId, customerId: id } = orders.find(({ state }) => state === 3)!
  const record = async (userName: string) =>
    (await (await as(userName))('OrderStats/GetConsumeRecords', { id })).list.find(
      (one: { id: string }) => one.id === orderId,
    )
  expect(await record('boss')).toMatchObject({
    type: 3,
    billStatus: 3,
    receiptStatus: 0,
    totalAmount: expect.any(Number),
  })
  expect(await record('sales')).toMatchObject({ totalAmount: '***', items: [{ price: '***' }] })
})

it('adds what was spent elsewhere to the figure, the level and both histories', async () => {
  const ask = await as('boss')
  const { customerId: id } = customers.find(
    (customer) => !customer.outside.length && !orders.some((order) => order.customerId === customer.customerId),
  )!
  const add = (type: number, amount: string) =>
    ask('OtherConsumption/AddOtherConsumptionInfo', {
      customerId: id,
      type,
      amount,
      remark: '展会',
      files: ['/storage/a.jpg'],
    })
  await add(1, '90000')
  await add(2, '5000.5')
  expect(
    (await ask('Customers/GetConsumeStats', { id, type: 1 })).records.find(
      ({ type }: { type: number }) => type === outside,
    ),
  ).toMatchObject({ amount: '8.5/万', count: '2/笔' })
  expect((await ask('Customers/GetCustomerDetails', { id })).customerGrade).toBe('金卡会员')
  expect((await ask('OtherConsumption/GetOtherConsumptionList', { customerId: id })).list[0]).toMatchObject({
    type: 2,
    amount: 5000.5,
    files: [{ url: expect.stringContaining('/storage/a.jpg') }],
  })
  expect((await ask('OtherConsumption/GetOtherConsumptionLog', { customerId: id })).total).toBe(2)
  expect((await ask('Customers/GetOperatingRecord', { id }))[0].content).toBe('减少5000.5元，展会')
})

it('tells what a customer usually buys by what he has kept, and how often by the days on which he came', async () => {
  const ask = await as('boss')
  const { customerId } = customers.find((one) => orders.every((order) => order.customerId !== one.customerId))!
  const [dear, ...bags] = goods.filter((good) => isFree(good) && good.productCount === 1)
  const buy = async (sellTime: string, price: number, ...bought: typeof bags) => {
    const sums = { dealAmount: String(price * bought.length), receivables: String(price * bought.length) }
    const products = bought.map(({ id }) => ({ id, dealPrice: String(price), count: '1' }))
    const people = { customerId, shopId: dear!.shopId, saleChannel2Id: '101' }
    const given = { ...people, ...sums, sellTime, products, depositAmount: '0', shipmentStatus: 1 }
    return (await ask('Order/AddOrderInfoNew', given)).order.id
  }
  await buy('2026-10-01', 500, bags[0]!, bags[1]!, bags[2]!)
  await buy('2026-10-11', 700, bags[3]!)
  const orderId = await buy('2026-10-21', 90_000, dear!, bags[4]!)
  const returnProducts = [{ id: dear!.id, count: '1' }]
  await ask('AfterSales/AddAfterSalesInfo', { orderId, afterSalesType: 1, isDeposit: 1, returnProducts, products: [] })
  await ask('AfterSales/AddAfterSalesInfo', {
    ...{ orderId, afterSalesType: 2, isDeposit: 1, returnProducts: [{ id: bags[4]!.id, count: '1' }] },
    products: [{ id: bags[5]!.id, dealPrice: '800', count: '1' }],
  })
  expect(await ask('Customers/GetConsumePreference', { id: customerId })).toMatchObject({
    priceRange: { low: 500, high: 800 },
    consumerPeriod: 10,
  })
})

it('takes a deleted item out of what its supplier usually brings', async () => {
  const ask = await as('boss')
  const { customerId } = customers.find((one) =>
    goods.every(({ productProvider }) => productProvider !== one.customerId),
  )!
  const preference = () => ask('Customers/GetConsignPreference', { id: customerId })
  const before = await preference()
  const { brandId, productCategoryId, wareHouseId, buyerId } = goods[0]!
  const { id } = await ask('Product/AddProductInfo', {
    ...{ brandId, productCategoryId, wareHouseId, buyerId, name: '包', sellPrice: '900', status: 3 },
    ...{ productSource: '2', productProvider: customerId },
  })
  expect(await preference()).not.toEqual(before)
  await ask('Product/DeleteProductInfo', { id })
  expect(await preference()).toEqual(before)
})
