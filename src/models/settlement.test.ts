import { expect, test } from 'vitest'
import {
  type SettleGoodsLine,
  type SettleGoodsRow,
  linesOfChoice,
  settlementAmount,
  shownSettlement,
  toNewSettlement,
} from './settlement'

const line = (id: string, orderNo: string, costPrice: string | number, costShowPrice?: string | number, count = 1) =>
  ({ id, orderNo, costPrice, costShowPrice, count, saleType: 1 }) as SettleGoodsLine
const form = { operateInfo: { id: '9', name: '唐丽' }, settlementDate: '2026-12-24', customerAccount: '', memo: '' }

test.each([
  ['adds to the cent', [line('1', 'a', '0.1', 0.1), line('2', 'a', '0.2', 0.2)], '0.3', 0.3],
  ['counts pieces', [line('1', 'a', 100, 100, 2)], '200', 200],
  ['owes hidden costs, too', [line('1', 'a', '***', 100, 2), line('2', 'a', 5, 5)], '***', 205],
  ['leaves unknown costs to the server', [line('1', 'a', '***'), line('2', 'a', 5, 5)], '***', undefined],
])('a settlement %s', (_, lines, shown, amount) => {
  expect([shownSettlement(lines), settlementAmount(lines)]).toEqual([shown, amount])
  expect('settlementAmount' in toNewSettlement('5', form, lines)).toBe(amount !== undefined)
})

test('goods that stay chosen keep their pieces and cost; the same item of another sale is another line', () => {
  const row = { productCode: '1', orderCode: 'a', productCount: 3, costPrice: '***' } as SettleGoodsRow
  const [known, other] = linesOfChoice(
    [row, { ...row, orderCode: 'b', costShowPrice: 70 }],
    [line('1', 'a', 100, 100, 2)],
  )
  expect(known).toEqual(line('1', 'a', 100, 100, 2))
  expect(other).toMatchObject({ orderNo: 'b', count: 3, costPrice: '***', costShowPrice: 70 })
})
