import { computed, reactive } from 'vue'
import { useEdited } from '@/hooks/edited'
import { useClosing } from '@/hooks/closed-record'
import { joinRecords, useRecord } from '@/hooks/record'
import { currentEmployee } from '@/hooks/current-employee'
import {
  type AfterSaleForm,
  type AfterSaleGoodLine,
  type AfterSaleReceipt,
  type AfterSales,
  type ChangedAfterSale,
  type NewAfterSale,
  AfterSaleKind,
  DepositType,
  caseRoute,
  kindName,
  linesOfCase,
  linesOfOrder,
  outgoingOf,
} from '@/models/after-sale'
import { emptyCollection, toCollection, withWallet } from '@/models/collection'
import { ReceiptType } from '@/models/finance'
import { HIDDEN, isHidden, knownOf } from '@/models/hidden'
import { bySF, shipmentOf } from '@/models/logistics'
import { creditNews } from '@/models/open-money'
import { hasCase, isOver } from '@/models/order/after-sales'
import type { SellFormLine } from '@/models/order/lines'
import type { SaleOrder } from '@/models/order/record'
import { isCancelled, isShipped } from '@/models/order/states'
import { nameWithCode } from '@/models/source-item'
import { changedMeanwhile } from '@/saving/change-once'
import { type OrderWithMoney, loadOrderWithMoney, loadRelated } from '@/saving/order-with-money'
import { afterSaleService } from '@/services/after-sale'
import type { AmountRow } from '@/layout-components/money/order-sum.vue'
import { replacePage, usePage } from '@/shell'
import { today } from '@/utils/day'
import { isSame } from '@/utils/merge'
import { add, compare, subtract } from '@/utils/money'
import type { ApiResponse } from '@/utils/request/types'

/** A case that is edited, or the order that a new one begins with. */
export interface CaseEditProps {
  id?: string
  orderId?: string
}

/** The row with what the customer still had to pay and therefore doesn't get back, or with what he had paid too much. */
export function deductedRow(total: string, owed: string, yuan: (amount: string) => string): AmountRow[] {
  const unpaid = subtract(total, owed)
  const direction = compare(unpaid, 0)
  if (!direction) return []
  return [
    direction > 0
      ? { label: '抵扣未收款（元）', text: yuan(unpaid) }
      : { label: '退还多收款（元）', text: yuan(unpaid.replace('-', '')) },
  ]
}

/** What is paid back or collected, and what an exchange gives out. */
function moneyOf(record: AfterSales) {
  const known = knownOf(record.afterSalesShowAmount, record.afterSalesAmount)
  const amount = known === undefined ? '' : add(known).replace('-', '') // the sign may be missing
  return record.afterSalesType === AfterSaleKind.EXCHANGE
    ? { amount, outgoing: outgoingOf(record), collection: toCollection(record.receiptInfo) }
    : { amount }
}
const valuesOf = (record: AfterSales) => ({
  lines: linesOfCase(record),
  sponsor: record.sponsor,
  sponsorTime: record.sponsorTime,
  memo: record.memo ?? '',
  isDeposit: record.isDeposit || DepositType.Not,
  customerAccount: knownOf(record.customer.account) ?? '',
  ...moneyOf(record),
})

/** Loads a saved case, an exchange with the `credit` that counts for its difference. */
async function loadCase(id: string): Promise<ApiResponse<AfterSales & { credit?: string }>> {
  const answer = await afterSaleService.getAfterSaleDetail({ id })
  const { data } = answer
  if (data?.afterSalesType !== AfterSaleKind.EXCHANGE) return answer
  const sale = await loadRelated(() => loadOrderWithMoney(data.order.id))
  const credit = sale ? sale.exchanges.find((exchange) => exchange.id === id)?.credit : HIDDEN
  return { ...answer, data: { ...data, credit } }
}

/** Why an order takes no such case: its page may not know yet what a colleague has done since it was loaded. */
function whyClosed(kind: number, order: OrderWithMoney) {
  if (isCancelled(order)) return '该订单已取消'
  if (!isShipped(order)) return '该订单未发货，不支持售后'
  const isRefund = kind === AfterSaleKind.REFUND
  if (isRefund && hasCase(order, kind)) return '该订单已有退款操作'
  return (isRefund ? isOver(order) : !linesOfOrder(order).length) ? '该订单商品已全部退回' : undefined
}

/** A return, an exchange or a refund as it is entered. */
export function useCaseForm(kind: number, { id = '', orderId = '' }: CaseEditProps) {
  const values = reactive({
    lines: [] as AfterSaleGoodLine[],
    /** What is refunded, or the difference of a saved exchange. */
    amount: '',
    outgoing: [] as SellFormLine[],
    collection: emptyCollection(),
    isDeposit: DepositType.Not as number,
    customerAccount: '',
    shipmentStatus: 2,
    shipment: bySF(),
    sponsor: currentEmployee(),
    sponsorTime: today(),
    memo: '',
  })

  const page = usePage()
  /** Loads the saved case. One of another kind, to which only a wrong link leads, is shown on its own page instead. */
  async function load() {
    const answer = await loadCase(id)
    if (!answer.data || answer.data.afterSalesType === kind) return answer
    await replacePage(page, ...caseRoute(answer.data))
    return { ...answer, data: null }
  }
  const closeWith = useClosing()
  const order = useRecord(id ? undefined : () => loadOrderWithMoney(orderId), {
    loaded(sale) {
      values.lines = linesOfOrder(sale)
      const reason = whyClosed(kind, sale)
      if (reason) void closeWith(reason)
      if (kind === AfterSaleKind.EXCHANGE) values.shipmentStatus = sale.shipmentStatus
    },
  })
  const {
    record: saved,
    useSaving,
    ...loading
  } = useEdited(values, {
    load: id ? load : undefined,
    read: valuesOf,
    unread: ['outgoing', 'collection', 'shipmentStatus', 'shipment'],
    // A settled exchange still takes a note.
    cancelled: ({ payStatus }) =>
      kind !== AfterSaleKind.EXCHANGE && payStatus === ReceiptType.Get && '该单已付款，不能再修改',
    /** Paid, or nothing is left to pay. */
    settled: (record) =>
      record.payStatus === ReceiptType.Get || record.payStatus === ReceiptType.ShouldntGet
        ? { customerAccount: valuesOf(record).customerAccount, ...moneyOf(record) }
        : {},
  })
  /** The order's number and customer. */
  const about = computed(() => {
    if (saved.value) {
      const { order, customer } = saved.value
      const name = nameWithCode(customer)
      return { number: order.showCode, customer: { id: customer.id, name } }
    }
    const { showCode, customer } = order.record.value ?? {}
    return { number: showCode, customer: { id: customer?.id ?? '', name: customer && nameWithCode(customer) } }
  })
  return {
    kind,
    editing: !!id,
    values,
    about,
    order: order.record,
    saved,
    useSaving,
    ...joinRecords(loading, order),
  }
}
export type CaseForm = ReturnType<typeof useCaseForm>

interface Saving {
  /** Whether the customer gets money back. */
  paysBack: () => boolean
  /** Asks whether the collected amount is right although it differs from what is due. */
  confirmDifference?: () => Promise<boolean>
  toNew: (order: SaleOrder, form: AfterSaleForm, receipt: AfterSaleReceipt) => NewAfterSale
  toChanged: (id: string, form: AfterSaleForm) => ChangedAfterSale
}
/** Whose money a new case moves, and what its amounts are made of. */
const moneyIn = (order: OrderWithMoney) => ({
  customerId: order.customer.id,
  goods: linesOfOrder(order).map(({ id, amount, shown }) => ({ id, amount, shown })),
  open: order.open,
  receiptStatus: order.receiptStatus,
})
/**
 * Loads the order again before a case is sent. If others have collected or paid back money since, or chosen another
 * customer, the form shows that, and the user has to see it first.
 */
async function isOrderCurrent({ kind, values, order }: Pick<CaseForm, 'kind' | 'values' | 'order'>) {
  const { code, data } = await loadOrderWithMoney(order.value!.id)
  if (code !== 200 || !data) return false
  if (kind === AfterSaleKind.REFUND && hasCase(data, kind)) {
    await changedMeanwhile('afterSale', '该订单已有退款操作')
    return false
  }
  if (isSame(moneyIn(data), moneyIn(order.value!))) return true
  const wasChosen = (id: string) => values.lines.find((line) => line.id === id)?.checked ?? false
  values.lines = linesOfOrder(data).map((line) => ({ ...line, checked: wasChosen(line.id) }))
  if (data.customer.id !== order.value!.customer.id) {
    // Both belong to the former customer.
    values.customerAccount = ''
    values.collection = withWallet(values.collection, 0)
  }
  order.value = data
  await changedMeanwhile('sale', '订单刚有变动，客户或金额已更新，请核对后再提交')
  return false
}

/** Saves the case: a new one only once, even if an answer got lost, or the changes of an edited one. */
export function useCaseSaving(
  { kind, editing, values, order, saved, useSaving }: CaseForm,
  { paysBack, confirmDifference, toNew, toChanged }: Saving,
) {
  const name = kindName({ afterSalesType: kind })
  /** Who may not see the stored account keeps it by entering none. */
  const account = () => values.customerAccount || (isHidden(saved.value?.customer.account) ? undefined : '')
  const form = (): AfterSaleForm => ({
    ...values,
    customerAccount: paysBack() && values.isDeposit === DepositType.Not ? account() : undefined,
  })

  return useSaving({
    check: confirmDifference,
    question: { title: '提示', message: editing ? `是否确认保存该${name}单` : `${name}后不能取消，请确认是否操作` },
    add() {
      const receipt = { shipmentStatus: values.shipmentStatus, shipment: shipmentOf(values.shipment) }
      const sent = toNew(order.value!, form(), receipt)
      return afterSaleService.addAfterSale(sent, async () =>
        (await isOrderCurrent({ kind, values, order })) ? sent : undefined,
      )
    },
    edit: (merged, { id }) => afterSaleService.updateAfterSale(merged(toChanged(id, form()))),
    news: (now, before) => creditNews(now.credit, before.credit),
  })
}
