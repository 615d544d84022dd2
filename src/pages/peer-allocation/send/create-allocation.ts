import type { AllocationGoodsLine, NewAllocation } from '@/models/allocation'
import { createOnce } from '@/saving/create-once'
import { fromBeginning, isMadeSince } from '@/saving/origin'
import { toldDocument } from '@/saving/told-records'
import { allocationService } from '@/services/allocation'
import { inPieces } from '@/utils/price'
import { toAllocationQuery } from '../sections'

interface SentBatch {
  /** The code with which the peer fetches it. */
  showCode: string
  products?: AllocationGoodsLine[]
}
/** The server only answers the code; of a batch that was found after a loss more is known. */
export const batchOf = (answer: string | SentBatch) => (typeof answer === 'string' ? { showCode: answer } : answer)

/** Offers goods to a peer, once: a lost batch is recognised by its goods. */
export const createAllocation = createOnce<NewAllocation, string | SentBatch>({
  kind: 'allocation',
  tell: ({ products }, found) =>
    toldDocument('同行调拨', { products: [{ name: inPieces(products.length) }], ...(found && batchOf(found)) }),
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
        yield { ...origin, found: { showCode: fetchCode, products: goods.list } }
    }
  },
})
