import type { Gift, GiftLogEntry } from '@/models/order/record'
import { stamp } from '../utils/time.ts'
import { type Context, refuse } from './context.ts'

/** A deleted one is still named by the orders that it was given with. */
export interface StoredGift extends Gift {
  /** 1 in use, 2 stopped. */
  status: 1 | 2
  log: GiftLogEntry[]
  deleted?: boolean
}

type Asker = Pick<Context, 'user'>
/** The latest entry comes first. */
export function noteGift(
  gift: StoredGift,
  { user }: Asker,
  recordTitle: string,
  content: string,
  operationTime = stamp(),
) {
  gift.log.unshift({ recordTitle, operationTime, content, operator: user.userName })
}

export const findGift = ({ merchant }: Pick<Context, 'merchant'>, id: string) =>
  merchant.gifts.find((gift) => gift.id === id && !gift.deleted) ?? refuse('赠品已被删除')

/** What an order gives away leaves the stock, each gift once; nothing changes unless there is enough of all. */
export function checkGifts({ merchant }: Pick<Context, 'merchant'>, wanted: { id: string; count: number }[]) {
  if (new Set(wanted.map(({ id }) => id)).size < wanted.length) refuse('赠品重复')
  return wanted.map(({ id, count }) => {
    const gift = merchant.gifts.find((one) => one.id === id && one.status === 1 && !one.deleted) ?? refuse('赠品已停用')
    if (!Number.isInteger(count) || count < 1) refuse(`赠品「${gift.name}」数量有误`)
    return gift.count < count ? refuse(`赠品「${gift.name}」库存不足`) : { gift, count }
  })
}
/** Gives pieces away with an order, or takes them back where the number is negative. */
export function giveAway(gift: StoredGift, count: number, asker: Asker, showCode: string, time?: string) {
  Object.assign(gift, { count: gift.count - count, useCount: gift.useCount + count })
  const [title, moved] = count > 0 ? ['销售赠出', '赠出'] : ['取消订单退回', '退回']
  noteGift(gift, asker, title, `销售单${showCode}${moved}${Math.abs(count)}件，剩余${gift.count}件`, time)
}
