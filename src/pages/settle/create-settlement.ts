import { toSettleSelect } from '@/layout-components/filtering/settlement-sections'
import { type NewSettlement, SettlementTab, isTakenOut } from '@/models/settlement'
import { areSame, createOnce, sameDocument } from '@/saving/old-create-once'
import { madeAt } from '@/saving/origin'
import { orderService } from '@/services/order'

/** Creates a settlement, once: a lost one is recognised by consignor and goods. */
export const createSettlement = createOnce({
  kind: 'settlement',
  subject: ({ customerId, products }: NewSettlement) => [customerId, products.map(({ id }) => id)],
  send: (form) => orderService.addSettleOrder(form),
  async *find({ customerId, products }, ask) {
    const { list } = await ask(
      orderService.getSettlementOrderDataList({
        pageIndex: 1,
        pageSize: 20,
        shortcut: { orderStatus: SettlementTab.SETTLED },
        select: toSettleSelect({ sourceCustomer: [{ customerId }] }),
      }),
    )
    for (const row of list) {
      if (!('id' in row)) continue
      const goods = row.products.filter((product) => !isTakenOut(product)).map(({ productInfo }) => productInfo)
      if (!areSame(goods, products)) continue
      // Its own time may be the date that the user has chosen.
      const time = await madeAt(() => orderService.loadRecord({ id: row.id, pageIndex: -1 }))
      yield { found: row, id: row.id, maker: undefined, time }
    }
  },
  question: sameDocument('结款单', '不是，继续新增'),
})
