import type { Context } from '../operations.ts'
import { takeOut, type Good } from './goods.ts'
import { addRecord } from './records.ts'

/** A sold item as the reports count it. */
export interface Sale { time: string; good: Good; price: string; shopId: string; sellerId: string; channelId: string; customerType: number }

export function addSale({ merchant, user }: Pick<Context, 'merchant' | 'user'>, sale: Omit<Sale, 'sellerId'>) {
  takeOut(sale.good)
  merchant.sales.push({ ...sale, sellerId: user.userId })
  addRecord(merchant, 'sale', user, { 商品: sale.good.name, 成交价: sale.price }, sale.time)
}
