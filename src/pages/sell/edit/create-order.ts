import { areSame, createOnce, goodsOf, hasAmount, numberOf } from '@/hooks/create-once'
import type { SaleOrderPayload } from '@/models/order/payload'
import type { SaleOrderListRow } from '@/models/order/record'
import { isCancelled } from '@/models/order/states'
import { orderService } from '@/services/order'
import { useUserStore } from '@/store/user'
import { toSaleSelect } from '../list/sections'

/** Whether an order has the same goods at the same prices. */
const isSame = (row: SaleOrderListRow, { products }: SaleOrderPayload) =>
  !isCancelled(row) &&
  areSame(
    row.products.map(({ productInfo }) => productInfo),
    products,
  ) &&
  row.products.every(({ productInfo, dealPrice }) =>
    hasAmount(dealPrice, products.find(({ id }) => id === productInfo.id)!.dealPrice),
  )

/**
 * Creates an order, once: a lost one is recognised by day, goods and prices. Whatever the customer buys next is asked
 * about, because it may be another bag of the same kind.
 */
export const createOrder = createOnce({
  kind: 'sale',
  subject: ({ customerId }: SaleOrderPayload) => customerId,
  send: (form) => orderService.addOrder(form),
  async find(sent, ask) {
    if (!useUserStore().hasPermission('sale_order')) return null
    const { list } = await ask(
      orderService.getOrderNewList({
        pageIndex: 1,
        pageSize: 20,
        select: toSaleSelect({
          customerId: [{ customerId: sent.customerId }],
          sellTimeRange: [sent.sellTime, sent.sellTime],
        }),
      }),
    )
    const found = list.find((row) => isSame(row, sent))
    if (!found) return
    const { id, showCode } = await ask(orderService.getOrderDetail({ id: found.orderId }))
    return { order: { id, showCode, ...goodsOf(found) } }
  },
  question: ({ order }) => ({
    title: '订单可能已创建',
    message: `上次提交没有收到结果，但该客户的销售单${numberOf(order)} 已经生效，是同一单吗？`,
    cancelText: '不是，继续开单',
    confirmText: '是同一单',
  }),
})
