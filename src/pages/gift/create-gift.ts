import type { GiftForm } from '@/models/order/record'
import { createOnce } from '@/saving/create-once'
import { orderService } from '@/services/order'

/** Adds a gift, once: a lost one is recognised by its name. */
export const createGift = createOnce({
  kind: 'gift',
  tell: ({ name }: GiftForm) => `赠品「${name}」`,
  send: (gift) => orderService.addGift(gift),
  async *find({ name }, ask) {
    const { list } = await ask(() =>
      orderService.getGiftList({ pageIndex: 1, pageSize: 20, status: 1, keywords: name }),
    )
    for (const gift of list)
      if (gift.name === name) yield { found: gift, id: gift.id, maker: gift.creator, time: gift.createTime }
  },
})
