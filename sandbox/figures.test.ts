/*
 * Checks figures of the shop by making stock and sales happen in a seeded world and asking for
 * them afterwards. The context of the first employee is built anew for each test, and takeIn, buy
 * and ask all work on it. Goods are brought by and sold to the same customer, and a sale is at
 * price 0, so it earns nothing and loses the cost.
 */
import { beforeEach, expect, it } from 'vitest'
import { operations as goodOperations } from './areas/good/list'
import { joined } from './areas/operations'
import { operations } from './areas/statement'
import { seededWorld } from './seed/world'
import type { Context } from './store/context'
import { habitsOf } from './store/customer-business'
import { type Good, moveToRecycleBin, stockIn } from './store/goods'
import { returnGoods } from './store/purchase-returns'
import { sell } from './store/sales'
import { day, dayBefore } from './utils/time'

let boss: Context
beforeEach(() => {
  const world = seededWorld()
  const merchant = world.merchants[0]!
  boss = { world, merchant, user: merchant.employees[0]!, token: '' }
})
const ask = (path: string, body: object = {}) =>
  joined(operations, goodOperations)[`/api/${path}`]!(body as never, boss) as Record<string, number>
const takeIn = (count: number, more: object = {}) =>
  stockIn(
    boss,
    {
      name: '腰带',
      costPrice: '100',
      productSource: '2',
      productProvider: boss.merchant.customers[0]!.customerId,
      wareHouseId: boss.merchant.warehouses[0]!.warehouseId,
      stockInDate: `${day()} 10:00:00`,
      ...more,
    },
    3,
    undefined,
    count,
  )
const buy = (good: Good, time?: string) =>
  sell(
    boss,
    {
      customerId: boss.merchant.customers[0]!.customerId,
      shopId: boss.merchant.shops[0]!.shopId,
      saleChannel2Id: '101',
      shipmentStatus: 2,
      products: [{ id: good.id, dealPrice: '0', count: '1' }],
      dealAmount: '0',
      depositAmount: '0',
      receivables: '0',
    },
    time,
  )

it('counts pieces as they come, go back and are deleted', () => {
  const [home, history] = ['BossStatement/GetDailyData', 'Product/GetHistoryStats']
  const timesBrought = () => habitsOf(boss.merchant, boss.merchant.customers[0]!).brought
  const before = [ask(home), ask(history)] as const
  const brought = timesBrought()
  const belts = takeIn(3)
  moveToRecycleBin(takeIn(1))
  buy(belts)
  returnGoods(boss, {
    customerId: belts.productProvider,
    returnTime: day(),
    reason: 4,
    memo: '',
    products: [{ id: belts.id, count: '1' }],
    shipmentStatus: 2,
  })
  const now = [ask(home), ask(history)] as const
  const grown = (at: 0 | 1, ...keys: string[]) => keys.map((key) => now[at][key]! - before[at][key]!)
  expect(grown(0, 'stockInCount', 'return', 'refund')).toEqual([3, 1, 0])
  // The 3 belts were brought at once and count as one time, not as 3.
  expect(timesBrought() - brought).toBe(1)
  // Of 4 pieces taken in, the recycled one counts nowhere, which leaves 3; one is sold and one
  // goes back to its provider. So 3 - 1 = 2 remain in the total and 3 - 1 - 1 = 1 in stock.
  expect(grown(1, 'historyStock', 'refund', 'totalHistory', 'stock', 'sale')).toEqual([3, 1, 2, 1, 1])
})

it('ranks styles, whatever their pieces are called, and nothing without a style', () => {
  const sku = { id: '77', name: 'Kelly 25', type: 2, imgUrl: '' }
  // Two goods with different names and the same style, one piece sold of each, make one row with a
  // volume of 2 under the name of the style.
  for (const name of ['Kelly 黑金', 'Kelly 25 黑']) buy(takeIn(1, { name, sku }))
  buy(takeIn(1))
  const rows = ask('BossStatement/GetPopularSku', {
    date: day(),
    shopId: boss.merchant.shops.map(({ shopId }) => shopId),
  }) as unknown as { id: string; name: string; salesVolume: number }[]
  expect(rows[0]).toMatchObject({ id: '77', name: 'Kelly 25', salesVolume: 2 })
  expect(rows.map(({ name }) => name)).not.toContain('腰带')
})

it('says that the profit has risen after a day with a loss', () => {
  // Divided by the negative figure of yesterday, a rise would turn into a fall: from -900000 to 0
  // that gives 900000 / -900000 = -1.
  buy(takeIn(1, { costPrice: '900000' }), `${dayBefore(day())} 10:00:00`)
  const { yesterdayProfit } = ask('BossStatement/GetSaleCondition', {
    date: day(),
    shopId: boss.merchant.shops.map(({ shopId }) => shopId),
  })
  expect(parseFloat(String(yesterdayProfit))).toBeGreaterThan(0)
})
