/*
 * Derives a customer's level and how actively he buys and supplies goods. His orders and goods are
 * gathered first, either by scanning the merchant's lists for one customer, or through the lookup
 * that `businessOfAll` builds for many. `habitsOf` turns them into counts and numeric codes, and
 * `marksOf` turns those into labels, so both must agree on what a code means. `levelOf` takes a
 * separate path that looks at money only and needs no goods.
 */
import Big from 'big.js'
import { sources } from '@/models/customer/business'
import { CustomerAnalysisType } from '@/models/customer/record'
import { grouped } from '../utils/grouped.ts'
import { momentOf, stamp } from '../utils/time.ts'
import type { Customer } from './customers.ts'
import type { Good } from './goods.ts'
import type { Merchant } from './merchant.ts'
import { type Order, changeOf, isActiveOrder, sumsOf } from './orders.ts'

// A customer's business is calculated from orders, goods and follow-ups. Nothing of it is stored.

const DAY = 86_400_000
/**
 * Counts whole days, rounded down: 47 hours ago is 1.
 */
const daysSince = (time: string) => Math.floor((Date.now() - momentOf(time)) / DAY)
/**
 * Compares times as text, which is right only while all of them share one format with the larger
 * units first.
 */
const latest = (times: string[]) => times.reduce((last, time) => (time > last ? time : last), '')

/** The orders of a customer, and the goods that he has sold or consigned to the shop, without deleted ones. */
interface Business {
  orders: Order[]
  supplies: Good[]
}
const isSupply = ({ productSource, deleteTime }: Good) =>
  !deleteTime && (sources.recycled.includes(productSource) || sources.consigned.includes(productSource))
/**
 * Cancelled orders are still among these; whoever counts or sums them has to apply
 * `isActiveOrder`.
 */
export const ordersOf = ({ orders }: Merchant, { customerId }: Customer): Order[] =>
  orders.filter((order) => order.customerId === customerId)
export const suppliesOf = ({ goods }: Merchant, { customerId }: Customer) =>
  goods.filter((good) => good.productProvider === customerId && isSupply(good))
const businessOf = (merchant: Merchant, customer: Customer): Business => ({
  orders: ordersOf(merchant, customer),
  supplies: suppliesOf(merchant, customer),
})
/** The business of all customers, for which orders and goods are searched only once. */
export function businessOfAll({ orders, goods }: Merchant): (customer: Customer) => Business {
  // Both maps must select the same documents as `ordersOf` and `suppliesOf`, or a list would show
  // other figures than a single customer. They are a snapshot: orders or goods added later don't
  // appear in the returned function.
  const bought = new Map(grouped(orders, ({ customerId }) => customerId))
  const brought = new Map(grouped(goods.filter(isSupply), ({ productProvider }) => productProvider))
  return ({ customerId }) => ({ orders: bought.get(customerId) ?? [], supplies: brought.get(customerId) ?? [] })
}

/** The customer's purchases at other shops; `type` 1 adds, 2 subtracts. */
export const outsideOf = ({ outside }: Customer) =>
  outside.reduce((sum, { type, amount }) => (type === 1 ? sum.plus(amount) : sum.minus(amount)), Big(0))
const spentBy = (customer: Customer, orders: Order[]) =>
  orders
    .filter(isActiveOrder)
    .reduce(
      (sum, order) => sum.plus(sumsOf(order).deal).minus(order.pointDeductAmount).plus(changeOf(order)),
      outsideOf(customer),
    )

/**
 * Picks the highest level whose minimum is reached, or undefined if none is. With minimums of 0,
 * 1000 and 5000, spending 3000 leaves the first two, and sorting downwards puts 1000 first. The
 * sort works on the filtered copy, so the merchant's own list keeps its order.
 */
export const levelOf = (merchant: Merchant, customer: Customer, orders = ordersOf(merchant, customer)) => {
  const spent = spentBy(customer, orders)
  return merchant.levels
    .filter(({ minAmount }) => spent.gte(minAmount))
    .sort((one, other) => Big(other.minAmount).cmp(one.minAmount))[0]
}

/**
 * The result is an index into the four labels of `buying` or `selling`, hence the cap: 5 purchases
 * give 3, the last label.
 */
const often = (count: number) => Math.min(count, 3)
const [buying, selling] = [
  ['无买', '无复购', '有复购', '多次复购'],
  ['无卖', '无复卖', '有复卖', '多次复卖'],
] as const

/** How active a customer is by the merchant's rules, as the codes that filters use. */
export function habitsOf(merchant: Merchant, customer: Customer, business = businessOf(merchant, customer)) {
  const bought = business.orders.filter(isActiveOrder).map(({ time }) => time)
  const supplies = business.supplies.map(({ showCode, stockInDate }) => [showCode, stockInDate] as const)
  // If pieces with the same `showCode` have different dates, the one listed last counts.
  const brought = [...new Map(supplies).values()] // pieces of one item may lie in several places, but count once
  const [lastBought, lastBrought, lastFollow] = [
    latest(bought),
    latest(brought),
    latest(customer.follows.map(({ time }) => time)),
  ]
  const rule = (name: keyof typeof CustomerAnalysisType) => merchant.analysis[CustomerAnalysisType[name]]!
  // With a limit of 30 days, day 29 is still active and day 30 is lost. Without any business,
  // neither holds. The limits for the two are separate rules, so a customer can also be both or
  // neither.
  const lost = (last: string, days: number) => !!last && daysSince(last) >= days
  const active = (last: string, days: number) => !!last && daysSince(last) < days
  // A follow-up restarts the waiting time: after a purchase 40 days ago and a follow-up 5 days
  // ago, 5 days count. Who has no business of this sort gets no warning, however old the follow-up
  // is.
  const wait = (last: string, days: number) => lost(last > lastFollow ? last : last && lastFollow, days)
  // Gives the positions of the true states, counted from 1, so the order of arguments matters:
  // buying is 1, selling is 2, and both give [1, 2].
  const codes = (...states: boolean[]) => states.flatMap((state, at) => (state ? [at + 1] : []))
  return {
    potential: !bought.length && !brought.length,
    lastBusiness: latest([lastBought, lastBrought]),
    bought: bought.length,
    brought: brought.length,
    buyActivation: often(bought.length),
    sellActivation: often(brought.length),
    lossType: codes(lost(lastBought, rule('consumerLoss')), lost(lastBrought, rule('sellLoss'))),
    activeType: codes(active(lastBought, rule('consumerActive')), active(lastBrought, rule('sellActive'))),
    followWarning: codes(wait(lastBought, rule('consumerWaitFollow')), wait(lastBrought, rule('sellWaitFollow'))),
    clock: customer.follows.some(
      ({ followStatus, remindDate }) => followStatus === 1 && remindDate >= stamp().slice(0, 10),
    ),
  }
}
export type Habits = ReturnType<typeof habitsOf>

const kindsOf = (codes: number[], suffix: string) =>
  codes.map((code) => `${code === 1 ? '消费' : '寄卖'}${suffix}`).join('、')
/** The same in words, for lists and cards. */
export const marksOf = ({
  buyActivation,
  sellActivation,
  lossType,
  activeType,
  followWarning,
  clock,
  potential,
}: Habits) => ({
  buyActivationTag: buying[buyActivation],
  sellActivationTag: selling[sellActivation],
  activeType: kindsOf(activeType, '活跃'),
  lossType: kindsOf(lossType, '流失'),
  consumptionClock: followWarning.includes(1) ? '消费待跟进' : '',
  consignmentClock: followWarning.includes(2) ? '寄卖待跟进' : '',
  clock: clock ? 1 : 2,
  customerAttribute: potential ? 1 : 2,
})
