import type { NewAllocation } from '@/models/allocation'
import { createOnce } from '@/saving/create-once'
import { fromBeginning, isMadeSince } from '@/saving/origin'
import { allocationService } from '@/services/allocation'
import { toAllocationQuery } from '../sections'

/** Offers goods to a peer, once: a lost batch is recognised by its goods. */
export const createAllocation = createOnce<NewAllocation, string>({
  kind: 'allocation',
  tell: ({ products }, code) =>
    `同行调拨（${[`共${products.length}件`, code && `取件码 ${code}`].filter(Boolean).join('，')}）`,
  send: (batch) => allocationService.addAllocation(batch),
  async *find({ products }, ask, since, isNew) {
    const query = toAllocationQuery({ type: 1 })
    const { list } = await ask(() => allocationService.getAllocationList({ ...query, pageIndex: 1, pageSize: 20 }))
    for (const { id, fetchCode = '', allocationInfoList = [] } of list) {
      const [sending] = fromBeginning(allocationInfoList, ({ dateTime }) => dateTime)
      const origin = { id, maker: sending?.user, time: sending?.dateTime }
      if (!isNew({ id, creator: origin.maker }) || !isMadeSince(origin.time, since)) continue
      const goods = await ask(() => allocationService.getAllocationDetail({ id, pageIndex: 1, pageSize: 20 }))
      if (goods.total === products.length && goods.list.every(({ productCode }) => products.includes(productCode)))
        yield { ...origin, found: fetchCode }
    }
  },
})
