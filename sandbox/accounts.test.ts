/*
 * Checks the sums in the sandbox's books, mostly by calling the store directly: sales, deposits,
 * after-sales cases, settlements with owners and the daily book. A fresh world is seeded before
 * each test, so tests may change goods and accounts as they like. The helpers share the list goods
 * by position: sold sells from goods[0] onwards, and given names what to return by its place in
 * the order. To sell a piece again, a test therefore sets its status or puts it into goods[0]
 * first. What stays open after a case or a settlement is paid with payDocument, which gets the
 * open payment of the same id.
 */
import { beforeEach, expect, it } from 'vitest'
import { GoodBusinessRecordType } from '@/models/good/record'
import { operations as afterSales } from './areas/after-sale'
import { operations as costs } from './areas/good/other-cost'
import { joined } from './areas/operations'
import { operations as sales } from './areas/order-list'
import { detailOf, saleEvent } from './areas/order'
import { addCase, changeCase, payStateOf, receiveReturn, undoReceipt } from './store/after-sales'
import type { Context } from './store/context'
import { addDaily, changeDaily, removeDaily } from './store/daily'
import { reserve } from './store/deposits'
import { type Good, goodsOf, isFree, isPaidFor } from './store/goods'
import { pointsOf, walletOf } from './store/money'
import { type Order, costOf, differenceOf, dueOf, finalPricesOf, soldItems } from './store/orders'
import { openPayments, payDocument, sumsOfAccount } from './store/payments'
import { returnGoods } from './store/purchase-returns'
import { cancelSale, changeSale, sell, unship } from './store/sales'
import { cancelSettlement, createSettlement, isSettled, waitingItems } from './store/settlements'
import { seededWorld } from './seed/world'
import { openSandbox } from './testing'

let context: Context
let goods: Good[]
let customerId: string
const account = () => context.merchant.accounts[0]!.id
beforeEach(() => {
  const world = seededWorld()
  const merchant = world.merchants[0]!
  context = { world, merchant, user: merchant.employees[0]!, token: '' }
  // Single pieces only: selling one then uses up the whole good, and its status tells what became
  // of it. Tests that need several pieces set productCount themselves.
  goods = goodsOf(merchant).filter((good) => isFree(good) && good.productCount === 1)
  // The tests pay up to 100 yuan with points, and sold takes ten points for a yuan, so 1000 must
  // be there.
  customerId = merchant.customers.find((one) => pointsOf(merchant, one.customerId) >= 1000)!.customerId
})

/** Sold and handed over; `paid` of it has come in. */
function sold(prices: number[], paid: number, points = 0, count = 1) {
  // With prices of 3000 and 1000 and 100 in points, the deal is 4000, 1000 points are used and
  // 3900 remains to be paid. paid may be less or more than that; with 0 no line of payment is sent
  // at all.
  const deal = prices.reduce((sum, price) => sum + price * count, 0)
  return sell(context, {
    customerId,
    shopId: context.merchant.shops[0]!.shopId,
    saleChannel2Id: '101',
    shipmentStatus: 1,
    products: prices.map((price, at) => ({ id: goods[at]!.id, dealPrice: String(price), count: String(count) })),
    dealAmount: String(deal),
    depositAmount: '0',
    usePoint: points * 10,
    pointDeductAmount: points,
    receivables: String(deal - points),
    receivablesInfo: { accounts: paid ? [{ accountId: account(), amount: String(paid), colType: 1 }] : [] },
  })
}
/**
 * afterSalesType is 1 for a return, 2 for an exchange and 3 for a refund. A place beyond the
 * order's own lines means goods[at], which is how a bag that came by an exchange is named. more
 * comes last, so it can replace defaults such as isDeposit.
 */
const given = (order: Order, afterSalesType: number, lines: number[], more: object = {}) => ({
  afterSalesType,
  isDeposit: 1,
  orderId: order.id,
  returnProducts: lines.map((at) => ({ id: (order.lines[at]?.good ?? goods[at]!).id, count: '1' })),
  products: [],
  ...more,
})
const wallet = () => Number(walletOf(context.merchant, customerId))

it('gives back what an item has brought in: after points and a refund only the rest', () => {
  const before = wallet()
  const order = sold([3000, 1000], 3900, 100)
  // The 100 in points lower both prices in proportion: 3000 * 3900 / 4000 is 2925, and 1000
  // becomes 975.
  expect([...finalPricesOf(order).values()].map(Number)).toEqual([2925, 975])
  // A refund of 390 is a tenth of 3900, so each item loses a tenth: 292.5 and 97.5.
  addCase(context, order, given(order, 3, [0, 1], { refund: '390' }))
  expect([...finalPricesOf(order).values()].map(Number)).toEqual([2632.5, 877.5])
  expect(() => addCase(context, order, given(order, 3, [0], { refund: '1' }))).toThrow('已有退款')
  const back = addCase(context, order, given(order, 1, [1]))
  // The wallet has grown by the refund and the return, 390 + 877.5. Of the 1000 points a quarter
  // comes back, as the item was a quarter of the deal.
  expect([Number(back.owed), wallet() - before, back.usePoint, Number(costOf(order))]).toEqual([
    877.5, 1267.5, 250, 2632.5,
  ])
  expect(detailOf(context, order)).toMatchObject({ usePoint: 750, getPoint: order.getPoint })
  expect(() => addCase(context, order, given(order, 1, [1]))).toThrow('已退货')
  expect(soldItems(context.merchant, [order]).map(({ revenue }) => Number(revenue))).toEqual([2632.5])

  // A return alone doesn't put the bag back into stock; receiveReturn does.
  expect([goods[1]!.status, back.parcel!.done]).toEqual([4, false])
  receiveReturn(context, back)
  expect([goods[1]!.status, goods[1]!.productCount]).toEqual([1, 1])
  goods[1]!.soldOn.add('fen')
  expect(() => undoReceipt(context, back)).toThrow('已被锁定')
})

it('first lowers what was not paid yet', () => {
  const order = sold([3000, 1000], 3500)
  const back = addCase(context, order, given(order, 1, [1], { isDeposit: 2, customerAccount: '招商银行 1' }))
  // Of the 1000 for the item, 500 had never been paid, so only 500 is owed. What is due stays at
  // the 3500 that have come in: 3000 for the other item and the 500 on their way out.
  expect([Number(back.owed), Number(dueOf(order)), payStateOf(context.merchant, back)]).toEqual([500, 3500, 1])
  changeCase(context, back, { customerAccount: '招商银行 2' })
  payDocument(
    context,
    openPayments(context.merchant).find(({ id }) => id === back.id)!,
  )
  expect([payStateOf(context.merchant, back), back.payment!.account]).toEqual([2, '招商银行 2'])
  expect(() => changeCase(context, back, {})).toThrow('已付款')
})

/** Reserved and then sold for these prices, of which a part was left as deposit, and handed over. */
function soldReserved(lines: { price: number; deposit: number }[], paidDeposit: number) {
  const pay = (amount: number) => ({
    accounts: [{ accountId: account(), amount: String(amount), colType: 1 as const }],
  })
  const sum = (of: 'price' | 'deposit') => lines.reduce((total, line) => total + line[of], 0)
  const people = { customerId, shopId: context.merchant.shops[0]!.shopId, saleChannel2Id: '101' }
  // paidDeposit can be less than the deposits agreed upon; the sale still takes off the agreed
  // sum, so a price of 4000 with a deposit of 1000 asks for 3000 more.
  const { id: bookedOrderId } = reserve(context, {
    ...people,
    memo: '',
    products: lines.map(({ price, deposit }, at) => ({
      id: goods[at]!.id,
      depositPrice: deposit,
      estimatePrice: price,
      sellPrice: price,
      count: 1,
    })),
    estimateAmount: sum('price'),
    depositAmount: sum('deposit'),
    receiptInfo: pay(paidDeposit),
  } as never)
  return sell(context, {
    ...people,
    shipmentStatus: 1,
    bookedOrderId,
    products: lines.map(({ price }, at) => ({ id: goods[at]!.id, dealPrice: String(price), count: '1' })),
    dealAmount: String(sum('price')),
    depositAmount: String(sum('deposit')),
    receivables: String(sum('price') - sum('deposit')),
    receivablesInfo: pay(sum('price') - sum('deposit')),
  })
}

it('takes the deposit off what the customer keeps, once', () => {
  const reserved = [
    { price: 10_000, deposit: 2000 },
    { price: 5000, deposit: 1000 },
  ]
  const order = soldReserved(reserved, 3000)
  const sums = () => {
    const { realAmount, depositAmount, balanceAmount, getPoint } = detailOf(context, order)
    return { realAmount, depositAmount, balanceAmount, getPoint }
  }
  expect(sums()).toMatchObject({ realAmount: 12_000, depositAmount: 3000, balanceAmount: 12_000 })
  const earned = order.getPoint
  addCase(context, order, given(order, 1, [0]))
  // The bag for 10000 goes with its deposit of 2000, and 5000 less 1000 is left. That is a third
  // of the former 12000, and so are the points.
  expect(sums()).toEqual({ realAmount: 4000, depositAmount: 1000, balanceAmount: 4000, getPoint: earned / 3 })
  // The deposit has paid a part of what he gets for the other bag, so it earns no points.
  addCase(context, order, given(order, 2, [1], { products: [{ id: goods[2]!.id, dealPrice: '4500', count: '1' }] }))
  // 4500 less the 1000 of the deposit is 3500, of which 35 points are a hundredth.
  expect(sums()).toEqual({ realAmount: 4500, depositAmount: 0, balanceAmount: 4500, getPoint: 35 })
})

it('gives back no deposit that was never paid', () => {
  // Only 400 of the deposit and the remaining 3000 were paid, so 3400 goes back rather than the
  // price of 4000.
  const order = soldReserved([{ price: 4000, deposit: 1000 }], 400)
  expect([
    Number(addCase(context, order, given(order, 1, [0])).owed),
    Number(dueOf(order)),
    Number(costOf(order)),
  ]).toEqual([3400, 3000, 0])
})

it('changes a refund until it is paid or its goods come back', () => {
  const order = sold([3000, 1000], 4000)
  const refund = addCase(context, order, given(order, 3, [0, 1], { refund: '400', isDeposit: 2 }))
  const earned = order.getPoint
  // In a change, the amount of a refund is negative. Raising it and lowering it again must end
  // with the same points as before; changes don't pile up.
  for (const amount of [-800, -400]) changeCase(context, refund, { afterSalesAmount: amount })
  expect(order.getPoint).toBe(earned)
  changeCase(context, refund, { afterSalesAmount: -800 })
  // 800 of 4000 is a fifth, so the item for 1000 gives back 800 and, below, the one for 3000 gives
  // back 2400.
  expect(Number(addCase(context, order, given(order, 1, [1])).owed)).toBe(800)
  // One return already rests on these shares, so the amount is fixed now; sending the same amount
  // with a new memo still works.
  expect(() => changeCase(context, refund, { afterSalesAmount: -500 })).toThrow('不可修改')
  changeCase(context, refund, { afterSalesAmount: -800, memo: '五金划痕' })
  expect([refund.memo, Number(addCase(context, order, given(order, 1, [0])).owed)]).toEqual(['五金划痕', 2400])
})

it('refunds first what the customer has paid too much, which lowers no price', () => {
  const order = sold([3000, 1000], 5000)
  const refund = addCase(context, order, given(order, 3, [0, 1], { refund: '600', isDeposit: 2 }))
  // The three sums hang together: what is due is the order's cost plus what is owed.
  const books = () => [refund.owed, costOf(order), dueOf(order)].map(Number)
  expect(books()).toEqual([600, 4000, 4600])
  expect(() => changeCase(context, refund, { afterSalesAmount: -4001 })).toThrow('不可大于')
  expect(books()).toEqual([600, 4000, 4600])
  changeCase(context, refund, { afterSalesAmount: -1200 })
  // Of 1200 the first 1000 were paid too much, and only the other 200 lower the price: 4000
  // becomes 3800.
  expect(books()).toEqual([1200, 3800, 5000])
  expect(Number(addCase(context, order, given(order, 1, [0, 1])).owed)).toBe(3800)
})

it('refunds what was paid too much for an exchange, too', () => {
  const order = sold([1000], 1000)
  const products = [{ id: goods[1]!.id, dealPrice: '1500', count: '1' }]
  const receivablesInfo = { accounts: [{ accountId: account(), amount: '800', colType: 1 }] }
  const exchange = addCase(context, order, given(order, 2, [0], { products, receivablesInfo }))
  addCase(context, order, given(order, 3, [], { refund: '300' }))
  // The exchange cost 500 more but brought in 800. The refund of 300 is laid to it: 500 + 300 are
  // due there, and the sale stays at 1000.
  expect([costOf(order), differenceOf(exchange), dueOf(order)].map(Number)).toEqual([1500, 800, 1000])
})

it('refunds a part of what was given in exchange, as far as it was paid', () => {
  const order = sold([1000], 1000)
  addCase(
    context,
    order,
    given(order, 2, [0], {
      products: [{ id: goods[1]!.id, dealPrice: '1500', count: '1' }],
      receivablesInfo: { accounts: [{ accountId: account(), amount: '300', colType: 1 }] },
    }),
  )
  // 1000 for the sale and 300 for the exchange have come in; a refund can't exceed these 1300,
  // although the bag costs 1500.
  const refund = (amount: string) => addCase(context, order, given(order, 3, [], { refund: amount }))
  expect(() => refund('1300.01')).toThrow('不可大于')
  expect(Number(refund('200').owed)).toBe(200)
  // This 1300 is the price of 1500 less the refund of 200, not the sum that came in.
  expect(soldItems(context.merchant, [order])).toMatchObject([{ good: goods[1]!, revenue: '1300' }])
})

it('lists what is owed for an exchange by its returned goods', () => {
  const order = sold([1000], 1000)
  const products = [{ id: goods[1]!.id, dealPrice: '400', count: '1' }]
  addCase(context, order, given(order, 2, [0], { isDeposit: 2, products }))
  // The filter leaves out 2, the type of an exchange, yet 1000 - 400 = 600 has to be found: the
  // returned goods are a case of their own.
  const select = { orderType: [1, 3, 4], payStatus: [1] }
  const query = { pageIndex: 1, pageSize: 20, keywords: order.showCode, select }
  expect(afterSales['/api/AfterSales/GetAfterSalesList']!(query as never, context)).toMatchObject({
    orderCount: '1/单',
    amount: '600/元',
  })
})

it('asks for no difference any more once the customer has swapped back', () => {
  const order = sold([1000], 1000)
  const swap = (from: number, to: number, dealPrice: string) =>
    addCase(
      context,
      order,
      given(order, 2, [from], { products: [{ id: goods[to]!.id, dealPrice, count: '1' }], shipmentStatus: 1 }),
    )
  const first = swap(0, 1, '1500')
  const receipt = () =>
    saleEvent(
      context,
      goods[1]!.events.find(({ businessId }) => businessId === first.id)!,
    ).receiptStatus
  expect(receipt()).toBe(1)
  // Back on sale without a receipt, so that it can be given in the second swap.
  goods[0]!.status = 3
  // The order has a single line, so place 1 falls back to goods[1], the bag from the first swap.
  swap(1, 0, '1000')
  expect(receipt()).toBeUndefined()
})

it('takes the rest for an exchange that was paid in part', () => {
  const order = sold([1000], 1000)
  // The exchange is paid into another account than the sale, so the order is found under that
  // account only if the list looks at exchanges too.
  const other = context.merchant.accounts.find(({ id }) => id !== account())!
  const before = Number(sumsOfAccount(context.merchant, other.id).receivedAmount)
  const exchange = addCase(
    context,
    order,
    given(order, 2, [0], {
      products: [{ id: goods[1]!.id, dealPrice: '1500', count: '1' }],
      receivablesInfo: { accounts: [{ accountId: other.id, amount: '300', colType: 1 }] },
    }),
  )
  const [line] = exchange.collection!.accounts
  const select = { accountList: [other.id] }
  expect(sales['/api/Order/GetOrderDataList']!({ select, pageIndex: -1 } as never, context)).toMatchObject({
    list: expect.arrayContaining([expect.objectContaining({ orderId: order.id })]),
  })
  // Spreading the old line keeps its id, so 500 replaces the 300 instead of coming on top; the
  // account has grown by 500, not 800.
  changeCase(context, exchange, { receivablesInfo: { accounts: [{ ...line!, amount: '500' }] } })
  expect([
    payStateOf(context.merchant, exchange),
    Number(sumsOfAccount(context.merchant, other.id).receivedAmount) - before,
  ]).toEqual([2, 500])
})

it('gives back all points with the last item', () => {
  const before = pointsOf(context.merchant, customerId)
  // 70 points for three equal items can't be split evenly. The shares have to add up to 70 all the
  // same, so no rounding may be left over after the last return.
  const order = sold([100, 100, 100], 293, 7)
  for (const at of [0, 1, 2]) addCase(context, order, given(order, 1, [at]))
  expect(pointsOf(context.merchant, customerId)).toBe(before)
})

it('swaps an item for a dearer one, whole or not at all', () => {
  const order = sold([1000], 1000)
  const before = Number(sumsOfAccount(context.merchant, account()).receivedAmount)
  const swap = () =>
    given(order, 2, [0], {
      products: [{ id: goods[1]!.id, dealPrice: '1500', count: '1' }],
      shipmentStatus: 1,
      receivablesInfo: { accounts: [{ accountId: account(), amount: '500', colType: 1 }] },
    })
  goods[1]!.soldOn.add('fen')
  expect(() => addCase(context, order, swap())).toThrow('已被95分锁定')
  // The locked bag stops the return of the other one as well: no half of the swap is left in the
  // order.
  expect(order.cases).toEqual([])
  goods[1]!.soldOn.clear()
  const exchange = addCase(context, order, swap())
  // The old bag is in stock, the new one is sold, and the difference is paid. An exchange consists
  // of two cases, and other leads to the second.
  expect([goods[0]!.status, goods[1]!.status, payStateOf(context.merchant, exchange), exchange.other!.kind]).toEqual([
    1, 4, 2, 4,
  ])
  expect(
    saleEvent(
      context,
      goods[0]!.events.find(({ type }) => type === GoodBusinessRecordType.EXCHANGE)!,
    ),
  ).toMatchObject({ receiptStatus: 2 })
  expect(Number(sumsOfAccount(context.merchant, account()).receivedAmount) - before).toBe(500)
  expect(soldItems(context.merchant, [order])).toMatchObject([{ good: goods[1]!, revenue: '1500' }])
  // The second case can't be changed by itself; changes go through the exchange, which hands its
  // memo on, as below.
  expect(() => changeCase(context, exchange.other!, {})).toThrow('换货单')
  expect(() =>
    changeCase(context, exchange, {
      receivablesInfo: { accounts: [{ accountId: account(), amount: '500', colType: 1 }] },
    }),
  ).toThrow('已收款')
  changeCase(context, exchange, { memo: '换大一号' })
  expect([exchange.memo, exchange.other!.memo]).toEqual(['换大一号', '换大一号'])
})

it('pays the owner of an item once, however often it is sold', () => {
  // These values make the bag a consigned one: its owner is owed 700.5 once it is sold.
  Object.assign(goods[0]!, { productSource: '3', costPrice: '700.5' })
  const owner = goods[0]!.productProvider
  const waits = () => waitingItems(context.merchant).some(({ good }) => good === goods[0])
  const form = (order: Order) => ({
    customerId: owner,
    operateInfo: undefined,
    operateId: undefined,
    settlementDate: '2026-12-24',
    customerAccount: '',
    memo: '',
    products: [{ id: goods[0]!.id, orderNo: order.id, saleType: 1, count: '1' }],
    settlementAmount: 700.5,
  })

  const first = sold([1000], 1000)
  expect(() => createSettlement(context, { ...form(first), customerId })).toThrow('不属于该客户')
  expect(() => createSettlement(context, { ...form(first), settlementAmount: 700 })).toThrow('合计有误')
  const open = createSettlement(context, form(first))
  const costIsFixed = () => isSettled(context.merchant, goods[0]!)
  expect([waits(), costIsFixed(), open.payment.receivable]).toEqual([false, true, '700.5'])
  expect(() => createSettlement(context, form(first))).toThrow('已结款')
  // The return comes while the settlement is still open, so nothing is owed, the cost is no longer
  // fixed, and the settlement counts as cancelled.
  receiveReturn(context, addCase(context, first, given(first, 1, [0])))
  expect([waits(), costIsFixed(), open.payment.receivable]).toEqual([false, false, '0'])
  expect(() => cancelSettlement(context, open, [goods[0]!.id])).toThrow('已取消')

  goods[0]!.status = 3
  const second = sold([1100], 1100)
  const paid = createSettlement(context, form(second))
  payDocument(
    context,
    openPayments(context.merchant).find(({ id }) => id === paid.id)!,
  )
  expect(goods[0]!.payment).toBe(paid.payment)
  expect(() => cancelSettlement(context, paid, [goods[0]!.id])).toThrow('已付款')
  receiveReturn(context, addCase(context, second, given(second, 1, [0])))
  goods[0]!.status = 3
  sold([1200], 1200)
  expect(waits()).toBe(false)
})

it('owes for goods as long as they are sold, whatever becomes of their order', () => {
  const [one, other] = goods as [Good, Good]
  const bags = { productSource: '3', costPrice: '700', productProvider: one.productProvider, payment: undefined }
  for (const good of [one, other]) Object.assign(good, bags, { productCount: 5 })
  const settled = (order: Order) =>
    createSettlement(context, {
      customerId: one.productProvider,
      operateInfo: undefined,
      operateId: undefined,
      settlementDate: '2026-12-24',
      customerAccount: '',
      memo: '',
      settlementAmount: 700 * order.lines.length,
      products: order.lines.map(({ good }) => ({ id: good.id, orderNo: order.id, saleType: 1, count: '1' })),
    })
  // Goods are compared by identity, and taken from the order's lines rather than from goods: of
  // several pieces, the one sold has a record of its own.
  const waits = ({ lines }: Order) =>
    lines.map(({ good }) => waitingItems(context.merchant).some((item) => item.good === good))

  const order = sold([1000, 900], 1900)
  const open = settled(order)
  const save = (...prices: string[]) =>
    changeSale(context, order, {
      ...order,
      saleChannel2Id: order.channelId,
      products: order.lines.map(({ good }, at) => ({ id: good.id, dealPrice: prices[at], count: '1' })),
      receivables: '1900',
      receivablesInfo: {},
    } as never)
  // Saving the same prices is no change and passes; below, 800 instead of 900 is refused.
  save('1000', '900')
  addCase(context, order, given(order, 1, [0]))
  expect(() => save('1000', '800')).toThrow('成交价不可修改')
  // The returned bag no longer counts: 1400 has become 700.
  expect(open.payment.receivable).toBe('700')
  const second = order.lines[1]!.good
  cancelSettlement(context, open, [second.id])
  // The first came back and is not owed for; the second is still sold, so without its settlement
  // it waits again.
  expect(waits(order)).toEqual([false, true])
  expect(
    saleEvent(
      context,
      second.events.find(({ type }) => type === GoodBusinessRecordType.SETTLEMENT)!,
    ),
  ).toMatchObject({ paymentStatus: 3, orderStatus: 3 })

  const undone = sold([1000], 1000)
  const owed = settled(undone)
  unship(context, undone)
  cancelSale(context, undone, true)
  expect(owed.payment.receivable).toBe('0')

  const kept = sold([1000], 1000)
  const paid = settled(kept)
  payDocument(
    context,
    openPayments(context.merchant).find(({ id }) => id === paid.id)!,
  )
  expect(waits(sold([1100], 1100))).toEqual([true]) // another piece
  unship(context, kept)
  cancelSale(context, kept, true)
  const [{ good: own }] = kept.lines as [Order['lines'][0]]
  // sold starts at goods[0], so the paid piece has to be put there to be the one that is sold.
  goods[0] = own
  expect(waits(sold([1100], 1100))).toEqual([false]) // the shop's own now
})

/** Pays the owner of the first item for sold pieces. */
function settle(order: Order, count: string, settlementAmount: number) {
  const [{ good }] = order.lines as [Order['lines'][0]]
  const settlement = createSettlement(context, {
    customerId: good.productProvider,
    operateInfo: undefined,
    operateId: undefined,
    settlementDate: '2026-12-24',
    customerAccount: '',
    memo: '',
    settlementAmount,
    products: [{ id: good.id, orderNo: order.id, saleType: 1, count }],
  })
  payDocument(
    context,
    openPayments(context.merchant).find(({ id }) => id === settlement.id)!,
  )
  return settlement
}
/** One of three consigned pieces was sold, and its owner paid for it, before it came back. */
function paidPieceAmong() {
  const [good] = goods as [Good]
  Object.assign(good, { productSource: '3', costPrice: '700', productCount: 3 })
  // Selling one of three splits it off: the order's line holds the sold piece, and goods[0] keeps
  // the other two. The piece stays separate after its return, which lets the tests tell them
  // apart.
  const order = sold([1000], 1000)
  settle(order, '1', 700)
  receiveReturn(context, addCase(context, order, given(order, 1, [0])))
  return { others: good, own: order.lines[0]!.good }
}

it('owes for what is sold, but not for the piece that had been paid for and came back', () => {
  const { own } = paidPieceAmong()
  own.status = 3
  const waits = (order: Order) =>
    waitingItems(context.merchant)
      .filter((item) => item.order === order)
      .map(({ count }) => count)
  // Two pieces at 1000 each. Both are owed for, since the earlier payment covered the third piece
  // only.
  const others = sold([1000], 2000, 0, 2)
  expect(waits(others)).toEqual([2])
  expect(settle(others, '2', 1400).payment.receivable).toBe('1400')
  goods[0] = own
  expect(waits(sold([1000], 1000))).toEqual([])
})

it('asks the owner for his money back only with the piece that he was paid for, as forms say before', () => {
  const { own, others } = paidPieceAmong()
  const back = (good: Good, count: number) => {
    const products = [{ id: good.id, count: String(count) }]
    const values = { customerId: good.productProvider, returnTime: '', reason: 4, memo: '', shipmentStatus: 2 }
    // isPaidFor is asked before the return is booked, as the array is filled from left to right.
    // Both have to agree: false with 0 for the two others, true with 700 for the paid piece.
    return [isPaidFor(good), returnGoods(context, { ...values, products }).due]
  }
  expect([back(others, 2), back(own, 1)]).toEqual([
    [false, '0'],
    [true, '700'],
  ])
})

it('books the small money, and leaves alone what has come or gone', () => {
  const [expense, income] = [1, 2].map((kind) => context.merchant.dailyTypes.find((type) => type.kind === kind)!.id)
  const form = { shopId: context.merchant.shops[0]!.shopId, date: '2026-12-24', remark: '', imgList: [] }
  const before = Number(sumsOfAccount(context.merchant, account()).receivedAmount)
  const came = addDaily(context, {
    ...form,
    ieType: 2,
    typeId: income!,
    amount: '200',
    receivablesInfo: { accounts: [{ accountId: account(), amount: '200', colType: 1 }] },
  })
  expect(Number(sumsOfAccount(context.merchant, account()).receivedAmount) - before).toBe(200)
  expect(() => changeDaily(context, came, { ...form, ieType: 2, typeId: income!, amount: '300' })).toThrow('已收款')
  expect(() => addDaily(context, { ...form, ieType: 1, typeId: income!, amount: '5' })).toThrow('分类')
  const open = addDaily(context, { ...form, ieType: 1, typeId: expense!, amount: '5' })
  // The expense is unpaid, so its amount may change, and what has to be paid follows it.
  changeDaily(context, open, { ...form, ieType: 1, typeId: expense!, amount: '7.5' })
  expect(open.payment!.receivable).toBe('7.5')

  // An income of 80, of which amount has been received. colSetAccId names the line to change; in a
  // first save there is none yet.
  const part = (amount: string, colSetAccId?: number) => ({
    ...form,
    ieType: 2 as const,
    typeId: income!,
    amount: '80',
    receivablesInfo: { accounts: [{ accountId: account(), amount, colType: 1 as const, colSetAccId }] },
  })
  const half = addDaily(context, part('50'))
  const line = half.collection!.accounts[0]!.colSetAccId
  const used = context.merchant.accounts.find(({ id }) => id === account())!
  used.status = 2
  // A frozen account takes no more money, and the refusal leaves the entry whole: its amount is
  // still 80, not 90.
  expect(() => changeDaily(context, half, { ...part('70', line), amount: '90' })).toThrow('已冻结')
  expect(half.amount).toBe('80')
  changeDaily(context, half, { ...part('50', line), remark: '尾款下周' })
  used.status = 1
  changeDaily(context, half, part('80', line))
  // 200 from the first income and 80 from this one; the 50 was replaced, not added to.
  expect(Number(sumsOfAccount(context.merchant, used.id).receivedAmount) - before).toBe(280)
})

it('keeps an entry of the daily book as long as some of its money has come or gone', () => {
  const { merchant } = context
  // Without received no receivablesInfo is sent at all, which differs from an empty list: the
  // first leaves the money as it is, the second takes it back.
  const form = (ieType: 1 | 2, received?: string[]) => ({
    ieType,
    typeId: merchant.dailyTypes.find(({ kind }) => kind === ieType)!.id,
    shopId: merchant.shops[0]!.shopId,
    date: '2026-12-24',
    amount: '80',
    remark: '',
    imgList: [],
    ...(ieType === 1 && { account: '' }),
    ...(received && {
      receivablesInfo: { accounts: received.map((amount) => ({ accountId: account(), amount, colType: 1 as const })) },
    }),
  })
  const received = () => Number(sumsOfAccount(merchant, account()).receivedAmount)
  const before = received()

  const income = addDaily(context, form(2, ['50']))
  expect(() => removeDaily(context, income)).toThrow('该收入已收款¥50，不可删除')
  changeDaily(context, income, form(2)) // what isn't sent stays
  expect([merchant.dailyEntries.includes(income), received() - before]).toEqual([true, 50])
  // The empty list sets what was received to 0, and only then can the entry be removed.
  changeDaily(context, income, form(2, []))
  expect(income.log[0]!.contents).toContainEqual({ label: '已收款', content: '50改为0' })
  removeDaily(context, income)
  expect([merchant.dailyEntries.includes(income), received() - before]).toEqual([false, 0])

  const expense = addDaily(context, form(1))
  payDocument(
    context,
    openPayments(merchant).find(({ id }) => id === expense.id)!,
  )
  expect(() => removeDaily(context, expense)).toThrow('该支出已付款¥80，不可删除')
})

it('shows accounts by name to who collects money, their sums and the daily book only to whom they concern', async () => {
  const ask = await openSandbox()('sales')
  const {
    list: [first],
  } = (await ask('SettlementAccount/GetSettlementAccountList')).data
  expect(first).toMatchObject({ name: expect.any(String), receivedAmount: '***', amountPaid: '***' })
  // The id belongs to an entry of the seeded world, so the refusal below isn't about one that was
  // made up.
  const [entry] = context.merchant.dailyEntries
  for (const [path, id] of [
    ['SettlementAccount/GetSettlementAccountDetails', first.id],
    ['DailyExpense/SaveExpenseInfo', entry!.id],
    ['DailyExpense/DelExpenseInfo', entry!.id],
  ])
    expect(await ask(path, { id })).toMatchObject({ code: 100401 })
})

it('tells of a cost how it was paid, and takes it from the account', () => {
  const [good] = goods as [Good]
  const paidBefore = Number(sumsOfAccount(context.merchant, account()).amountPaid)
  const form = { productId: good.id, typeId: context.merchant.entries.costTypes[0]!.id, amount: '260', account: '' }
  costs['/api/OtherCost/AddOtherCostInfo']!(form as never, context)
  const { id } = good.otherCosts.at(-1)!
  const detail = () => costs['/api/OtherCost/GetOtherCostDetails']!({ id } as never, context)
  expect(detail()).toMatchObject({ payStatus: 1, payInfo: { totalCollectionAmount: 0 } })
  payDocument(
    context,
    openPayments(context.merchant).find((document) => document.id === id)!,
  )
  expect(detail()).toMatchObject({ payStatus: 2, payInfo: { totalCollectionAmount: 260 } })
  expect(Number(sumsOfAccount(context.merchant, account()).amountPaid)).toBe(paidBefore + 260)
})

it("leaves the cost of an appraisal to the appraisal's own page", () => {
  const order = context.merchant.services.find(({ items, payment }) => items[0]!.good && payment)!
  const [{ good, cost }] = order.items as [(typeof order.items)[0]]
  const typeId = context.merchant.entries.costTypes[0]!.id
  const given = { id: order.id, typeId, amount: '1', account: '', date: '2026-12-24', remark: '', imgList: [] }
  for (const operation of ['DelOtherCostInfo', 'SaveOtherCostInfo'])
    expect(() => joined(costs)[`/api/OtherCost/${operation}`]!(given as never, context)).toThrow('请在单据中修改')
  // Both were refused, so the cost still has its own amount and not the 1 that was sent.
  expect(good!.otherCosts).toMatchObject([{ id: order.id, amount: cost }])
})

it.each(['name', 'keyWords'])('finds accounts by their %s, as their page and the picker ask', async (key) => {
  const boss = await openSandbox()('boss')
  const { data } = await boss('SettlementAccount/GetSettlementAccountList', {
    pageIndex: 1,
    pageSize: 20,
    [key]: '静安',
  })
  // The same word has to work under either key, and the list must hold this one account and no
  // other.
  expect(data.list).toMatchObject([{ name: '静安旗舰店' }])
})
