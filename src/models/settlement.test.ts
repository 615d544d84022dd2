/*
 * Checks how the lines of a settlement are built, priced and sent. Lines come from a saved
 * settlement or from chosen rows, and the sums are then taken from them twice: for display from
 * `costPrice` alone, for sending from whichever of the two costs is known. A hidden cost is
 * written '***' here.
 */
import { expect, test } from 'vitest'
import { inDays } from '@/utils/day'
import {
  type SettleGoodsLine,
  type SettleGoodsRow,
  type SettlementProduct,
  isSettlementOpen,
  linesOfChoice,
  linesOfSettlement,
  shownSettlement,
  soldDays,
  toNewSettlement,
  toSettleRow,
  unknownCost,
} from './settlement'

/**
 * The cast covers for fields such as `showCode` and `name`, so pass these lines only to functions
 * that do without them.
 */
const line = (id: string, orderNo: string, costPrice: string | number, costShowPrice?: string | number, count = 1) =>
  ({ id, orderNo, costPrice, costShowPrice, count, saleType: 1 }) as SettleGoodsLine
const form = { operateInfo: { id: '9', name: '唐丽' }, settlementDate: '2026-12-24', customerAccount: '', memo: '' }

// Plain floats would make 0.1 + 0.2 slightly more than 0.3. One hidden `costPrice` hides the whole
// shown sum, while the sent amount still comes to 100 × 2 + 5 = 205.
test.each([
  ['adds to the cent', [line('1', 'a', '0.1', 0.1), line('2', 'a', '0.2', 0.2)], '0.3', 0.3],
  ['counts pieces', [line('1', 'a', 100, 100, 2)], '200', 200],
  ['owes hidden costs, too', [line('1', 'a', '***', 100, 2), line('2', 'a', 5, 5)], '***', 205],
  ['takes the cost that is not hidden', [line('1', 'a', 100, '***'), line('2', 'a', 5, 5)], '105', 105],
])('a settlement %s', (_, lines, shown, amount) => {
  expect([shownSettlement(lines), toNewSettlement('5', form, lines).settlementAmount]).toEqual([shown, amount])
})

// Yesterday's midnight is at least one day but less than two days ago, which rounds down to 1; a
// date to come gives a negative number, raised to 0.
test.each([
  ['yesterday', -1, 1],
  ['for a day to come', 19, 0],
])('counts the days since a sale that was dated %s', (_, days, passed) => {
  expect(soldDays({ sellTime: `${inDays(days)}T00:00:00` })).toBe(passed)
})

test.each([
  ['is open', 1, 1, true],
  ['is paid', 1, 2, false],
  ['has lost all its goods', 2, 1, false],
])('whether a settlement that %s can be changed', (_, status, paymentStatus, open) =>
  expect(isSettlementOpen({ status, paymentStatus })).toBe(open),
)

test('a line of a settlement is the same after its goods were chosen anew', () => {
  const productInfo = {
    id: '1',
    showCode: 'A1',
    name: 'Kelly',
    imageUrl: '/k.jpg',
    source: { name: '客户寄卖' },
    shop: { name: '静安' },
    warehouse: { name: '一号仓' },
    saleType: 2,
  }
  const products = [{ productInfo, count: 3, costPrice: 70, costShowPrice: 70 }]
  const [line] = linesOfSettlement({ details: [{ id: 'a', showCode: 'XS1', products }] })
  expect(line).toMatchObject({ orderNo: 'a', source: '客户寄卖', count: 3, costPrice: 70, saleType: 2 })
  // With no earlier lines to reuse, each value has to survive the way through the row. The row has
  // no `costShowPrice`, so it is refilled from `costPrice`.
  expect(linesOfChoice([toSettleRow(line!)], [])).toEqual([line])
})

test('goods that stay chosen keep their pieces and cost; hidden costs come from what waits', () => {
  const row = { productCode: '1', orderCode: 'a', productCount: 3, costPrice: '***' } as SettleGoodsRow
  const waiting = { productInfo: { id: '2' }, costPrice: '***', costShowPrice: 70 } as SettlementProduct
  const chosen = [line('1', 'b', 90, 90), line('1', 'a', 100, 100, 2)]
  // Id and order must both match: the line of order 'b' is passed over, and the one of 'a' keeps
  // its 2 pieces against the row's 3.
  const lines = linesOfChoice([row, { ...row, productCode: '2', saleType: 2 }], chosen, [waiting])
  expect(lines[0]).toEqual(line('1', 'a', 100, 100, 2))
  expect(lines[1]).toMatchObject({ id: '2', count: 3, costPrice: '***', costShowPrice: 70 })
  expect(unknownCost(lines)).toBeUndefined()
  // 100 × 2 + 70 × 3 = 410, with counts sent as texts.
  expect(toNewSettlement('5', form, lines)).toEqual({
    ...form,
    customerId: '5',
    operateId: '9',
    products: [
      { id: '1', orderNo: 'a', saleType: 1, count: '2' },
      { id: '2', orderNo: 'a', saleType: 2, count: '3' },
    ],
    settlementAmount: 410,
  })
  expect(unknownCost(linesOfChoice([row], []))).toBe('暂无权限，请联系管理员')
})
