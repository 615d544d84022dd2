import type { Action } from '@/layout-components/lists/action-bar.vue'
import { AfterSaleKind } from '@/models/after-sale'
import { ReceiptType } from '@/models/finance'
import type { SaleOrder } from '@/models/order/record'
import { hasAfterSale, isCancelled, isKept, isShipped } from '@/models/order/states'
import { isHidden } from '@/models/rights'
import { openPage } from '@/shell'
import { compare } from '@/utils/money'
import { showToast } from '@/utils/toast'

const isPaid = ({ receiptStatus }: SaleOrder) => receiptStatus === ReceiptType.Get
const canComeBack = (order: SaleOrder) => isShipped(order) && isKept(order)
const canBeRefunded = (order: SaleOrder) => isShipped(order) && isPaid(order)
const hasCase = ({ afterSales }: SaleOrder, kind: number) =>
  !!afterSales?.some(({ afterSalesType }) => afterSalesType === kind)
/**
 * What a refund could be paid from once all goods of the order have come back. Users who may not see the amount can try
 * if the customer got others in exchange: the server knows it.
 */
const hasMoneyLeft = (order: SaleOrder) =>
  isHidden(order.realAmount) ? hasCase(order, AfterSaleKind.EXCHANGE) : compare(order.realAmount, 0) > 0
const allowsAfterSale = (order: SaleOrder) => canComeBack(order) || (canBeRefunded(order) && hasMoneyLeft(order))
/** Nothing about the order can change any more. */
export const isOver = (order: SaleOrder) =>
  isCancelled(order) || (hasAfterSale(order) && canBeRefunded(order) && !allowsAfterSale(order))

const openForm =
  (kind: 'sale-return' | 'exchange' | 'refund') =>
  ({ id }: SaleOrder) =>
    openPage(`pages/after-sale/${kind}/edit`, { orderId: id })
function refund(order: SaleOrder) {
  if (hasCase(order, AfterSaleKind.REFUND)) return showToast({ message: '该订单已有退款操作' })
  return openForm('refund')(order)
}

export const afterSale: Action<SaleOrder> = {
  name: '售后',
  title: '售后类型',
  primary: true,
  shown: allowsAfterSale,
  choices: [
    {
      name: '退货',
      label: '(客户退回商品并向客户退款)',
      permission: 'sale_aftermarket',
      shown: canComeBack,
      run: openForm('sale-return'),
    },
    {
      name: '换货',
      label: '(客户换购其他商品，补差价)',
      permission: 'sale_aftermarket',
      shown: canComeBack,
      run: openForm('exchange'),
    },
    {
      name: '仅退款',
      label: '(客户不退换商品，只退部分金额)',
      permission: 'sale_aftermarket',
      shown: canBeRefunded,
      run: refund,
    },
  ],
}
