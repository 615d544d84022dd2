/*
 * Plays past business through the functions of the store, each step with its own time, so that the
 * records come out as if the staff had made them. A document gets its state from how far it is
 * taken: created, arrived, moved back, settled or fetched. Steps of one document therefore have to
 * stay in order, with times that go forward. The goods are picked by position from lists of the
 * caller, which must be long enough, and the same few helpers build waybills, returns and batches.
 */
import type { StorageSetting } from '@/models/allocation'
import { bySF, pickUp } from '@/models/logistics'
import { type Allocation, fetchBatch, sendBatch, takeBatchIntoStock } from '../store/allocations.ts'
import { beginCount, saveCounts, endCount } from '../store/counts.ts'
import type { Good } from '../store/goods.ts'
import type { Merchant } from '../store/merchant.ts'
import { ownerOf } from '../store/organisation.ts'
import { addParcel, newShipment, settleParcel } from '../store/parcels.ts'
import { payFor } from '../store/payments.ts'
import { returnGoods } from '../store/purchase-returns.ts'
import { arrive, createTransfer, moveBack } from '../store/transfers.ts'
import type { World } from '../store/world.ts'
import { daysAgo } from '../utils/time.ts'

/**
 * The same number gives the same waybill, for example 1 gives SF1380000007919. The calls below use
 * 1, 2, 4, 8, 9 and 21, so take another one for a new shipment.
 */
const waybill = (number: number) => ({
  ...bySF(),
  expressNo: `SF${String(1_380_000_000_000 + number * 7919)}`,
  tailNumber: '0005',
})

/** Transfers in all states, among them some of today, goods in transit to the shop, and parcels without a document. */
export function seedTransfers(world: World, merchant: Merchant, goods: Good[]) {
  const owner = ownerOf(world, merchant)
  const [, second, third] = merchant.warehouses
  const manager = { ...owner, user: merchant.employees.find(({ userLogin }) => userLogin === 'wuyue')! }
  // Takes `count` goods from position `at`. The calls below use positions 4, 3, 2 and 0 to 1, so
  // no good is in two of these transfers, and `goods` needs at least five.
  const to = (warehouse: Merchant['warehouses'][0] | undefined, at: number, count: number) => ({
    warehouseId: warehouse!.warehouseId,
    memo: '',
    inTransitStatus: 2 as const,
    products: goods.slice(at, at + count).map(({ id }) => ({ id, count: '1' })),
  })

  // This transfer goes the whole way: created five days ago, arrived a day later, and moved back
  // two days ago.
  const back = createTransfer(manager, to(third, 4, 1), daysAgo(5, 10, 15))
  arrive(manager, back, 3, daysAgo(4, 11))
  moveBack(manager, back, {}, daysAgo(2, 16))
  arrive(
    manager,
    createTransfer(manager, { ...to(second, 3, 1), memo: '周末活动备货' }, daysAgo(1, 15)),
    1,
    daysAgo(1, 18),
  )
  arrive(owner, createTransfer(owner, to(second, 2, 1), daysAgo(0)), 3, daysAgo(0))
  // No `arrive` follows, so these two goods stay on their way.
  createTransfer(owner, { ...to(second, 0, 2), memo: '客户周五到店看货', shipment: waybill(1) }, daysAgo(0))

  // Leaves out the goods of the transfers above. Everything found loses its arrival date, but just
  // the second to fourth get a parcel, so the rest is coming without one.
  const coming = merchant.goods.filter((good) => good.status === 2 && !good.deleteTime && !goods.includes(good))
  for (const good of coming) good.arrivalDate = ''
  for (const [at, good] of coming.slice(1, 4).entries()) {
    addParcel(owner, {
      side: 2,
      business: 4,
      customerId: good.productProvider,
      time: daysAgo(at),
      lines: [{ good, count: 1 }],
      shipment: newShipment(
        owner,
        at === 1 ? { mode: 3, expressNo: 'YT8890217', imgUrl: '' } : waybill(at + 2),
        daysAgo(at, 9),
      ),
    })
  }
  // One parcel for each side. Just that of side 2 is settled, a day after it was sent, so the
  // other stays open.
  for (const side of [1, 2] as const) {
    const parcel = addParcel(owner, {
      side,
      business: 1,
      customerId: merchant.customers[side]!.customerId,
      time: daysAgo(6, 13),
      lines: [{ good: goods[4]!, count: 1 }],
      shipment: newShipment(owner, { ...waybill(side + 7), memo: '证书原件' }, daysAgo(6, 13)),
    })
    if (side === 2) settleParcel(owner, parcel, true, daysAgo(5, 10))
  }
}

/**
 * Defaults for one good. Callers spread this first and put their own reason, memo or shipment
 * after it; the other way round, the defaults would win.
 */
const returnOf = ({ id, productProvider }: Good, days: number) => ({
  customerId: productProvider,
  returnTime: daysAgo(days).slice(0, 10),
  reason: 4,
  memo: '',
  products: [{ id, count: '1' }],
  shipmentStatus: 2,
})
/** Three returns to providers: one is refunded, one isn't yet, and for one nothing is due. */
export function seedReturns(world: World, merchant: Merchant, [first, second, third]: Good[]) {
  const owner = ownerOf(world, merchant)
  const account = merchant.accounts[0]!.id
  // The first two are paid before they go back, so there is money to be refunded. The third is not
  // paid here, which is why nothing is due for it.
  for (const good of [first!, second!]) payFor(owner, good, good.stockInDate)
  returnGoods(
    owner,
    {
      ...returnOf(first!, 9),
      reason: 3,
      shipmentStatus: 1,
      shipment: waybill(21),
      receivablesInfo: { accounts: [{ accountId: account, amount: first!.costPrice, colType: 1 }] },
    },
    daysAgo(9, 16),
  )
  returnGoods(owner, { ...returnOf(second!, 2), reason: 2, memo: '五金编码不符' }, daysAgo(2, 14, 30))
  returnGoods(owner, returnOf(third!, 1), daysAgo(1, 12))
}

/** A finished stock count with differences, and one in progress that locks its goods. */
export function seedCounts(world: World, merchant: Merchant, placed: Good[]) {
  const owner = ownerOf(world, merchant)
  const [, second] = merchant.warehouses
  const begin = (warehouseId: string, lockStatus: 1 | 2, time: string) =>
    beginCount(owner, { warehouseId: [warehouseId], lockStatus }, time)
  const ended = begin(second!.warehouseId, 2, daysAgo(12, 9))
  // The first line is left out and stays uncounted, the second has one more than expected, and the
  // others agree. With lines of 1, 1 and 1, the saved quantities are 2 for the second and 1 for
  // the third.
  const found = ended.lines.slice(1).map(({ good, quantity }, at) => ({
    productId: good.id,
    quantity: at ? quantity : quantity + 1,
    remark: at ? '' : '多出一件，待核对',
  }))
  saveCounts(owner, ended.id, found, daysAgo(12, 10, 40))
  endCount(owner, ended.id, daysAgo(12, 11))

  const corner = merchant.warehouses.find(({ name }) => name === '寄卖专柜仓')!
  // The goods move to this warehouse before its count begins, because the count is saved for its
  // first line below and would throw without one.
  for (const good of placed) Object.assign(good, { wareHouseId: corner.warehouseId, shopId: corner.shopId })
  const going = begin(corner.warehouseId, 1, daysAgo(0))
  saveCounts(owner, going.id, [{ productId: going.lines[0]!.good.id, quantity: 1 }], daysAgo(0))
}

/** Batches in all states from one merchant to the other. */
export function seedAllocations(world: World, from: Merchant, to: Merchant, goods: Good[]) {
  const [sender, receiver] = [ownerOf(world, from), ownerOf(world, to)]
  // The sender is a customer in the receiver's books, found by the name. Without such an entry,
  // the first customer of type 2 stands in.
  const provider =
    to.customers.find(({ name }) => name === from.name) ?? to.customers.find(({ customerType }) => customerType === 2)!
  const setting = (batch: Allocation): StorageSetting => ({
    id: batch.id,
    provider: provider.customerId,
    payAccount: '招商银行 6225 8801 0000',
    warehouse: to.warehouses[0]!.warehouseId,
    tag: [],
    priceType: 1,
    source: '4',
    remark: '',
    storageStatus: 1,
  })
  const batch = (at: number, count: number, days: number, remark = '') =>
    sendBatch(
      sender,
      {
        priceType: 3,
        imgType: 1,
        hasOldProductShowCode: 1,
        remark,
        products: goods.slice(at, at + count).map(({ id }) => id),
      },
      daysAgo(days, 10, 20),
    )
  // The batches were sent up to 12 days ago, so the code gets today's time before it is used to
  // fetch.
  const fetched = (one: Allocation, days: number) => {
    one.codeTime = daysAgo(0)
    fetchBatch(receiver, one.code, daysAgo(days, 14, 5))
    return one
  }

  const returned = fetched(batch(0, 2, 12, '月底结款'), 11)
  takeBatchIntoStock(receiver, returned, setting(returned), daysAgo(11, 15))
  // Has to follow the intake: `received` is the receiver's own good for the line, and its id goes
  // into the return.
  returnGoods(
    receiver,
    { ...returnOf(returned.lines[0]!.received!, 3), shipmentStatus: 1, shipment: pickUp() },
    daysAgo(3, 11),
  )
  const stocked = fetched(batch(2, 1, 7), 6)
  takeBatchIntoStock(receiver, stocked, setting(stocked), daysAgo(6, 15))
  // Neither this batch nor the last one is fetched. The last one sends the first good again, which
  // was already in the oldest batch.
  batch(3, 1, 4, '直播用，过期重发')
  fetched(batch(4, 2, 1), 0)
  batch(0, 1, 0)
}
