import { areSame, createOnce, numberOf } from '@/hooks/create-once'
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
  question: (found) => ({
    title: '结款单可能已创建',
    message: `上次提交没有收到结果，该客户已有商品相同的结款单${numberOf(found)}，是同一单吗？`,
    cancelText: '不是，继续新增',
    confirmText: '是同一单',
  }),
})
