import Big from 'big.js'
import { type ConsignRecord, type ConsumeRecord, type ConsumeStat, ConsumeStatType, type RecordGoodsLine, sources } from '@/models/customer/business'
import type { Price } from '@/models/good/record'
import { HIDDEN } from '@/models/rights'
import { figure } from '../../figures.ts'
import { type Context, type Operations, type Paging, paged } from '../../operations.ts'
import { ordersOf, outsideOf, suppliesOf } from '../../store/customer-business.ts'
import { type Customer, findCustomer } from '../../store/customers.ts'
import type { Good } from '../../store/goods.ts'
import { type Order, itemsOf, salesFigures, stands, sumsOf } from '../../store/orders.ts'
import { may, seen, seesCost, seesDocument, seesGood } from '../../store/rights.ts'
import { amountFor, goodInfo, isCancelled, receiptOf } from '../order.ts'

const lineOf = (context: Context, good: Good, price: Price, count: number): RecordGoodsLine => {
  const { id, name, imageUrl, showCode, shop } = goodInfo(context, good)
  return { product: { id, name, imageUrl, showCode }, shop, price, count }
}

const sale = (context: Context, order: Order): ConsumeRecord => ({
  id: order.id, type: 3, billStatus: order.state, receiptStatus: isCancelled(order) ? 0 : receiptOf(order), billTime: order.time, showCode: order.showCode,
  items: order.lines.map(({ good, dealPrice, count }) => lineOf(context, good, seen(context, 'business_order_deal', Number(dealPrice)), count)),
  totalCount: order.lines.reduce((sum, { count }) => sum + count, 0), totalAmount: amountFor(context)(sumsOf(order).real),
})

/** What lists of goods still show. */
const brought = (context: Context, customer: Customer) => suppliesOf(context.merchant, customer).filter(({ deleteTime }) => !deleteTime).filter(seesGood(context))
const bought = (context: Context, customer: Customer) => ordersOf(context.merchant, customer).filter(seesDocument(context))
const supply = (context: Context, good: Good): ConsignRecord =>
  ({ id: good.id, type: sources.recycled.includes(good.productSource) ? 1 : 2, billTime: good.stockInDate, items: [lineOf(context, good, seesCost(context)(good) ? Number(good.costPrice) : HIDDEN, 1)] })

function consumption(context: Context, customer: Customer): ConsumeStat[] {
  const orders = bought(context, customer).filter(stands)
  const { revenue } = salesFigures(itemsOf(context.merchant, orders))
  return [
    { type: ConsumeStatType.order, amount: may(context, 'business_order_deal') ? figure(revenue) : HIDDEN, count: `${orders.length}/单` },
    { type: ConsumeStatType.outSystem, amount: figure(outsideOf(customer)), count: `${customer.outside.length}/笔` },
  ]
}
const supplies = (context: Context, customer: Customer): ConsumeStat[] => ([[ConsumeStatType.recycle, sources.recycled], [ConsumeStatType.consign, sources.consigned]] as const).map(([type, from]) => {
  const goods = brought(context, customer).filter(({ productSource }) => from.includes(productSource))
  return { type, amount: goods.every(seesCost(context)) ? figure(goods.reduce((sum, { costPrice }) => sum.plus(costPrice || 0), Big(0))) : HIDDEN, count: `${goods.length}/件` }
})

type Wanted = Paging & { id: string }
const latestFirst = <Row extends { billTime: string }>(rows: Row[]) => rows.sort((one, other) => other.billTime.localeCompare(one.billTime))

export const operations: Operations = {
  '/api/Customers/GetConsumeStats': ({ id, type }: { id: string; type: number }, context) => ({ records: (type === 1 ? consumption : supplies)(context, findCustomer(context, id)) }),
  '/api/OrderStats/GetConsumeRecords': ({ id, ...page }: Wanted, context) => paged(latestFirst(bought(context, findCustomer(context, id)).map((order) => sale(context, order))), page),
  '/api/ProductStats/GetConsignRecords': ({ id, ...page }: Wanted, context) => paged(latestFirst(brought(context, findCustomer(context, id)).map((good) => supply(context, good))), page),
}
