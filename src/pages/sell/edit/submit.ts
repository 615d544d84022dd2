import { toRef, watch } from 'vue'
import { GlobalEvents } from '@/configs/events'
import { useOrderCollection } from '@/hooks/order-collection'
import { useSave } from '@/hooks/save'
import { showSuccess } from '@/hooks/success'
import { useLineSaving } from '@/layout-components/money/line-saving'
import { collectingOrders, isByCode } from '@/models/collection'
import { amountsOf, cleanPrice } from '@/models/order/lines'
import { type SaleOrderPayload, toSalePayload } from '@/models/order/payload'
import { isShipped } from '@/models/order/states'
import { orderService } from '@/services/order'
import { bus, usePage } from '@/shell'
import { isRight } from '@/utils/is-right'
import { compare } from '@/utils/money'
import type { SaleForm } from './form'
import { useBooking } from './booking'

/** Books the sale, or saves what was edited. */
export function useSubmit({
  values,
  editing,
  order,
  bookedOrderId,
  depositMatchId,
  fen,
  channels,
  shops,
  deduction,
}: SaleForm) {
  const page = usePage()
  const { know, collect, isMeant } = useOrderCollection(
    toRef(values, 'collection'),
    () => deduction.amounts.value.realAmount,
  )
  watch(order, know)

  /** What is missing or wrong besides the rows. */
  function obstacle() {
    const sold = values.lines.filter(({ checked }) => checked)
    if (!editing && !sold.length) return '请选择商品'
    if (sold.some(({ dealPrice, count }) => !dealPrice || !count)) return '请完善销售商品信息'
    if (
      (bookedOrderId.value || depositMatchId.value) &&
      sold.some(({ dealPrice, depositPrice }) => compare(dealPrice, depositPrice) < 0)
    )
      return '成交价不可小于定金'
    return shops.lacking()
  }
  function check() {
    if (deduction.telling.value) return false
    for (const line of values.lines) line.dealPrice = cleanPrice(line.dealPrice)
    // A web page may have named a channel that there isn't.
    if (values.channelId && !channels.groupOf(values.channelId) && values.channelId !== order.value?.saleChannel2.id)
      values.channelId = undefined
    return isRight(obstacle()) && deduction.check()
  }

  const payload = () =>
    toSalePayload({
      id: order.value?.id,
      bookedOrderId: bookedOrderId.value,
      depositMatchId: depositMatchId.value,
      fenOrderNo: fen?.orderNo,
      customerId: values.customer,
      gifts: editing ? undefined : values.gifts,
      lines: values.lines,
      points: values.points,
      collection: values.collection,
      saleChannel1Id: values.channelId && channels.groupOf(values.channelId),
      saleChannel2Id: values.channelId,
      shopId: values.shopId,
      mainSeller: values.seller,
      subSellerIds: values.assistants,
      sellTime: values.sellTime,
      memo: values.memo,
      shipmentStatus: values.shipmentStatus,
      shipmentInfo: !editing && isShipped(values) ? values.shipment : undefined,
    })

  if (editing) {
    const saveLines = useLineSaving()
    const edit = ({ receivablesInfo, ...sent }: SaleOrderPayload) =>
      saveLines('order', sent.id!, receivablesInfo.accounts, (accounts) =>
        orderService.updateOrder({ ...sent, receivablesInfo: { ...receivablesInfo, accounts } }, edited),
      )
    const edited = () => {
      const { id = '', products } = payload()
      return {
        id,
        products,
        mainSeller: values.seller,
        subSellersCount: values.assistants.length,
        realAmount: amountsOf(values.lines, values.points.pointDeductAmount, 'sent').realAmount,
      }
    }
    return {
      collect,
      check,
      ...useSave({ check: isMeant, send: () => edit(payload()) }),
    }
  }
  const book = useBooking()
  return {
    collect,
    check,
    ...useSave({
      check: isMeant,
      send: () => book(payload()),
      done(answer) {
        if (fen)
          bus.emit(GlobalEvents.UPDATE_EVENT, {
            event: 'AppUpdateElement',
            page: '/vnx/mobile/fen_orders',
            element: `remove_${fen.orderNo}_${fen.randomkey}`,
          })
        return showSuccess(
          page,
          values.collection.accounts.some(isByCode) ? collectingOrders.order.created : 'pages/sell/edit/success',
          { result: answer?.order },
        )
      },
    }),
  }
}
