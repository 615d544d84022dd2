/*
 * Checks that an item is in one place at a time, whatever transfers, loans, sales, reservations,
 * parcels, services and counts do with it. The tests call the store's functions and the operations
 * directly, as two merchants of one seeded world that is built anew before each test. Most begin
 * one process with `bag` (one piece) or `bags` (three), then try another and check either the
 * refusal or the resulting records. A process that takes only some pieces can split them off into
 * a record of their own, so tests go on with the good from the document's line rather than the one
 * they passed in.
 */
import { beforeEach, expect, it, test } from 'vitest'
import type { CheckItem, WarehousesToCount } from '@/models/count'
import type { GoodListItem } from '@/models/good/list'
import type { ScannedGood } from '@/models/good/scanned-good'
import type { PageData } from '@/utils/request/types'
import { operations as counts } from './areas/count'
import { operations as lists } from './areas/good/list'
import { operations as goodRecords } from './areas/good/record'
import { operations as goodStates } from './areas/good/states'
import { operations as logistics } from './areas/logistics'
import { operations as maintenance } from './areas/maintain'
import { operations as warehouses } from './areas/warehouse'
import {
  type Allocation,
  fetchBatch,
  findBatch,
  piecesLeft,
  removeBatch,
  renewCode,
  sendBatch,
  takeBatchIntoStock,
} from './store/allocations'
import { addCase } from './store/after-sales'
import type { Context } from './store/context'
import { beginCount, endCount, figuresOf, linesOf, saveCounts } from './store/counts'
import { cancelDeposit, changeReservation, reserve } from './store/deposits'
import { type Good, goodsOf, isFree, isOnMarketplace, marksOf, offerToPeers, stockIn } from './store/goods'
import type { Order } from './store/orders'
import type { Warehouse } from './store/organisation'
import { addParcel } from './store/parcels'
import { returnGoods } from './store/purchase-returns'
import { cancelSale, changeSale, sell, ship } from './store/sales'
import { addService, changeService } from './store/services'
import { type Transfer, arrive, createTransfer, isArrived, moveBack, relocate, takeIn } from './store/transfers'
import { checkHere } from './store/whereabouts'
import { powersOf } from './seed/roles'
import { seededWorld } from './seed/world'
import { daysAgo } from './utils/time'

/**
 * Both contexts share one world, so a batch that `boss` sends can be fetched by `peer`.
 */
let boss: Context
let peer: Context
let bag: Good
/** There are three of it. */
let bags: Good
beforeEach(() => {
  // The first two merchants become `boss` and `peer`, each acting through his first employee. The
  // cast promises that the seed has at least two.
  const world = seededWorld()
  ;[boss, peer] = world.merchants.map((merchant) => ({ world, merchant, user: merchant.employees[0]!, token: '' })) as [
    Context,
    Context,
  ]
  bag = goodsOf(boss.merchant).find((good) => isFree(good) && good.productCount === 1)!
  bags = goodsOf(boss.merchant).find(({ productCount }) => productCount === 3)!
  // Sets both states explicitly, so the tests don't depend on those that the seed gave this good.
  Object.assign(bags, { status: 3, identifyStatus: 5 })
})
const place = (name: string) => boss.merchant.warehouses.find((one) => one.name === name)!.warehouseId
/**
 * Only starts the transfer: the pieces travel until `arrive` is called. By default all pieces of
 * the good go.
 */
const move = (good: Good, to = '直播间仓', count = good.productCount) =>
  createTransfer(boss, {
    warehouseId: place(to),
    memo: '',
    inTransitStatus: 2,
    products: [{ id: good.id, count: String(count) }],
  })
/**
 * Only sends the batch. Until a peer fetches it by its code, the goods wait in it, and refusals
 * say so with a different message.
 */
const lend = (...goods: { id: string }[]) =>
  sendBatch(boss, {
    priceType: 3,
    imgType: 3,
    hasOldProductShowCode: 1,
    remark: '',
    products: goods.map(({ id }) => id),
  })
const giveAway = (good: Good) => fetchBatch(peer, lend(good).code)
/** A peer has it in his stock and sells it himself. */
function lendOut(good: Good) {
  // Must come first: the batch has to be sent and fetched before the peer can take it into stock,
  // and `documents.loan` is read only afterwards.
  giveAway(good)
  takeBatchIntoStock(peer, good.documents.loan!, {
    id: good.documents.loan!.id,
    provider: peer.merchant.customers[0]!.customerId,
    payAccount: '',
    warehouse: peer.merchant.warehouses[0]!.warehouseId,
    tag: [],
    source: '4',
    remark: '',
    storageStatus: 1,
  })
}
const buyerOf = (type: number) => boss.merchant.customers.find(({ customerType }) => customerType === type)!.customerId
/**
 * Sells one piece unless told otherwise. Of the three `bags`, two then stay in `bags` and the sold
 * one is found in the order's first line.
 */
const sale = (good: Good, count = 1, customerId = buyerOf(1)) =>
  sell(boss, {
    customerId,
    shopId: boss.merchant.shops[0]!.shopId,
    saleChannel2Id: '101',
    shipmentStatus: 2,
    products: [{ id: good.id, dealPrice: '0', count: String(count) }],
    dealAmount: '0',
    depositAmount: '0',
    receivables: '0',
  })
const bookingOf = ({ id }: Good, customerId: string) => ({
  customerId,
  shopId: boss.merchant.shops[0]!.shopId,
  saleChannel2Id: '101',
  memo: '',
  products: [{ id, count: 1, depositPrice: 0, estimatePrice: 0, sellPrice: 0 }],
  estimateAmount: 0,
  depositAmount: 0,
  receiptInfo: {},
})
/**
 * Returns the reserved piece from the reservation's line, which for `bags` is a record apart from
 * the pieces that stay free.
 */
const book = (good: Good, customerId = buyerOf(1)) => reserve(boss, bookingOf(good, customerId) as never).lines[0]!.good
/**
 * Returns everything in the order, with the good and count of each line, so it also works after a
 * sale has split pieces off.
 */
const comesBack = (order: Order) =>
  addCase(boss, order, {
    orderId: order.id,
    afterSalesType: 1,
    isDeposit: 1,
    products: [],
    shipmentStatus: 1,
    returnProducts: order.lines.map(({ good, count }) => ({ id: good.id, count: String(count) })),
  })
/**
 * Takes the kind first and returns a function of the good alone, which is the shape that the steps
 * in the table below need.
 */
const work = (kind: 'appraisal' | 'maintenance') => (good: Good) =>
  addService(boss, kind, 1, { state: 'running', items: [{ id: good.id }], money: { hasCost: 2, hasIncome: 2 } })
/**
 * The line counts one piece, however many the good has; a test that needs more changes the count
 * or adds its own parcel.
 */
const deliver = (good: Good) =>
  addParcel(boss, { side: 2, business: 4, customerId: good.productProvider, lines: [{ good, count: 1 }] })
const remove = (good: Good) => goodRecords['/api/Product/DeleteProductInfo']!({ id: good.id } as never, boss)
const sendBack = ({ id, productProvider: customerId }: Good) =>
  returnGoods(boss, {
    customerId,
    returnTime: '',
    reason: 4,
    memo: '',
    products: [{ id, count: '1' }],
    shipmentStatus: 2,
  })

// Each row holds the end of the test's name, the step that ties the item up, the step that must
// then fail, and part of the expected message. Both steps get the same `bag`, so the same helper
// can stand in either column or in both.
test.each<[string, (good: Good) => unknown, (good: Good) => unknown, string]>([
  ['deleted during a transfer', move, remove, '正在移库'],
  ['deleted while a parcel with it is open', deliver, remove, '有未收货的物流单'],
  ['deleted while it waits for a peer', lend, remove, '已在调拨中'],
  ['deleted while a peer has it', giveAway, remove, '已调拨给'],
  ['deleted during an appraisal', work('appraisal'), remove, '正在鉴定'],
  ['deleted during maintenance', work('maintenance'), remove, '正在养护'],
  ['deleted while it is reserved', book, remove, '已被预订'],
  ['deleted after its sale', sale, remove, '有未发货的物流单'],
  ['lent twice', lend, lend, '已在调拨中'],
  ['lent while it is reserved', book, lend, '已被预订'],
  ['moved while a peer has it', giveAway, move, '已调拨给'],
  ['sold to a customer while a peer sells it', lendOut, sale, '只能销售给同行'],
  ['reserved for a customer while a peer sells it', lendOut, book, '只能销售给同行'],
  ['returned to its provider while a peer has it', giveAway, sendBack, '已调拨给'],
  ['moved twice', move, move, '已在途'],
  ['moved after its sale', sale, move, '已售出'],
  ['sold after it went back to its provider', sendBack, sale, '已退给来源方'],
])('no item is %s', (_, begin, then, message) => {
  begin(bag)
  expect(() => then(bag)).toThrow(message)
  // Tries again to check that the message also names the item by label and name. This works
  // because the refused attempt has changed nothing.
  expect(() => then(bag)).toThrow(`${bag.showCode}「${bag.name}」`)
})

it('offers what a peer has to nobody else, and bills him for it', () => {
  Object.assign(bag, { peerPrice: '90000' })
  offerToPeers(bag, true)
  const scanned = () =>
    (goodStates['/api/Product/GetProductInfoByShowCode']!([bag.showCode], boss) as ScannedGood[]).map(
      ({ productCode }) => productCode,
    )
  expect(isOnMarketplace(bag)).toBe(true)
  lendOut(bag)
  // The loan ends the public offer, yet the label still finds the bag while no other piece carries
  // it.
  expect([isOnMarketplace(bag), scanned()]).toEqual([false, [bag.id]])
  // Another piece has stayed: its label leads there.
  const here = stockIn(boss, { ...bag }, 3)
  // Gives the new piece the same label but no documents, so that it is not on loan as `bag` is.
  Object.assign(here, { showCode: bag.showCode, documents: {} })
  expect(scanned()).toEqual([here.id])
  // A sale goes by id, not by label, so the lent bag itself is billed although another piece with
  // its label is here.
  expect(sale(bag, 1, buyerOf(2)).lines[0]!.good).toBe(bag)
})

it('lets no customer take over what a peer has, be it sold or reserved', () => {
  const message = '只能销售给同行'
  // Two separate goods are needed, as one is sold and the other reserved.
  const [one, other] = goodsOf(boss.merchant).filter((good) => isFree(good) && good.productCount === 1) as [Good, Good]
  for (const good of [one, other]) lendOut(good)
  const order = sale(one, 1, buyerOf(2))
  const given = { products: [{ id: one.id, dealPrice: '0', count: '1' }], receivables: '0' }
  // The sale to a buyer of type 2 went through; changing the customer afterwards must meet the
  // same check as a new sale.
  expect(() => changeSale(boss, order, { ...given, customerId: buyerOf(1) } as never)).toThrow(message)
  book(other, buyerOf(2))
  // Rebuilds the form from the stored reservation: its lines become products, and only the
  // customer differs.
  const { lines, ...deposit } = other.documents.deposit!
  const products = lines.map(({ good: { id } }) => ({ id, count: 1, depositPrice: 0, estimatePrice: 0 }))
  const form = { ...deposit, products, estimateAmount: 0, depositAmount: 0, customer: { id: buyerOf(1) } }
  expect(() => changeReservation(boss, other.documents.deposit!, form as never)).toThrow(message)
})

it('stays with the peer when more pieces of it are reserved for a customer', () => {
  const customer = buyerOf(1)
  const booking = reserve(boss, bookingOf(bags, customer) as never)
  // One of the three pieces is reserved, so the free record with the same label holds the other
  // two. Those go to the peer.
  lendOut(goodsOf(boss.merchant).find((one) => one.showCode === bags.showCode && isFree(one))!)
  const { products, ...values } = bookingOf(booking.lines[0]!.good, customer)
  // Raises the count from 1 to 2. The second piece could only come from those that the peer sells,
  // so the change must fail.
  const more = { ...values, products: [{ ...products[0], count: 2 }] }
  expect(() => changeReservation(boss, booking, more as never)).toThrow('只能销售给同行')
})

it('is in one transfer only, also after the arrival of its parcel was undone', () => {
  const first = move(bags)
  const parcel = deliver(bags)
  // `deliver` puts one piece on the line; the parcel has to cover all three.
  parcel.lines[0]!.count = 3
  takeIn(boss, bags, 3)
  const undo = () => logistics['/api/Logistics/SaveLogisticsStatus']!({ id: parcel.id, status: 2 } as never, boss)
  const second = move(bags, '寄卖专柜仓', 1)
  // One piece travels again, so the parcel can't be set back to open: the piece would be on two
  // ways at once.
  expect(undo).toThrow(`「${bags.name}」已在途`)
  arrive(boss, second, 3)
  expect(undo).toThrow('已移到其他仓库')
  moveBack(boss, second, {})
  // Moving the piece back doesn't make the undo possible again, although it has returned to where
  // the parcel brought it.
  expect(undo).toThrow('已移到其他仓库')
  // The first transfer stays settled, and `bags` is tied to none.
  expect([isArrived(first), bags.documents.transfer]).toEqual([true, undefined])
})

it('settles a parcel with the last of its pieces, whichever way they arrive, and takes back only what is still here', () => {
  Object.assign(bags, { status: 2 })
  Object.assign(bag, { status: 2 })
  const lines = [bag, bags].map((good) => ({ good, count: good.productCount }))
  const parcel = addParcel(boss, { side: 2, business: 4, customerId: bag.productProvider, lines })
  const settle = (status: 1 | 2) =>
    logistics['/api/Logistics/SaveLogisticsStatus']!({ id: parcel.id, status } as never, boss)
  takeIn(boss, bag, 3)
  const travelling = move(bag)
  // The parcel holds two lines, 1 and 3 pieces. Only `bag` was taken in, and that it travels again
  // must not close the parcel.
  expect(parcel.done).toBe(false)
  settle(1)
  // Settling takes in the three pieces still missing. `bag` keeps status 2, because its new
  // transfer is not part of this parcel.
  expect([parcel.done, bags.status, bag.status]).toEqual([true, 1, 2])
  expect(() => settle(2)).toThrow('已在途')
  arrive(boss, travelling, 3)
  expect(() => settle(2)).toThrow('已移到其他仓库')
  // The refused undo must leave the bag where the later transfer has brought it.
  expect(bag.wareHouseId).toBe(place('直播间仓'))
})

it('keeps a parcel open for the pieces that are still to come, not for one that went back to its provider', () => {
  Object.assign(bags, { status: 2 })
  const parcel = addParcel(boss, {
    side: 2,
    business: 4,
    customerId: bags.productProvider,
    lines: [{ good: bags, count: 3 }],
  })
  sendBack(bags)
  // One of three pieces went back to the provider, so the parcel waits for 3 - 1 = 2.
  expect(parcel.lines).toMatchObject([{ good: bags, count: 2 }])
  takeIn(boss, bags, 3)
  expect(parcel.done).toBe(true)
})

it('sends by courier only what goes the same way', () => {
  const values = {
    name: '腰带',
    productProvider: bag.productProvider,
    productSource: '2',
    productCount: '3',
    status: 2,
  }
  const form = { ...values, wareHouseId: bag.wareHouseId } as never
  const { id } = goodRecords['/api/Product/AddProductInfo']!(form, boss) as { id: string }
  // A product count of 3 creates three goods in one go; the user's last stock-in keeps them
  // together.
  const [, other, third] = boss.user.lastStockIn!.added as [Good, Good, Good]
  // Separates the second from its siblings before the parcel is made for the first.
  relocate(boss, other, place('直播间仓'))
  logistics['/api/ProductLogistics/AddLogisticsInfo']!(
    { productId: id, deliveryType: 1, tailNumber: '' } as never,
    boss,
  )
  // The third shares the first one's warehouse and joins its parcel, though only the first was
  // named. The second lies elsewhere and stays out.
  expect([!!other.documents.parcel, !!third.documents.parcel]).toEqual([false, true])
})

it('lets no deleted item travel again', () => {
  bag.status = 2
  const parcel = deliver(bag)
  const receive = (status: 1 | 2) =>
    logistics['/api/Logistics/SaveLogisticsStatus']!({ id: parcel.id, status } as never, boss)
  receive(1)
  expect([bag.status, parcel.done]).toEqual([1, true])
  remove(bag)
  // The parcel was settled before the deletion, so reopening it would put a deleted item on its
  // way again.
  expect(() => receive(2)).toThrow('已被删除')
})

it('takes nothing into a warehouse, or from a provider, that was deleted while the form was open', () => {
  const to = place('直播间仓')
  const stopped = boss.merchant.warehouses.find(({ status }) => status === 2)!.warehouseId
  const [done, todo, cancel] = [bag.wareHouseId, to, stopped].map((id) => ({ id, name: '' }))
  // One remembered choice for each case: a warehouse in use, one about to be deleted, and a
  // stopped one.
  boss.merchant.maintainMoves = { done, todo, cancel }
  warehouses['/api/Warehouse/DelWarehouseInfoById']!({ id: to } as never, boss)
  // Only what is still in use is proposed, by its present name.
  boss.merchant.warehouses.find(({ warehouseId }) => warehouseId === bag.wareHouseId)!.name = '新仓'
  // The deleted and the stopped warehouse drop out of the answer. The remaining one gets its name
  // from the warehouse itself, since an empty name was stored.
  expect(maintenance['/Api/MaintainProject/GetMaintainSTSettings']!({}, boss)).toEqual({
    done: { ...done, name: '新仓' },
  })
  const { id, wareHouseId, productProvider } = bag
  // Returns a function, as `toThrow` has to make the call itself to catch the error.
  const save = (operation: 'AddProductInfo' | 'SaveProductInfo', more: object) => () =>
    goodRecords[`/api/Product/${operation}`]!(more as never, boss)
  for (const [choice, message] of [
    [{ wareHouseId: to }, '所选仓库已被删除'],
    [{ wareHouseId, productProvider: 'deleted' }, '所选商品来源方已被删除'],
  ] as const) {
    expect(save('SaveProductInfo', { id, updateTime: Date.now(), ...choice })).toThrow(message)
    expect(save('AddProductInfo', { status: 3, productCount: '1', ...choice })).toThrow(message)
  }
  // The refused forms must not have changed the bag halfway.
  expect(bag).toMatchObject({ wareHouseId, productProvider })
})

it('deletes no warehouse that is being counted, also once all has left it', () => {
  const [id, home] = [place('直播间仓'), bag.wareHouseId]
  // Puts the bag into the warehouse so that the count starts with something there.
  relocate(boss, bag, id)
  const plan = beginCount(boss, { warehouseId: [id], lockStatus: 2 })
  relocate(boss, bag, home)
  const remove = () => warehouses['/api/Warehouse/DelWarehouseInfoById']!({ id } as never, boss)
  // The warehouse may be empty by now, but the running count still refers to it. Only after
  // `endCount` can it be deleted.
  expect(remove).toThrow('正在盘点')
  endCount(boss, plan.id)
  remove()
  expect(boss.merchant.warehouses.some(({ warehouseId }) => warehouseId === id)).toBe(false)
})

it('expects nothing any more that went back to its provider on the way', () => {
  const transfer = move(bag)
  const parcel = deliver(bag)
  sendBack(bag)
  // The bag was the only item in both. The transfer counts as arrived, with nothing left to wait
  // for, and the parcel is removed altogether.
  expect([isArrived(transfer), boss.merchant.parcels.includes(parcel)]).toEqual([true, false])
  expect(() => moveBack(boss, transfer, {})).toThrow('没有可移回的商品')
})

it('keeps a piece here whose sale is cancelled while the others travel', () => {
  const home = bags.wareHouseId
  const order = sale(bags)
  // One of three is sold, so the remaining two travel; `undefined` keeps the default destination.
  const transfer = move(bags, undefined, 2)
  expect([transfer.lines[0]!.good, bags.productCount]).toEqual([bags, 2]) // the transfer's page opens what travels
  cancelSale(boss, order, true)
  const { good: sold } = order.lines[0]!
  // The cancelled piece can't rejoin the record it came from, because that one is travelling. It
  // stays a record of its own, with 1 piece in the old warehouse.
  expect([sold.productCount, sold.wareHouseId, sold.status]).toEqual([1, home, 3])
  arrive(boss, transfer, 3)
  moveBack(boss, transfer, {})
  // Both records end up in the old warehouse, 2 + 1 = 3 pieces, with none lost or doubled.
  expect([bags, sold].map(({ productCount, wareHouseId }) => [productCount, wareHouseId])).toEqual([
    [2, home],
    [1, home],
  ])
})

// Each row moves the two unsold pieces elsewhere by a different route. The return must not follow
// them, whichever was used.
test.each([
  ['by a transfer', () => void arrive(boss, move(bags), 3)],
  [
    'for maintenance',
    () =>
      addService(boss, 'maintenance', 1, {
        state: 'running',
        isTransfer: 1,
        items: [{ id: bags.id, warehouseId: place('直播间仓') }],
        money: { hasCost: 2, hasIncome: 2 },
      }),
  ],
  [
    'in the form of the item',
    () =>
      goodRecords['/api/Product/SaveProductInfo']!(
        { id: bags.id, updateTime: Date.now(), wareHouseId: place('直播间仓') } as never,
        boss,
      ),
  ],
])('takes a returned piece back where it was sold, also if the others have gone elsewhere %s', (_, leave) => {
  const home = bags.wareHouseId
  const order = sale(bags)
  ship(boss, order)
  // The others leave after the sale was shipped and before the return comes in, so the sold piece
  // can't take its place from them.
  leave()
  const { good } = order.lines[0]!
  comesBack(order)
  expect([good.wareHouseId, good.productCount]).toEqual([home, 1])
  expect([bags.wareHouseId, bags.productCount]).toEqual([place('直播间仓'), 2])
})

it('tells in the history of an item that a customer has returned it, and that it went back to its provider', () => {
  const order = sale(bag)
  ship(boss, order)
  comesBack(order)
  sendBack(bag)
  // The history lists the newest operation first, so the names read backwards: sold, returned by
  // the customer, returned to the provider.
  expect(bag.operations.slice(0, 3).map(({ operateName }) => operateName)).toEqual(['采购退货', '销售退货', '销售开单'])
})

it('lends no piece twice that was moved since', () => {
  const { code } = lend(bags)
  // Moving one of three splits it off into a new record, which must still be known as part of the
  // batch.
  const [{ good: moved }] = move(bags, undefined, 1).lines as [Transfer['lines'][0]]
  expect(() => lend(moved)).toThrow('已在调拨中')
  const batch = findBatch(peer, (fetchBatch(peer, code) as { id: string }).id, 2)
  // The batch follows the split: its one line has become two, with 2 and 1 pieces, still three in
  // all.
  expect(batch.lines.map((line) => piecesLeft(batch, line))).toEqual([2, 1])
})

it('takes a piece back where maintenance has put it after its sale', () => {
  const order = work('maintenance')(bag)
  const sold = sale(bag)
  // The maintenance was begun before the sale and is finished after it, with a move to another
  // warehouse.
  changeService(boss, order, {
    state: 'done',
    isTransfer: 1,
    items: [{ id: bag.id, warehouseId: place('直播间仓') }],
    money: { hasCost: 2, hasIncome: 2 },
  })
  cancelSale(boss, sold, true)
  // Cancelling the sale respects the later move and doesn't put the bag back where it was sold.
  expect([bag.productCount, bag.wareHouseId]).toEqual([1, place('直播间仓')])
})

it('still knows a loan after the other pieces were sold and it was moved', () => {
  lend(bags)
  sale(bags)
  // The loan has to outlast two changes: a sale that leaves 2 of the 3 pieces, and a transfer of
  // those 2.
  arrive(boss, move(bags), 3)
  expect(() => lend(bags)).toThrow('已在调拨中')
})

it('neither lends a reserved piece with the others, nor gives it back', () => {
  const kept = book(bags)
  // Lends only the two free pieces; the reserved one is a separate record and stays here.
  giveAway(bags)
  expect(() => sendBack(kept)).toThrow('已被预订')
  // What the peer has isn't here any more once the reserved one is sold.
  cancelDeposit(boss, kept.documents.deposit!, { isDeposit: 1 })
  // The reservation is cancelled first so that the piece is free to be sold.
  sale(kept)
  // With the kept piece sold, nothing that is here could stand in for the lent ones, so moving or
  // returning even one piece must fail.
  for (const leave of [() => move(bags, undefined, 1), () => sendBack(bags)]) expect(leave).toThrow('已调拨给')
})

it('ends a loan with the sale to the peer', () => {
  giveAway(bags)
  expect(() => move(bags, undefined, 1)).toThrow('已调拨给')
  const order = sale(bags, 2)
  // Two of the three lent pieces are sold; the one left in `bags` is still with the peer.
  expect(() => checkHere(bags)).toThrow('已调拨给')
  cancelSale(boss, order, true)
  const { good: billed } = order.lines[0]!
  // Cancelling the sale doesn't bring the two pieces back: they are on loan again, as before it.
  expect(() => move(billed)).toThrow('已调拨给')
  // What he has bought and brings back is here.
  const again = sale(billed, 2)
  ship(boss, again)
  comesBack(again)
  // A shipped sale followed by a return does end the loan, so now both pieces can be moved.
  expect(move(billed).lines).toMatchObject([{ good: billed, count: 2 }])
})

it('takes no return back once the bag has gone on', () => {
  const order = sale(bag)
  ship(boss, order)
  const { id } = comesBack(order).parcel!
  const undo = () => logistics['/api/Logistics/SaveLogisticsStatus']!({ id, status: 2 } as never, boss)
  // Works as long as the bag has not left since its return, and gives it the status of a sold item
  // again.
  undo()
  expect(bag.status).toBe(4)
  logistics['/api/Logistics/SaveLogisticsStatus']!({ id, status: 1 } as never, boss)
  arrive(boss, move(bag), 3)
  // The return is in force once more, but a transfer has since moved the bag, so the same undo is
  // refused.
  expect(undo).toThrow('已移到其他仓库')
})

const listed = (list: 'GetProductDataList' | 'GetAllocationProductList', select: object) =>
  (lists[`/api/Product/${list}`]!({ pageIndex: -1, select } as never, boss) as PageData<GoodListItem>).list
it('offers no item for a transfer that a peer has, and says so of one that can not move back', () => {
  const transfer = move(bag)
  arrive(boss, transfer, 3)
  const has = () => listed('GetProductDataList', { status: [3], checkStatus: 2 }).some(({ id }) => id === bag.id)
  // Shows that the filter finds the bag before the loan, so that its absence afterwards is due to
  // the loan.
  expect(has()).toBe(true)
  giveAway(bag)
  expect(has()).toBe(false)
  expect(() => moveBack(boss, transfer, {})).toThrow('已调拨给')
})

it('offers for a batch what can be sent, also all at once, and not what already waits in another', () => {
  const offered = () => listed('GetAllocationProductList', { status: [1, 2, 3] })
  // Sends everything on offer in one batch, so each offered item must really be fit to send. The
  // lower bound keeps the test from passing on an almost empty list.
  expect(lend(...offered()).lines.length).toBeGreaterThan(20)
  expect(offered()).toEqual([])
})

it.each<[string, (batch: Allocation) => unknown]>([
  ['deleted', (batch) => removeBatch(boss, batch)],
  ['offered anew', (batch) => renewCode(boss, batch)],
])('lets a loan be %s that its receiver has not taken in for a day', (_, end) => {
  giveAway(bag)
  // The newest batch is last in the world's list; here that is the one just sent.
  const batch = boss.world.allocations.at(-1)!
  // Fetched a moment ago, it is still protected, and the sender can't end it.
  expect(() => end(batch)).toThrow('已被提取')
  // Sets the fetch two days back, past the waiting time of a day.
  batch.extractTime = daysAgo(2)
  // Age alone doesn't end the loan: the bag stays unavailable until the sender acts.
  expect(() => move(bag)).toThrow('已调拨给')
  end(batch)
  expect(() => findBatch(peer, batch.id, 2)).toThrow('不存在')
  expect(move(bag).lines).toMatchObject([{ good: bag }])
})

// The numbers are pieces counted before and after the move back: 1 means the moved piece, 2 the
// pair that stayed, and 0 is skipped. Each row adds up to 3.
it.each([
  ['none of them was counted', [], [1, 2]],
  ['they were counted', [1], [2]],
  ['the others were counted', [0, 2], [1]],
])('counts pieces once that came back to others during the count, after %s', (_, before, after) => {
  const home = bags.wareHouseId
  const transfer = move(bags, undefined, 1)
  arrive(boss, transfer, 3)
  const plan = beginCount(boss, { warehouseId: [home, place('直播间仓')], lockStatus: 2 })
  const { quantity } = figuresOf(linesOf(plan))
  const records = [transfer.lines[0]!.good, bags]
  const count = (found: number[]) => {
    // The number also selects the record: 1 takes the moved piece at index 0, 2 takes `bags` at
    // index 1.
    for (const quantity of found.filter(Boolean))
      saveCounts(boss, plan.id, [{ productId: records[quantity - 1]!.id, quantity }])
  }
  count(before)
  moveBack(boss, transfer, {})
  // The pieces only changed places within the counted warehouses, so the expected total must stay
  // the same while they come together again.
  expect(figuresOf(linesOf(plan)).quantity).toBe(quantity)
  count(after)
  endCount(boss, plan.id)
  // All three pieces count as found once, whether counted before or after they rejoined. If 10
  // were expected, 7 would be missing.
  expect(figuresOf(plan.lines)).toMatchObject({ quantity, actualQuantity: 3, missingQuantity: quantity - 3 })
})

it('expects no pieces in a count that a peer has', () => {
  const expected = () => {
    const plan = beginCount(boss, { warehouseId: [bags.wareHouseId], lockStatus: 2 })
    const { quantity } = figuresOf(linesOf(plan))
    const { usable, disabled } = counts['/api/Warehouse/GetWarehouseSelect']!({} as never, boss) as WarehousesToCount
    // The warehouse may be listed as usable or as disabled, so both lists are searched.
    const offered = [...usable!, ...disabled!].find(({ id }) => id === bags.wareHouseId)!.number
    // Ends the count so that the next call can begin one for the same warehouse.
    endCount(boss, plan.id)
    return [quantity, offered]
  }
  const before = expected()
  giveAway(bags)
  // Both the count and the choice of warehouses must drop by the three lent pieces, so the two
  // figures can't drift apart.
  expect(expected()).toEqual(before.map((pieces) => pieces - 3))
})

it('expects an item no more that leaves during the count, neither in its row nor in the figures', () => {
  const plan = beginCount(boss, { warehouseId: [bag.wareHouseId], lockStatus: 2 })
  const { quantity } = figuresOf(linesOf(plan))
  move(bag)
  const [row] = counts['/api/StockCheck/GetRFIDCheckList']!({ id: plan.id, productIds: [bag.id] } as never, boss) as [
    CheckItem,
  ]
  // The item keeps its row, but with 0 pieces, and the total falls by the one piece that left.
  expect([row.productInfo.quantity, figuresOf(linesOf(plan)).quantity]).toEqual([0, quantity - 1])
  expect(marksOf(bag).checkStatus).toBe(3)
})

it('counts only warehouses that the user sees', () => {
  const [seen, hidden] = boss.merchant.warehouses as [Warehouse, Warehouse]
  const user = boss.merchant.employees.find(({ userLogin }) => userLogin === 'sales')!
  // Replaces the role's powers with just these two, so that the user sees only the warehouses that
  // list her.
  boss.merchant.roles.find(({ id }) => id === user.roleId)!.powers = powersOf(
    new Set(['products_stockcheck', 'products_manage_select_specify_warehouse']),
  )
  seen.userIds.add(user.userId)
  const counter = { ...boss, user }
  const begin = ({ warehouseId }: Warehouse) => beginCount(counter, { warehouseId: [warehouseId], lockStatus: 1 })
  const { usable } = counts['/api/Warehouse/GetWarehouseSelect']!({} as never, counter) as WarehousesToCount
  expect(usable!.map(({ id }) => id)).toEqual([seen.warehouseId])
  // Leaving a warehouse out of the choice isn't enough; starting a count with its id must be
  // refused as well.
  expect(() => begin(hidden)).toThrow('暂无该项数据查看权限')
  endCount(counter, begin(seen).id)
})

it('tells a seller which of her goods a colleague has moved out of her sight', () => {
  const user = boss.merchant.employees.find(({ userLogin }) => userLogin === 'sales')!
  boss.merchant.roles.find(({ id }) => id === user.roleId)!.powers = powersOf(
    new Set(['sale_bill', 'sale_customer_all', 'products_manage_select_specify_warehouse']),
  )
  // She sees the warehouse where the bag is now, but is not added to the one it moves to.
  boss.merchant.warehouses.find(({ warehouseId }) => warehouseId === bag.wareHouseId)!.userIds.add(user.userId)
  arrive(boss, move(bag), 3)
  // `sale` reads `boss` when called, so replacing it makes her the seller. The move had to happen
  // before, with the boss's own powers.
  boss = { ...boss, user }
  expect(() => sale(bag)).toThrow(`商品${bag.showCode}不在您可查看的范围内`)
})

it('lets a seller open what is on its way to her warehouse, also by its label', () => {
  const user = boss.merchant.employees.find(({ userLogin }) => userLogin === 'sales')!
  boss.merchant.roles.find(({ id }) => id === user.roleId)!.powers = powersOf(
    new Set(['products_manage_select_specify_warehouse', 'products_manage_edit_visible']),
  )
  const open = () => goodRecords['/api/Product/GetProductDetails']!({ id: bag.id } as never, { ...boss, user })
  // Only the destination is made visible to her, not the warehouse where the bag still lies.
  boss.merchant.warehouses.find(({ warehouseId }) => warehouseId === place('直播间仓'))!.userIds.add(user.userId)
  const scan = () => goodStates['/api/Product/GetProductInfoByShowCode']!([bag.showCode], { ...boss, user })
  expect(open).toThrow('暂无该项数据查看权限')
  // Opening by id fails with an error, while a scan of the label just finds nothing.
  expect(scan()).toEqual([])
  move(bag)
  // The transfer has only begun, yet its destination already gives her access, including the right
  // to edit.
  expect(open()).toMatchObject({ editStatus: true })
  expect(scan()).toMatchObject([{ productCode: bag.id }])
})
