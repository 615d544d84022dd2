import { catalogue } from '../constants/catalogue.ts'
import type { World } from '../store/world.ts'
import { daysAgo } from '../utils/time.ts'
import { newCustomers } from './customers.ts'
import { dice } from './random.ts'
import { sellOne } from './sales.ts'
import { buy, withRole } from './stock.ts'

/** Adds goods until there are this many, for trying long lists. */
export function addGoods(world: World, count: number) {
  const chance = dice('more goods')
  const merchant = world.merchants[0]!
  const now = merchant.goods
  merchant.goods = []
  for (let at = 0; at < count - now.length; at++)
    buy(world, merchant, catalogue[at % catalogue.length]!, 100 + Math.floor((count - at) / 20), chance)
  merchant.goods.push(...now)
}

/** Adds customers and sales of the last weeks until there are this many of each. */
export function addSales(world: World, count: number) {
  const chance = dice('more sales')
  const merchant = world.merchants[0]!
  const { orders, customers } = merchant
  const names = customers.filter(({ customerType }) => customerType === 1).map(({ name }) => name)
  const more = Array.from(
    { length: Math.max(0, count - customers.length) },
    (_, at) => `${names[at % names.length]}${at}`,
  )
  customers.push(...newCustomers(world, merchant, withRole(merchant, '销售'), more, []))
  for (let at = orders.length; at < count; at++) {
    const days = 1 + (at % 46)
    const good = buy(world, merchant, catalogue[at % catalogue.length]!, days + 9, chance)
    const user = chance.pick(withRole(merchant, '销售'))
    sellOne({ world, merchant, user }, [good], daysAgo(days, 11, at % 60), {
      price: ({ sellPrice }) => sellPrice,
      customerId: chance.pick(customers).customerId,
      channelId: '101',
    })
  }
  orders.sort((one, next) => one.time.localeCompare(next.time))
}
