/*
 * Drives the sandbox's API end to end, from booking a sale through editing, shipping, collecting,
 * returning and cancelling it, and checks goods, points, wallet and logs after such steps. Before
 * each test a new app is opened, a user signs in and an item for sale is looked up; the helpers
 * read these shared variables when they are called. Most tests build a request body with `sale`,
 * change a few fields, post it through `ask` and then read the state back through other endpoints.
 * Refusals are told by `msg` or `code` in the reply, so a refused call doesn't throw.
 */
import { beforeEach, expect, it } from 'vitest'
import type { ReceivablesInfo } from '@/models/collection'
import type { GoodListItem } from '@/models/good/list'
import type { SaleOrder } from '@/models/order/record'
import { createSandbox } from './app'
import { seededWorld } from './seed/world'
import { type Ask, openSandbox } from './testing'
import { stamp } from './utils/time'

/** A reservation whose deposit was paid in part. */
const [, , bookId] = seededWorld().merchants[0]!.deposits.map(({ id }) => id)

let ask: Ask
let good: GoodListItem
/**
 * Kept beside `ask` because the payment page is reached with plain requests to the app. Both must
 * belong to the same sandbox, or the page wouldn't know the orders booked through `ask`.
 */
let app: ReturnType<typeof createSandbox>
/** An item that can be sold. */
const forSale = async (): Promise<GoodListItem> =>
  (
    await ask('Product/GetProductDataList', {
      select: { status: [3], isDeposit: 2, checkStatusType: 2, isFilterOutDd: 1, isFilterOutFen: 1, isFilterOutXy: 1 },
    })
  ).data.list[0]
beforeEach(async () => {
  app = createSandbox({ isStrict: false })
  ask = await openSandbox(app)()
  // Has to come after `ask` is set, since `forSale` asks through it. `sale` puts this item into
  // its body, so two bodies built in one test hold the same item.
  good = await forSale()
})
/**
 * Looks the customer up in the list at each call, so the balance is current. An id that isn't in
 * the list makes this throw instead of giving 0.
 */
const points = async (id: string) =>
  (await ask('Customers/GetCommonCustomers', { pageIndex: -1 })).data.list.find(
    ({ customerId }: { customerId: string }) => customerId === id,
  ).points
const wallet = async (customerId: string) =>
  (await ask('CustomerWallet/GetBalance', { customerId })).data.availableAmount

/**
 * Builds the body of a sale but books nothing. Its sums agree: 5000 less 10 for points leaves
 * 4990, which 3000 in cash and 1990 by code make up. `more` is spread last and replaces whole
 * top-level fields: a given `receivablesInfo` drops both accounts, and without points
 * `receivables` has to be raised to 5000 as well.
 */
async function sale(more: object = {}) {
  const [shop] = (await ask('Shop/GetShopList')).data.list
  const {
    list: [cash],
  } = (await ask('Receivables/GetSettlementSelect')).data
  // Codes come from an endpoint of their own and go in with `colType` 2, cash with 1. Cash counts
  // as received at once, while a code stays open until it is paid.
  const [code] = (await ask('Receivables/GetQrSettlementAccounts')).data
  const customerId = '110002'
  return {
    customerId,
    shopId: shop.shopId,
    saleChannel2Id: '101',
    shipmentStatus: 2,
    products: [{ id: good.id, dealPrice: '5000', count: '1' }],
    usePoint: 100,
    pointDeductAmount: 10,
    dealAmount: '5000',
    depositAmount: '0',
    receivables: '4990',
    receivablesInfo: {
      accounts: [
        { accountId: cash.option[0].id, amount: '3000', colType: 1 },
        { accountId: code.option[0].id, amount: '1990', colType: 2 },
      ],
      imgList: [],
      walletAmount: 0,
    },
    ...more,
  }
}

it('books a sale whole: goods, points and what came in, and takes all of it back', async () => {
  const before = await points('110002')
  const {
    data: { order },
  } = await ask('Order/AddOrderInfoNew', await sale())
  const sold: SaleOrder = (await ask('Order/GetOrderDetail', { id: order.showCode })).data
  // One point is earned for each full 100 of the amount really paid: 4990 gives 49, the rest of 90
  // is dropped. The total of 4990 includes the code's 1990, though that is still unpaid.
  expect(sold).toMatchObject({
    receiptStatus: 5,
    realAmount: 4990,
    usePoint: 100,
    getPoint: 49,
    receivablesInfo: { totalCollectionAmount: 4990 },
  })
  expect((await ask('Product/GetProductDetails', { id: good.id })).data.status).toBe(4)
  // The 100 points spent and the 49 earned are both booked with the sale itself, before the code
  // is paid.
  expect(await points('110002')).toBe(before - 100 + 49)

  const [code] = (await ask('ReceivableManage/GetColQrCodeUrls', { vnxBusType: 'order', vnxOrderCode: order.id })).data
  expect(code).toMatchObject({ payAmount: '1990', payStatus: 1 })
  // A function, because the newest entry is read twice: cancelling has to show in the sale's entry
  // at the top of the history.
  const history = async () => (await ask('Product/GetStatusRecord', { id: good.id })).data[0]
  expect(await history()).toMatchObject({ businessId: order.id, receiptStatus: 1 })
  // Read after the sale and before the cancellation, so that the difference below comes from the
  // cancellation alone.
  const had = await wallet('110002')
  expect((await ask('Order/CancelOrder', { id: order.id, isDeposit: 1, cancelMemo: '' })).code).toBe(200)
  expect((await ask('Product/GetProductDetails', { id: good.id })).data.status).toBe(3)
  expect(await history()).toMatchObject({ receiptStatus: 3, orderStatus: 3 })
  // The wallet gains the 3000 in cash and not 4990, as nobody has paid the code's 1990. Points
  // return to where they began: the 100 spent come back and the 49 earned are taken away.
  expect([await points('110002'), await wallet('110002')]).toEqual([before, had + 3000])
  // The open code has to go with the order, or the customer could still pay for a cancelled sale.
  expect(
    (await ask('ReceivableManage/GetColQrCodeUrls', { vnxBusType: 'order', vnxOrderCode: order.id })).data,
  ).toBeNull()
})

it('names nobody and no time for the collection of a sale that nobody has paid yet', async () => {
  const given = await sale()
  const [cash, code] = given.receivablesInfo.accounts
  // Books with the code alone, so nothing has come in yet and there is no collector to name.
  // Saving the order with the cash account below is what fills in both the operator and the time.
  const { id } = (await ask('Order/AddOrderInfoNew', { ...given, receivablesInfo: { accounts: [code] } })).data.order
  const collected = async () => (await ask('Order/GetOrderDetail', { id })).data.receivablesInfo
  expect(await collected()).toMatchObject({ operator: null, operatorDate: null })
  await ask('Order/SaveOrderInfoNew', { ...given, id, receivablesInfo: { accounts: [cash] } })
  expect(await collected()).toMatchObject({ operator: '林婉清', operatorDate: expect.stringContaining(':') })
})

it('keeps the price of a sale that points have paid a part of: they might cost more than it does', async () => {
  const given = await sale()
  const { id } = (await ask('Order/AddOrderInfoNew', given)).data.order
  // The new price of 10 less the 10 that points deduct gives the receivables of 0. The refusal
  // therefore has to come from the rule about the price and not from a wrong sum.
  const cheaper = { ...given, id, products: [{ ...given.products[0], dealPrice: '10' }], receivables: '0' }
  expect((await ask('Order/SaveOrderInfoNew', cheaper)).msg).toContain('不可修改成交价')
})

it('refuses numbers and people that no form of the shop sends, and books nothing', async () => {
  const given = await sale()
  const [line] = given.products
  // Plain digits, but beyond the largest number that JavaScript can hold (about 1.8e308), so
  // converting them gives Infinity. A check for digits alone would let them pass.
  const long = '9'.repeat(320)
  // The second merchant's employees do exist, but not for the merchant who is signed in. This
  // tests that people are looked up within one's own merchant.
  const [, peer] = seededWorld().merchants
  const before = [await points('110002'), await wallet('110002')]
  // Each entry overrides parts of a body that is otherwise valid. Where it can, it keeps the sums
  // in agreement, so that no check of sums hides the one meant here: with -10 deducted, 5000
  // becomes 5010, and the overlong price is repeated in all amounts with points set to 0.
  for (const forged of [
    { receivablesInfo: { accounts: [], imgList: [], walletAmount: -50_000 } },
    { products: [{ ...line, count: 'abc' }] },
    { products: [{ ...line, count: '0' }] },
    { products: [{ ...line, dealPrice: 'Infinity' }], dealAmount: 'Infinity' },
    {
      products: [{ ...line, dealPrice: long }],
      dealAmount: long,
      receivables: long,
      usePoint: 0,
      pointDeductAmount: 0,
    },
    { usePoint: -100, pointDeductAmount: -10, receivables: '5010' },
    { sellTime: '2026-13-45' },
    { mainSellerId: peer!.employees[0]!.userId },
    { subSellerIds: [peer!.employees[0]!.userId] },
  ])
    expect((await ask('Order/AddOrderInfoNew', { ...given, ...forged })).msg).toMatch(/有误|员工不存在/)
  // For a product the message names the path of the bad field, with the index inside a list, as in
  // `priceList.0.value`. The code is 400 here.
  for (const [name, forged] of [
    ['productCount', { productCount: '-3' }],
    ['priceList.0.value', { priceList: [{ key: '751', value: 'abc' }] }],
  ] as const)
    expect(await ask('Product/AddProductInfo', { name: '包', status: 3, ...forged })).toMatchObject({
      code: 400,
      msg: `参数有误：${name}`,
    })
  expect([await points('110002'), await wallet('110002')]).toEqual(before)
  // The unchanged body still goes through. This shows that the forged parts caused the refusals,
  // and that none of those attempts has sold the item.
  expect((await ask('Order/AddOrderInfoNew', given)).code).toBe(200)
})

it('is changed to no shop that the merchant lacks: nobody could open it again', async () => {
  const given = await sale({ usePoint: 0, pointDeductAmount: 0, receivables: '5000', receivablesInfo: {} })
  const { id } = (await ask('Order/AddOrderInfoNew', given)).data.order
  const [, peer] = seededWorld().merchants
  // One value names no shop, the other a real shop of another merchant; both get the same answer.
  for (const shopId of ['', peer!.shops[0]!.shopId])
    expect((await ask('Order/SaveOrderInfoNew', { ...given, id, shopId })).msg).toBe('请选择所属门店')
  expect((await ask('Order/GetOrderDetail', { id })).data.shop.id).toBe(given.shopId)
})

it('takes nothing back for an unknown kind of after-sale: the list of them could no longer be opened', async () => {
  const given = await sale({ usePoint: 0, pointDeductAmount: 0, receivables: '5000', shipmentStatus: 1 })
  const { id: orderId } = (await ask('Order/AddOrderInfoNew', given)).data.order
  const list = () => ask('AfterSales/GetAfterSalesList', { pageIndex: -1 })
  const before = await list()
  const returned = { orderId, isDeposit: 2, products: [], returnProducts: [{ id: good.id, count: '1' }] }
  for (const afterSalesType of [4, 99])
    expect((await ask('AfterSales/AddAfterSalesInfo', { ...returned, afterSalesType })).msg).toBe('请选择售后类型')
  // Compares the whole reply, so this also fails if the list can no longer be read.
  expect(await list()).toEqual(before)
})

it("marks a cancelled reservation in its item's history", async () => {
  const { details } = (await ask('BookedOrder/GetBookedOrderDetails', { id: bookId })).data
  const { id } = details[0].products[0].productInfo
  // Searches by the reservation's id, as the item's history may hold entries of other business.
  // The entry is changed in place: its `orderStatus` goes from null to 3.
  const entry = async () =>
    (await ask('Product/GetStatusRecord', { id })).data.find(
      ({ businessId }: { businessId: string }) => businessId === bookId,
    )
  expect(await entry()).toMatchObject({ businessType: '商品预订', orderStatus: null })
  expect((await ask('BookedOrder/CancelBookedOrder', { id: bookId, isDeposit: 1, cancelMemo: '' })).code).toBe(200)
  expect(await entry()).toMatchObject({ orderStatus: 3 })
})

it('notes a sale that is dated back when it was entered', async () => {
  // Uses `id`, which is declared further down. That works because the function is first called
  // after the sale is booked; an earlier call would throw a ReferenceError.
  const entries = async () => [
    (await ask('Order/GetOperatingRecord', { id, pageIndex: 1 })).data.list.at(-1).operateTime,
    (await ask('OperateLog/GetOperateList', { module: 2, pageIndex: 1 })).data.list[0].operateTime,
    (await ask('Product/GetStatusRecord', { id: good.id })).data[0].operateTime,
    (await ask('CustomerPoints/GetPointsDetailsNew', { customerId: '110002', pageIndex: 1 })).data.list[0].createTime,
  ]
  const today = stamp().slice(0, 10)
  const { id } = (await ask('Order/AddOrderInfoNew', await sale({ sellTime: '2026-01-05' }))).data.order
  // The four logs of order, operations, item and points carry the day of entry, while the order
  // itself keeps the earlier day as its `sellTime`.
  expect((await entries()).map((time) => time.slice(0, 10))).toEqual([today, today, today, today])
  expect((await ask('Order/GetOrderDetail', { id })).data.sellTime).toContain('2026-01-05')
})

it('gives the points that an edited price earns, and takes back just those', async () => {
  const before = await points('110002')
  const given = await sale({ usePoint: 0, pointDeductAmount: 0, receivables: '5000' })
  const {
    data: { order },
  } = await ask('Order/AddOrderInfoNew', given)
  const changed = {
    ...given,
    id: order.id,
    products: [{ id: good.id, dealPrice: '3950', count: '1' }],
    dealAmount: '3950',
    receivables: '3950',
    receivablesInfo: {},
  }
  expect((await ask('Order/SaveOrderInfoNew', changed)).code).toBe(200)
  // 3950 earns 39 points, since the rest of 50 is dropped and not rounded up. The balance then
  // stands at 39 above the start, so the points of the first price have been replaced and not
  // added to.
  expect((await ask('Order/GetOrderDetail', { id: order.id })).data.getPoint).toBe(39)
  expect(await points('110002')).toBe(before + 39)
  await ask('Order/CancelOrder', { id: order.id, isDeposit: 1, cancelMemo: '' })
  expect(await points('110002')).toBe(before)
})

it('sends an order to who has it now, and gives the former customer back what his wallet has paid', async () => {
  const [former, next] = ['110004', '110003'] as const
  const had = await wallet(former)
  const given = await sale({
    customerId: former,
    usePoint: 0,
    pointDeductAmount: 0,
    receivables: '5000',
    receivablesInfo: { walletAmount: 500 },
  })
  const {
    data: { order },
  } = await ask('Order/AddOrderInfoNew', given)
  // Counts the parcels of this order under one customer. Asking for both customers shows that the
  // parcel has moved and wasn't copied.
  const parcelsOf = async (customerId: string) =>
    (
      await ask('Logistics/GetLogisticsList', {
        keyWords: order.showCode,
        pageIndex: 1,
        select: { customerId: [customerId] },
      })
    ).data.total
  expect([await parcelsOf(former), await parcelsOf(next), await wallet(former)]).toEqual([1, 0, had - 500])
  // Sends no wallet amount for the new customer. The 500 go back to the former one, as they came
  // from his balance.
  const changed = { ...given, id: order.id, customerId: next, receivablesInfo: {} }
  expect((await ask('Order/SaveOrderInfoNew', changed)).code).toBe(200)
  expect([await parcelsOf(former), await parcelsOf(next), await wallet(former)]).toEqual([0, 1, had])
})

it('finds what waits to be sent, not what was fetched', async () => {
  const {
    data: { order },
  } = await ask('Order/AddOrderInfoNew', await sale())
  const waiting = async () =>
    (
      await ask('Logistics/GetLogisticsList', {
        keyWords: order.showCode,
        pageIndex: 1,
        select: { deliveryStatus: [4] },
      })
    ).data.total
  // Proves that the search finds the order at all; without this, the 0 after the shipment is saved
  // would mean little.
  expect(await waiting()).toBe(1)
  await ask('Order/SaveOrderShipmentInfo', { id: order.id, shipment: { mode: 1, imgUrl: '' } })
  expect(await waiting()).toBe(0)
})

it('tells of a cancelled order that its money has gone into the wallet', async () => {
  const {
    data: { order },
  } = await ask('Order/AddOrderInfoNew', await sale())
  await ask('Order/CancelOrder', { id: order.id, isDeposit: 1, cancelMemo: '' })
  // With `isDeposit` 1 the refund is settled at once into the wallet. It amounts to 3000, because
  // the code's 1990 never came in.
  expect((await ask('Order/GetOrderDetail', { id: order.id })).data).toMatchObject({
    refundStatus: 2,
    refundInfo: { receivable: 3000, walletAmount: 3000 },
  })
})

it('owes the customer of a cancelled order what came in, and only that', async () => {
  const {
    data: { order },
  } = await ask('Order/AddOrderInfoNew', await sale())
  // With `isDeposit` 2 the money isn't put into the wallet but stays owed: `refundStatus` is 1
  // instead of 2, and the account given here comes back as the remark of the refund.
  await ask('Order/CancelOrder', { id: order.id, isDeposit: 2, account: '招商银行 1', cancelMemo: '' })
  expect((await ask('Order/GetOrderDetail', { id: order.id })).data).toMatchObject({
    orderStatus: 3,
    refundStatus: 1,
    refundInfo: { receivable: 3000, remark: '招商银行 1' },
  })
  // A second cancellation is refused even with the other way of refunding, or the same 3000 could
  // be paid out twice.
  expect((await ask('Order/CancelOrder', { id: order.id, isDeposit: 1, cancelMemo: '' })).msg).toBe('该订单已取消')
  expect(
    (await ask('Order/SaveOrderShipmentInfo', { id: order.id, shipmentStatus: 1, shipment: { mode: 1, imgUrl: '' } }))
      .msg,
  ).toBe('该订单已取消')
})

// Each case replaces one field and leaves the rest of the body valid. For instance, 4980 stands
// against the 4990 that the lines give, and 50 points against a deduction of 10 that costs 100.
it.each([
  ["a sum that its lines don't give", { receivables: '4980' }, '应收金额'],
  ['more points than there are', { usePoint: 999999 }, '积分不足'],
  ['fewer points than the amount costs', { usePoint: 50 }, '积分规则'],
  ['more from the wallet than there is', { receivablesInfo: { walletAmount: 999999 } }, '钱包余额不足'],
])('refuses %s, and changes nothing', async (_, more, message) => {
  const refused = await ask('Order/AddOrderInfoNew', await sale(more))
  expect(refused.code).toBe(500)
  expect(refused.msg).toContain(message)
  // Status 3 is what `forSale` searches for, so the item can still be sold after the refusal.
  expect((await ask('Product/GetProductDetails', { id: good.id })).data.status).toBe(3)
})

it('has a code paid on the page of the sandbox; it then can be neither voided nor paid anew', async () => {
  const {
    data: { order },
  } = await ask('Order/AddOrderInfoNew', await sale())
  const collection = async (): Promise<ReceivablesInfo> =>
    (await ask('Order/GetOrderDetail', { id: order.id })).data.receivablesInfo
  // The accounts keep the order in which `sale` lists them, so index 1 is the code. Its number
  // identifies it on the page, for paying and for voiding.
  const { accountId, settlementAccountNo: number } = (await collection()).accounts[1]!
  const page = async () => (await app.request('/sandbox')).text()
  const pay = () => app.request('/sandbox/pay', { method: 'POST', body: JSON.stringify({ number }) })
  expect(await page()).toContain(number)
  expect((await pay()).status).toBe(204)
  expect(await page()).not.toContain(number)
  expect(
    (
      await ask('ReceivableManage/CloseQrOrder', {
        vnxBusType: 'order',
        settlementAccountCode: accountId,
        vnxRecAccountNo: number,
      })
    ).msg,
  ).toBe('该收款码已支付，不可作废')
  expect((await collection()).accounts).toMatchObject([{ amount: '3000' }, { amount: '1990', settlementStatus: 2 }])
  // Paying again is a conflict (409), so a code can't bring in its amount twice.
  expect((await pay()).status).toBe(409)
})

it('sells an item once, and a reserved one only to who has reserved it', async () => {
  expect((await ask('Order/AddOrderInfoNew', await sale())).code).toBe(200)
  expect((await ask('Order/AddOrderInfoNew', await sale())).msg).toContain(`「${good.name}」已售出`)
  const {
    details: [waiting],
    customer,
  } = (await ask('BookedOrder/GetBookedOrderDetails', { id: bookId })).data
  const [{ productInfo, estimatePrice, depositPrice }] = waiting.products
  const wanted = {
    customerId: customer.id,
    products: [{ id: productInfo.id, dealPrice: estimatePrice, count: '1' }],
    usePoint: 0,
    pointDeductAmount: 0,
    receivablesInfo: {},
    dealAmount: estimatePrice,
    depositAmount: depositPrice,
    receivables: String(estimatePrice - depositPrice),
  }
  // The customer is the one who reserved the item, and the sums agree without a deposit. What is
  // lacking is `bookedOrderId`: the right customer alone isn't enough, the sale has to refer to
  // the reservation.
  expect(
    (await ask('Order/AddOrderInfoNew', await sale({ ...wanted, depositAmount: '0', receivables: estimatePrice }))).msg,
  ).toContain(`「${productInfo.name}」已被预订`)
  const { data } = await ask('Order/AddOrderInfoNew', await sale({ ...wanted, bookedOrderId: bookId }))
  expect((await ask('Order/GetOrderDetail', { id: data.order.id })).data.products).toMatchObject([{ isPayDeposit: 5 }])
})

it("doesn't give the wallet's part back once more after a refund", async () => {
  const customerId = '110004'
  const { order } = (
    await ask(
      'Order/AddOrderInfoNew',
      await sale({
        customerId,
        usePoint: 0,
        pointDeductAmount: 0,
        receivables: '5000',
        shipmentStatus: 1,
        receivablesInfo: { walletAmount: 500 },
      }),
    )
  ).data
  const [{ option }] = (await ask('Receivables/GetSettlementSelect')).data.list
  const collect = (walletAmount: number, amount: string) =>
    ask('Receivables/ModifyReceivablesInfo', {
      vnxBusType: 'order',
      orderCode: order.id,
      walletAmount,
      accounts: [{ accountId: option[0].id, amount, colType: 1 }],
    })
  // Before any refund the wallet's part may still be lowered, here from 500 to 400 with 4600 in
  // cash making up the 5000.
  expect((await collect(400, '4600')).code).toBe(200)
  const returned = {
    orderId: order.id,
    afterSalesType: 1,
    isDeposit: 1,
    returnProducts: [{ id: good.id, count: '1' }],
    products: [],
  }
  expect((await ask('AfterSales/AddAfterSalesInfo', returned)).code).toBe(200)
  // Read after the return has been refunded. From then on a lower wallet part would credit money
  // that the refund has already given back, so the change to 0 has to fail and leave this balance
  // as it is.
  const had = await wallet(customerId)
  expect((await collect(0, '4600')).msg).toContain('钱包抵扣不可减少')
  expect(await wallet(customerId)).toBe(had)
})

it('knows who has collected the money of a sale, and when, also after its remark has changed', async () => {
  const read = async (id: string): Promise<SaleOrder> => (await ask('Order/GetOrderDetail', { id })).data
  const { list } = (await ask('Order/GetOrderDataList', { select: { orderStatus: [1], receivablesStatus: [2] } })).data
  const before = await read(list.at(-1).orderId)
  // Sends back what was read, with only the remark new. The collection then has to keep its first
  // operator and time, as saving the order isn't collecting again.
  const changed = {
    id: before.id,
    customerId: before.customer.id,
    products: before.products.map(({ productInfo, dealPrice }) => ({ id: productInfo.id, dealPrice: `${dealPrice}` })),
    receivables: before.balanceAmount,
    receivablesInfo: before.receivablesInfo,
    memo: '周末来取',
  }
  expect((await ask('Order/SaveOrderInfoNew', changed)).code).toBe(200)
  expect(await read(before.id)).toMatchObject({ memo: '周末来取', receivablesInfo: before.receivablesInfo })
})

it('saves the remark of a sale whose item came back and was given out again at another price', async () => {
  const { order } = (await ask('Order/AddOrderInfoNew', await sale({ shipmentStatus: 1 }))).data
  // Has to follow the sale: `good` is sold by then, so the search gives a different item.
  const other = await forSale()
  const exchange = (back: GoodListItem, out: GoodListItem, dealPrice: string) =>
    ask('AfterSales/AddAfterSalesInfo', {
      orderId: order.id,
      afterSalesType: 2,
      isDeposit: 1,
      shipmentStatus: 1,
      returnProducts: [{ id: back.id, count: '1' }],
      products: [{ id: out.id, dealPrice, count: '1' }],
    })
  await exchange(good, other, '5000')
  // Puts the returned item up for sale again, so that the second exchange can give it out.
  await ask('Product/SaveStatusInfo', { ids: [good.id], status: 3 })
  expect((await exchange(other, good, '6000')).code).toBe(200)
  const { customer, receivablesInfo }: SaleOrder = (await ask('Order/GetOrderDetail', { id: order.id })).data
  // The same item now belongs to the order twice, first at 5000 and then at 6000. The body names
  // the price of the last handing out, and saving must not take that for a changed price.
  const changed = {
    id: order.id,
    customerId: customer.id,
    products: [{ id: good.id, dealPrice: '6000', count: '1' }],
    receivables: receivablesInfo!.receivable,
    receivablesInfo,
    memo: '周末来取',
  }
  expect(await ask('Order/SaveOrderInfoNew', changed)).toMatchObject({ code: 200 })
})
