/*
 * Checks the pure helpers and lookup tables for goods lent between merchants, without a server or
 * shared state. Plain literals go in, and the results are compared whole, so an added or renamed
 * output field fails here too.
 */
import { expect, test } from 'vitest'
import {
  AllocationPriceType,
  AllocationSource,
  type ReceivedGoodsLine,
  ownPriceTypes,
  toReturnLines,
} from './allocation'
import { isConsigned, isRecycled } from './good/record'

test('only what is neither sold, returned nor bought goes back', () => {
  // The cast allows leaving out fields that `toReturnLines` doesn't read, such as `price`; the
  // counts it does need are added per case below.
  const line = {
    id: '1',
    name: 'Kelly & 25%#',
    showNo: 'A1',
    img: '/a.jpg',
    source: { name: '同行寄卖' },
    shop: { name: '静安' },
    warehouse: { name: '仓' },
    costShowPrice: 900,
  } as ReceivedGoodsLine
  const bought = { ...line, source: { name: '同行回收' }, count: 1, soldCount: 0, returnCount: 0 }
  // Pieces left are count - returnCount - soldCount: 3 - 1 - 1 = 1 stays, while 1 - 0 - 1 and 2 -
  // 2 - 0 give 0 and drop out. `bought` has 1 left, so only its source can exclude it.
  const lines = [
    { ...line, count: 3, soldCount: 1, returnCount: 1 },
    { ...line, count: 1, soldCount: 1, returnCount: 0 },
    { ...line, count: 2, soldCount: 0, returnCount: 2 },
    bought,
  ]
  // A line counts as the shop's own only in a batch stored under '4'. The number 5 also covers the
  // conversion to text before comparing.
  expect(toReturnLines([bought], { source: 5 }), 'all were bought, and the peer takes them back').toHaveLength(1)
  expect(toReturnLines(lines, { source: '4' })).toEqual([
    {
      id: '1',
      name: 'Kelly & 25%#',
      showCode: 'A1',
      imgUrl: '/a.jpg',
      source: '同行寄卖',
      shopName: '静安',
      wareHouse: '仓',
      count: '1',
      productCount: 1,
      isBooked: 2,
      isPayDeposit: 2,
      costPrice: 900,
      dealPrice: '',
      sellPrice: '',
    },
  ])
})

test("a peer's goods are consigned or bought, as their source says", () =>
  expect(AllocationSource.map(({ id, name }) => [name, isConsigned(id), isRecycled(id)])).toEqual([
    ['同行寄卖', true, false],
    ['同行回收', false, true],
  ]))

test("price kinds of the merchant's own are known by their group, whatever they are called", () => {
  // The id is 4 plus the digit of the key, so OtherPrice3 gives 7. Input order is kept, and an
  // entry without a key is dropped.
  expect(
    ownPriceTypes([
      { groupKey: 'OtherPrice3', groupName: '会员价' },
      { groupKey: 'OtherPrice1', groupName: '内购价' },
      { groupName: '不明' },
    ]),
  ).toEqual([
    { id: 7, name: '会员价' },
    { id: 5, name: '内购价' },
  ])
  // Both tables must agree on the id, though the item's key starts in lower case and the group key
  // doesn't.
  expect(AllocationPriceType.find(({ id }) => id === 7)!.key).toBe('otherPrice3')
})
