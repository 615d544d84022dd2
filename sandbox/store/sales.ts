import type { Context } from '../operations.ts'
import { takeOut, type Good } from './goods.ts'
import { addRecord } from './records.ts'

/** A sold item as the reports count it. */
export interface Sale { id: string; time: string; good: Good; price: string; shopId: string; sellerId: string; channelId: string; customerType: number; /** The owner of a consigned item has got the money. */ settled: boolean }

export function addSale({ world, merchant, user }: Pick<Context, 'world' | 'merchant' | 'user'>, sale: Omit<Sale, 'id' | 'sellerId' | 'settled'>) {
  takeOut(sale.good)
  merchant.sales.push({ id: world.newId('sale'), settled: false, ...sale, sellerId: user.userId })
  addRecord(merchant, 'sale', user, { 商品: sale.good.name, 成交价: sale.price }, sale.time)
}
