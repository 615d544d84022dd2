import { bySF, pickUp } from '@/models/logistics'
import { isStillSold } from '@/models/order/states'
import { addCase } from '../store/after-sales.ts'
import type { Good } from '../store/goods.ts'
import type { Merchant } from '../store/merchant.ts'
import { paidOf } from '../store/money.ts'
import { type Order, finalPricesOf, sumsOf } from '../store/orders.ts'
import { ownerOf } from '../store/organisation.ts'
import type { World } from '../store/world.ts'
import { daysAgo } from '../utils/time.ts'

/** Returns, exchanges and refunds in all states. `goods` are given out in exchanges. */
export function seedAfterSales(world: World, merchant: Merchant, goods: Good[]) {
  const owner = ownerOf(world, merchant)
  const seller = { ...owner, user: merchant.employees[1]! }
  /** Only older orders that are paid and shipped, so that the latest ones stay as they were. */
  const orders = merchant.orders.filter(
    (order) =>
      order.parcel.done &&
      !order.cases.length &&
      order.lines.length === 1 &&
      !order.bookedOrderId &&
      !order.depositMatchId &&
      order.time < daysAgo(6) &&
      paidOf(order.collection).gte(sumsOf(order).real),
  )
  const given = (order: Order, afterSalesType: number, isDeposit: number, more: object = {}) => ({
    afterSalesType,
    isDeposit,
    orderId: order.id,
    returnProducts: order.lines.filter(isStillSold).map(({ good, count }) => ({ id: good.id, count: String(count) })),
    products: [],
    sponsor: seller.user.userId,
    customerAccount: isDeposit === 2 ? '招商银行 6214 8312 1000' : undefined,
    ...more,
  })
  const at = (days: number) => ({ sponsorTime: daysAgo(days).slice(0, 10) })
  const [first, second, third, fourth, fifth, sixth] = orders.slice(4) as [Order, Order, Order, Order, Order, Order]
  addCase(
    seller,
    first,
    given(first, 1, 1, { ...at(5), shipmentStatus: 1, shipment: pickUp(), memo: '尺寸不合适' }),
    daysAgo(5, 15, 10),
  )
  addCase(
    owner,
    second,
    given(second, 1, 2, {
      ...at(1),
      shipmentStatus: 2,
      shipment: { ...bySF(), expressNo: 'SF1580000077712', tailNumber: '0001' },
    }),
    daysAgo(1, 11, 40),
  )
  addCase(seller, third, given(third, 3, 2, { ...at(3), refund: 200, memo: '五金有轻微划痕' }), daysAgo(3, 17))
  const swap = (order: Order, good: Good, difference: number, days: number, shipmentStatus: number, isDeposit = 2) => {
    const price = finalPricesOf(order).get(order.lines[0]!)!.plus(difference).toFixed()
    addCase(
      seller,
      order,
      given(order, 2, isDeposit, {
        ...at(days),
        shipmentStatus,
        shipment: pickUp(),
        products: [{ id: good.id, dealPrice: price, count: '1' }],
        ...(difference > 0 && {
          receivablesInfo: {
            accounts: [{ accountId: merchant.accounts[0]!.id, amount: String(difference), colType: 1 }],
          },
        }),
      }),
      daysAgo(days, 16, 25),
    )
  }
  swap(fourth, goods[0]!, 1500, 2, 1, 1)
  swap(fifth, goods[1]!, -800, 0, 2)
  addCase(seller, sixth, given(sixth, 3, 1, { ...at(4), refund: 150 }), daysAgo(4, 18))
  for (const book of [merchant.wallet, merchant.points]) book.sort((one, next) => one.time.localeCompare(next.time)) // earlier entries were added after later ones
}
