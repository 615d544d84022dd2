import { computed, reactive, toRef } from 'vue'
import { useDepositCustomer } from '@/hooks/order-collection'
import { useEdited } from '@/hooks/edited'
import { useGivenLines } from '@/hooks/given-goods'
import { useOrderSellers } from '@/hooks/order-sellers'
import { joinAnswers, joinRecords } from '@/hooks/record'
import { currentEmployee } from '@/hooks/current-employee'
import { goodsForSale, useGoodsLines } from '@/layout-components/goods/goods-lines'
import { emptyCollection, toCollection } from '@/models/collection'
import { ReceiptType } from '@/models/finance'
import type { ProductParam } from '@/models/good/product-param'
import { obstaclesTo } from '@/models/good/obstacles'
import { obstacleToReservation } from '@/models/good/scanned-good'
import { type SellFormLine, amountsOf, lineOfParam, lineOfReserved, lineOfRow, lineOfScan } from '@/models/order/lines'
import { customerField } from '@/models/order/record'
import {
  type BookedOrder,
  type BookingForm,
  type EditedBooking,
  ReservationState,
  countFor,
} from '@/models/reservation'
import { withCredit } from '@/saving/order-with-money'
import { orderService } from '@/services/order'
import { add, subtract } from '@/utils/money'

const valuesOf = (reservation: EditedBooking): BookingForm => ({
  customer: customerField(reservation.customer),
  saleChannel2Id: reservation.saleChannel2Id,
  shopId: reservation.shopId.id,
  mainSeller: reservation.mainSeller,
  subSellers: reservation.subSellers ?? [],
  memo: reservation.memo ?? '',
  lines: reservation.products.map((product) => lineOfReserved(product, 1)),
  collection: toCollection(reservation.receiptInfo),
})

/** A reservation with its detail, which has the customer's level and points, and says what was sold and paid too much. */
interface StoredBooking extends EditedBooking {
  order: BookedOrder & { credit?: string }
}
const loadBooking = (id: string) =>
  joinAnswers(
    [orderService.getOrderInfo({ id }), withCredit(orderService.getReserveDetail({ id }))],
    (booking, order): StoredBooking => ({ ...booking, order }),
  )

/** The whole deposit has come in, so that the customer and the deposits can't be changed. */
const isPaid = ({ receiptStatus }: BookedOrder) => receiptStatus === ReceiptType.Get
/** The deposit of what is sold counts for its sale, so that it can't get another customer. */
const hasSales = ({ details }: BookedOrder) => details.some(({ id }) => id)
/** Whether all pieces of an item have been sold, so that it can't be changed. */
function isSold({ details }: BookedOrder, line: SellFormLine) {
  const parts = details.filter(({ products }) => products.some(({ productInfo }) => productInfo.id === line.id))
  return parts.length > 0 && parts.every((part) => part.id)
}

/** What the form is opened with: the reservation to edit, or the first item of a new one. */
export interface ReservationEditProps {
  id?: string
  product?: ProductParam
}

/** The values of a reservation's form, and the records that it needs. */
export function useReservationForm({ id, product }: ReservationEditProps) {
  const values = reactive<BookingForm>({
    memo: '',
    mainSeller: currentEmployee(),
    subSellers: [],
    lines: product ? [lineOfParam(product)] : [],
    collection: emptyCollection(),
  })
  const { warning } = useGivenLines({
    lines: () => (id ? [] : values.lines),
    among: obstaclesTo.reserve,
    collection: () => values.collection,
  })

  const stored = useEdited(values, {
    load: id ? () => loadBooking(id) : undefined,
    read: valuesOf,
    cancelled: ({ order: { orderStatus } }) =>
      orderStatus === ReservationState.CANCELLED ||
      (orderStatus === ReservationState.BILLED && '该单已开单，不能再修改'),
    settled(reservation, { lines }) {
      const { customer, lines: stored } = valuesOf(reservation)
      if (isPaid(reservation.order)) return { customer, lines: stored }
      const storedOf = (line: SellFormLine) => stored.find(({ id }) => id === line.id) ?? line
      return {
        ...(hasSales(reservation.order) && { customer }),
        lines: lines.map((line) => (isSold(reservation.order, line) ? storedOf(line) : line)),
      }
    },
    filled({ order: { customer } }) {
      if (customer.id !== values.customer?.id) return
      const { customerGrade, points } = customer
      values.customer = { ...values.customer, customerGrade, points }
    },
  })
  const order = computed(() => stored.record.value?.order)
  const collected = computed(() => stored.record.value?.receiptInfo)
  const amounts = computed(() => amountsOf(values.lines, 0, 'sent'))
  /**
   * What has to be collected. The lines alone don't tell it once something was sold: some of its pieces aren't among
   * them, and the deposit of what has come back isn't due any more. So it is what the order says, with the changes.
   */
  const due = computed(() => {
    const [present, before] = [amounts.value.depositAmount, stored.record.value]
    if (before?.receiptInfo?.receivable === undefined) return present
    return subtract(
      add(before.receiptInfo.receivable, present),
      amountsOf(valuesOf(before).lines, 0, 'sent').depositAmount,
    )
  })

  const sellers = useOrderSellers(values, () => order.value)
  const goods = useGoodsLines(toRef(values, 'lines'), {
    choice: goodsForSale,
    lineOfRow,
    lineOfScan,
    refusal: obstacleToReservation,
  })

  const { noticeOpen, showNotice, setCustomer, heldWallet } = useDepositCustomer(values, stored.record)
  function settleCount(line: SellFormLine) {
    const { name, showCode, productCount, count } = line
    line.count = countFor(line)
    if (Number(count) > productCount)
      void showNotice([`「${name || showCode}」最多可预订${productCount}件，数量已改为${line.count}件`])
  }

  return {
    id,
    values,
    /** Which goods can't be reserved now, and why. */
    warning,
    order,
    useSaving: stored.useSaving,
    collected,
    sellers,
    goods,
    noticeOpen,
    setCustomer,
    settleCount,
    paid: computed(() => !!order.value && isPaid(order.value)),
    customerFixed: computed(() => !!order.value && (isPaid(order.value) || hasSales(order.value))),
    isBilled: (line: SellFormLine) => !!order.value && isSold(order.value, line),
    amounts,
    due,
    heldWallet,
    /** What holds up the saving, with a retry for what didn't come. */
    records: joinRecords(stored, sellers),
  }
}
export type ReservationForm = ReturnType<typeof useReservationForm>
