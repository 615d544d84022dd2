import { computed, reactive } from 'vue'
import { useChangeOnce } from '@/hooks/change-once'
import { joinRecords, useRecord } from '@/hooks/record'
import { useSave } from '@/hooks/save'
import { currentEmployee } from '@/hooks/seller-shops'
import {
  type AfterSaleForm,
  type AfterSaleGoodLine,
  type AfterSaleReceipt,
  type AfterSales,
  type ChangedAfterSale,
  type NewAfterSale,
  AfterSaleKind,
  DepositType,
  sellStatusAfter,
  kindName,
  linesOfCase,
  linesOfOrder,
} from '@/models/after-sale'
import { ReceiptType } from '@/models/finance'
import { bySF, shipmentOf } from '@/models/logistics'
import type { SaleOrder } from '@/models/order/record'
import { nameWithCode } from '@/models/source-item'
import { afterSaleService } from '@/services/after-sale'
import { orderService } from '@/services/order'
import { today } from '@/utils/day'

/** A case that is edited, or the order that a new one begins with. */
export interface CaseEditProps {
  id?: string
  orderId?: string
}

/** A return, an exchange or a refund as it is entered. */
export function useCaseForm(kind: number, { id = '', orderId = '' }: CaseEditProps) {
  const values = reactive({
    lines: [] as AfterSaleGoodLine[],
    isDeposit: DepositType.Not as number,
    customerAccount: '',
    shipmentStatus: 2,
    shipment: bySF(),
    sponsor: currentEmployee(),
    sponsorTime: today(),
    memo: '',
  })

  const loadOrder = () => orderService.getOrderDetail({ id: orderId })
  const order = useRecord(id ? undefined : loadOrder, {
    loaded(sale) {
      values.lines = linesOfOrder(sale)
      if (kind === AfterSaleKind.EXCHANGE) values.shipmentStatus = sale.shipmentStatus
    },
  })
  const saved = useRecord<AfterSales>(id ? () => afterSaleService.getAfterSaleDetail({ id }) : undefined, {
    loaded(record) {
      const { customer, sponsor, sponsorTime, memo, isDeposit } = record
      Object.assign(values, {
        lines: linesOfCase(record),
        sponsor,
        sponsorTime,
        memo: memo ?? '',
        isDeposit: isDeposit || DepositType.Not,
        customerAccount: customer.account ?? '',
      })
    },
  })
  /** The order's number, and whose it is. */
  const about = computed(() => {
    if (saved.record.value) {
      const { order, customer } = saved.record.value
      const name = nameWithCode({ name: customer.name, codeName: customer.showCode })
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
    loadOrder,
    order: order.record,
    saved: saved.record,
    ...joinRecords(saved, order),
  }
}
export type CaseForm = ReturnType<typeof useCaseForm>

interface Saving {
  /** The customer gets money back, to where the form says. */
  paysBack: () => boolean
  /** Asks the last questions. */
  confirmDifference?: () => Promise<boolean>
  toNew: (order: SaleOrder, form: AfterSaleForm, receipt: AfterSaleReceipt) => NewAfterSale
  toChanged: (id: string, form: AfterSaleForm) => ChangedAfterSale
}
/** Books it, or saves what was edited: once, also when an answer got lost. */
export function useCaseSaving(
  { kind, editing, values, order, saved, loadOrder }: CaseForm,
  { paysBack, confirmDifference, toNew, toChanged }: Saving,
) {
  const name = kindName({ afterSalesType: kind })
  const form = (): AfterSaleForm => ({
    ...values,
    customerAccount: paysBack() && values.isDeposit === DepositType.Not ? values.customerAccount : undefined,
  })

  let sent: Partial<NewAfterSale & ChangedAfterSale> = {}
  function hasHappened({ products, afterSales }: SaleOrder) {
    // An order has no more than one refund.
    if (kind === AfterSaleKind.REFUND) return !!afterSales?.some(({ afterSalesType }) => afterSalesType === kind)
    const isBack = ({ id }: { id: string }) =>
      products.some(({ productInfo, sellStatus }) => productInfo.id === id && sellStatus === sellStatusAfter[kind])
    return sent.returnProducts!.every(isBack)
  }
  const add = useChangeOnce(loadOrder, hasHappened, (added: NewAfterSale) =>
    afterSaleService.addAfterSale((sent = added)),
  )
  /** Only what was collected would count twice. */
  const isCollected = ({ payStatus }: AfterSales) => 'receivablesInfo' in sent && payStatus !== ReceiptType.UnGet
  const change = useChangeOnce(
    () => afterSaleService.getAfterSaleDetail({ id: saved.value!.id }),
    isCollected,
    (changed: ChangedAfterSale) => afterSaleService.updateAfterSale((sent = changed)),
  )

  return useSave({
    check: confirmDifference,
    question: { title: '提示', message: editing ? `是否确认保存该${name}单` : `${name}后不能取消，请确认是否操作` },
    send() {
      if (saved.value) return change(toChanged(saved.value.id, form()))
      const receipt = { shipmentStatus: values.shipmentStatus, shipment: shipmentOf(values.shipment) }
      return add(toNew(order.value!, form(), receipt))
    },
  })
}
