/*
 * Checks which message a scanned item gets when it can't be sold or reserved, and how it becomes
 * an order line. Each case spreads its changes over one sellable item, so the outcome depends on
 * those changes alone.
 */
import { expect, test } from 'vitest'
import { type ScannedGood, obstacleToReservation, obstacleToSale, toOrderLine } from './scanned-good'

/**
 * Marks apply at 1, so 2 leaves them unset; checkStatus 2 is a running count, which doesn't lock.
 */
const good: ScannedGood = {
  productCode: '7',
  showCode: '60000007',
  shopGoodNo: '',
  name: 'Flap',
  imgUrl: '/flap.jpg',
  source: { name: '回收' },
  shop: { name: '静安店' },
  wareHouse: { name: '一号仓' },
  productCount: 1,
  sellPrice: '8800',
  status: 3,
  checkStatus: 2,
  isMatched: 2,
  isBooked: 2,
  is_dd: 2,
  is_fen: 2,
  is_xy: 2,
}

// Rows with two marks fix the precedence, since only the first obstacle is reported: a count lock
// hides a sourcing match.
test.each<[Partial<ScannedGood>, string | undefined]>([
  [{}, undefined],
  [{ status: 2, checkStatus: 1 }, '该商品未上架，请上架后再试'],
  [{ checkStatus: 1, isMatched: 1 }, '盘点锁定中'],
  [{ isMatched: 1, is_dd: 1 }, '商品已关联定金找货'],
  [{ is_dd: 1 }, '商品已被抖店锁定'],
  [{ is_fen: 1 }, '商品已被95分锁定'],
  [{ is_xy: 1 }, '商品已被闲鱼锁定'],
])('%j can be sold unless: %s', (change, obstacle) => expect(obstacleToSale({ ...good, ...change })).toBe(obstacle))

test.each([
  [{ isBooked: 1 }, '商品已被预订'],
  [{ checkStatus: 1 }, '盘点锁定中'],
  [{ isMatched: 1 }, '商品已关联定金找货'],
  [{ is_dd: 1 }, '商品已被抖店锁定'],
])('%j keeps from a sale and from a reservation: %s', (change, obstacle) =>
  expect([obstacleToSale, obstacleToReservation].map((to) => to({ ...good, ...change }))).toEqual([obstacle, obstacle]),
)

// An empty string counts as no price: dealPrice is undefined, while sellPrice must stay a string.
test.each([
  ['8800', '8800', '8800'],
  [8.5, '8.5', '8.5'],
  ['***', '***', '***'],
  [undefined, undefined, ''],
  ['', undefined, ''],
])('a good of price %j goes into the order at %j, listed at %j', (sellPrice, dealPrice, listed) =>
  expect(toOrderLine({ ...good, sellPrice })).toMatchObject({
    id: '7',
    shopName: '静安店',
    wareHouse: '一号仓',
    count: '1',
    checked: true,
    dealPrice,
    sellPrice: listed,
  }),
)
