import { beforeEach, expect, it } from 'vitest'
import type { SaleOrderListRow } from '@/models/order/record'
import type { SaleOrderSelect } from './areas/order-list'
import { answersTo, openSandbox } from './testing'
import { day } from './utils/time'

let as: (userName: string) => Promise<ReturnType<typeof answersTo>>
beforeEach(() => {
  const signIn = openSandbox()
  as = async (userName) => answersTo(await signIn(userName))
})
const stands: SaleOrderSelect = { orderStatus: [1, 2, 3, 4] }
const today = { ...stands, sellTimeRange: { startTime: day(), endTime: day() } }

it('counts a day the same in the list, the report and on the home tab, points included', async () => {
  const ask = await as('boss')
  const [shop] = (await ask('Shop/GetShopList')).list
  const [good, other] = (
    await ask('Product/GetProductDataList', {
      select: { status: [3], isDeposit: 2, checkStatusType: 2, isFilterOutDd: 1, isFilterOutFen: 1, isFilterOutXy: 1 },
    })
  ).list
  await ask('Order/AddOrderInfoNew', {
    customerId: '110002',
    shopId: shop.shopId,
    saleChannel2Id: '101',
    shipmentStatus: 2,
    products: [
      { id: good.id, dealPrice: '5000.55', count: '1' },
      { id: other.id, dealPrice: '3000', count: '1' },
    ],
    usePoint: 100,
    pointDeductAmount: 10,
    dealAmount: '8000.55',
    depositAmount: '0',
    receivables: '7990.55',
  })
  const { list, total } = await ask('Order/GetOrderDataList', { select: today })
  const stats = await ask('Order/GetOrderListStats', { select: today })
  const amounts = await ask('Order/GetSellAmountStats', { select: today })
  const report = await ask('BossStatement/GetSaleCondition', {
    shopId: (await ask('Shop/GetShopList')).list.map(({ shopId }: { shopId: string }) => shopId),
    date: day(),
  })
  const home = await ask('BossStatement/GetDailyData')

  const sum = (rows: SaleOrderListRow[]) =>
    Number(rows.reduce((all, { realAmount }) => all + Number(realAmount), 0).toFixed(2))
  expect([amounts.realAmount, Number(stats.sellAmount), amounts.saleChannel1.totalAmount]).toEqual(
    Array(3).fill(sum(list)),
  )
  expect(
    Number(
      (amounts.originAmount + amounts.increaseAmount + amounts.reduceAmount - amounts.pointDeductAmount).toFixed(2),
    ),
  ).toBe(amounts.realAmount)
  expect([report.sales, report.profit, report.salesVolume, `${report.profitRate}`]).toEqual([
    stats.saleAmount,
    stats.profit,
    stats.productCount,
    `${stats.profitRate}/%`,
  ])
  expect([home.sales, home.profit, `${home.salesVolume}/单`]).toEqual([stats.saleAmount, stats.profit, `${total}/单`])
  expect(stats.orderCount).toBe(`${total}/单`)
})

it('tells the parts of which the orders consist, with what customers brought back', async () => {
  const ask = await as('boss')
  const { realAmount, dealAmount, ...parts } = await ask('Order/GetSellAmountStats', { select: stands })
  const { originAmount, increaseAmount, reduceAmount, aftersalesAmount, pointDeductAmount } = parts
  expect(aftersalesAmount).not.toBe(0)
  expect(dealAmount).toBeCloseTo(originAmount + increaseAmount + reduceAmount + aftersalesAmount)
  expect(realAmount).toBeCloseTo(dealAmount - pointDeductAmount)
})

it('takes no cancelled sale for turnover, unless only these are asked for', async () => {
  const ask = await as('boss')
  const moneyOf = async (select: SaleOrderSelect) => {
    const { sellAmount, profitAmount, saleAmount, profit } = await ask('Order/GetOrderListStats', { select })
    const sums = await ask('Order/GetSellAmountStats', { select })
    return { sellAmount, profitAmount, saleAmount, profit, sums }
  }
  const kept = await moneyOf({ orderStatus: [1, 2, 3, 4, 5] })
  expect([await moneyOf({}), await moneyOf({ orderStatus: [1, 2, 3, 4, 5, 6] })]).toEqual([kept, kept])
  const { list } = await ask('Order/GetOrderDataList', { select: { orderStatus: [6] }, pageIndex: -1 })
  expect(list.length).toBeGreaterThan(0)
  const lost = list.reduce((sum: number, { realAmount }: SaleOrderListRow) => sum + Number(realAmount), 0)
  expect((await moneyOf({ orderStatus: [6] })).sums.realAmount).toBe(lost)
})

it('finds orders by themselves and by their goods, the latest first', async () => {
  const ask = await as('boss')
  const find = async (select: SaleOrderSelect, keywords = ''): Promise<SaleOrderListRow[]> =>
    (await ask('Order/GetOrderDataList', { select, keywords, pageIndex: -1 })).list
  const all = await find({})
  const times = all.map(({ sellTime }) => sellTime)
  expect(times).toEqual(times.toSorted().reverse())
  const [cancelled, ...none] = await find({ orderStatus: [6] })
  expect([cancelled!.orderStatus, none, (await find({ orderStatus: [1, 2, 3, 4, 5] })).length]).toEqual([
    3,
    [],
    all.length - 1,
  ])

  const [wanted] = all
  const { productInfo } = wanted!.products[0]!
  const holds = (rows: SaleOrderListRow[]) =>
    rows.length < all.length && rows.some(({ orderId }) => orderId === wanted!.orderId)
  const { brand } = await ask('Product/GetProductBase', { id: productInfo.id })
  expect(holds(await find({}, productInfo.showCode))).toBe(true)
  // What a customer got in exchange stands last.
  for (const { orderId, products } of all.filter(({ products }) => products.length > 1))
    expect((await find({}, products.at(-1)!.productInfo.showCode)).map((row) => row.orderId)).toContain(orderId)
  expect(
    holds(
      await find({
        brand: [brand.id],
        realAmount: { lowValue: String(wanted!.realAmount), highValue: String(wanted!.realAmount) },
      }),
    ),
  ).toBe(true)
  expect(holds(await find({ shipmentStatus: [1] }))).toBe(false)
})

it('hides amounts from who may not see them', async () => {
  const ask = await as('sales')
  const {
    list: [row],
  } = await ask('Order/GetOrderDataList', { select: stands })
  expect([row.realAmount, row.products[0].dealPrice]).toEqual(['***', '***'])
  expect(await ask('Order/GetOrderListStats', { select: stands })).toMatchObject({
    saleAmount: '***',
    profit: '***',
    costAmount: '***',
    orderCount: expect.stringMatching(/^\d+\/单$/),
  })
  expect(await ask('Order/GetSellAmountStats', { select: stands })).toMatchObject({
    realAmount: '***',
    saleChannel1: { totalAmount: '***' },
  })
})
