import { toRef, watch } from 'vue'
import { GlobalEvents } from '@/configs/events'
import { useCreated, useOrderCollection } from '@/hooks/order-collection'
import { onWake } from '@/hooks/on-seen'
import { useSave } from '@/hooks/save'
import { isHidden } from '@/models/hidden'
import { creditNews } from '@/models/open-money'
import { toSalePayload } from '@/models/order/payload'
import type { FenOrderContext } from '@/models/order/sources'
import { hasAfterSale, isShipped } from '@/models/order/states'
import { NO_RIGHT } from '@/models/rights'
import { isUnanswered } from '@/services/creates'
import { orderService } from '@/services/order'
import { bus, usePage } from '@/shell'
import { isValid } from '@/utils/is-valid'
import { compare } from '@/utils/money'
import { quietly } from '@/utils/request/request'
import type { SaleForm } from './form'
import { renewBilled } from './renew-billed'

/** Creates the order, or saves the changes. */
export function useSubmit(form: SaleForm) {
  const { values, editing, order, hasDeposit, sellers, deduction } = form
  const { acceptLoaded, collect, confirmDifference } = useOrderCollection(
    toRef(values, 'collection'),
    () => form.amounts.value.realAmount,
  )
  watch(order, acceptLoaded)

  /** What is missing or wrong, apart from the rows' own rules. */
  function obstacle() {
    const sold = values.lines.filter(({ checked }) => checked)
    if (!editing && !sold.length) return '请选择商品'
    if (sold.some(({ dealPrice, count }) => !dealPrice || !count)) return '请完善销售商品信息'
    // What the customer has paid with deposits and points is taken off, so it has to be known.
    const isDepositHidden = hasDeposit.value && sold.some(({ depositPrice }) => !depositPrice)
    const arePointsHidden = !!values.points.usePoint && isHidden(order.value?.pointDeductAmount)
    if (isDepositHidden || arePointsHidden) return NO_RIGHT
    const isBelowDeposit = sold.some(({ dealPrice, depositPrice }) => compare(dealPrice, depositPrice) < 0)
    return hasDeposit.value && isBelowDeposit ? '成交价不可小于定金' : sellers.lacking()
  }
  function check() {
    if (deduction.noticeOpen.value) return false
    // The page may have been opened by a web page, with a channel that doesn't exist.
    if (
      values.saleChannel2Id &&
      !sellers.groupOf(values.saleChannel2Id) &&
      values.saleChannel2Id !== order.value?.saleChannel2?.id
    )
      values.saleChannel2Id = undefined
    return isValid(obstacle()) && deduction.check()
  }

  const { busy, save } = editing ? useEditedSale(form, confirmDifference) : useNewSale(form, confirmDifference)
  return { collect, check, busy, save }
}

const payloadOf = ({ values, editing, order, bookedOrderId, depositMatchId, fen, sellers, amounts }: SaleForm) =>
  toSalePayload({
    due: order.value && hasAfterSale(order.value) ? amounts.value.realAmount : undefined,
    id: order.value?.id,
    bookedOrderId: bookedOrderId.value,
    depositMatchId: depositMatchId.value,
    fenOrderNo: fen?.orderNo,
    customerId: values.customer,
    gifts: editing ? undefined : values.gifts,
    lines: values.lines,
    points: values.points,
    collection: values.collection,
    saleChannel1Id: sellers.chosenGroup(),
    saleChannel2Id: values.saleChannel2Id,
    shopId: values.shopId,
    mainSeller: values.mainSeller,
    subSellerIds: values.subSellers,
    sellTime: values.sellTime,
    memo: values.memo,
    shipmentStatus: values.shipmentStatus,
    shipmentInfo: !editing && isShipped(values) ? values.shipment : undefined,
  })

function useNewSale(form: SaleForm, check: () => Promise<boolean>) {
  const page = usePage()
  const showCreated = useCreated('order')
  const { busy, save } = useSave({
    check,
    send: () =>
      orderService.addOrder(payloadOf(form), async () =>
        (await renewBilled(form)) && (await form.deduction.renewPoints()) ? payloadOf(form) : undefined,
      ),
    done(answer) {
      if (form.fen) removeFromFenPage(form.fen)
      return showCreated(form.values.collection, answer?.order)
    },
  })
  // The customer may have paid the deposit to a colleague meanwhile. An order without an answer may have used it itself.
  onWake(async () => {
    const isLate = () => busy.value || !page.shown || form.records.state.value !== 'ready'
    if (isLate() || !form.hasDeposit.value || isUnanswered(page)) return
    await quietly(() => renewBilled(form, isLate)).catch(console.error)
  })
  return { busy, save }
}
/** Removes the billed row from the web page with the orders of the 95分 channel. */
const removeFromFenPage = ({ orderNo, randomkey }: FenOrderContext) =>
  bus.emit(GlobalEvents.UPDATE_EVENT, {
    event: 'AppUpdateElement',
    page: '/vnx/mobile/fen_orders',
    element: `remove_${orderNo}_${randomkey}`,
  })

function useEditedSale(form: SaleForm, check: () => Promise<boolean>) {
  const { values, amounts } = form
  /** The order's new row in the list. */
  function editedRow() {
    const { id = '', products } = payloadOf(form)
    return {
      id,
      products,
      mainSeller: values.mainSeller,
      subSellersCount: values.subSellers.length,
      realAmount: payloadOf(form).receivables,
    }
  }
  return form.useSaving({
    check,
    edit: (merged) => orderService.updateOrder(merged(payloadOf(form)), editedRow),
    news: ({ order, credit }, before) =>
      order && hasAfterSale(order) && order.afterSales?.length !== before.order?.afterSales?.length
        ? `该订单刚有售后，商品已更新，应收金额现为¥${amounts.value.realAmount}`
        : creditNews(credit, before.credit),
  })
}
