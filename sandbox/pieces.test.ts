import { beforeEach, expect, it } from 'vitest'
import type { AllocationDetail } from '@/models/allocation'
import type { ProductDetails } from '@/models/good/record'
import { operations as allocations } from './areas/allocation'
import { operations as counts } from './areas/count'
import { operations as goodLists } from './areas/good/list'
import { operations as goodPages } from './areas/good/record'
import { addCase, receiveReturn } from './store/after-sales'
import { takeBatchIntoStock, fetchBatch, sendBatch, soldOf } from './store/allocations'
import type { Context } from './store/context'
import { beginCount, endCount, figuresOf, linesOf, saveCounts } from './store/counts'
import { cancelDeposit, changeReservation, reserve } from './store/deposits'
import { type Good, countInStock, goodsOf, isFree, isPaidFor, marksOf, moveToRecycleBin } from './store/goods'
import { salesFigures, soldItems } from './store/orders'
import { openPayments, payDocument, payFor, sumsOfAccount, unpaidGoods } from './store/payments'
import { returnGoods } from './store/purchase-returns'
import { findGood } from './store/rights'
import { cancelSale, sell } from './store/sales'
import { addService, cancelService, changeService } from './store/services'
import { createSettlement } from './store/settlements'
import { arrive, createTransfer, moveBack } from './store/transfers'
import { seededWorld } from './seed/world'

let boss: Context
let peer: Context
/** There are three of it. */
let bag: Good
beforeEach(() => {
  const world = seededWorld()
  ;[boss, peer] = world.merchants.map((merchant) => ({ world, merchant, user: merchant.employees[0]!, token: '' })) as [
    Context,
    Context,
  ]
  bag = goodsOf(boss.merchant).find(({ productCount }) => productCount === 3)!
  Object.assign(bag, { status: 3, productSource: '3', costPrice: '700', sellPrice: '900' })
})

const customer = () => boss.merchant.customers[0]!.customerId
const shopId = () => boss.merchant.shops[0]!.shopId
const cash = (amount: number) => ({
  accounts: [{ accountId: boss.merchant.accounts[0]!.id, amount: String(amount), colType: 1 as const }],
})
const buy = (count: number, good = bag, more: object = {}) =>
  sell(boss, {
    customerId: customer(),
    shopId: shopId(),
    saleChannel2Id: '101',
    shipmentStatus: 2,
    products: [{ id: good.id, dealPrice: '900', count: String(count) }],
    dealAmount: String(900 * count),
    depositAmount: '0',
    receivables: String(900 * count),
    receivablesInfo: cash(900 * count),
    ...more,
  })
const booked = (count: number) => ({ id: bag.id, count, depositPrice: 0, estimatePrice: 900, sellPrice: 900 })
const book = (count: number) =>
  reserve(boss, {
    customerId: customer(),
    shopId: shopId(),
    saleChannel2Id: '101',
    memo: '',
    products: [booked(count)],
    estimateAmount: 900 * count,
    depositAmount: 0,
    receiptInfo: {},
  } as never)

it('tells for how much one piece was sold, however many the customer took', () => {
  buy(3, bag, { pointDeductAmount: 10, usePoint: 100, receivables: '2690', receivablesInfo: cash(2690) })
  const { priceInfo } = goodPages['/api/Product/GetProductDetails']!({ id: bag.id } as never, boss) as ProductDetails
  expect(priceInfo).toMatchObject({ dealPrice: '900', salePrice: '896.67' })
})

it('puts one of three pieces aside, and sells the others to anybody', () => {
  const deposit = book(1)
  expect(marksOf(bag).isBooked).toBe(2)
  expect(() => buy(3)).toThrow(`「${bag.name}」有1件已被预订`)
  const other = book(1)
  const more = { products: [booked(3)], estimateAmount: 2700, depositAmount: 0, customer: { id: customer() } }
  expect(() => changeReservation(boss, deposit, { ...deposit, ...more, receiptInfo: {} } as never)).toThrow('已被预订')
  buy(1)
  expect(marksOf(bag).isBooked).toBe(1)
  expect(() => buy(1)).toThrow('已被预订')
  expect(() => buy(2, bag, { bookedOrderId: deposit.id })).toThrow('预订数量为1件')
  buy(1, bag, { bookedOrderId: deposit.id })
  expect([bag.productCount, marksOf(bag).isBooked]).toEqual([1, 1])
  cancelDeposit(boss, other, { isDeposit: 2 })
  buy(1)
  expect(bag.status).toBe(4)
})

it('bills an order of the 95分 channel once, also if pieces of its item are left', () => {
  const order = buy(1, bag, { fenOrderNo: 'F1' })
  expect(() => buy(1, bag, { fenOrderNo: 'F1' })).toThrow('该95分订单已开单')
  buy(1, bag, { fenOrderNo: 'F2' })
  cancelSale(boss, order, true)
  buy(1, bag, { fenOrderNo: 'F1' })
  expect(bag.productCount).toBe(1)
})

it('takes as many pieces back as were sold, and what each of them has brought in', () => {
  cancelSale(boss, buy(2), true)
  expect(bag.productCount).toBe(3)
  const order = buy(2, bag, { shipmentStatus: 1 })
  expect(Number(salesFigures(soldItems(boss.merchant, [order])).profit)).toBe(400)

  const belt = goodsOf(boss.merchant).find((good) => good !== bag && isFree(good))!
  belt.productCount = 2
  const exchange = addCase(boss, order, {
    orderId: order.id,
    afterSalesType: 2,
    isDeposit: 1,
    returnProducts: [{ id: bag.id, count: '2' }],
    products: [{ id: belt.id, dealPrice: '1000', count: '2' }],
  })
  receiveReturn(boss, exchange.other!)
  expect([exchange.change, bag.productCount, belt.productCount]).toEqual(['200', 3, 0])
})

it('takes back the piece that comes back, if a customer has bought one and got another in exchange', () => {
  const belt = goodsOf(boss.merchant).find((good) => good !== bag && isFree(good))!
  const more = { dealAmount: '1400', receivables: '1400', receivablesInfo: cash(1400), shipmentStatus: 1 }
  const products = [
    { id: bag.id, dealPrice: '900', count: '1' },
    { id: belt.id, dealPrice: '500', count: '1' },
  ]
  const order = buy(1, bag, { ...more, products })
  const given = { orderId: order.id, isDeposit: 1 }
  const back = (good: Good) => ({ returnProducts: [{ id: good.id, count: '1' }] })
  const pair = [{ id: bag.id, dealPrice: '600', count: '2' }]
  addCase(boss, order, { ...given, ...back(belt), afterSalesType: 2, products: pair, receivablesInfo: cash(700) })
  const both = { returnProducts: [{ id: bag.id, count: '2' }], products: [] }
  expect(addCase(boss, order, { ...given, ...both, afterSalesType: 1, refund: 1200 }).owed).toBe('1200')
})

const room = () => boss.merchant.warehouses.find(({ name }) => name === '直播间仓')!.warehouseId
const transfer = (count: number) =>
  createTransfer(boss, {
    warehouseId: room(),
    memo: '',
    inTransitStatus: 2,
    products: [{ id: bag.id, count: String(count) }],
  })
it('pays for pieces that were bought and not returned, wherever they lie', () => {
  Object.assign(bag, { productSource: '2', stockInCount: 3, paidCount: 0 })
  const paid = () => Number(sumsOfAccount(boss.merchant, boss.merchant.accounts[0]!.id).amountPaid)
  const before = paid()
  toProvider(bag)
  const moved = transfer(1)
  const other = moved.lines[0]!.good
  payFor(boss, bag)
  expect([paid() - before, unpaidGoods(boss.merchant).includes(other)]).toEqual([700, false])
  arrive(boss, moved, 3)
  payFor(boss, other)
  moveBack(boss, moved, {})
  expect([paid() - before, isPaidFor(bag), unpaidGoods(boss.merchant).includes(bag)]).toEqual([1400, true, false])
})

it('moves as many pieces as it is told, and never those that are reserved for somebody here', () => {
  const home = bag.wareHouseId
  bag.paidCount = 2
  book(1)
  expect(() => transfer(4)).toThrow('已被预订')
  const moved = transfer(2)
  const [{ good: other }] = moved.lines as [(typeof moved.lines)[0]]
  expect([bag.productCount, bag.status, other.productCount, other.status]).toEqual([1, 3, 2, 2])
  expect([bag.paidCount, other.paidCount]).toEqual([1, 1])
  arrive(boss, moved, 3)
  expect([bag.wareHouseId, other.wareHouseId, other.showCode]).toEqual([home, room(), bag.showCode])
  expect(() => buy(1)).toThrow('已被预订')
  const order = buy(1, other)
  moveBack(boss, moved, {})
  expect([bag.productCount, bag.paidCount, bag.stockInCount]).toEqual([2, 2, 2])
  // The sold one hasn't left the other warehouse.
  cancelSale(boss, order, true)
  const sold = order.lines[0]!.good
  expect([sold.wareHouseId, sold.productCount, sold.status]).toEqual([room(), 1, 3])
  const again = createTransfer(boss, {
    warehouseId: home,
    memo: '',
    inTransitStatus: 2,
    products: [{ id: sold.id, count: '1' }],
  })
  arrive(boss, again, 1)
  expect([bag.productCount, bag.paidCount, marksOf(bag).isBooked]).toEqual([3, 2, 2])
  expect(goodsOf(boss.merchant).filter(({ showCode }) => showCode === bag.showCode)).toEqual([bag])
  expect(findGood(boss, other.id)).toBe(bag)
})

/** The places of the item's records, with their pieces. */
const places = () =>
  boss.merchant.goods
    .filter(({ showCode, productCount }) => showCode === bag.showCode && productCount)
    .map(({ wareHouseId, productCount }) => [wareHouseId, productCount])
const toProvider = (good: Good) =>
  returnGoods(boss, {
    customerId: good.productProvider,
    returnTime: '2026-12-24',
    reason: 4,
    memo: '',
    products: [{ id: good.id, count: '1' }],
    shipmentStatus: 2,
  })

it('moves pieces back to both warehouses that they came from, but none that was sold since', () => {
  const home = bag.wareHouseId
  const store = boss.merchant.warehouses.find((one) => one.status === 1 && ![home, room()].includes(one.warehouseId))!
  const send = (warehouseId: string, ...goods: Good[]) => {
    const products = goods.map(({ id }) => ({ id, count: '1' }))
    const moved = createTransfer(boss, { warehouseId, memo: '', inTransitStatus: 2, products })
    arrive(boss, moved, 3)
    return moved
  }
  const other = send(store.warehouseId, bag).lines[0]!.good
  const moved = send(room(), bag, other)
  buy(1, moved.lines[0]!.good)
  moveBack(boss, moved, {})
  expect(places()).toEqual([[home, 2]])
})

it('says of a piece that went home where it is, not where others of its item have stayed', () => {
  const home = bag.wareHouseId
  const [, second] = [transfer(1), transfer(1)].map((moved) => (arrive(boss, moved, 3), moved))
  moveBack(boss, second!, {})
  expect(second!.lines[0]!.good.wareHouseId).toBe(home)
})

it('has one record of the pieces that came home, whichever way', () => {
  const home = bag.wareHouseId
  const moved = transfer(1)
  arrive(boss, moved, 3)
  const order = buy(1)
  transfer(1)
  toProvider(bag)
  moveBack(boss, moved, {})
  cancelSale(boss, order, true)
  expect(places()).toEqual([[home, 2]])
})

it('brings back from its maintenance only the piece that went there, not those that lie there anyway', () => {
  const home = bag.wareHouseId
  bag.identifyStatus = 5
  arrive(boss, transfer(2), 3)
  const work = { isTransfer: 1, money: { hasCost: 2, hasIncome: 2 } } as const
  const goTo = (warehouseId: string) => [{ id: bag.id, warehouseId }]
  const order = addService(boss, 'maintenance', 1, { ...work, state: 'running', items: goTo(room()) })
  changeService(boss, order, { ...work, state: 'done', items: goTo(home) })
  expect(places()).toEqual([
    [home, 1],
    [room(), 2],
  ])
  const next = addService(boss, 'maintenance', 1, { ...work, state: 'running', items: goTo(room()) })
  cancelService(boss, next, { id: next.id, reason: 1, remark: '', isTransfer: 2 })
  expect(places()).toEqual([[room(), 3]])
})

it('corrects the appraisal of one piece, and neither results nor places of others that lie with it', () => {
  const money = { hasCost: 2, hasIncome: 2 } as const
  const judge = (good: Good, result: number) => ({ state: 'done' as const, money, items: [{ id: good.id, result }] })
  const first = boss.merchant.services.find(({ kind, items }) => kind === 'appraisal' && items[0]?.good === bag)!
  changeService(boss, first, { ...judge(bag, 1), items: first.items.map(({ id }) => ({ id, result: 1 })) })
  const moved = transfer(1)
  arrive(boss, moved, 3)
  const order = addService(boss, 'appraisal', 1, judge(moved.lines[0]!.good, 1))
  moveBack(boss, moved, {})
  const results = () =>
    goodsOf(boss.merchant)
      .filter(({ showCode, productCount }) => showCode === bag.showCode && productCount)
      .map(({ productCount, identifyStatus }) => [productCount, identifyStatus])
  expect(results()).toEqual([[3, 1]])
  const { id } = order.items[0]!
  const there = { id, result: 2, warehouseId: room() }
  changeService(boss, order, { state: 'done', money, isTransfer: 1, items: [there] })
  expect(results()).toEqual([
    [2, 1],
    [1, 2],
  ])
  expect(places().map(([, count]) => count)).toEqual([2, 1])
  cancelService(boss, order, { id: order.id, reason: 1, remark: '', isTransfer: 1, warehouseId: bag.wareHouseId })
  expect(results()).toEqual([[3, 1]])
})

it('keeps the number that a piece got elsewhere, and takes over nothing from those that were sold there', () => {
  const numbered = transfer(1)
  arrive(boss, numbered, 3)
  numbered.lines[0]!.good.shopGoodNo = 'XH-9'
  moveBack(boss, numbered, {})
  expect(goodsOf(boss.merchant).find(({ shopGoodNo }) => shopGoodNo === 'XH-9')?.productCount).toBe(1)
  expect(bag).toMatchObject({ shopGoodNo: '', productCount: 2 })

  const cheap = transfer(1)
  arrive(boss, cheap, 3)
  cheap.lines[0]!.good.sellPrice = '500'
  buy(1, cheap.lines[0]!.good)
  arrive(boss, transfer(1), 3)
  const there = goodsOf(boss.merchant).filter((good) => good.wareHouseId === room() && good.productCount)
  expect(there).toMatchObject([{ showCode: bag.showCode, productCount: 1, sellPrice: '900' }])
})

it('still knows which piece went back to its provider once the others have come home', () => {
  const moved = transfer(2)
  arrive(boss, moved, 3)
  toProvider(moved.lines[0]!.good)
  moveBack(boss, moved, {})
  const query = { productId: [bag.id], select: {}, shortcut: {} } as never
  expect(goodLists['/api/Product/GetHistoryStats']!(query, boss)).toMatchObject({ historyStock: 3, refund: 1, sale: 0 })
})

it('pays for the piece that was sold, not for those that are still here', () => {
  const order = buy(1)
  const settlement = createSettlement(boss, {
    customerId: bag.productProvider,
    operateId: undefined,
    settlementDate: '2026-12-24',
    customerAccount: '',
    memo: '',
    products: [{ id: bag.id, orderNo: order.id, saleType: 1, count: '1' }],
    settlementAmount: 700,
  })
  payDocument(
    boss,
    openPayments(boss.merchant).find(({ id }) => id === settlement.id)!,
  )
  expect([bag.paidCount, isPaidFor(bag)]).toEqual([1, false])
  const back = returnGoods(boss, {
    customerId: bag.productProvider,
    returnTime: '2026-12-24',
    reason: 4,
    memo: '',
    products: [{ id: bag.id, count: '2' }],
    shipmentStatus: 2,
  })
  expect([bag.status, back.due]).toEqual([4, '0'])
})

it('misses nothing in a count that was sold or moved away before it was counted', () => {
  const plan = beginCount(boss, { warehouseId: [bag.wareHouseId], lockStatus: 2 })
  const whole = figuresOf(linesOf(boss, plan)).quantity
  const other = plan.lines.find(({ good }) => good !== bag && isFree(good))!.good
  buy(1, other)
  transfer(2)
  expect(figuresOf(linesOf(boss, plan)).quantity).toBe(whole - 3)
  endCount(boss, plan.id)
  expect(figuresOf(plan.lines).missingQuantity).toBe(whole - 3)
  expect(plan.lines.map(({ good }) => good)).not.toContain(other)
})

it('counts pieces that came home also by the tag that they got elsewhere', () => {
  const moved = transfer(1)
  const tag = moved.lines[0]!.good.id
  arrive(boss, moved, 1)
  moveBack(boss, moved, {})
  const { id, lines } = beginCount(boss, { warehouseId: [bag.wareHouseId], lockStatus: 2 })
  expect(counts['/api/StockCheck/GetRFIDCheckList']!({ id, productIds: [tag] } as never, boss)).toMatchObject([
    { productInfo: { id: bag.id, quantity: 3 } },
  ])
  expect(counts['/api/StockCheck/GetCheckDetails']!({ id, productId: tag } as never, boss)).toMatchObject({
    quantity: 3,
  })
  saveCounts(boss, id, [{ productId: tag, quantity: 3 }])
  expect(lines.filter(({ found }) => found)).toMatchObject([{ good: bag, found: 3 }])
})

/** The peer has these goods in his stock. */
function lend(...goods: Good[]) {
  const products = goods.map(({ id }) => id)
  const batch = sendBatch(boss, { priceType: 3, imgType: 3, hasOldProductShowCode: 1, remark: '', products })
  fetchBatch(peer, batch.code)
  takeBatchIntoStock(peer, batch, {
    id: batch.id,
    provider: peer.merchant.customers.at(-1)!.customerId,
    payAccount: '',
    warehouse: peer.merchant.warehouses[0]!.warehouseId,
    tag: [],
    priceType: 2,
    source: '4',
    remark: '',
    storageStatus: 1,
  })
  return batch
}
const giveBack = (...products: { id: string; count: string }[]) =>
  returnGoods(peer, {
    customerId: peer.merchant.customers.at(-1)!.customerId,
    returnTime: '',
    reason: 4,
    memo: '',
    products,
    shipmentStatus: 2,
  })

it('lets a peer give back what he was lent, also what he has deleted', () => {
  const batch = lend(bag)
  const [line] = batch.lines as [(typeof batch.lines)[0]]
  const lent = line.received!
  giveBack({ id: lent.id, count: '1' })
  moveToRecycleBin(lent)
  giveBack({ id: lent.id, count: '1' })
  expect([line.returned, soldOf(batch, line), countInStock([lent])]).toEqual([2, 0, 1])

  const own = goodsOf(peer.merchant).find((good) => good.status === 3 && good !== lent)!
  moveToRecycleBin(own)
  expect(() => giveBack({ id: own.id, count: '1' })).toThrow(`「${own.name}」已被删除`)
})

it('tells the sender of a batch how many pieces came back, and once for each return', () => {
  const other = goodsOf(boss.merchant).find((good) => good !== bag && isFree(good))!
  const batch = lend(bag, other)
  const [bags, single] = batch.lines.map(({ received }) => received!.id) as [string, string]
  giveBack({ id: bags, count: '2' }, { id: single, count: '1' })
  const { list } = allocations['/api/PeerAllocation/GetAllocationInfo']!(
    { id: batch.id, status: 2, pageIndex: -1 } as never,
    boss,
  ) as AllocationDetail
  expect(list.map(({ count }) => count)).toEqual([2, 1])
  expect(batch.history.filter(({ side }) => side === 1).map(({ status }) => status)).toEqual([
    '有退回',
    '已提取',
    '发出',
  ])
  expect(bag.operations.slice(0, 4)).toMatchObject([
    { operateName: '同行退回', operator: peer.merchant.name, content: '退回2件' },
    { operateName: '同行入库', operator: peer.merchant.name, content: '入库3件' },
    { operateName: '同行提取', operator: peer.merchant.name },
    { operateName: '同行调拨', operator: boss.user.userName, content: `取件码 ${batch.code}` },
  ])
})
