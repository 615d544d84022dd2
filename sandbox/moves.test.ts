/*
 * Plays out what happens to goods in the sandbox once they leave their place: transfers between
 * warehouses, parcels, shipped sales and returns, and batches handed to a peer merchant. Before
 * each test a new seeded world is built, and boss, peer, one and other point into it. The tests
 * call store functions on these objects and mostly read the outcome from the same objects. Where
 * an app operation is meant, its handler is looked up by path and called with a body and a
 * context. The clock moves only through later, so the order of calls and jumps decides what a test
 * sees.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { isInUse } from '@/models/in-use'
import { bySF, pickUp } from '@/models/logistics'
import { operations as logistics } from './areas/logistics'
import { operations as transfers } from './areas/transfer'
import {
  extractState,
  fetchBatch,
  findBatch,
  linesFor,
  removeBatch,
  renewCode,
  sendBatch,
  sendState,
  soldOf,
  takeBatchIntoStock,
} from './store/allocations'
import type { Context } from './store/context'
import { type Good, goodsOf, isFree, takeOut } from './store/goods'
import { addParcel, lastTrack, newShipment } from './store/parcels'
import { returnGoods } from './store/purchase-returns'
import { cancelSale, ship, unship } from './store/sales'
import { arrive, isArrived, createTransfer, moveBack, relocate, undoArrival, takeIn } from './store/transfers'
import { seededWorld } from './seed/world'
import { day } from './utils/time'

let boss: Context
let peer: Context
let [one, other]: Good[] = []
beforeEach(() => {
  // Built while the real clock still runs, as Date is faked only further down. The assignments
  // that follow open with a semicolon, because a bracket right after this call would be read as
  // indexing its result.
  const world = seededWorld()
  ;[boss, peer] = world.merchants.map((merchant) => ({ world, merchant, user: merchant.employees[0]!, token: '' })) as [
    Context,
    Context,
  ]
  ;[one, other] = goodsOf(boss.merchant).filter((good) => isFree(good) && good.productCount === 1)
  // Only Date is faked, so real timers go on working. The function returned below runs after each
  // test and gives the real clock back.
  vi.useFakeTimers({ toFake: ['Date'] })
  return () => vi.useRealTimers()
})
/**
 * Jumps add up, as each starts from the faked now: later(2) and then later(23) leave the clock 25
 * hours on.
 */
const later = (hours: number) => void vi.setSystemTime(Date.now() + hours * 3_600_000)

/**
 * Sends one piece of each good to the last usable warehouse that none of them is in. If there is
 * no such warehouse, to is undefined and reading its id throws.
 */
const transfer = (...goods: Good[]) => {
  const to = boss.merchant.warehouses.findLast(
    (one) => isInUse(one) && goods.every((good) => good.wareHouseId !== one.warehouseId),
  )!
  return createTransfer(boss, {
    warehouseId: to.warehouseId,
    memo: '',
    inTransitStatus: 2,
    products: goods.map(({ id }) => ({ id, count: '1' })),
  })
}
it('moves goods to another warehouse, all or none, and home once what was not sold', () => {
  const home = one!.wareHouseId
  // Only the second good is locked, so the check for status 3 below shows that a refused transfer
  // leaves the first good alone as well.
  other!.documents.count = { locks: true } as never
  expect(() => transfer(one!, other!)).toThrow(`「${other!.name}」盘点锁定中`)
  expect(() =>
    createTransfer(boss, { warehouseId: home, memo: '', inTransitStatus: 2, products: [{ id: one!.id, count: '1' }] }),
  ).toThrow(`「${one!.name}」已在目标仓库`)
  expect(one!.status).toBe(3)
  other!.documents.count = undefined

  // A third good from another warehouse than home. That warehouse gets closed later on, while its
  // good is away.
  const far = goodsOf(boss.merchant).find((good) => isFree(good) && good !== other && good.wareHouseId !== home)!
  const closed = boss.merchant.warehouses.find(({ warehouseId }) => warehouseId === far.wareHouseId)!
  const moved = transfer(one!, other!, far)
  expect(() => transfer(one!)).toThrow('已在途')
  // Two of the three goods are still under way, so the transfer as a whole has not arrived. The
  // status given here stays: arrive further down puts other at 3 and leaves this one at 1.
  takeIn(boss, one!, 1) // on its own page
  expect([isArrived(moved), one!.wareHouseId, one!.status]).toEqual([false, moved.to.id, 1])
  arrive(boss, moved, 3)
  expect([isArrived(moved), one!.status, other!.status, other!.events[0]]).toMatchObject([
    true,
    1,
    3,
    { type: 21, businessId: moved.id },
  ])

  // Two goods now have a reason to stay where they are: other is sold, and the warehouse that far
  // came from gets closed. Only one goes home.
  takeOut(other!)
  closed.status = 2
  moveBack(boss, moved, {})
  expect([one!, other!, far].map(({ wareHouseId }) => wareHouseId)).toEqual([home, moved.to.id, moved.to.id])
  const { name } = boss.merchant.warehouses.find(({ warehouseId }) => warehouseId === home)!
  const back = one!.events.find(({ businessType }) => businessType === '移回原库')
  expect(back?.contents?.[0]).toEqual({ label: '目标仓库', content: name })
  expect(() => moveBack(boss, moved, {})).toThrow('已移回')
})

it('knows what was sent to a warehouse by its present name', () => {
  // Two goods are sent before the renaming and one after it. Rows kept under the name at the time
  // of sending would split into 2 and 1 instead of showing 3.
  const [{ to }] = [transfer(one!), transfer(other!)]
  boss.merchant.warehouses.find(({ warehouseId }) => warehouseId === to.id)!.name = '新仓'
  transfer(goodsOf(boss.merchant).find((good) => isFree(good) && good.wareHouseId === one!.wareHouseId)!)
  const range = { operateTimeRange: { startTime: day(), endTime: day() } }
  const rows = transfers['/api/StockTransfer/GetTransferStatisticsByType']!(
    { ...range, statisticsType: 1 } as never,
    boss,
  )
  expect(rows).toContainEqual({ name: '新仓', productCount: 3 })
})

it('takes what comes by courier in with its parcel, and lets it travel on unless it was sold', () => {
  Object.assign(one!, { status: 2, arrivalDate: '' })
  const parcel = addParcel(boss, {
    side: 2,
    business: 4,
    customerId: one!.productProvider,
    lines: [{ good: one!, count: 1 }],
    shipment: newShipment(boss, { ...bySF(), expressNo: 'SF1', tailNumber: '0042' }),
  })
  expect(one!.documents.parcel).toBe(parcel)
  // The track follows the clock: after 27 hours its last entry reports the delivery, though
  // nothing was called on the parcel in between.
  later(27)
  expect(lastTrack(parcel.shipment)).toMatchObject({ status: 2, content: expect.stringContaining('签收') })
  takeIn(boss, one!, 3)
  expect([parcel.done, one!.documents.parcel, one!.arrivalDate]).toEqual([true, undefined, day()])
  undoArrival(boss, parcel)
  expect([parcel.done, one!.status, one!.arrivalDate]).toEqual([false, 2, ''])
  takeIn(boss, one!, 3)
  takeOut(one!)
  expect(() => undoArrival(boss, parcel)).toThrow('已售出')
})

it('counts goods as arrived when they are taken in, or when they were delivered if the user wants that', () => {
  for (const good of [one!, other!]) Object.assign(good, { status: 2, arrivalDate: '' })
  const parcel = { productId: one!.id, useSigningTime: 1, deliveryType: 2, expressNo: 'SF1', tailNumber: '0042' }
  logistics['/api/ProductLogistics/AddLogisticsInfo']!(parcel as never, boss)
  later(26)
  const delivered = day()
  // The goods are taken in 74 hours after the parcel was entered, so today is no longer the day of
  // delivery. Only one has a parcel, with useSigningTime 1, and gets the earlier day.
  later(48)
  for (const good of [one!, other!]) takeIn(boss, good, 1)
  expect([one!.arrivalDate, other!.arrivalDate]).toEqual([delivered, day()])
  expect(other!.events[0]!.businessType).toBe('到货入库')
})

it('finds the parcel of goods in transit by their provider, also once he was corrected', () => {
  Object.assign(one!, { status: 2 })
  logistics['/api/ProductLogistics/AddLogisticsInfo']!(
    { productId: one!.id, deliveryType: 1, tailNumber: '' } as never,
    boss,
  )
  const { customerId, name } = boss.merchant.customers.find((customer) => customer.customerId !== one!.productProvider)!
  // The provider changes after the parcel was made. A name copied into the parcel would still be
  // the old one, and the search below would miss it.
  one!.productProvider = customerId
  const { id } = one!.documents.parcel!
  const found = logistics['/api/Logistics/GetLogisticsList']!({ type: 2, keyWords: name } as never, boss)
  expect(found).toMatchObject({ list: expect.arrayContaining([expect.objectContaining({ id, customerName: name })]) })
})

it('takes a parcel back that came with a transfer, whatever else has gone the same way since', () => {
  const moved = transfer(one!)
  const parcel = addParcel(boss, {
    side: 2,
    business: 4,
    customerId: one!.productProvider,
    lines: [{ good: one!, count: 1 }],
  })
  takeIn(boss, one!, 3)
  // A later transfer in between: undoing has to reopen the one that brought this good, not the
  // newest.
  transfer(other!)
  undoArrival(boss, parcel)
  expect([isArrived(moved), one!.wareHouseId]).toEqual([false, moved.lines[0]!.from.id])

  takeIn(boss, one!, 3)
  // Moved on by hand, the good is no longer where the transfer took it, so the arrival can't be
  // undone.
  relocate(boss, one!, moved.lines[0]!.from.id)
  expect(() => undoArrival(boss, parcel)).toThrow('已移到其他仓库')
})

it('knows of an order and its parcel the same', () => {
  const order = boss.merchant.orders.find(({ state, parcel }) => state === 1 && !parcel.done)!
  ship(boss, order, pickUp())
  expect(() => cancelSale(boss, order, true)).toThrow('已发货')
  unship(boss, order)
  cancelSale(boss, order, true)
  expect(boss.merchant.parcels).not.toContain(order.parcel)
})

it('tells in the history of a return that its parcel has left, and that it has not after all', () => {
  const back = boss.merchant.purchaseReturns.find(({ parcel }) => !parcel.done)!
  // Status 1 reports the parcel as sent and 2 takes that back. The log has its newest entry first,
  // hence the reversed order below.
  for (const status of [1, 2])
    logistics['/api/Logistics/SaveLogisticsStatus']!({ id: back.parcel.id, status } as never, boss)
  expect(back.log.slice(0, 2).map(({ operateTitle }) => operateTitle)).toEqual(['取消发货', '采购退货发货'])
})

const given = (products: Good[], more = {}) => ({
  priceType: 3,
  imgType: 3,
  hasOldProductShowCode: 1 as const,
  remark: '底价',
  products: products.map(({ id }) => id),
  ...more,
})
/**
 * Provider and warehouse belong to peer, so for another receiver both must be replaced, as lend
 * does below.
 */
const settingOf = ({ id }: { id: string }) => ({
  id,
  provider: peer.merchant.customers.at(-1)!.customerId,
  payAccount: '',
  warehouse: peer.merchant.warehouses[0]!.warehouseId,
  tag: [],
  source: '4',
  remark: '',
  storageStatus: 1 as const,
})
it('hands goods to a peer, who sells one and returns another', () => {
  const batch = sendBatch(boss, given([one!, other!]))
  expect(() => fetchBatch(boss, batch.code)).toThrow('不可提取自己')
  expect(fetchBatch(peer, batch.code)).toEqual({ result: 1, id: batch.id })
  expect(fetchBatch(peer, batch.code)).toEqual({ result: 4 })
  expect(() => removeBatch(boss, batch)).toThrow('已被提取')

  const setting = { ...settingOf(batch), priceType: 2, source: '5' }
  takeBatchIntoStock(peer, findBatch(peer, batch.id, 2), setting)
  expect(() => takeBatchIntoStock(peer, batch, setting)).toThrow('已入库')
  const [sold, back] = batch.lines
  expect(sold!.received).toMatchObject({
    name: one!.name,
    sellPrice: one!.peerPrice,
    costPrice: '0',
    status: 3,
    memo: expect.stringContaining(one!.showCode),
    imgUrlList: { length: 1 },
  })
  takeOut(sold!.received!)
  returnGoods(peer, {
    customerId: setting.provider,
    returnTime: '',
    reason: 4,
    memo: '',
    products: [{ id: back!.received!.id, count: '1' }],
    shipmentStatus: 2,
  })
  expect([soldOf(batch, sold!), soldOf(batch, back!), sendState(batch), extractState(batch), one!.status]).toEqual([
    1, 0, 4, 3, 3,
  ])
})

it('refuses goods that come back as those of a peer, also through another one', () => {
  const { world } = boss
  const merchant = world.merchants[2]!
  const third = { world, merchant, user: merchant.employees[0]!, token: '' }
  function lend(from: Context, to: Context, good: Good) {
    const batch = sendBatch(from, given([good]))
    fetchBatch(to, batch.code)
    const provider = to.merchant.customers[0]!.customerId
    const warehouse = to.merchant.warehouses.find(isInUse)!.warehouseId
    takeBatchIntoStock(to, batch, { ...settingOf(batch), provider, warehouse })
    return batch.lines[0]!.received!
  }
  const theirs = lend(boss, peer, one!)
  expect(() => lend(peer, boss, theirs)).toThrow('请对方用「退回未售商品」退回')
  // The refused batch is the newest one. It can be removed because the refusal came before it
  // counted as fetched; otherwise this would throw 已被提取.
  removeBatch(peer, world.allocations.at(-1)!)
  const others = lend(peer, third, theirs)
  expect(() => lend(third, boss, others)).toThrow('请对方用「退回未售商品」退回')
})

it('takes in what the sender of a batch still has, and nothing that he has sold', () => {
  const batch = sendBatch(boss, given([one!, other!]))
  fetchBatch(peer, batch.code)
  // Sold by its sender between fetching and taking in, so its line stays without a received good
  // while the other goes through. A batch with nothing left, as further down, is refused as a
  // whole.
  takeOut(one!)
  takeBatchIntoStock(peer, batch, settingOf(batch))
  expect(batch.lines.map(({ received }) => received?.productSource)).toEqual([undefined, '4'])
  expect(linesFor(peer.merchant, batch)).toHaveLength(1)
  expect(one!.documents.loan).toBeUndefined()

  const third = goodsOf(boss.merchant).find((good) => isFree(good) && good !== other)!
  const sold = sendBatch(boss, given([third]))
  fetchBatch(peer, sold.code)
  takeOut(sold.lines[0]!.good)
  expect(() => takeBatchIntoStock(peer, sold, settingOf(sold))).toThrow('对方已下架')
})

it('lets a code expire, and blocks who guesses', () => {
  const batch = sendBatch(boss, given([one!]))
  later(25)
  expect([sendState(batch), fetchBatch(peer, batch.code)]).toEqual([2, { result: 5 }])
  const old = batch.code
  // From here the old code counts as a wrong guess. Despite its name, remainNumber counts the
  // wrong tries made: 1 here, 2 to 5 in the loop, and the sixth answers 3.
  renewCode(boss, batch)
  expect([sendState(batch), fetchBatch(peer, old)]).toEqual([1, { result: 2, remainNumber: 1 }])
  later(2)
  for (let tries = 2; tries <= 5; tries++) expect(fetchBatch(peer, '0')).toEqual({ result: 2, remainNumber: tries })
  expect(fetchBatch(peer, '0')).toMatchObject({ result: 3 })
  // The code is 25 hours old by now, yet the answer is 3 and not 5, so the block comes before the
  // expiry.
  later(23)
  expect(fetchBatch(peer, batch.code)).toMatchObject({ result: 3 })
  // The block ends 24 hours after it began. The code is 26 hours old and has to be renewed before
  // it can be fetched.
  later(1)
  renewCode(boss, batch)
  expect(fetchBatch(peer, batch.code).result).toBe(1)
})
