import type { CollectionLine } from '@/models/collection'
import type { SaleOrder } from '@/models/order/record'
import { isStillSold } from '@/models/order/states'
import { bySF } from '@/models/logistics'
import { maxDeduction, pointsFor, ruleOfSales } from '@/models/points'
import { add, multiply, subtract } from '@/utils/money'
import { day, dayBefore } from '../utils/time.ts'
import { type Collection, pointsOf } from '../store/money.ts'
import type { Allocation } from '../store/allocations.ts'
import type { Order } from '../store/orders.ts'
import type { Desk } from './shop.ts'

// The forms that steps send, filled in by chance, with sums as the client calculates them.

type Lines<Key extends string> = (Record<Key, string | number> & { count: string | number })[]
export const total = <Key extends string>(lines: Lines<Key>, key: Key) =>
  Number(add(...lines.map((line) => multiply(line[key], line.count))))

/** Ways to pay an amount: all, a part, nothing or too much; in cash, by a code or from the wallet. */
export function payment({ merchant, one }: Desk, due: number) {
  const [till, scanner] = merchant.accounts.map(({ id }) => id)
  const cash = (amount: number) => ({ accountId: till!, amount: String(amount), colType: 1 })
  const code = (amount: number) => ({ accountId: scanner!, amount: String(amount), colType: 2 })
  const part = Math.floor(due / 2)
  const rest = Number(subtract(due, part))
  const ways: [accounts: object[], walletAmount: number][] = [
    [[cash(due)], 0],
    [[], 0],
    [[cash(part)], 0],
    [[code(due)], 0],
    [[], rest],
    [[cash(part), code(rest)], 0],
    [[cash(part)], rest],
    [[cash(Number(add(due, 100)))], 0],
  ]
  const [accounts, walletAmount] = due > 0 ? one(ways) : [[], 0]
  return { accounts, walletAmount, imgList: [] }
}
/** A saved collection with a further payment, one payment less, or another part from the wallet. */
export function paymentAgain(desk: Desk, { accounts, walletAmount }: Collection, due: number) {
  const [saved, more] = [
    { accounts: accounts as Partial<CollectionLine>[], walletAmount: Number(walletAmount) },
    payment(desk, due),
  ]
  return desk.one([
    { ...more, ...saved, accounts: [...saved.accounts, ...more.accounts] },
    { ...more, ...saved, accounts: saved.accounts.slice(1) },
    { ...more, accounts: saved.accounts },
  ])
}
/** Whether money that is paid back goes into the customer's wallet, or to his account. */
export const wayBack = ({ one }: Desk) => one([{ isDeposit: 1 }, { isDeposit: 2, account: 'a', customerAccount: 'a' }])

/** Where an order is made, and by whom: everybody sells in turn. */
export const where = ({ merchant: { shops, employees, orders } }: Desk) => ({
  shopId: shops[0]!.shopId,
  saleChannel2Id: '101',
  mainSellerId: employees[orders.length % employees.length]!.userId,
  memo: '',
})
/** The date of a document: every other one is entered a day late. */
export const dateOfNext = (documents: readonly unknown[]) => (documents.length % 2 ? dayBefore(day()) : day())
export const someCustomer = ({ merchant, one }: Desk) => one(merchant.customers).customerId
export const shipment = { ...bySF(), expressNo: 'SF1', tailNumber: '0001' }
export const deposits = [200, 0, 133.33, 900]
export const prices = [1000, 900, 333.33, 150, 0]

export const reservation = (
  desk: Desk,
  products: { id: string; count: number; depositPrice: number; estimatePrice: number }[],
) => ({
  ...where(desk),
  products: products.map((line) => ({ sellPrice: 1000, ...line })),
  estimateAmount: total(products, 'estimatePrice'),
  depositAmount: total(products, 'depositPrice'),
})
export const wish = (desk: Desk) => ({
  shopId: desk.merchant.shops[0]!.shopId,
  sellerId: desk.merchant.employees[0]!.userId,
  id: '',
  budgetAmount: '1000',
  depositAmount: desk.one(deposits),
  matchCycle: '30',
  requirements: '',
  imgUrlList: [],
  productInfo: { name: '包', brand: { id: '1' }, category: { id: '1' }, newOrold: { id: '1' } },
})

export function sale(desk: Desk, customerId: string, goods: { id: string; count: number; depositPrice?: string }[]) {
  const products = goods.map(({ id, count }) => ({ id, count: String(count), dealPrice: String(desk.one(prices)) }))
  const deal = total(products, 'dealPrice')
  const deposit = total(
    goods.map(({ count, depositPrice = '0' }) => ({ count, depositPrice })),
    'depositPrice',
  )
  const rule = ruleOfSales(desk.merchant.pointRule)
  const most = maxDeduction(rule, pointsOf(desk.merchant, customerId), String(deal), String(deposit))
  const pointDeductAmount = desk.one([0, most])
  const receivables = subtract(deal, add(deposit, pointDeductAmount))
  return {
    ...where(desk),
    customerId,
    products,
    dealAmount: String(deal),
    depositAmount: String(deposit),
    pointDeductAmount,
    usePoint: pointsFor(String(pointDeductAmount), rule),
    receivables,
    receivablesInfo: payment(desk, Number(receivables)),
    shipmentStatus: desk.one([1, 2]),
    sellTime: dateOfNext(desk.merchant.orders),
  }
}

/** What the customer still has of an order, also what he was given in exchange. */
export const keptLines = ({ lines, cases }: Pick<Order, 'lines' | 'cases'>) =>
  [...lines, ...cases.flatMap(({ outgoing }) => outgoing)].filter(isStillSold)
/** The form of a return, an exchange or a refund of some of these goods. */
export function afterSale(desk: Desk, order: Order) {
  const back = desk.some(keptLines(order))
  const { products }: SaleOrder = desk.ask('Order/GetOrderDetail', { id: order.id })
  const worth = back.map(
    ({ good, dealPrice, count }) =>
      products.find(({ productInfo }) => productInfo.id === good.id)?.finalShowAmount ?? multiply(dealPrice, count),
  )
  return {
    form: {
      orderId: order.id,
      sponsorTime: dateOfNext(desk.merchant.afterSales),
      memo: '',
      shipmentStatus: desk.one([1, 2]),
      products: [],
      returnProducts: back.map(({ good, count }) => ({ id: good.id, count: String(count) })),
      ...wayBack(desk),
    },
    worth: Number(add(...worth)),
  }
}

/** The costs and the income of an appraisal or of maintenance. */
export function service(desk: Desk) {
  const [cost, income] = desk.one([
    ['', ''],
    ['80', ''],
    ['', '120'],
    ['', '300'],
  ])
  return {
    money: {
      hasCost: cost ? 1 : 2,
      hasIncome: income ? 1 : 2,
      account: 'a',
      ...(income && { receivablesInfo: payment(desk, Number(income)) }),
    },
    values: { cost, income },
  }
}

/** How a peer's goods are taken in. */
export const storage = (desk: Desk, { id }: Allocation) => ({
  id,
  provider: someCustomer(desk),
  payAccount: '',
  warehouse: desk.one(desk.merchant.warehouses).warehouseId,
  tag: [],
  priceType: 2,
  source: desk.one(['4', '5']),
  remark: '',
  storageStatus: 1,
})
