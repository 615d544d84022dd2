import type { GiftForm } from '@/models/order/record'
import { createOnce } from '@/saving/old-create-once'
import { orderService } from '@/services/order'

/** Adds a gift, once: a lost one is recognised by its name. */
export const createGift = createOnce({
  kind: 'gift',
  subject: ({ name }: GiftForm) => name,
  send: (gift) => orderService.addGift(gift),
  async *find({ name }, ask) {
    const { list } = await ask(orderService.getGiftList({ pageIndex: 1, pageSize: 20, status: 1, keywords: name }))
    for (const gift of list)
      if (gift.name === name) yield { found: gift, id: gift.id, maker: gift.creator, time: gift.createTime }
  },
  question: () => ({
    title: '赠品可能已创建',
    message: '上次提交没有收到结果，已有名称相同的赠品，是同一个吗？',
    cancelText: '不是，继续创建',
    confirmText: '是同一个',
  }),
})
