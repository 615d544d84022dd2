/*
 * Checks the arithmetic of stock counts: when a plan is complete, how differences add up, and what
 * a reader's find is saved as. The cases turn on whether a line has an operator, since that
 * decides if a count of 0 is a result.
 */
import { expect, it } from 'vitest'
import { type CheckItem, countShown, countedValues, differencesOf, isAllCounted, isQuantity, readCount } from './count'

// Complete means recorded = counted + missing - surplus: 10 = 9 + 2 - 1, whereas 9 + 0 - 1 leaves
// 8.
it.each([
  ['with a surplus and a shortage', [10, 9, 1, 2], true],
  ['with a line left', [10, 9, 1, 0], false],
  ['that has not begun', [10, 0, 0, 0], false],
  ['where nothing was found', [10, 0, 0, 10], true],
] as const)(
  'knows whether a plan %s is counted',
  (_, [quantity, actualQuantity, extraQuantity, missingQuantity], all) => {
    expect(isAllCounted({ quantity, actualQuantity, extraQuantity, missingQuantity })).toBe(all)
  },
)

it('tells a line what was saved, and sums up the differences', () => {
  // The operator makes the '0' of the last line a real result, one piece missing; without one, the
  // recorded piece would be assumed present.
  const line = (quantity: number, found: string) =>
    ({ productInfo: { quantity, ...countedValues({ quantity: found, remark: '' }, '周敏') } }) as CheckItem
  const lines = [line(3, '5'), line(3, '1'), line(2, '2'), line(1, '0')]
  expect(differencesOf(lines)).toEqual({ extra: 2, missing: 3 })
  expect(['', '0', '999', '1000', '-1', '1.5', '2a'].filter(isQuantity)).toEqual(['0', '999'])
})

it.each([
  [undefined, 2],
  [0, 2],
  [1, 1], // one of two pieces is missing
])(
  'saves what a reader has found as the server reports it, also where nobody has counted it: %s',
  (actualQuantity, quantity) => {
    const line = { productInfo: { id: 'g1', quantity: 2, actualQuantity, warehouse: { id: 'w1' } } } as CheckItem
    expect([readCount({ line, count: countShown(line) }), differencesOf([line])]).toEqual([
      { productId: 'g1', WareHousesId: 'w1', quantity, remark: '' },
      { extra: 0, missing: 2 - quantity },
    ])
  },
)
