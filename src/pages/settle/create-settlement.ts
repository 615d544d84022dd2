import { toSettleSelect } from '@/layout-components/filtering/settlement-sections'
import { type NewSettlement, SettlementTab, isTakenOut } from '@/models/settlement'
import { areSame, createOnce, isMadeSince, sameDocument } from '@/saving/create-once'
import { orderService } from '@/services/order'
import { dayIn } from '@/utils/day'

/** Creates a settlement, once: a lost one is recognised by consignor and goods. */
export const createSettlement = createOnce({
  kind: 'settlement',
  subject: ({ customerId, products }: NewSettlement) => [customerId, products.map(({ id }) => id)],
  send: (form) => orderService.addSettleOrder(form),
  async find({ customerId, products, settlementDate }, ask, since): Promise<unknown> {
    const { list } = await ask(
      orderService.getSettlementOrderDataList({
        pageIndex: 1,
        pageSize: 20,
        shortcut: { orderStatus: SettlementTab.SETTLED },
        select: toSettleSelect({ sourceCustomer: [{ customerId }] }),
      }),
    )
    // Other pieces of the same goods may have been settled last week. The time may be the date that the user has chosen.
    const lately = list.filter(({ createTime }) => {
      const day = dayIn(createTime) ?? ''
      return day === settlementDate || isMadeSince(day, since)
    })
    return lately.find((row) =>
      areSame(
        row.products.filter((product) => !isTakenOut(product)).map(({ productInfo }) => productInfo),
        products,
      ),
    )
  },
  question: sameDocument('结款单', '不是，继续新增'),
})
