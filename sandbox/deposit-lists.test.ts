/*
 * Checks the filters and the sorting of the two deposit lists, reservations and searches, on
 * seeded data. Expected values are read from the answers themselves, such as the detail of the
 * first reservation, so the tests don't depend on particular seeded amounts.
 */
import { beforeEach, expect, it } from 'vitest'
import { answersTo, openSandbox } from './testing'

let ask: ReturnType<typeof answersTo>
beforeEach(async () => {
  ask = answersTo(await openSandbox()())
})

it('finds a reservation by what its detail says, and not by anything else', async () => {
  const {
    list: [
      {
        id,
        products: [{ productInfo }],
      },
    ],
  } = await ask('BookedOrder/GetBookedOrdersList')
  const { customer, mainSeller, showCode, estimateAmount } = await ask('BookedOrder/GetBookedOrderDetails', { id })
  const found = async (query: object) =>
    (await ask('BookedOrder/GetBookedOrdersList', query)).list.some((row: { id: string }) => row.id === id)
  // Each query must find the reservation by itself. The two spellings are separate fields, tried
  // with the reservation's code and the product's code, and the lower bound includes the amount
  // itself.
  for (const query of [
    { keywords: showCode },
    { keyWords: productInfo.showCode },
    {
      select: {
        customerId: [customer.id],
        mainSellerId: [mainSeller.id],
        estimateAmount: { lowValue: estimateAmount },
      },
    },
  ])
    expect(await found(query)).toBe(true)
  // Each of these misses by one thing, such as a code one digit too long or an upper bound one
  // below the amount.
  for (const query of [
    { keywords: `${showCode}0` },
    { select: { customerId: ['0'] } },
    { select: { estimateAmount: { highValue: estimateAmount - 1 } } },
    { select: { category: [{ parentId: '0', children: [] }] } },
  ])
    expect(await found(query)).toBe(false)
})

it('sorts searches, and says which are late', async () => {
  const rows = async (query: object) => (await ask('DepositMatch/GetDepositMatchList', query)).list
  const budgets = (await rows({ shortcut: { budgetSort: 2 } })).map(
    ({ products: [{ budgetAmount }] }: { products: [{ budgetAmount: number }] }) => budgetAmount,
  )
  // Sorting works in place, so it is done on a copy; otherwise the list would be compared with
  // itself.
  expect(budgets).toEqual([...budgets].sort((one, other) => one - other))
  const { list: late, timeoutQuantity } = await ask('DepositMatch/GetDepositMatchList', { select: { cycleRange: [2] } })
  expect(timeoutQuantity).toBe(`${late.length}/件`)
  // An empty list would let the loop below pass without checking anything.
  expect(late.length).toBeGreaterThan(0)
  for (const {
    products: [{ surplusTime, timeout }],
  } of late)
    expect([surplusTime < 0, timeout]).toEqual([true, -surplusTime])
})
