import { areSame, createOnce, sameDocument } from '@/hooks/create-once'
import { type NewSettlement, SettlementTab, isTakenOut } from '@/models/settlement'
import { orderService } from '@/services/order'
import { toSettleSelect } from './sections'

/** Creates a settlement, once: a lost one is recognised by consignor and goods. */
export const createSettlement = createOnce({
  kind: 'settlement',
  subject: ({ customerId, products }: NewSettlement) => [customerId, products.map(({ id }) => id)],
  send: (form) => orderService.addSettleOrder(form),
  async find({ customerId, products }, ask): Promise<unknown> {
    const { list } = await ask(
      orderService.getSettlementOrderDataList({
        pageIndex: 1,
        pageSize: 20,
        shortcut: { orderStatus: SettlementTab.SETTLED },
        select: toSettleSelect({ sourceCustomer: [{ customerId }] }),
      }),
    )
    return list.find((row) =>
      areSame(
        row.products.filter((product) => !isTakenOut(product)).map(({ productInfo }) => productInfo),
        products,
      ),
    )
  },
  question: sameDocument('结款单', '不是，继续新增'),
})
