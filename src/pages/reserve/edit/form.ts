import { computed, reactive, toRef } from 'vue'
import { useDepositCustomer } from '@/hooks/order-collection'
import { useEdited } from '@/hooks/edited'
import { joinRecords, useRecord } from '@/hooks/record'
import { useSaleChannels } from '@/hooks/sale-channels'
import { useSellerShops, currentEmployee } from '@/hooks/seller-shops'
import { goodsForSale, useGoodsLines } from '@/layout-components/goods/goods-lines'
import { emptyCollection, toCollection } from '@/models/collection'
import type { ProductParam } from '@/models/good/product-param'
import { obstacleToReservation } from '@/models/good/scanned-good'
import { type SellFormLine, amountsOf, lineOfParam, lineOfReserved, lineOfRow, lineOfScan } from '@/models/order/lines'
import { customerField } from '@/models/order/record'
import { type BookedProduct, type BookingForm, type EditedBooking, countFor } from '@/models/reservation'
import { orderService } from '@/services/order'

const valuesOf = (reservation: EditedBooking): BookingForm => ({
  customer: customerField({ ...reservation.customer, codeName: reservation.customer.shopCode }),
  saleChannel2Id: reservation.saleChannel2Id,
  shopId: reservation.shopId.id,
  mainSeller: reservation.mainSeller,
  subSellers: reservation.subSellers ?? [],
  memo: reservation.memo ?? '',
  lines: reservation.products.map((product) => lineOfReserved(product, 1)),
  collection: toCollection(reservation.receiptInfo),
})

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

  const stored = useEdited(values, {
    load: id ? () => orderService.getOrderInfo({ id }) : undefined,
    read: valuesOf,
    filled: () => showCustomer(),
  })
  /** The reservation's detail, which has the customer's level and points, and names for the ids in the form. */
  const detail = useRecord(id ? () => orderService.getReserveDetail({ id }) : undefined, {
    loaded: () => showCustomer(),
  })
  const order = detail.record
  function showCustomer() {
    const customer = order.value?.customer
    if (!customer || customer.id !== values.customer?.id) return
    const { customerGrade, points } = customer
    values.customer = { ...customerField(customer), customerGrade, points }
  }
  const collected = computed(() => stored.record.value?.receiptInfo)

  /** Whether all pieces of an item have been sold, so that it can't be changed. */
  function isBilled(line: SellFormLine) {
    const isLine = ({ productInfo }: BookedProduct) => productInfo.id === line.id
    const parts = order.value?.details.filter(({ products }) => products.some(isLine)) ?? []
    return parts.length > 0 && parts.every((part) => part.id)
  }

  const channels = useSaleChannels()
  /**
   * The reservation's own shop, which holds as long as its seller stays the same. The shop's name may load later than
   * its id.
   */
  function ownShop() {
    const { mainSeller, shopId } = stored.record.value ?? {}
    return shopId && mainSeller?.id === values.mainSeller?.id
      ? (order.value?.shop ?? { name: '', ...shopId })
      : undefined
  }
  const shops = useSellerShops(() => values.mainSeller ?? currentEmployee(), toRef(values, 'shopId'), ownShop)
  const goods = useGoodsLines(toRef(values, 'lines'), {
    choice: goodsForSale,
    lineOfRow,
    lineOfScan,
    refusal: obstacleToReservation,
  })

  const { noticeOpen, showNotice, setCustomer, heldWallet } = useDepositCustomer(values, stored.record)
  function settleCount(line: SellFormLine) {
    const { name, productCount, count } = line
    line.count = countFor(line)
    if (Number(count) > productCount)
      void showNotice([`「${name}」最多可预订${productCount}件，数量已改为${line.count}件`])
  }

  return {
    id,
    values,
    order,
    useSaving: stored.useSaving,
    collected,
    channels,
    shops,
    goods,
    noticeOpen,
    setCustomer,
    settleCount,
    isBilled,
    amounts: computed(() => amountsOf(values.lines, 0, 'sent')),
    heldWallet,
    /** What holds up the saving, with a retry for what didn't come. */
    records: joinRecords(stored, detail, channels, shops),
  }
}
export type ReservationForm = ReturnType<typeof useReservationForm>
