import type { GiftForm } from '@/models/order/record'
import { createOnce } from '@/saving/create-once'
import { orderService } from '@/services/order'

/** Adds a gift, once: a lost one is recognised by its name. */
export const createGift = createOnce({
  kind: 'gift',
  tell: ({ name, count }: GiftForm) => `赠品「${name}」（${count}件）`,
  send: (gift) => orderService.addGift(gift),
  async *find({ name, count }, ask) {
    const { list } = await ask(() =>
      orderService.getGiftList({ pageIndex: 1, pageSize: 20, status: 1, keywords: name }),
    )
    for (const gift of list) {
      const { id, creator: maker, createTime: time } = gift
      const made = Number(gift.count) + Number(gift.useCount)
      const news = made === Number(count) ? undefined : `共${made}件`
      if (gift.name === name) yield { found: gift, id, maker, time, news }
    }
  },
})
