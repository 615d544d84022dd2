import { toRef, watch } from 'vue'
import { useCreated, useOrderCollection } from '@/hooks/order-collection'
import { useSave } from '@/hooks/save'
import { toCollection } from '@/models/collection'
import { creditNews } from '@/models/open-money'
import {
  ReservationState,
  missingInReservation,
  toEditedBooking,
  toNewBooking,
  reservationError,
} from '@/models/reservation'
import { orderService } from '@/services/order'
import { isValid } from '@/utils/is-valid'
import { isSame } from '@/utils/merge'
import type { ReservationForm } from './form'

/** Creates the reservation, or saves the changes. */
export function useSubmit(form: ReservationForm) {
  const { id, values, collected, due, sellers, noticeOpen, settleCount } = form
  const { acceptLoaded, collect, confirmDifference } = useOrderCollection(toRef(values, 'collection'), () => due.value)
  watch(collected, acceptLoaded)

  function check() {
    values.lines.forEach(settleCount)
    return !noticeOpen.value && isValid(missingInReservation(values.lines) ?? sellers.lacking())
  }
  const checkAmounts = () => isValid(reservationError(values.lines)) && confirmDifference()
  const { busy, save } = id ? useEditedReservation(id, form, checkAmounts) : useNewReservation(form, checkAmounts)
  return { check, collect, busy, save }
}
type Check = () => boolean | Promise<boolean>

const withChannels = ({ values, sellers }: ReservationForm) => ({
  ...values,
  saleChannel1Id: sellers.chosenGroup(),
})

function useNewReservation(form: ReservationForm, check: Check) {
  const showCreated = useCreated('bookedorder')
  return useSave({
    check,
    send: () => orderService.serverOrder(toNewBooking(withChannels(form))),
    done: (reservation) => showCreated(form.values.collection, reservation),
  })
}

function useEditedReservation(id: string, form: ReservationForm, check: Check) {
  const { values, order, collected } = form
  const edited = () => toEditedBooking({ ...withChannels(form), id })

  /**
   * The reservation's new row in the list. Nothing if the row would also show changes that the form doesn't know: the
   * list then loads the row itself.
   */
  function editedRow() {
    const hasBilled = order.value!.orderStatus !== ReservationState.OPEN
    const isOtherCustomer = values.customer?.id !== order.value!.customer.id
    const isCollectedAnew = !isSame(values.collection, toCollection(collected.value))
    if (hasBilled || isOtherCustomer || isCollectedAnew) return
    const { products, estimateAmount, depositAmount, mainSeller, subSellers = [] } = edited()
    return { id, products, estimateAmount, depositAmount, mainSeller, subSellersCount: subSellers.length }
  }
  return form.useSaving({
    check,
    edit: (merged) => orderService.serverEditOrder(merged(edited()), editedRow),
    news: (now, before) => creditNews(now.order.credit, before.order.credit),
  })
}
