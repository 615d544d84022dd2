/*
 * Checks the sums of goods that go back to their provider, and the two payloads made from them.
 * `returnSums` is tried on bare lines first; then `toPurchaseReturn` and `toChangedReturn` get the
 * same form values, which shows how a hidden cost on a line keeps sums out of the request.
 */
import { expect, it } from 'vitest'
import { emptyCollection } from './collection'
import { pickUp } from './logistics'
import {
  type PurchaseReturn,
  type ReturnGoodsLine,
  returnSums,
  toChangedReturn,
  toPurchaseReturn,
} from './purchase-return'

/**
 * The cast allows a line with only the fields that the sums read. Without a `paymentStatus` it
 * counts as unpaid.
 */
const line = (costPrice: string | number, count = '1', paymentStatus?: number | string) =>
  ({ id: '1', costPrice, count, paymentStatus }) as ReturnGoodsLine

// In the first row 100.5 × 2 = 201 is paid and 99.9 is not, so the cost is 300.9 and 201 is due. A
// hidden cost hides `due` only if its own line was paid, because unpaid lines are filtered out
// before that sum.
it.each([
  ['every digit', [line(100.5, '2', 2), line('99.9')], { pieces: 3, cost: '300.9', due: '201' }],
  ['a state that came as text', [line(800, '1', '2')], { pieces: 1, cost: '800', due: '800' }],
  ['nothing paid', [line(800)], { pieces: 1, cost: '800', due: '0' }],
  ['a hidden cost that was not paid', [line('***'), line(5, '1', 2)], { pieces: 2, cost: '***', due: '5' }],
  ['a hidden cost that was paid', [line('***', '1', 2), line(5)], { pieces: 2, cost: '***', due: '***' }],
  ['no goods', [], { pieces: 0, cost: '0', due: '0' }],
])('claims what was paid: %s', (_, lines, sums) => expect(returnSums(lines)).toEqual(sums))

it('sends no hidden sum, and a delivery only once there is one', () => {
  const form = { returnTime: '2026-12-24', reason: 1, memo: '' }
  const payload = (cost: string, shipmentStatus: number) =>
    toPurchaseReturn('9', form, [line(cost, '2', 2)], emptyCollection(), { shipmentStatus, shipment: pickUp() })
  // Searching the whole text also covers the nested `receivablesInfo`.
  expect(JSON.stringify(payload('***', 2))).not.toContain('***')
  expect(payload('***', 2)).not.toHaveProperty('shipment')
  expect(payload('800', 1)).toMatchObject({
    products: [{ id: '1', count: '2' }],
    returnAmount: '1600',
    shipment: { mode: 1 },
    receivablesInfo: { receivable: '1600' },
  })
  // An edit claims the saved 1600, not a new sum of the goods: this record has none.
  const saved = { id: '7', customer: { id: '9' }, receivablesInfo: { receivable: 1600 } } as PurchaseReturn
  const collected = { ...emptyCollection(), totalCollectionAmount: 500 }
  expect(toChangedReturn(saved, form, collected).receivablesInfo).toMatchObject({
    receivable: '1600',
    totalCollectionAmount: 500,
  })
})
