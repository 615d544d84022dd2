/*
 * Follows one set of sort orders through successive choices and checks what is sent for each.
 */
import { expect, it } from 'vitest'
import { PriceList, type PriceDownSort, firstSorts, sortedBy, toShortcut } from './list'

/**
 * The empty end day lets the test see that `toShortcut` leaves out an open end.
 */
const drop = (priceDownDetail?: number): PriceDownSort => ({
  priceDown: 2,
  priceDownDetail,
  priceDownStartTime: '2026-01-01',
  priceDownEndTime: '',
})

it('lets a new order take the place of the others', () => {
  let sorts = sortedBy(firstSorts(['7']), 'price', 3)
  expect(toShortcut(sorts)).toEqual({ wareHousrList: ['7'], timeSort: -1, priceSort: 3 })
  sorts = sortedBy(sorts, 'depreciate', drop(3))
  expect(toShortcut(sorts)).toEqual({
    wareHousrList: ['7'],
    timeSort: -1,
    priceSort: -1,
    priceDown: 2,
    priceDownDetail: 3,
    priceDownStartTime: '2026-01-01',
  })
  // Sorting by price keeps the price drop filter but sets its detail from 3 to 1, which leaves the
  // order to the price.
  expect(sortedBy(sorts, 'price', 1)).toMatchObject({ price: 1, instore: -1, depreciate: { priceDownDetail: 1 } })
  // Detail 1 brings no order of its own, and both other sorts are -1 here, so `instore` falls back
  // to 1.
  expect(sortedBy(sorts, 'depreciate', drop(1))).toMatchObject({ instore: 1, price: -1 })
  expect(PriceList[2]).toEqual({ id: 3, name: '销售价最高' })
})
