import { computed, reactive } from 'vue'
import { useOnce } from '@/hooks/once'
import { joinRecords, useRecord } from '@/hooks/record'
import { useSave } from '@/hooks/save'
import { writer } from '@/hooks/seller-shops'
import {
  type AfterSaleForm,
  type AfterSaleGoodLine,
  type AfterSaleReceipt,
  type AfterSales,
  type ChangedAfterSale,
  type NewAfterSale,
  AfterSaleKind,
  DepositType,
  fateBy,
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
export interface CaseOpening {
  id?: string
  orderId?: string
}

/** A return, an exchange or a refund as it is entered. */
export function useCaseForm(kind: number, { id = '', orderId = '' }: CaseOpening) {
  const values = reactive({
    lines: [] as AfterSaleGoodLine[],
    isDeposit: DepositType.Not as number,
    customerAccount: '',
    shipmentStatus: 2,
    shipment: bySF(),
    sponsor: writer(),
    sponsorTime: today(),
    memo: '',
  })

  const loadOrder = () => orderService.getOrderDetail({ id: saved.record.value?.order.id ?? orderId })
  const order = useRecord(!id || kind === AfterSaleKind.REFUND ? loadOrder : undefined, {
    // a refund has its limit there
    later: !!id,
    loaded(sold) {
      if (id) return
      values.lines = linesOfOrder(sold)
      if (kind === AfterSaleKind.EXCHANGE) values.shipmentStatus = sold.shipmentStatus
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
      void order.reload()
    },
  })
  const about = computed(() => {
    const [one, sold] = [saved.record.value, order.record.value]
    if (one)
      return {
        number: one.order.showCode,
        customer: {
          id: one.customer.id,
          name: nameWithCode({ name: one.customer.name, codeName: one.customer.showCode }),
        },
      }
    return {
      number: sold?.showCode,
      customer: { id: sold?.customer.id ?? '', name: sold && nameWithCode(sold.customer) },
    }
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
  isMeant?: () => Promise<boolean>
  toNew: (order: SaleOrder, form: AfterSaleForm, receipt: AfterSaleReceipt) => NewAfterSale
  toChanged: (id: string, form: AfterSaleForm) => ChangedAfterSale
}
/** Books it, or saves what was edited: once, also when an answer got lost. */
export function useCaseSaving(
  { kind, editing, values, order, saved, loadOrder }: CaseForm,
  { paysBack, isMeant, toNew, toChanged }: Saving,
) {
  const name = kindName({ afterSalesType: kind })
  const form = (): AfterSaleForm => ({
    ...values,
    customerAccount: paysBack() && values.isDeposit === DepositType.Not ? values.customerAccount : undefined,
  })

  let sent: Partial<NewAfterSale & ChangedAfterSale> = {}
  const hasHappened = ({ products, afterSales }: SaleOrder) =>
    kind === AfterSaleKind.REFUND
      ? !!afterSales?.some(({ afterSalesType }) => afterSalesType === kind) // an order has one
      : sent.returnProducts!.every(({ id }) =>
          products.some(({ productInfo, sellStatus }) => productInfo.id === id && sellStatus === fateBy[kind]),
        )
  const add = useOnce(loadOrder, hasHappened, (added: NewAfterSale) => afterSaleService.addAfterSale((sent = added)))
  /** Only what was collected would count twice. */
  const isCollected = ({ payStatus }: AfterSales) => 'receivablesInfo' in sent && payStatus !== ReceiptType.UnGet
  const change = useOnce(
    () => afterSaleService.getAfterSaleDetail({ id: saved.value!.id }),
    isCollected,
    (changed: ChangedAfterSale) => afterSaleService.updateAfterSale((sent = changed)),
  )

  return useSave({
    check: isMeant,
    question: { title: '提示', message: editing ? `是否确认保存该${name}单` : `${name}后不能取消，请确认是否操作` },
    send: () =>
      saved.value
        ? change(toChanged(saved.value.id, form()))
        : add(
            toNew(order.value!, form(), {
              shipmentStatus: values.shipmentStatus,
              shipment: shipmentOf(values.shipment),
            }),
          ),
  })
}
