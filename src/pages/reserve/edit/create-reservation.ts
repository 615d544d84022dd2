import { areSame, hasAmount, useCreateOnce } from '@/hooks/create-once'
import { type BookedOrderListRow, type NewBooking, ReservationState } from '@/models/reservation'
import { orderService } from '@/services/order'
import { toReserveSelect } from '../sections'

/** Makes a new reservation, and only once: the customer, the goods and the deposit tell it. */
export const useCreateReservation = () =>
  useCreateOnce({
    send: orderService.serverOrder,
    async find({ customerId, products, depositAmount }: NewBooking) {
      const { data } = await orderService.getReserveList({
        pageIndex: 1,
        pageSize: 20,
        shortcut: { orderStatus: ReservationState.OPEN },
        select: toReserveSelect({ customerId: [{ customerId }] }),
      })
      const hasGoods = (row: BookedOrderListRow) =>
        areSame(
          row.products.map(({ productInfo }) => productInfo),
          products,
        )
      const found = data?.list.find((row) => hasGoods(row) && hasAmount(row.depositAmount, depositAmount))
      const order = found && (await orderService.getReserveDetail({ id: found.id })).data
      return order ? { id: order.id, showCode: order.showCode } : undefined
    },
    question: ({ showCode }) => ({
      title: '预订单可能已创建',
      message: `上次提交没有收到结果，该客户已有商品和定金相同的预订单（单号 ${showCode}），是同一单吗？`,
      cancelText: '不是，继续预订',
      confirmText: '是同一单',
    }),
  })
