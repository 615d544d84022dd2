import { areSame, hasAmount, useCreateOnce } from '@/hooks/create-once'
import type { SaleOrderPayload } from '@/models/order/payload'
import type { SaleOrderListRow } from '@/models/order/record'
import { isCancelled } from '@/models/order/states'
import { orderService } from '@/services/order'
import { useUserStore } from '@/store/user'
import { toSaleSelect } from '../list/sections'

/** The same goods at the same prices. */
const isSame = (row: SaleOrderListRow, { products }: SaleOrderPayload) =>
  !isCancelled(row) &&
  areSame(
    row.products.map(({ productInfo }) => productInfo),
    products,
  ) &&
  row.products.every(({ productInfo, dealPrice }) =>
    hasAmount(dealPrice, products.find(({ id }) => id === productInfo.id)!.dealPrice),
  )

/** Books a new order, and only once: the customer, the goods and their prices tell it. */
export function useCreateOrder() {
  const { hasPermission } = useUserStore()
  return useCreateOnce({
    send: orderService.addOrder,
    async find(sent: SaleOrderPayload) {
      if (!hasPermission('sale_order')) return // a refusal would be all that the user reads
      const { data } = await orderService.getOrderNewList({
        pageIndex: 1,
        pageSize: 20,
        select: toSaleSelect({ customerId: [{ customerId: sent.customerId }] }),
      })
      const found = data?.list.find((row) => isSame(row, sent))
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
