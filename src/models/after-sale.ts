import type { Price } from './good/record'
import type { OrderCustomer } from './order/record'
import type { SourceItem } from './source-item'
import { readRecord } from '@/utils/read-record'

export const AfterSaleType: SourceItem<number>[] = [
  { id: 1, name: '退货' },
  { id: 2, name: '换货' },
  { id: 3, name: '退款' },
  { id: 4, name: '换货退货' },
]

export const OrderReceiveType: SourceItem<number>[] = [{ id: 2, name: '顺丰' }, { id: 1, name: '送回' }, { id: 3, name: '其他' }]
export const ReceiveGoodStatus: SourceItem<number>[] = [{ id: 1, name: '已收货' }, { id: 2, name: '未收货' }]
export const IsBackWallet: SourceItem<number>[] = [{ id: 1, name: '是' }, { id: 2, name: '否' }]

/** Whether money that is given back goes into the customer's wallet. */
export const DepositType = { Is: 1, Not: 2 } as const

/** How an order is taken back: where the money goes that came in, and why. */
export interface Cancellation { isDeposit: number; account?: string; cancelReason?: number; cancelMemo: string }

/** What the pages that cancel a reservation or a search are told of it. */
export interface CancelSummary {
  id: string
  showCode: string
  /** `ReceiptType` of its deposit. */
  receiptStatus: number
  depositAmount: Price
  customer: Pick<OrderCustomer, 'id' | 'name'> & { codeName?: string }
  /** Goods of a reservation that still wait to be billed: only their deposits go back. */
  productInfo?: { products: { depositPrice: Price; count: number }[] }[]
}
export const toCancelSummary = (given: unknown): CancelSummary =>
  ({ id: '', showCode: '', receiptStatus: 0, depositAmount: 0, customer: { id: '', name: '' }, ...readRecord(given) })
