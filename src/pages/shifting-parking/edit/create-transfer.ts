import type { NewTransfer } from '@/models/transfer'
import { type Ask, createOnce } from '@/saving/create-once'
import { isMadeSince } from '@/saving/origin'
import { areSameGoods, withNumbers } from '@/saving/sent-goods'
import { toldDocument } from '@/saving/told-records'
import { inventoryService } from '@/services/inventory'
import { toTransferQuery } from '../sections'

/** The user's latest transfers. */
async function list(_: unknown, ask: Ask) {
  const own = toTransferQuery({ iQueryOwn: 1 })
  return (await ask(() => inventoryService.getTransferList({ ...own, pageIndex: 1, pageSize: 20 }))).list
}

/**
 * Creates a transfer, once: a lost one is recognised by the numbers of its goods, because pieces that leave others behind
 * get an id of their own.
 */
export const createTransfer = createOnce<NewTransfer, unknown>({
  kind: 'transfer',
  tell: (sent, found) => toldDocument('移库单', found ?? sent),
  send: (transfer) => inventoryService.addTransferInfo(transfer),
  list,
  async *find(sent, ask, since, isNew) {
    const [rows, products] = await Promise.all([list(sent, ask), withNumbers(ask, sent.products)])
    for (const { id, operator: maker, operateTime: time } of rows) {
      if (!isNew({ id, creator: maker }) || !isMadeSince(time, since)) continue
      const found = await ask(() => inventoryService.getFindGoodDetail({ id }))
      const goods = found.products.flatMap(({ productInfo }) => productInfo)
      const fate = found.isBack ? { isOver: true, news: '随后已移回原库' } : {}
      if (areSameGoods(goods, products)) yield { found, id, maker, time, ...fate }
    }
  },
})
