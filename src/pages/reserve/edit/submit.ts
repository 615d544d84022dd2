import { toRaw, toRef, watch } from 'vue'
import { useOrderCollection } from '@/hooks/order-collection'
import { useSave } from '@/hooks/save'
import { showSuccess } from '@/hooks/success'
import { useLineSaving } from '@/layout-components/money/line-saving'
import { collectingOrders, isByCode } from '@/models/collection'
import { ReservationState, missingIn, toEditedBooking, toNewBooking, wrongIn } from '@/models/reservation'
import { orderService } from '@/services/order'
import { usePage } from '@/shell'
import { isRight } from '@/utils/is-right'
import type { ReservationForm } from './form'
import { useReserving } from './reserving'

/** Puts the goods aside, or saves what was edited. */
export function useSubmit({
  id,
  values,
  order,
  collected,
  amounts,
  channels,
  shops,
  telling,
  settleCount,
}: ReservationForm) {
  const page = usePage()
  const { know, collect, isMeant } = useOrderCollection(toRef(values, 'collection'), () => amounts.value.depositAmount)
  watch(collected, know)

  function check() {
    values.lines.forEach(settleCount)
    return !telling.value && isRight(missingIn(values.lines) ?? shops.lacking())
  }
  const common = { check: () => isRight(wrongIn(values.lines)) && isMeant() }
  const form = () => ({ ...values, saleChannel1Id: values.saleChannel2Id && channels.groupOf(values.saleChannel2Id) })

  if (!id) {
    const reserve = useReserving()
    return {
      check,
      collect,
      ...useSave({
        ...common,
        send: () => reserve(toNewBooking(form())),
        done: (answer) =>
          showSuccess(
            page,
            values.collection.accounts.some(isByCode)
              ? collectingOrders.bookedorder.created
              : 'pages/reserve/edit/success',
            { result: answer },
          ),
      }),
    }
  }

  const saveLines = useLineSaving()
  function send() {
    const { receiptInfo, ...sent } = toEditedBooking({ ...form(), id: id! })
    return saveLines('bookedorder', sent.id, receiptInfo.accounts, (accounts) =>
      orderService.serverEditOrder({ ...sent, receiptInfo: { ...receiptInfo, accounts } }, edited),
    )
  }
  /** Nothing where its row also shows another customer, another way of paying, or pieces that were billed before. */
  function edited() {
    if (
      order.value!.orderStatus !== ReservationState.OPEN ||
      values.customer?.id !== order.value!.customer.id ||
      toRaw(values.collection) !== collected.value
    )
      return
    const {
      products,
      estimateAmount,
      depositAmount,
      mainSeller,
      subSellers = [],
    } = toEditedBooking({ ...form(), id: id! })
    return { id: id!, products, estimateAmount, depositAmount, mainSeller, subSellersCount: subSellers.length }
  }
  return {
    check,
    collect,
    ...useSave({ ...common, send }),
  }
}
