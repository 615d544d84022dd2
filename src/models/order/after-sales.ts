import { compare } from '@/utils/money'
import { AfterSaleKind } from '../after-sale'
import { ReceiptType } from '../finance'
import { isHidden } from '../hidden'
import { lacksDeposit } from './lines'
import { hasDeposit } from './price'
import type { SaleOrder } from './record'
import { hasAfterSale, isCancelled, isKept, isShipped } from './states'

// What an order still allows after it was sold.

/** A deposit may have paid for all of it. */
const isPaid = (order: SaleOrder) =>
  order.receiptStatus === ReceiptType.Get ||
  (order.receiptStatus === ReceiptType.ShouldntGet && hasDeposit(order) && !lacksDeposit(order.products))
export const canComeBack = (order: SaleOrder) => isShipped(order) && isKept(order)
export const canBeRefunded = (order: SaleOrder) => isShipped(order) && isPaid(order)
export const hasCase = ({ afterSales }: SaleOrder, kind: number) =>
  !!afterSales?.some(({ afterSalesType }) => afterSalesType === kind)
/**
 * What a refund could be paid from once all goods of the order have come back. Users who may not see the amount can try
 * if the customer got others in exchange: the server knows it.
 */
const hasMoneyLeft = (order: SaleOrder) =>
  isHidden(order.realAmount) ? hasCase(order, AfterSaleKind.EXCHANGE) : compare(order.realAmount, 0) > 0
export const allowsAfterSale = (order: SaleOrder) => canComeBack(order) || (canBeRefunded(order) && hasMoneyLeft(order))
/** Nothing about the order can change any more. */
export const isOver = (order: SaleOrder) =>
  isCancelled(order) || (hasAfterSale(order) && canBeRefunded(order) && !allowsAfterSale(order))
