import { toSettleSelect } from '@/layout-components/filtering/settlement-sections'
import { type NewSettlement, SettlementTab, isTakenOut } from '@/models/settlement'
import { createOnce } from '@/saving/create-once'
import { madeAt } from '@/saving/origin'
import { areSameGoods } from '@/saving/sent-goods'
import { toldDocument } from '@/saving/told-records'
import type { Once } from '@/services/changes'
import { orderService } from '@/services/order'
import { inPieces } from '@/utils/price'

/** Creates a settlement, once: a lost one is recognised by consignor and goods. */
export const createSettlement = createOnce({
  kind: 'settlement',
  owner: 'customerId',
  send: (form: Once<NewSettlement>) => orderService.addSettleOrder(form),
  // The form may know costs that the user may not see.
  tell: ({ products }, found) =>
    toldDocument('结款单', { products: [{ name: inPieces(products.length) }], ...(found as object) }),
  async *find({ customerId, products }, ask, _, isNew) {
    const { list } = await ask(() =>
      orderService.getSettlementOrderDataList({
        pageIndex: 1,
        pageSize: 20,
        shortcut: { orderStatus: SettlementTab.SETTLED },
        select: toSettleSelect({ sourceCustomer: [{ customerId }] }),
      }),
    )
    for (const row of list) {
      if (!('id' in row) || !isNew(row)) continue
      const goods = row.products.filter((product) => !isTakenOut(product)).map(({ productInfo }) => productInfo)
      if (!areSameGoods(goods, products)) continue
      // Its own time may be the date that the user has chosen.
      const time = await madeAt(() => orderService.loadRecord({ id: row.id, pageIndex: -1 }))
      yield { found: { ...row, price: row.settlementAmount }, id: row.id, maker: undefined, time }
    }
  },
})
