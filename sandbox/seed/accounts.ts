import Big from 'big.js'
import { type DailyKindId, DailyKind } from '@/models/finance'
import { bySF, pickUp } from '@/models/logistics'
import { isStillSold } from '@/models/order/states'
import type { Context } from '../operations.ts'
import { addCase } from '../store/after-sales.ts'
import { addDaily } from '../store/daily.ts'
import type { Good } from '../store/goods.ts'
import { paidOf } from '../store/money.ts'
import { type Order, finalsOf, sumsOf } from '../store/orders.ts'
import { openPayments, payDocument } from '../store/payments.ts'
import { cancelSettlement, settle, waitingItems } from '../store/settlements.ts'
import type { Merchant, World } from '../store/world.ts'
import { daysAgo } from '../time.ts'

const ownerOf = (world: World, merchant: Merchant): Context => ({ world, merchant, user: merchant.employees[0]!, token: '' })

/** Returns, exchanges and refunds in all states; `goods` go out in exchange. */
export function seedAfterSales(world: World, merchant: Merchant, goods: Good[]) {
  const owner = ownerOf(world, merchant)
  const seller = { ...owner, user: merchant.employees[1]! }
  /** Old enough to leave the latest orders as they were, paid and handed over. */
  const orders = merchant.orders.filter((order) =>
    order.parcel.done && !order.cases.length && order.lines.length === 1 && !order.bookedOrderId && !order.depositMatchId
      && order.time < daysAgo(6) && paidOf(order.collection).gte(sumsOf(order).real))
  const given = (order: Order, afterSalesType: number, isDeposit: number, more: object = {}) => ({
    afterSalesType, isDeposit, orderId: order.id,
    returnProducts: order.lines.filter(isStillSold).map(({ good, count }) => ({ id: good.id, count: String(count) })),
    products: [], sponsor: seller.user.userId,
    customerAccount: isDeposit === 2 ? '招商银行 6214 8312 1000' : undefined, ...more,
  })
  const at = (days: number) => ({ sponsorTime: daysAgo(days).slice(0, 10) })
  const [first, second, third, fourth, fifth] = orders.slice(4) as [Order, Order, Order, Order, Order]
  addCase(seller, first, given(first, 1, 1, { ...at(5), shipmentStatus: 1, shipment: pickUp(), memo: '尺寸不合适' }), daysAgo(5, 15, 10))
  addCase(owner, second, given(second, 1, 2, {
    ...at(1), shipmentStatus: 2, shipment: { ...bySF(), expressNo: 'SF1580000077712', tailNumber: '0001' },
  }), daysAgo(1, 11, 40))
  addCase(seller, third, given(third, 3, 2, { ...at(3), refund: 200, memo: '五金有轻微划痕' }), daysAgo(3, 17))
  const swap = (order: Order, good: Good, difference: number, days: number, shipmentStatus: number) => {
    const price = finalsOf(order).get(order.lines[0]!)!.plus(difference).toFixed()
    addCase(seller, order, given(order, 2, 2, {
      ...at(days), shipmentStatus, shipment: pickUp(), products: [{ id: good.id, dealPrice: price, count: '1' }],
      ...(difference > 0 && { receivablesInfo: { accounts: [{ accountId: merchant.accounts[0]!.id, amount: String(difference), colType: 1 }] } }),
    }), daysAgo(days, 16, 25))
  }
  swap(fourth, goods[0]!, 1500, 2, 1)
  swap(fifth, goods[1]!, -800, 0, 2)
  for (const book of [merchant.wallet, merchant.points])
    book.sort((one, next) => one.time.localeCompare(next.time)) // later sales stand in them already
}

/** One owner has his money, another waits for it, a third settlement was given up; most sold goods still wait. */
export function seedSettlements(world: World, merchant: Merchant) {
  const owner = ownerOf(world, merchant)
  const providers = [...new Set(waitingItems(owner).map(({ good }) => good.productProvider))]
  const make = (at: number, days: number) => {
    const customerId = providers[at]!
    const [item] = waitingItems(owner).filter(({ good }) => good.productProvider === customerId)
    return settle(owner, {
      customerId, operateId: owner.user.userId, operateInfo: { id: owner.user.userId, name: owner.user.userName },
      settlementDate: daysAgo(days).slice(0, 10), customerAccount: '工商银行 6222 0212 8000', memo: '',
      products: [{ id: item!.good.id, orderNo: item!.order.id, saleType: 1, count: '1' }], settlementAmount: Number(Big(item!.good.costPrice || 0)),
    }, daysAgo(days, 14))
  }
  const paid = make(0, 6)
  payDocument(owner, openPayments(merchant).find(({ id }) => id === paid.id)!)
  make(1, 3)
  const given = make(2, 1)
  cancelSettlement(owner, given, [given.lines[0]!.line.good.id], '客户要求暂缓')
}

const categories: Record<DailyKindId, string> = { 1: '房租 水电费 快递费 餐饮费', 2: '鉴定费 保养费 其他收入' }
/** The small money of a shop: some every few days, and today. */
export function seedDaily(world: World, merchant: Merchant) {
  const owner = ownerOf(world, merchant)
  for (const kind of [DailyKind.EXPENSE, DailyKind.INCOME])
    for (const name of categories[kind].split(' ')) merchant.dailyTypes.push({ id: world.newId('entry'), kind, name, status: 1 })
  merchant.dailyTypes.find(({ name }) => name === '餐饮费')!.status = 2
  const book = (days: number, name: string, amount: number, remark = '', pays = true) => {
    const { id: typeId, kind } = merchant.dailyTypes.find((type) => type.name === name)!
    const entry = addDaily(owner, {
      ieType: kind, typeId, shopId: merchant.shops[0]!.shopId, date: daysAgo(days).slice(0, 10), remark,
      imgList: [], amount: String(amount), ...(kind === DailyKind.EXPENSE && { account: '上海静安物业 3100 6600' }),
      ...(kind === DailyKind.INCOME && pays && { receivablesInfo: { accounts: [{ accountId: merchant.accounts[0]!.id, amount, colType: 1 }] } }),
    }, daysAgo(days, 18, 30))
    if (entry.payment && pays) payDocument(owner, { id: entry.id, showCode: entry.id, payment: entry.payment })
  }
  book(12, '水电费', 1260.5)
  book(8, '鉴定费', 300, '客户送检 2 件')
  book(3, '快递费', 86, '顺丰月结')
  book(1, '保养费', 480)
  book(0, '快递费', 25.5, '', false)
  book(0, '鉴定费', 150)
  book(0, '其他收入', 60, '包装礼盒', false)
}
