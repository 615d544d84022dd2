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

/** All that the form of a sale holds. */
interface SaleForm {
  /** The edited order, and what it bills. */
  id?: string
  bookedOrderId?: string
  depositMatchId?: string
  fenOrderNo?: string
  customerId?: Named
  /** None where they are not asked for. */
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
}

/** A line as orders send it: whole lines belong to changes of a collection. */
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

/** What the server books. What has no value is left out. */
export function toSalePayload({
  lines,
  points,
  collection,
  customerId,
  gifts,
  subSellerIds,
  mainSeller,
  fenOrderNo = '',
  ...form
}: SaleForm) {
  const { originalAmount, dealAmount, depositAmount, realAmount } = amountsOf(lines, points.pointDeductAmount, 'sent')
  return {
    ...form,
    customerId: customerId?.id,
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
