import { computed, reactive, toRef } from 'vue'
import { useEdited } from '@/hooks/edited'
import { useGivenLines } from '@/hooks/given-goods'
import { useOrderSellers } from '@/hooks/order-sellers'
import { joinRecords } from '@/hooks/record'
import { currentEmployee } from '@/hooks/current-employee'
import { goodsForSale, useGoodsLines } from '@/layout-components/goods/goods-lines'
import { obstaclesTo } from '@/models/good/obstacles'
import { obstacleToSale } from '@/models/good/scanned-good'
import { ReceiptType } from '@/models/finance'
import { isHidden } from '@/models/hidden'
import { amountsOf, lineOfParam, lineOfRow, lineOfScan } from '@/models/order/lines'
import type { SaleOrder } from '@/models/order/record'
import { fenOrderOf } from '@/models/order/sources'
import { hasAfterSale, isCancelled, isKept } from '@/models/order/states'
import { refresh } from '@/services/changes'
import { add, subtract } from '@/utils/money'
import { type SaleEditProps, initialValuesLoader, linesOf } from './initial-values'
import { useDeduction } from './deduction'
import { newValues } from './values'

/** The customer has paid, or has brought something back: the prices are fixed from then on. */
const isSettled = (order: SaleOrder) => hasAfterSale(order) || order.receiptStatus === ReceiptType.Get

/** The values of a sale's form, and the records that it needs. */
export function useSaleForm(opened: SaleEditProps) {
  const fen = opened.fenOrderNo ? fenOrderOf(opened) : undefined
  const load = initialValuesLoader(opened, fen)
  const editing = !!opened.id

  /** The page of the reservation or the search still offers goods that a colleague has billed, or cancelled. */
  function outdated() {
    if (opened.bookId) refresh('reservation')
    if (opened.matchId) refresh('sourcing')
  }

  const values = reactive({
    ...newValues(currentEmployee()),
    lines: opened.product ? [lineOfParam(opened.product)] : [],
  })
  const given = useGivenLines({
    lines: () => (editing || fen ? [] : values.lines),
    // Reserved goods are held for this sale.
    among: load ? ['notOnShelf', 'counted'] : obstaclesTo.sell,
    collection: () => (load ? undefined : values.collection),
  })
  const {
    record: initial,
    useSaving,
    ...loading
  } = useEdited(values, {
    load,
    read: (loaded) => loaded.values,
    isTemplate: !editing,
    filled({ values }) {
      if (!values.lines.length) outdated()
      given.renew()
    },
    cancelled: ({ order }) => !!order && (isCancelled(order) || (!isKept(order) && '该单已全部退货，不能再修改')),
    settled: ({ order, values: { lines } }) => (order && isSettled(order) ? { lines } : {}),
  })

  const order = computed(() => initial.value?.order)
  // An address may name several, of which the form shows the first.
  const bookedOrderId = computed(() => (editing ? order.value?.bookedOrder?.id || undefined : opened.bookId))
  const depositMatchId = computed(() =>
    editing ? order.value?.depositMatch?.id || undefined : opened.bookId ? undefined : opened.matchId,
  )

  const sellers = useOrderSellers(values, () => order.value)
  const deduction = useDeduction(values, editing)
  const goods = useGoodsLines(toRef(values, 'lines'), {
    choice: goodsForSale,
    lineOfRow,
    lineOfScan,
    refusal: obstacleToSale,
    changed: deduction.goodsChanged,
  })

  const settled = computed(() => !!order.value && isSettled(order.value))
  /**
   * The goods alone don't tell what is due once some have come back, be it those of another sale of the reservation. So it
   * is what the order says, with the changes.
   */
  const amounts = computed(() => {
    const [present, due] = [deduction.amounts.value, order.value?.receivablesInfo?.receivable]
    if (due === undefined) return present
    const isHiddenPart = isHidden(due) || order.value!.products.some(({ dealPrice }) => isHidden(dealPrice))
    if (isHiddenPart) return hasAfterSale(order.value!) ? { ...present, realAmount: String(due) } : present
    const before = amountsOf(linesOf(order.value!), values.points.pointDeductAmount, 'shown')
    return { ...present, realAmount: subtract(add(due, present.realAmount), before.realAmount) }
  })
  /** Points pay a part of the edited order. That part was calculated from the prices, so these can't be changed. */
  const fixedByPoints = computed(() => !!order.value && !settled.value && !!values.points.pointDeductAmount)

  return {
    editing,
    load,
    values,
    order,
    useSaving,
    sellers,
    deduction,
    amounts,
    goods,
    bookedOrderId,
    depositMatchId,
    /** The customer has paid a deposit for the reservation or the sourcing order. */
    hasDeposit: computed(() => !!(bookedOrderId.value || depositMatchId.value)),
    sourceOpen: computed(() => !!initial.value?.sourceOpen),
    credit: computed(() => initial.value?.credit),
    /** Which goods can't be sold now, and why. */
    warning: given.warning,
    /** Notes what the billed order says by now of its deposit; the values are left as they are. */
    renewDeposit: (loaded: NonNullable<typeof initial.value>) => void (initial.value = loaded),
    fen,
    /** The goods come from another document and can't be changed. */
    goodsFixed: !!load,
    fixedByPoints,
    pricesOpen: computed(() => !settled.value && !fixedByPoints.value),
    /** What holds up the saving, with a retry for what didn't come. */
    records: joinRecords(loading, sellers),
  }
}
export type SaleForm = ReturnType<typeof useSaleForm>
