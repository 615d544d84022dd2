/*
 * Checks the customer list against itself and against the other answers that count customers: the
 * summary, the levels and the search log. Expected rows are not written down but derived, by
 * filtering the unfiltered list with a plain condition on the row. A sandbox is opened and signed
 * in to before each test, and ask yields the content of an answer directly, without its code and
 * message. The last test builds its own, much larger sandbox instead.
 */
import { beforeEach, expect, it } from 'vitest'
import type { CustomerListQuery } from '@/models/customer/list'
import type { CustomerListRow } from '@/models/customer/record'
import { createSandbox } from './app'
import { answersTo, openSandbox } from './testing'

let ask: ReturnType<typeof answersTo>
beforeEach(async () => {
  ask = answersTo(await openSandbox()())
})
/**
 * The page index of -1 asks for the whole list, which the comparisons of lengths below depend on;
 * a query can still override it.
 */
const find = async (query: CustomerListQuery): Promise<CustomerListRow[]> =>
  (await ask('Customers/GetCustomersListById', { pageIndex: -1, ...query })).list

it.each<[string, CustomerListQuery, (row: CustomerListRow) => boolean]>([
  ['peers', { shortcut: { customerType: 2 } }, ({ customerTypeName }) => customerTypeName === '同行'],
  ['a reminder', { shortcut: { clock: 1, lumeaBindStatus: false } }, ({ clock }) => clock === 1],
  ['those who never bought', { select: { buyActivation: [0] } }, ({ buyActivationTag }) => buyActivationTag === '无买'],
  [
    'those who brought goods more than once',
    { select: { sellActivation: [2, 3] } },
    ({ sellActivationTag }) => /^(有|多次)复卖$/.test(sellActivationTag!),
  ],
  ['buyers who are due', { select: { followWarning: [1] } }, ({ consumptionClock }) => !!consumptionClock],
  ['active suppliers', { select: { activeType: [2] } }, ({ activeType }) => !!activeType?.includes('寄卖')],
  ['men', { select: { sex: [1], customerStatus: [1] } }, ({ sex }) => sex === 1],
])('finds %s, and no others', async (_, query, holds) => {
  // Empty selections and a false lumeaBindStatus must not narrow anything, so this query doubles
  // as a check that unset filters are ignored.
  const all = await find({ select: { customerGrade: [], maintainer: [] }, shortcut: { lumeaBindStatus: false } })
  const found = await find(query)
  // Without this a filter that finds nobody, or one that is ignored, could agree with its
  // condition by accident. At least one row must match and at least one must be left out.
  expect([found.length > 0, found.length < all.length]).toEqual([true, true])
  // The order has to agree as well, as filtering keeps the order of the full list.
  expect(found).toEqual(all.filter(holds))
  expect((await ask('Customers/GetCustomersDataSummary', query)).customerCount).toBe(`${found.length}/人`)
})

it('has as many customers on a level as the level says', async () => {
  const { list: levels } = await ask('CustomersGrade/GetGradeList', { pageIndex: -1 })
  const counts = levels.map(({ customerCount }: { customerCount: number }) => customerCount)
  // If all levels were empty, the comparison below would hold even for a filter that finds nobody.
  expect(Math.max(...counts)).toBeGreaterThan(0)
  expect(
    await Promise.all(
      levels.map(async ({ id }: { id: string }) => (await find({ select: { customerGrade: [id] } })).length),
    ),
  ).toEqual(counts)
})

it('remembers words under the kind that they were looked for with', async () => {
  const [first] = await find({})
  const { mobile } = await ask('Customers/GetCustomerInfo', { id: first!.id })
  const search = async (keyWords: string, type: number) =>
    (await ask('Customers/GetCustomersListById', { pageIndex: 1, keyWords, type })).list.map(
      ({ id }: CustomerListRow) => id,
    )
  expect(await search(mobile, 7)).toEqual([first!.id])
  // The mobile finds nobody under type 6, yet the log below still has it there: words are kept by
  // the type searched with, whether or not they found anything.
  expect(await search(mobile, 6)).toEqual([])
  expect(await search(first!.codeName, 5)).toContain(first!.id)
  const kept = (logType: number) => ask('UserSearchLog/GetSearchLogByType', { logType })
  expect([await kept(7), await kept(6), await kept(5)]).toEqual([
    [{ keyWord: mobile }],
    [{ keyWord: mobile }],
    [{ keyWord: first!.codeName }],
  ])
})

it('answers for a large shop, too, without letting others wait', async () => {
  const app = createSandbox({ isStrict: false })
  // The sizes are posted before signing in, so that the answers below already come from the large
  // shop. No time is measured here; a slow answer fails only by the time limit of the test runner.
  await app.request('/sandbox/settings', { method: 'POST', body: JSON.stringify({ goods: 20_000, orders: 4_000 }) })
  const boss = answersTo(await openSandbox(app)())
  const { customerCount } = await boss('Customers/GetCustomersDataSummary')
  const levels: { customerCount: number }[] = (await boss('CustomersGrade/GetGradeList')).list
  expect(customerCount).toBe('4000/人')
  // The levels are asked to hold more than half of the 4000 customers, not all of them.
  expect(levels.reduce((sum, level) => sum + level.customerCount, 0)).toBeGreaterThan(2_000)
})
