import { computed, reactive, shallowRef, toRef } from 'vue'
import { joinRecords, useRecord } from '@/hooks/record'
import { useSaleChannels } from '@/hooks/sale-channels'
import { useSellerShops, writer } from '@/hooks/seller-shops'
import { goodsForSale, useGoodsLines } from '@/layout-components/goods/goods-lines'
import { obstacleToSale } from '@/models/good/scanned-good'
import { ReceiptType } from '@/models/finance'
import { lineOfRow, lineOfScan } from '@/models/order/lines'
import type { SaleOrder } from '@/models/order/record'
import { hasAfterSale } from '@/models/order/states'
import { type SaleOpening, openingOf } from './beginning'
import { useDeduction } from './deduction'
import { newValues } from './values'

/** All that the form of a sale knows. */
export function useSaleForm(opened: SaleOpening) {
  const { load, lines, ...opening } = openingOf(opened)
  const editing = !!opening.id

  const values = reactive({ ...newValues(writer()), lines })
  const order = shallowRef<SaleOrder>()
  const beginning = useRecord(load, {
    loaded(begun) {
      order.value = begun.order
      Object.assign(values, begun.values)
    },
  })
  const bookedOrderId = computed(() => opening.bookId ?? order.value?.bookedOrder?.id)
  const depositMatchId = computed(() => opening.matchId ?? order.value?.depositMatch?.id)

  const channels = useSaleChannels()
  /** An order without a main seller belongs to a shop of whoever writes it. */
  const shops = useSellerShops(
    () => values.seller ?? writer(),
    toRef(values, 'shopId'),
    () => (order.value?.mainSeller?.id === values.seller?.id ? order.value?.shop : undefined),
  )

  const deduction = useDeduction(values, editing)
  const goods = useGoodsLines(toRef(values, 'lines'), {
    choice: goodsForSale,
    lineOfRow,
    lineOfScan,
    refusal: obstacleToSale,
    changed: deduction.goodsChanged,
  })

  const settled = () => !!order.value && (hasAfterSale(order.value) || order.value.receiptStatus === ReceiptType.Get)
  /** Points have paid a part of the edited order, and the part was measured by its prices. */
  const fixedByPoints = computed(() => !!order.value && !settled() && !!values.points.pointDeductAmount)

  return {
    editing,
    values,
    order,
    channels,
    shops,
    deduction,
    goods,
    bookedOrderId,
    depositMatchId,
    fen: opening.fen,
    /** The goods were agreed elsewhere. */
    goodsFixed: !!load,
    fixedByPoints,
    pricesOpen: computed(() => !settled() && !fixedByPoints.value),
    /** What holds up the saving, with a retry for what didn't come. */
    needed: joinRecords(beginning, channels, shops),
  }
}
export type SaleForm = ReturnType<typeof useSaleForm>
