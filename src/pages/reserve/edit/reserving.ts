import { areSame, useAdding } from '@/hooks/adding'
import type { NewBooking } from '@/models/reservation'
import { isHidden } from '@/models/rights'
import { orderService } from '@/services/order'
import { compare } from '@/utils/money'

/** Makes a new reservation, and only once: the customer, the goods and the deposit tell it. */
export const useReserving = () =>
  useAdding({
    send: orderService.serverOrder,
    async find({ customerId, products, depositAmount }: NewBooking) {
      const { data } = await orderService.getReserveList({
        pageIndex: 1,
        pageSize: 20,
        shortcut: { orderStatus: 1 },
        select: { customerId: [customerId] },
      })
      const row = data?.list.find(
        (one) =>
          areSame(
            one.products.map(({ productInfo }) => productInfo),
            products,
          ) &&
          (isHidden(one.depositAmount) || compare(one.depositAmount, depositAmount) === 0),
      )
      const order = row && (await orderService.getReserveDetail({ id: row.id })).data
      return order ? { id: order.id, showCode: order.showCode } : undefined
    },
    question: ({ showCode }) => ({
      title: '预订单可能已创建',
      message: `上次提交没有收到结果，该客户已有商品和定金相同的预订单（单号 ${showCode}），是同一单吗？`,
      cancelText: '不是，继续预订',
      confirmText: '是同一单',
    }),
  })
