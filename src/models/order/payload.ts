import type { CollectionLine, ReceivablesInfo } from '../collection'
import { flag } from '../flag'
import { subtract } from '@/utils/money'
import { type SellFormLine, amountsOf } from './lines'
import type { ShipmentInfo } from '../logistics'
import type { Named } from '../named'

export interface SellPointDeduction {
  usePoint: number
  pointDeductAmount: number
}

/** The values of the form of a sale. */
interface SaleForm {
  /** The edited order, and the documents that it bills. */
  id?: string
  bookedOrderId?: string
  depositMatchId?: string
  fenOrderNo?: string
  customerId?: Named
  /** Undefined if the order has none. */
  gifts?: (Named & { count: number })[]
  saleChannel1Id?: string
  saleChannel2Id?: string
  shopId?: string
  mainSeller?: Named
  subSellerIds?: Named[]
  sellTime?: string
  memo?: string
  shipmentStatus: number
  shipmentInfo?: ShipmentInfo
  lines: SellFormLine[]
  points: SellPointDeduction
  collection: ReceivablesInfo
  /** The amount due, if the goods don't tell it. */
  due?: string
}

/** A line of a collection as orders send it; changes of a collection send the whole line. */
const sentLine = ({ accountId, amount, colType, colSetAccId }: CollectionLine) => ({
  accountId,
  amount,
  colType,
  ...(colSetAccId && { colSetAccId }),
})

export const sentCollection = (
  { accounts, imgList, totalCollectionAmount, walletAmount, id }: ReceivablesInfo,
  receivable: string,
) => ({
  accounts: accounts.filter(({ accountId }) => accountId).map(sentLine),
  imgList,
  totalCollectionAmount: Number(totalCollectionAmount),
  walletAmount: Number(walletAmount ?? 0),
  id,
  receivable,
})

/** A sale as the server takes it, without empty values. */
export function toSalePayload({
  lines,
  points,
  collection,
  customerId,
  gifts,
  subSellerIds,
  mainSeller,
  fenOrderNo = '',
  due,
  ...form
}: SaleForm) {
  const sums = amountsOf(lines, points.pointDeductAmount, 'sent')
  const { originalAmount, dealAmount, depositAmount, realAmount } = { ...sums, ...(due && { realAmount: due }) }
  return {
    ...form,
    customerId: customerId?.id ?? '',
    gifts: gifts?.map(({ id, count }) => ({ id, count })),
    subSellerIds: subSellerIds?.map(({ id }) => id),
    mainSellerId: mainSeller?.id,
    fenOrderNo,
    products: lines.filter(({ checked }) => checked).map(({ id, dealPrice, count }) => ({ id, dealPrice, count })),
    isUseScore: flag(points.pointDeductAmount),
    ...points,
    receivablesInfo: sentCollection(collection, realAmount),
    originAmount: originalAmount,
    dealAmount,
    adjustAmount: subtract(dealAmount, originalAmount),
    receivables: realAmount,
    balanceAmount: realAmount,
    depositAmount,
  }
}
export type SaleOrderPayload = ReturnType<typeof toSalePayload>
