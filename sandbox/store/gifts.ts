import { isInUse } from '@/models/in-use'
import type { Gift, GiftLogEntry } from '@/models/order/record'
import { stamp } from '../utils/time.ts'
import { type Context, refuse } from './context.ts'

/** A gift. Deleted ones are kept, because orders refer to them. */
export interface StoredGift extends Gift {
  /** 1 enabled, 2 disabled. */
  status: 1 | 2
  log: GiftLogEntry[]
  deleted?: boolean
}

type Asker = Pick<Context, 'user'>
/** Adds an entry to the gift's history, the latest first. */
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

/** Checks that there are enough pieces of all gifts for an order. */
export function checkGifts({ merchant }: Pick<Context, 'merchant'>, wanted: { id: string; count: number }[]) {
  if (new Set(wanted.map(({ id }) => id)).size < wanted.length) refuse('赠品重复')
  return wanted.map(({ id, count }) => {
    const gift = merchant.gifts.find((one) => one.id === id && isInUse(one) && !one.deleted) ?? refuse('赠品已停用')
    if (count < 1) refuse(`赠品「${gift.name}」数量有误`)
    return gift.count < count ? refuse(`赠品「${gift.name}」库存不足`) : { gift, count }
  })
}
/** Takes pieces of a gift out of the stock for an order; a negative number puts them back. */
export function giveAway(gift: StoredGift, count: number, asker: Asker, showCode: string, time?: string) {
  Object.assign(gift, { count: gift.count - count, useCount: gift.useCount + count })
  const [title, moved] = count > 0 ? ['销售赠出', '赠出'] : ['取消订单退回', '退回']
  noteGift(gift, asker, title, `销售单${showCode}${moved}${Math.abs(count)}件，剩余${gift.count}件`, time)
}
