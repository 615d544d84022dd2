import type { NewTransfer } from '@/models/transfer'
import { allRows } from '@/saving/all-rows'
import { createOnce, sameDocument } from '@/saving/old-create-once'
import { isMadeSince } from '@/saving/origin'
import { areSameGoods, withNumbers } from '@/saving/sent-goods'
import { inventoryService } from '@/services/inventory'
import { yesterday } from '@/utils/day'
import { toTransferQuery } from '../sections'

/**
 * Creates a transfer, once: a lost one is recognised by the numbers of its goods, because pieces that leave others behind
 * get an id of their own. What goes to the same warehouse next is asked about: it may be another bag of the same kind.
 */
export const createTransfer = createOnce({
  kind: 'transfer',
  subject: ({ warehouseId }: NewTransfer) => warehouseId,
  send: (transfer) => inventoryService.addTransferInfo(transfer),
  async *find({ warehouseId, products }, ask, since) {
    const lately = toTransferQuery({
      iQueryOwn: 1,
      wareHouseIds: [warehouseId],
      operateTimeRange: [yesterday(since), undefined],
    })
    const sent = await withNumbers(ask, products)
    const rows = allRows((paging) => inventoryService.getTransferList({ ...paging, ...lately }))
    for await (const { id, operator: maker, operateTime: time } of rows) {
      // The same goods may have gone there and come back earlier that day.
      if (!isMadeSince(time, since)) continue
      const found = await ask(inventoryService.getFindGoodDetail({ id }))
      const goods = found.products.flatMap(({ productInfo }) => productInfo)
      if (areSameGoods(goods, sent)) yield { found, id, maker, time }
    }
  },
  question: sameDocument('移库单', '不是，继续移库'),
})
