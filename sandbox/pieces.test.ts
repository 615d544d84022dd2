import { beforeEach, expect, it } from 'vitest'
import type { AllocationDetail } from '@/models/allocation'
import type { ScannedItem } from '@/models/count'
import type { ProductDetails } from '@/models/good/record'
import { isInUse } from '@/models/in-use'
import { operations as allocations } from './areas/allocation'
import { operations as counts } from './areas/count'
import { operations as batches } from './areas/good/batch'
import { operations as goodLists } from './areas/good/list'
import { operations as goodPages } from './areas/good/record'
import { addCase, receiveReturn } from './store/after-sales'
import { takeBatchIntoStock, fetchBatch, sendBatch, soldOf } from './store/allocations'
import type { Context } from './store/context'
import { beginCount, endCount, figuresOf, linesOf, saveCounts } from './store/counts'
import { cancelDeposit, changeReservation, reserve } from './store/deposits'
import {
  type Good,
  countInStock,
  goodsOf,
  inStock,
  isFree,
  isHeld,
  isPaidFor,
  marksOf,
  moveToRecycleBin,
} from './store/goods'
import { type Order, salesFigures, soldItems } from './store/orders'
import { openPayments, payDocument, payFor, sumsOfAccount, unpaidGoods } from './store/payments'
import { returnGoods } from './store/purchase-returns'
import { findGood } from './store/rights'
import { cancelSale, sell, ship } from './store/sales'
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
  const [{ good: kept }] = deposit.lines as [(typeof deposit.lines)[0]]
  expect([bag.productCount, marksOf(bag).isBooked, kept.productCount, marksOf(kept).isBooked]).toEqual([2, 2, 1, 1])
  expect(() => buy(3)).toThrow('库存不足')
  expect(() => buy(1, kept)).toThrow('已被预订')
  buy(1)
  expect(() => buy(2, kept, { bookedOrderId: deposit.id })).toThrow('预订数量为1件')
  buy(1, kept, { bookedOrderId: deposit.id })
  expect([kept.status, bag.productCount, marksOf(bag).isBooked]).toEqual([4, 1, 2])
  buy(1)
  expect(bag.status).toBe(4)
})

it('reserves further pieces of an item, and frees those that are too many', () => {
  const deposit = book(1)
  const other = book(1)
  const change = (...counts: number[]) => {
    const products = deposit.lines.map(({ good }, at) => ({ ...booked(counts[at]!), id: good.id }))
    const estimateAmount = 900 * counts.reduce((sum, count) => sum + count)
    const more = { products, estimateAmount, depositAmount: 0, customer: { id: customer() }, receiptInfo: {} }
    changeReservation(boss, deposit, { ...deposit, ...more } as never)
    return deposit.lines.map(({ good, count }) => [good.id, count])
  }
  const { id } = deposit.lines[0]!.good
  expect(() => change(3)).toThrow('库存不足')
  expect(change(2)).toEqual([
    [id, 1],
    [bag.id, 1],
  ])
  cancelDeposit(boss, other, { isDeposit: 2 })
  expect(change(1, 2)).toHaveLength(3)
  cancelDeposit(boss, deposit, { isDeposit: 2 })
  const all = book(1)
  expect(boss.merchant.goods.filter((good) => good.showCode === bag.showCode && isHeld(good))).toEqual([
    all.lines[0]!.good,
  ])
})

it('keeps the record of reserved pieces, also if some of them are freed', () => {
  const deposit = book(3)
  changeReservation(boss, deposit, {
    ...deposit,
    products: [booked(1)],
    estimateAmount: 900,
    depositAmount: 0,
    customer: { id: customer() },
    receiptInfo: {},
  } as never)
  expect(deposit.lines).toMatchObject([{ good: bag, count: 1 }])
  const freed = boss.merchant.goods.at(-1)!
  expect([bag.productCount, freed.productCount, isFree(freed)]).toEqual([1, 2, true])
})

it('bills an order of the 95分 channel once, also if pieces of its item are left', () => {
  const order = buy(1, bag, { fenOrderNo: 'F1' })
  expect(() => buy(1, bag, { fenOrderNo: 'F1' })).toThrow('该95分订单已开单')
  buy(1, bag, { fenOrderNo: 'F2' })
  cancelSale(boss, order, true)
  buy(1, bag, { fenOrderNo: 'F1' })
  expect(bag.status).toBe(4)
})

it('takes as many pieces back as were sold, and what each of them has brought in', () => {
  const [{ good }] = buy(2).lines as [Order['lines'][0]]
  cancelSale(boss, good.documents.order!, true)
  expect([good.productCount, good.status, bag.productCount]).toEqual([2, 3, 1])
  const order = buy(2, good, { shipmentStatus: 1 })
  expect(Number(salesFigures(soldItems(boss.merchant, [order])).profit)).toBe(400)

  const belt = goodsOf(boss.merchant).find((one) => one !== bag && isFree(one))!
  belt.productCount = 2
  const exchange = addCase(boss, order, {
    orderId: order.id,
    afterSalesType: 2,
    isDeposit: 1,
    returnProducts: [{ id: good.id, count: '2' }],
    products: [{ id: belt.id, dealPrice: '1000', count: '2' }],
  })
  expect(() => buy(1, good)).toThrow('正在退回')
  receiveReturn(boss, exchange.other!)
  expect([exchange.change, good.productCount, good.status, belt.status]).toEqual(['200', 2, 1, 4])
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
  Object.assign(bag, { productSource: '2', payment: undefined })
  const paid = () => Number(sumsOfAccount(boss.merchant, boss.merchant.accounts[0]!.id).amountPaid)
  const before = paid()
  toProvider(bag)
  const moved = transfer(1)
  const other = moved.lines[0]!.good
  payFor(boss, bag)
  expect([paid() - before, isPaidFor(bag), unpaidGoods(boss.merchant).includes(other)]).toEqual([700, true, false])
  arrive(boss, moved, 3)
  expect(unpaidGoods(boss.merchant)).toContain(other)
  payFor(boss, other)
  moveBack(boss, moved, {})
  expect([paid() - before, isPaidFor(other)]).toEqual([1400, true])
})

it('pays once for pieces that were sold one by one since', () => {
  Object.assign(bag, { productSource: '2', payment: undefined })
  const paid = () => Number(sumsOfAccount(boss.merchant, boss.merchant.accounts[0]!.id).amountPaid)
  const before = paid()
  payFor(boss, bag)
  const sold = buy(1).lines[0]!.good
  expect([paid() - before, isPaidFor(sold), unpaidGoods(boss.merchant).includes(sold)]).toEqual([2100, true, false])
})

it('moves as many pieces as it is told, and never those that are reserved for somebody here', () => {
  const home = bag.wareHouseId
  const kept = book(1).lines[0]!.good
  expect(() => transfer(3)).toThrow('库存不足')
  const moved = transfer(1)
  const [{ good: other }] = moved.lines as [(typeof moved.lines)[0]]
  expect([kept, bag, other].map(({ productCount, status }) => [productCount, status])).toEqual([
    [1, 3],
    [1, 3],
    [1, 2],
  ])
  arrive(boss, moved, 3)
  expect([bag.wareHouseId, other.wareHouseId, other.showCode]).toEqual([home, room(), bag.showCode])
  const order = buy(1, other)
  expect(() => moveBack(boss, moved, {})).toThrow('没有可移回的商品')
  // The sold one hasn't left the other warehouse.
  cancelSale(boss, order, true)
  expect([other.wareHouseId, other.productCount, other.status]).toEqual([room(), 1, 3])
  moveBack(boss, moved, {})
  expect([bag, other].map(({ id, wareHouseId }) => [findGood(boss, id).id, wareHouseId])).toEqual([
    [bag.id, home],
    [other.id, home],
  ])
})

/** The places where pieces of the item lie, with their number. */
const places = () => {
  const there = new Map<string, number>()
  for (const good of boss.merchant.goods.filter(({ showCode }) => showCode === bag.showCode))
    if (inStock(good)) there.set(good.wareHouseId, (there.get(good.wareHouseId) ?? 0) + inStock(good))
  return [...there]
}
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
  const store = boss.merchant.warehouses.find((one) => isInUse(one) && ![home, room()].includes(one.warehouseId))!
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
  expect(places()).toEqual([
    [home, 1],
    [store.warehouseId, 1],
  ])
})

it('says of a piece that went home where it is, not where others of its item have stayed', () => {
  const home = bag.wareHouseId
  const [, second] = [transfer(1), transfer(1)].map((moved) => (arrive(boss, moved, 3), moved))
  moveBack(boss, second!, {})
  expect(second!.lines[0]!.good.wareHouseId).toBe(home)
})

it('has all pieces at home that came there, whichever way', () => {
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
      .filter(({ showCode }) => showCode === bag.showCode)
      .map(({ productCount, identifyStatus }) => [productCount, identifyStatus])
  expect(results()).toEqual([
    [2, 1],
    [1, 1],
  ])
  const { id } = order.items[0]!
  const there = { id, result: 2, warehouseId: room() }
  changeService(boss, order, { state: 'done', money, isTransfer: 1, items: [there] })
  expect(results()).toEqual([
    [2, 1],
    [1, 2],
  ])
  expect(places().map(([, count]) => count)).toEqual([2, 1])
  cancelService(boss, order, { id: order.id, reason: 1, remark: '', isTransfer: 1, warehouseId: bag.wareHouseId })
  expect(results()).toEqual([
    [2, 1],
    [1, 1],
  ])
  // The first appraisal was of all three.
  cancelService(boss, first, { id: first.id, reason: 1, remark: '', isTransfer: 2 })
  expect(new Set(results().map(([, result]) => result))).toEqual(new Set([first.items[0]!.before]))
})

it.each(['before the work ends', 'after it has ended'])(
  'gives a sold piece the result of its appraisal, also if its sale is cancelled %s',
  (time) => {
    const money = { hasCost: 2, hasIncome: 2 } as const
    const order = bag.documents.appraisal!
    const sale = buy(1)
    const sold = sale.lines[0]!.good
    const finish = (result: number) =>
      changeService(boss, order, { state: 'done', money, items: order.items.map(({ id }) => ({ id, result })) })
    if (time.startsWith('after')) finish(1)
    cancelSale(boss, sale, true)
    finish(2)
    const results = () =>
      [bag, sold].map(({ status, productCount, identifyStatus }) => [status, productCount, identifyStatus])
    expect(results()).toEqual([
      [3, 2, 2],
      [3, 1, 2],
    ])
    const { before } = order.items[0]!
    moveToRecycleBin(sold)
    cancelService(boss, order, { id: order.id, reason: 1, remark: '', isTransfer: 2 })
    expect(results().map(([, , result]) => result)).toEqual([before, before])
    expect([!!sold.deleteTime, places()]).toEqual([true, [[bag.wareHouseId, 3]]])
  },
)

it('takes all goods off the shelf that nobody has reserved, also others of an item', () => {
  const kept = book(1).lines[0]!.good
  const query = { select: { status: [3], isDeposit: 2, is_dd: 0 }, shortcut: {} }
  const resultId = batches['/api/Product/SelectAllRecord']!(query as never, boss)
  batches['/api/Product/SaveStatusInfo']!({ ids: [], selectAll: 1, resultId, status: 1 } as never, boss)
  expect([bag.status, kept.status]).toEqual([1, 3])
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
  const there = goodsOf(boss.merchant).filter((good) => good.wareHouseId === room() && inStock(good))
  expect(there).toMatchObject([{ showCode: bag.showCode, productCount: 1, sellPrice: '900' }])
})

it('knows which piece went back to its provider, also after the others have come home', () => {
  const moved = transfer(2)
  arrive(boss, moved, 3)
  toProvider(moved.lines[0]!.good)
  moveBack(boss, moved, {})
  const productId = [bag.id, ...boss.merchant.goods.slice(-2).map(({ id }) => id)]
  const query = { productId, select: {}, shortcut: {} } as never
  expect(goodLists['/api/Product/GetHistoryStats']!(query, boss)).toMatchObject({ historyStock: 3, refund: 1, sale: 0 })
})

it('pays for the piece that was sold, not for those that are still here', () => {
  const order = buy(1)
  const [{ good: sold }] = order.lines as [Order['lines'][0]]
  const settlement = createSettlement(boss, {
    customerId: bag.productProvider,
    operateId: undefined,
    settlementDate: '2026-12-24',
    customerAccount: '',
    memo: '',
    products: [{ id: sold.id, orderNo: order.id, saleType: 1, count: '1' }],
    settlementAmount: 700,
  })
  payDocument(
    boss,
    openPayments(boss.merchant).find(({ id }) => id === settlement.id)!,
  )
  expect([isPaidFor(sold), isPaidFor(bag)]).toEqual([true, false])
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
  const whole = figuresOf(linesOf(plan)).quantity
  const other = plan.lines.find(({ good }) => good !== bag && isFree(good))!.good
  buy(1, other)
  transfer(2)
  expect(figuresOf(linesOf(plan)).quantity).toBe(whole - 3)
  endCount(boss, plan.id)
  expect(figuresOf(plan.lines).missingQuantity).toBe(whole - 3)
  expect(plan.lines.map(({ good }) => good)).not.toContain(other)
})

it('counts pieces that came home by the tag that they got elsewhere, and by the label of their item', () => {
  const moved = transfer(1)
  const tag = moved.lines[0]!.good.id
  arrive(boss, moved, 1)
  moveBack(boss, moved, {})
  const { id, lines } = beginCount(boss, { warehouseId: [bag.wareHouseId], lockStatus: 2 })
  expect(counts['/api/StockCheck/GetRFIDCheckList']!({ id, productIds: [tag] } as never, boss)).toMatchObject([
    { productInfo: { id: tag, quantity: 1 } },
  ])
  const scan = () =>
    (counts['/api/StockCheck/GetCheckDetails']!({ id, productId: bag.showCode } as never, boss) as ScannedItem)
      .productInfo.id
  expect(scan()).toBe(bag.id)
  saveCounts(boss, id, [{ productId: bag.id, quantity: 2 }])
  expect(scan()).toBe(tag)
  saveCounts(boss, id, [{ productId: tag, quantity: 1 }])
  expect(figuresOf(lines.filter(({ found }) => found))).toMatchObject({ quantity: 3, actualQuantity: 3 })
})

it('divides what was counted among the records of pieces that leave each other later', () => {
  const plan = beginCount(boss, { warehouseId: [bag.wareHouseId], lockStatus: 2 })
  saveCounts(boss, plan.id, [{ productId: bag.id, quantity: 2 }])
  const before = figuresOf(linesOf(plan))
  book(1)
  expect(figuresOf(linesOf(plan))).toEqual(before)
  expect(plan.lines.at(-1)).toMatchObject({ quantity: 1, found: 1 })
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

it.each<[string, (order: Order, lent: Good) => unknown]>([
  [
    'the customer returns them',
    (order) => {
      ship(boss, order)
      const returnProducts = [{ id: bag.id, count: '3' }]
      const given = { orderId: order.id, afterSalesType: 1, isDeposit: 1, returnProducts, products: [] }
      receiveReturn(boss, addCase(boss, order, given))
    },
  ],
  [
    'their sale is cancelled and the others come, too',
    (order, lent) => {
      cancelSale(boss, order, true)
      giveBack({ id: lent.id, count: '2' })
    },
  ],
])('has all pieces at home of which a peer gave one back that he was billed for, once %s', (_, end) => {
  const lent = lend(bag).lines[0]!.received!
  const { customerId } = boss.merchant.customers.find(({ customerType }) => customerType === 2)!
  const order = buy(3, bag, { customerId })
  giveBack({ id: lent.id, count: '1' })
  end(order, lent)
  bag.status = 3
  expect(transfer(3).lines).toMatchObject([{ good: bag, count: 3 }])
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
