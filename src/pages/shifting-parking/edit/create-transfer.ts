import type { NewTransfer } from '@/models/transfer'
import { createOnce } from '@/saving/create-once'
import { isMadeSince } from '@/saving/origin'
import { areSameGoods, withNumbers } from '@/saving/sent-goods'
import { toldDocument } from '@/saving/told-records'
import { inventoryService } from '@/services/inventory'
import { inPieces } from '@/utils/price'
import { toTransferQuery } from '../sections'

/**
 * Creates a transfer, once: a lost one is recognised by the numbers of its goods, because pieces that leave others behind
 * get an id of their own.
 */
export const createTransfer = createOnce<NewTransfer, unknown>({
  kind: 'transfer',
  tell: ({ products }, found) => toldDocument('移库单', found ?? { products: [{ name: inPieces(products.length) }] }),
  send: (transfer) => inventoryService.addTransferInfo(transfer),
  async *find(sent, ask, since, isNew) {
    const own = toTransferQuery({ iQueryOwn: 1 })
    const [{ list }, products] = await Promise.all([
      ask(() => inventoryService.getTransferList({ ...own, pageIndex: 1, pageSize: 20 })),
      withNumbers(ask, sent.products),
    ])
    for (const { id, operator: maker, operateTime: time } of list) {
      if (!isNew({ id, creator: maker }) || !isMadeSince(time, since)) continue
      const found = await ask(() => inventoryService.getFindGoodDetail({ id }))
      const goods = found.products.flatMap(({ productInfo }) => productInfo)
      const fate = found.isBack ? { isOver: true, news: '随后已移回原库' } : {}
      if (areSameGoods(goods, products)) yield { found, id, maker, time, ...fate }
    }
  },
})
