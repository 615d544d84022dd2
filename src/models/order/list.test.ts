/*
 * Checks that an edit reaches a row of the order list by product id, and that a price hidden in
 * the row stays hidden.
 */
import { expect, test } from 'vitest'
import { editedRow } from './list'
import type { EditedOrder, SaleOrderListRow } from './record'

const row = (realAmount: string | number, ...prices: (string | number)[]) =>
  ({
    orderId: '1',
    realAmount,
    subSellersCount: 2,
    products: prices.map((dealPrice, at) => ({ productInfo: { id: String(at) }, dealPrice })),
  }) as unknown as SaleOrderListRow
/**
 * Its goods stand in another order than the row's, without id 1 and with the unknown id 9, so that
 * matching by position or adding goods would fail.
 */
const edited: EditedOrder = {
  id: '1',
  mainSeller: undefined,
  subSellersCount: 0,
  realAmount: '95',
  products: [
    { id: '2', dealPrice: '60', count: '1' },
    { id: '0', dealPrice: '35', count: '1' },
    { id: '9', dealPrice: '1', count: '1' },
  ],
}

test.each([
  ['takes the prices of its own goods', row(100, 40, 5, 60), ['95', ['35', 5, '60']]],
  ['keeps hidden what was hidden', row('***', '***', 5), ['***', ['***', 5]]],
])('the row of an edited order %s', (_, before, [realAmount, prices]) => {
  const after = editedRow(before, edited)
  expect(after).toMatchObject({ realAmount, mainSeller: undefined, subSellersCount: 0 })
  expect(after.products!.map(({ dealPrice }) => dealPrice)).toEqual(prices)
})
