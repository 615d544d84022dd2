import { type NewAllocation, AllocationType } from '@/models/allocation'
import { createOnce } from '@/saving/old-create-once'
import { fromBeginning, isMadeSince } from '@/saving/origin'
import { allocationService } from '@/services/allocation'
import { yesterday } from '@/utils/day'
import { loadBatches } from '../batches'

/** Offers goods to a peer, once: a lost batch is recognised by its goods, among those that no peer has fetched yet. */
export const createAllocation = createOnce({
  kind: 'allocation',
  subject: ({ products }: NewAllocation) => [...products].sort(),
  send: (batch) => allocationService.addAllocation(batch),
  async *find({ products }, ask, since) {
    const batches = await ask(
      loadBatches({ type: 1, status: [AllocationType.allocating], createTime: [yesterday(since), undefined] }),
    )
    for (const { id, fetchCode, allocationInfoList = [] } of batches) {
      const [sending] = fromBeginning(allocationInfoList, ({ dateTime }) => dateTime)
      const origin = { id, maker: sending?.user, time: sending?.dateTime }
      if (!isMadeSince(origin.time, since)) continue
      const { total, list } = await ask(allocationService.getAllocationDetail({ id, pageIndex: 1, pageSize: 20 }))
      if (total === products.length && list.every(({ productCode }) => products.includes(productCode)))
        yield { ...origin, found: fetchCode }
    }
  },
  question: (code) => ({
    title: '调拨可能已发出',
    message: `上次提交没有收到结果，已有商品相同的调拨（取件码 ${code}），是同一个吗？`,
    cancelText: '不是，继续发出',
    confirmText: '是同一个',
  }),
})
