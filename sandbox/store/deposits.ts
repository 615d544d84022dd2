import { refuse } from '../operations.ts'
import type { Good } from './goods.ts'
import type { Merchant } from './world.ts'

/** Goods that a customer has paid a deposit for: reserved in the shop, or sought for him. */
export interface Deposit {
  id: string
  kind: 'booked' | 'matched'
  customerId: string
  sellerId: string
  shopId: string
  channelId: string
  /** What waits to be billed. */
  goods: { good: Good; estimatePrice: string; depositPrice: string }[]
}

export function depositOf({ deposits }: Merchant, id?: string) {
  if (!id) return undefined
  const deposit = deposits.find((one) => one.id === id) ?? refuse('订单不存在')
  return deposit.goods.length ? deposit : refuse('该订单已开单')
}
