/*
 * Calls the store's functions directly, without requests, to check where money and goods go when
 * reservations and searches are billed, changed, cancelled, returned or exchanged. Most tests
 * reserve bags with book, bill them one by one with buy at 9000 each, undo something and compare
 * what goes back with what came in. A deposit is shared by the sales of its reservation, so a
 * surplus or shortfall must count once, whichever sale is undone first. The context, the bags and
 * the customer are shared variables, set anew before each test.
 */
import Big from 'big.js'
import { beforeEach, expect, it } from 'vitest'
import type { CollectionLine } from '@/models/collection'
import { isInUse } from '@/models/in-use'
import { detailOf } from './areas/order'
import { moneyOf } from './areas/reservation'
import { addCase, payStateOf } from './store/after-sales'
import { Refusal } from './store/context'
import {
  type Deposit,
  cancelDeposit,
  changeReservation,
  setFoundGood,
  reserve,
  createSourcing,
  restartSourcing,
  stateOf,
} from './store/deposits'
import { type Good, goodsOf, holdsOf, isFree, isHeld } from './store/goods'
import { payByCode, payOut, pointsOf, walletOf } from './store/money'
import { receiptOf, settleReturn, stillOpen, wholeReceiptOf } from './store/open-money'
import type { Order } from './store/orders'
import { cancelSale, sell, ship } from './store/sales'
import { seededWorld } from './seed/world'

const frozen = '110002'
let context: Parameters<typeof reserve>[0]
/**
 * These stay undefined until the setup before each test has run, which is why they are used with
 * an exclamation mark.
 */
let [one, other, third]: Good[] = []
/** He has money in his wallet. */
let customerId: string
beforeEach(() => {
  const world = seededWorld()
  const merchant = world.merchants[0]!
  // The world is built anew because the tests change goods, wallets and reservations in place. The
  // three bags picked next are free and single pieces, so a sale of one uses it up.
  context = { world, merchant, user: merchant.employees[0]!, token: '' }
  ;[one, other, third] = goodsOf(merchant).filter((good) => isFree(good) && good.productCount === 1)
  // The reservations below take up to 1000 from the wallet, so a customer with less would make
  // them fail.
  customerId = merchant.customers.find((customer) => walletOf(merchant, customer.customerId).gte(1000))!.customerId
  merchant.customers.find((customer) => customer.customerId === frozen)!.status = 2
})

const cash = (amount: number) => ({
  accountId: context.merchant.accounts[0]!.id,
  amount: String(amount),
  colType: 1 as const,
})
/**
 * Money by code has not come in yet when it is booked: it needs an account with a code, and counts
 * only once the code is paid.
 */
const code = (amount: number) => ({
  accountId: context.merchant.accounts.find((account) => account.code)!.id,
  amount: String(amount),
  colType: 2 as const,
})
/**
 * Reserves one piece of each good at an agreed 9000. The receipt is what is really paid and may
 * differ from depositPrice times the number of goods, which is how the tests make deposits too
 * high or too low. Fields in more are spread last and replace the others.
 */
function book(
  goods: Good[],
  depositPrice: number,
  receipt: { accounts?: Pick<CollectionLine, 'accountId' | 'amount' | 'colType'>[]; walletAmount?: number },
  more = {},
) {
  const products = goods.map(({ id }) => ({ id, count: 1, depositPrice, estimatePrice: 9000, sellPrice: 10000 }))
  const sums = { estimateAmount: 9000 * goods.length, depositAmount: depositPrice * goods.length }
  return reserve(context, {
    customerId,
    shopId: context.merchant.shops[0]!.shopId,
    saleChannel2Id: '101',
    memo: '',
    products,
    ...sums,
    receiptInfo: receipt,
    ...more,
  } as never)
}
/**
 * Bills one piece for 9000. The argument paid is the share of the deposit set against the price,
 * not what was collected of it, while rest is the cash brought now. The stated receivables stay at
 * 9000 - paid even if rest differs, so a sale can be paid short or over.
 */
const buy = (deposit: Deposit, good: Good, paid: number, rest = 9000 - paid) =>
  sell(context, {
    customerId,
    shopId: deposit.shopId,
    saleChannel2Id: '101',
    shipmentStatus: 2,
    products: [{ id: good.id, dealPrice: '9000', count: '1' }],
    dealAmount: '9000',
    depositAmount: String(paid),
    receivables: String(9000 - paid),
    [deposit.kind === 'booked' ? 'bookedOrderId' : 'depositMatchId']: deposit.id,
    receivablesInfo: { accounts: [cash(rest)] },
  })
const wallet = () => Number(walletOf(context.merchant, customerId))

it('sells a reserved bag for the price that was agreed on then, without an adjustment', () => {
  // The agreed price must differ from the price on the bag, or the missing adjustment would prove
  // nothing.
  expect(one!.sellPrice).not.toBe('9000')
  const [deal] = detailOf(context, buy(book([one!], 500, {}), one!, 500)).price!
  expect(deal!.children!.map(({ amount }) => amount)).toEqual([9000, 0])
})

it('bills one of two reserved bags and gives back the deposit of the other', () => {
  const before = wallet()
  const deposit = book([one!, other!], 500, { accounts: [cash(1000)] })
  expect(() => book([third!, one!], 1, {})).toThrow('已被预订')
  // The refusal over the first bag must not leave the third one held: a reservation takes all its
  // goods or none.
  expect(isHeld(third!)).toBe(false)
  buy(deposit, one!, 500)
  expect([stateOf(deposit), one!.status, holdsOf(other!)]).toEqual([2, 4, ['booked']])
  cancelDeposit(context, deposit, { isDeposit: 1 })
  // Of the 1000 that came, 500 went into the sale and the other 500 returns to the wallet.
  expect([stateOf(deposit), wallet() - before, isHeld(other!)]).toEqual([3, 500, false])
  expect(() => cancelDeposit(context, deposit, { isDeposit: 1 })).toThrow(Refusal)
})

it.each([
  ['takes what is missing off', 500, 8500, 0],
  ['takes what is missing off', 500, 8500, 1],
  ['adds what was paid too much', 1300, 9300, 0],
  ['adds what was paid too much', 1300, 9300, 1],
])('%s once (%s), whichever of two reserved bags comes back first', (_, paid, wanted, first) => {
  const deposit = book([one!, other!], 500, { accounts: [cash(paid)] })
  const sales = [buy(deposit, one!, 500), buy(deposit, other!, 500)]
  // Settles both sales in either order. With 500 paid of 1000, 500 + 8500 + 8500 = 17500 came in,
  // so the first one back gets 8500 and the second 9000. With 1300 paid, 18300 came in and the
  // first gets 9300.
  const back = [first, 1 - first].map((at) => Number(settleReturn(context.merchant, sales[at]!, Big(9000))))
  expect(back).toEqual([wanted, 9000])
})

it('leaves a missing deposit to the bag that stays when the other comes back unpaid', () => {
  const deposit = book([one!, other!], 500, { accounts: [cash(200)] })
  const sales = [buy(deposit, one!, 500, 1), buy(deposit, other!, 500, 8500)]
  // 100 of the first one's price was refunded before, so that more is open for it than it is worth.
  const back = [8900, 9000].map((worth, at) => Number(settleReturn(context.merchant, sales[at]!, Big(worth))))
  // In all 200 + 1 + 8500 = 8701 came, and 100 of it was refunded before. The first bag leaves its
  // remaining money to the one that stays, so nothing goes back for it and 8601 for the other.
  expect(back).toEqual([0, 200 + 1 + 8500 - 100])
})

it.each([
  ['asks for nothing that was paid with the deposit', 7700, 2],
  ['asks for the rest', 7600, 5],
])('%s', (_, rest, receipt) => {
  // The deposit was 500 but 1300 came, so 800 too much counts towards the price: 1300 + 7700
  // covers 9000, while 1300 + 7600 leaves 100 open.
  const sale = buy(book([one!], 500, { accounts: [cash(1300)] }), one!, 500, rest)
  expect([receiptOf, wholeReceiptOf].map((state) => state(context.merchant, sale))).toEqual([receipt, receipt])
})

it('takes the difference of an exchange for paid where the deposit was too high', () => {
  const sale = buy(book([one!], 500, { accounts: [cash(1300)] }), one!, 500)
  sale.parcel.done = true
  const exchange = addCase(context, sale, {
    orderId: sale.id,
    afterSalesType: 2,
    returnProducts: [{ id: one!.id, count: '1' }],
    products: [{ id: other!.id, dealPrice: '9600', count: '1' }],
    isDeposit: 2,
    receivablesInfo: { accounts: [] },
  })
  // The new bag costs 600 more, and no money is brought for it. The sale already holds 1300 + 8500
  // = 9800, so the 800 too much covers the difference.
  expect(payStateOf(context.merchant, exchange)).toBe(2)
})

it('earns points in an exchange only for what was paid beside the deposit', () => {
  // This reads before, which is declared further down, so it can't be called until that line has
  // run. The points are read after the reservation is made, so the difference holds what the sale
  // and its exchanges earn.
  const earned = (sale: Order) => [sale.getPoint, pointsOf(context.merchant, sale.customerId) - before]
  const deposit = book([one!], 5000, { accounts: [cash(5000)] })
  const before = pointsOf(context.merchant, deposit.customerId)
  const sale = buy(deposit, one!, 5000, 4000)
  const own = sale.getPoint
  expect(earned(sale)).toEqual([own, own])
  sale.parcel.done = true
  const exchange = (given: string, taken: string, dealPrice: string) =>
    addCase(context, sale, {
      orderId: sale.id,
      afterSalesType: 2,
      returnProducts: [{ id: given, count: '1' }],
      products: [{ id: taken, dealPrice, count: '1' }],
      isDeposit: 1,
      receivablesInfo: { accounts: [] },
    })
  // A price of 9001 leaves 4001 beside the deposit of 5000, and the one extra earns no further
  // point.
  exchange(one!.id, other!.id, '9001')
  expect(earned(sale)).toEqual([own, own])
  // Now 13001 - 5000 = 8001 lie beside the deposit, about twice the 4000 of the sale, so the
  // points double.
  exchange(other!.id, third!.id, '13001') // 4000 more
  expect(earned(sale)).toEqual([2 * own, 2 * own])
})

// Two bags for 9000 each, with deposits of 500 each.
it.each([
  ['that needs it', 1800, [7700, 8500], [2, 2], [9000, 9000]],
  ['that is only there later', 1800, [8500, 7700], [2, 2], [9000, 9000]],
  ['of which less is open', 1800, [1, 7700], [5, 2], [501, 9000]],
  ['that was there first, if as much is open', 1800, [7700, 7700], [2, 5], [9000, 8200]],
  ['and the rest for the other one', 1800, [8000, 8000], [2, 5], [9000, 8800]],
  ['of which nobody needs it', 1800, [8500, 8500], [2, 2], [9800, 9800]],
  ['that was paid together with the other one', 1000, [16999, 1], [2, 2], [9000, 9000]],
  ['with which the missing deposit came', 600, [8900, 8500], [2, 2], [9000, 9000]],
])('counts what was paid too much for a reservation once, for the sale %s', (_, came, paid, receipts, back) => {
  // Either bag comes back first, each time from a new reservation. In the case of 1800 with 8000
  // paid twice, 800 came too much: the first sale lacks 500 and takes it, the second gets the
  // other 300 and stands at 500 + 8000 + 300 = 8800. If neither lacks anything, the 800 goes with
  // whichever is returned first, giving 9800.
  for (const at of [0, 1]) {
    const deposit = book([one!, other!], 500, { accounts: [cash(came)] })
    const sales = [one!, other!].map((good, index) => buy(deposit, good, 500, paid[index]))
    const states = () => sales.map((sale) => receiptOf(context.merchant, sale))
    expect(states()).toEqual(receipts)
    expect(Number(settleReturn(context.merchant, sales[at]!, Big(9000)))).toBe(back[at])
    // Settling one return must not reopen the other sale or make it look paid.
    expect(states()[1 - at]).toBe(receipts[1 - at])
    // The bags have to be free again, or the next round could not reserve them.
    for (const sale of sales) cancelSale(context, sale, false, '招商银行 1')
  }
})

it.each([
  [1800, 7700, 500],
  [1800, 8000, 800],
  [1800, 8500, 1300],
  [600, 8900, 500],
])('gives back with a deposit what the sale of the other bag doesn’t need (%s, %s)', (came, paid, back) => {
  const deposit = book([one!, other!], 500, { accounts: [cash(came)] })
  const sale = buy(deposit, one!, 500, paid)
  cancelDeposit(context, deposit, { isDeposit: 2, account: '招商银行 1' })
  // With 1800 and 8000 the sale lacks 500 and takes it from the 800 too much, so 500 + 300 = 800
  // goes back. With 600 and 8900 the sale brought 400 more than its 8500 and needs just 100 of the
  // deposit, so 500 goes back.
  expect([Number(deposit.refund!.receivable), receiptOf(context.merchant, sale)]).toEqual([back, 2])
})

it('asks for no more for a sale when another bag of its reservation is cancelled', () => {
  const deposit = book([one!, other!, third!], 500, {})
  const sale = buy(deposit, one!, 500, 7400)
  buy(deposit, other!, 500, 8600) // 100 too much
  const open = () => Number(stillOpen(context.merchant, sale))
  // No deposit came at all, so 9000 - 7400 = 1600 is open. The other sale's 100 too much goes
  // towards its own missing deposit and doesn't lower this, neither before nor after the third bag
  // is cancelled.
  expect(open()).toBe(1600)
  cancelDeposit(context, deposit, { isDeposit: 1 })
  expect(open()).toBe(1600)
})

it('gives back for the second bag what came for it, not what had come too much for the first', () => {
  const deposit = book([one!, other!], 200, {})
  const bring = (good: Good, paid: number) => {
    const order = buy(deposit, good, 200, paid)
    ship(context, order)
    const returnProducts = order.lines.map(({ good: { id }, count }) => ({ id, count: String(count) }))
    return addCase(context, order, { orderId: order.id, afterSalesType: 1, isDeposit: 1, returnProducts, products: [] })
      .owed
  }
  // The first bag is sold and returned before the second is sold. The first had 100 above its
  // 8800, the second 67 less than that; each gets back exactly what was paid for it, without a
  // deduction for the earlier 100.
  expect([bring(one!, 8900), bring(other!, 8733)]).toEqual(['8900', '8733'])
})

it('leaves a sale paid when the one is cancelled with which its money came, and the other way round', () => {
  for (const [first, second] of [
    [0, 1],
    [1, 0],
  ] as const) {
    const deposit = book([one!, other!], 500, { accounts: [cash(1000)] })
    // The first sale brings 8499 more than its 8500, just what the second lacks beside its 1.
    // Together with the deposit 18000 came, enough for 9000 each.
    const sales = [buy(deposit, one!, 500, 16999), buy(deposit, other!, 500, 1)]
    cancelSale(context, sales[first]!, false, '招商银行 1')
    // Cancelling one may take back no more than its own 9000, so the other stays fully paid even
    // if its money had come with the cancelled sale.
    expect(receiptOf(context.merchant, sales[second]!)).toBe(2)
    cancelSale(context, sales[second]!, false, '招商银行 1')
    expect(sales.map(({ refund }) => refund?.receivable)).toEqual(['9000', '9000'])
  }
})

it('gives back no more than has come, and to the wallet what it has paid', () => {
  const before = wallet()
  const deposit = book([one!], 2000, { accounts: [cash(300), code(700)], walletAmount: 1000 })
  // The wallet pays at once when the reservation is made, unlike the code, which is still waiting.
  expect(before - wallet()).toBe(1000)
  const [, open] = deposit.collection.accounts
  const number = open!.settlementAccountNo
  open!.qrExpiresTime = '2026-01-01T00:00:00'
  expect(() => payByCode([deposit.collection], number)).toThrow('已超24小时')
  cancelDeposit(context, deposit, { isDeposit: 2, account: '招商银行 1' })
  // Of 2000 only 300 in cash and 1000 from the wallet came, as the code for 700 was never paid.
  // The wallet has its part back on cancelling, before payOut is called.
  expect([wallet(), deposit.refund]).toMatchObject([
    before,
    { receivable: '1300', walletAmount: '1000', account: '招商银行 1' },
  ])
  expect(moneyOf(context, deposit)).toMatchObject({ depositAmount: 2000, receiptStatus: 5, refundAmount: 1300 })
  expect(deposit.refund!.operatorDate).toBe('')
  payOut(context, deposit.refund!)
  // Paying out settles the remaining 1300 - 1000 = 300 to the account and sets the date, which was
  // empty until then.
  expect(deposit.refund!).toMatchObject({ accounts: [{ amount: '300' }], operatorDate: expect.stringContaining(':') })
  expect(() => payByCode([deposit.collection], number)).toThrow('收款码不存在')
})

it('returns the deposit with a cancelled sale', () => {
  const before = wallet()
  const deposit = book([one!], 2000, { accounts: [cash(2000)] })
  cancelSale(context, buy(deposit, one!, 2000), true)
  // The whole 9000 lands in the wallet, 2000 of deposit and 7000 paid with the sale, though all of
  // it came in cash.
  expect([stateOf(deposit), wallet() - before, one!.status, isHeld(one!)]).toEqual([4, 9000, 3, false])
})

it('gives the wallet back its part of the deposit with a cancelled sale, wherever the rest goes', () => {
  const before = wallet()
  const sale = buy(book([one!], 1000, { accounts: [cash(300)], walletAmount: 700 }), one!, 1000)
  cancelSale(context, sale, false, '招商银行 1')
  // The 700 from the wallet returns there even though an account is named for the rest. The sale's
  // receivable leaves it out: 300 + 8000 = 8300.
  expect([wallet(), sale.refund?.receivable]).toEqual([before, '8300'])
})

it('asks once for what goes back with a cancelled sale', () => {
  const deposit = book([one!, other!], 500, { accounts: [cash(1000)] })
  const sale = buy(deposit, one!, 500)
  cancelSale(context, sale, false)
  expect([sale.refund?.receivable, moneyOf(context, deposit).refundStatus]).toEqual(['9000', 3])
  cancelDeposit(context, deposit, { isDeposit: 2, account: '招商银行 1' })
  // The amount of 1000 covers both halves of the deposit, but 500 was already asked for within the
  // sale's 9000, so this refund asks for the other 500 only.
  expect(moneyOf(context, deposit)).toMatchObject({ refundAmount: 1000, refundStatus: 1, payInfo: { receivable: 500 } })
  payOut(context, deposit.refund!)
  expect(moneyOf(context, deposit).refundStatus).toBe(2)
})

it('changes what waits, never what was billed, and in the end gives back all that came', () => {
  const before = wallet()
  const deposit = book([one!, other!], 400, { walletAmount: 800 })
  // The wallet amount stays at 800 whatever the prices are, so lowering a deposit here leaves
  // money that no bag accounts for.
  const change = (...prices: number[]) =>
    changeReservation(context, deposit, {
      ...deposit,
      customer: { id: customerId },
      saleChannel2Id: '101',
      products: [one!, other!].map(({ id }, at) => ({ id, count: 1, depositPrice: prices[at], estimatePrice: 9000 })),
      estimateAmount: 18000,
      depositAmount: prices[0]! + prices[1]!,
      receiptInfo: { walletAmount: 800 },
    } as never)
  const sale = buy(deposit, one!, 400)
  expect(() => change(300, 400)).toThrow('已开单，不可修改')
  change(400, 100)
  cancelDeposit(context, deposit, { isDeposit: 1 })
  // After the change the waiting bag accounts for only 100, but 400 of the 800 must return, as the
  // sale uses 400.
  expect(before - wallet()).toBe(400) // the deposit for the sold bag: nobody counts on the rest
  cancelSale(context, sale, false)
  expect(wallet()).toBe(before)
})

it('keeps its customer once a part is sold: nobody else gets the deposit back', () => {
  // The parameter one hides the bag of the same name within this condition.
  const stranger = context.merchant.customers.find((one) => one.customerId !== customerId && isInUse(one))!.customerId
  const deposit = book([one!, other!], 400, { walletAmount: 800 })
  const form = {
    ...deposit,
    customer: { id: stranger },
    saleChannel2Id: '101',
    products: [one!, other!].map(({ id }) => ({ id, count: 1, depositPrice: 400, estimatePrice: 9000 })),
    estimateAmount: 18000,
    depositAmount: 800,
    receiptInfo: { walletAmount: 0 },
  } as never
  buy(deposit, one!, 400)
  expect(() => changeReservation(context, deposit, form)).toThrow('不可更换客户')
  // The variable is what buy sends as the customer, so changing it tries to bill the second bag to
  // somebody else.
  customerId = stranger
  expect(() => buy(deposit, other!, 400)).toThrow('客户已更换')
})

it.each<[string, (sale: ReturnType<typeof buy>) => unknown]>([
  ['cancelled', (sale) => cancelSale(context, sale, true)],
  [
    'returned',
    (sale) => {
      sale.parcel.done = true
      const returnProducts = [{ id: one!.id, count: '1' }]
      addCase(context, sale, { orderId: sale.id, afterSalesType: 1, returnProducts, products: [], isDeposit: 1 })
    },
  ],
])('gives the wallet its part back once, also if the reservation is edited after its sale was %s', (_, undo) => {
  const deposit = book([one!, other!], 400, { accounts: [cash(400)], walletAmount: 400 })
  undo(buy(deposit, one!, 400))
  const form = {
    ...deposit,
    customer: { id: customerId },
    saleChannel2Id: '101',
    products: [{ id: other!.id, count: 1, depositPrice: 400, estimatePrice: 9000 }],
    estimateAmount: 9000,
    depositAmount: 400,
    receiptInfo: { accounts: deposit.collection.accounts, walletAmount: 0 },
  }
  // The undone sale has already given the wallet its part. Lowering the wallet amount from 400 to
  // 0 would count it as given back again, so the edit is refused.
  expect(() => changeReservation(context, deposit, form as never)).toThrow('钱包抵扣不可减少')
})

it.each<[string, object]>([
  ['定金合计有误', { depositAmount: 1 }],
  ['预计成交价合计有误', { estimateAmount: 1 }],
  ['客户钱包余额不足', { receiptInfo: { walletAmount: 1_000_000 } }],
  ['请选择所属门店', { shopId: '' }],
  ['已冻结', { customerId: frozen }],
])('refuses a reservation whole: %s', (message, more) => {
  const { length } = context.merchant.deposits
  expect(() => book([one!], 500, {}, more)).toThrow(message)
  // A refusal must come before anything is stored: no reservation is added and the bag isn't held.
  expect([context.merchant.deposits.length, isHeld(one!)]).toEqual([length, false])
})

it('lets the pieces that are left over wait', () => {
  one!.productCount = 3
  const products = [{ id: one!.id, count: 3, depositPrice: 10, estimatePrice: 9000, sellPrice: 10000 }]
  const deposit = book([one!], 10, {}, { products, estimateAmount: 27000, depositAmount: 30 })
  buy(deposit, one!, 10)
  // Billing one of three pieces splits the line: two go on waiting without a sale, and one carries
  // the id of its sale. The good stays held for the rest.
  expect([stateOf(deposit), deposit.lines.map(({ count, saleId }) => [count, !!saleId])]).toEqual([
    2,
    [
      [2, false],
      [1, true],
    ],
  ])
  expect([one!.productCount, isHeld(one!)]).toEqual([2, true])
})

it('links what was found, frees it, and sells it to who has sought it', () => {
  const search = () =>
    createSourcing(context, {
      id: '',
      customerId,
      shopId: context.merchant.shops[0]!.shopId,
      budgetAmount: '9000',
      depositAmount: 800,
      matchCycle: '30',
      requirements: '',
      imgUrlList: [],
      receiptInfo: { accounts: [cash(800)] },
      productInfo: { name: '包', brand: { id: '1', name: '' }, category: { id: '1' }, newOrold: { id: '1' } },
    } as never)
  const [deposit, rival] = [search(), search()]
  setFoundGood(context, deposit, one!)
  // A good can be linked to one search at a time, so the rival gets it only after the first search
  // is restarted.
  expect(() => setFoundGood(context, rival, one!)).toThrow('已关联定金找货')
  restartSourcing(context, deposit)
  setFoundGood(context, rival, one!)
  setFoundGood(context, deposit, other!)
  buy(deposit, other!, 800)
  expect([deposit, rival].map(stateOf)).toEqual([3, 2])
  // Once the found good is sold the deposit belongs to that sale, so it can't be given back
  // through the search as well.
  expect(() => cancelDeposit(context, deposit, { isDeposit: 1 })).toThrow('该订单已开单')
})
