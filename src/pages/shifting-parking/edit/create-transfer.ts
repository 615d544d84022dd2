import { allRows } from '@/hooks/all-rows'
import { areSame, createOnce, isMadeSince, sameDocument } from '@/hooks/create-once'
import type { NewTransfer } from '@/models/transfer'
import { goodService } from '@/services/good'
import { inventoryService } from '@/services/inventory'
import { yesterday } from '@/utils/day'
import { toTransferQuery } from '../sections'

type Numbered = { showCode: string }[]
const numbersOf = (goods: Numbered) => goods.map(({ showCode: id }) => ({ id }))
/**
 * Creates a transfer, once: a lost one is recognised by the numbers of its goods, because pieces that leave others behind
 * get an id of their own. What goes to the same warehouse next is asked about: it may be another bag of the same kind.
 */
export const createTransfer = createOnce({
  kind: 'transfer',
  subject: ({ warehouseId }: NewTransfer) => warehouseId,
  send: (transfer) => inventoryService.addTransferInfo(transfer),
  async find({ warehouseId, products }, ask, since): Promise<unknown> {
    const lately = toTransferQuery({
      iQueryOwn: 1,
      wareHouseIds: [warehouseId],
      operateTimeRange: [yesterday(since), undefined],
    })
    const { list: sent } = await ask(
      goodService.getGoodListNew({ pageIndex: 1, pageSize: products.length, productId: products.map(({ id }) => id) }),
    )
    const rows = allRows((paging) => inventoryService.getTransferList({ ...paging, ...lately }))
    for await (const { id, operateTime } of rows) {
      // The same goods may have gone there and come back earlier that day.
      if (!isMadeSince(operateTime, since)) continue
      const transfer = await ask(inventoryService.getFindGoodDetail({ id }))
      const goods = transfer.products.flatMap(({ productInfo }) => productInfo)
      if (areSame(numbersOf(goods), numbersOf(sent))) return transfer
    }
  },
  question: sameDocument('移库单', '不是，继续移库'),
})
