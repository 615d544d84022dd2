import { areSame, hasAmount, useCreateOnce } from '@/hooks/create-once'
import type { SaleOrderPayload } from '@/models/order/payload'
import { isCancelled } from '@/models/order/states'
import { orderService } from '@/services/order'
import { useUserStore } from '@/store/user'

/** Books a new order, and only once: the customer, the goods and the sum tell it. */
export function useCreateOrder() {
  const { hasPermission } = useUserStore()
  return useCreateOnce({
    send: orderService.addOrder,
    async find({ customerId, products, receivables }: SaleOrderPayload) {
      if (!hasPermission('sale_order')) return // a refusal would be all that the user reads
      const { data } = await orderService.getOrderNewList({
        pageIndex: 1,
        pageSize: 20,
        select: { customerId: [customerId] },
      })
      const found = data?.list.find(
        (row) => !isCancelled(row) && areSame(row.products, products) && hasAmount(row.realAmount, receivables),
      )
      const order = found && (await orderService.getOrderDetail({ id: found.orderId })).data
      return order ? { order: { id: order.id, showCode: order.showCode } } : undefined
    },
    question: ({ order }) => ({
      title: '订单可能已创建',
      message: `上次提交没有收到结果，该客户已有商品和金额相同的销售单（单号 ${order.showCode}），是同一单吗？`,
      cancelText: '不是，继续开单',
      confirmText: '是同一单',
    }),
  })
}
