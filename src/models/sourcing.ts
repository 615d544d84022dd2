import type { GivenCollection, ReceivablesInfo } from './collection'
import { ReceiptType } from './finance'
import { type Media, type Price, picturesOf, videoOf } from './good/record'
import type { SourcedProduct } from './order/lines'
import { sentCollection } from './order/payload'
import type { Amounts, CategoryChoice, Days, TagChoice } from './order/list'
import type { SourcedGoods } from './order/sources'
import type { SourceItem } from './source-item'
import { serverNow } from '@/utils/clock'
import { readTime } from '@/utils/day'
import { compare } from '@/utils/money'
import type { Named } from './named'

export const FindePeriodType: SourceItem<number>[] = [
  { id: 2, name: '超时' },
  { id: 1, name: '剩余' },
]
export const OrderingTime: SourceItem<number>[] = [
  { id: 1, name: '最近开始' },
  { id: 2, name: '最近找到' },
]
export const OrderingTimeTwo: SourceItem<number>[] = [
  { id: 1, name: '最近开始' },
  { id: 2, name: '最近找到' },
  { id: 3, name: '剩余时间最少' },
]
export const CancelTime: SourceItem<number>[] = [{ id: 4, name: '最近取消' }]
export const BudgetSorting: SourceItem<number>[] = [
  { id: 1, name: '预算最多' },
  { id: 2, name: '预算最少' },
]
export const cancelReasons: SourceItem<number>[] = [
  { id: 1, name: '未找到货' },
  { id: 2, name: '客户放弃' },
  { id: 3, name: '其他' },
]

export const SourcingState = { SEARCHING: 1, FOUND: 2, BILLED: 3, CANCELLED: 4 } as const
export const sourcingStates: SourceItem<number>[] = [
  { id: 1, name: '找货中' },
  { id: 2, name: '已找到' },
  { id: 3, name: '已成交' },
  { id: 4, name: '已取消' },
]
/** The times by which orders of a status can be sorted. */
export function timeSortsOf(state: number | null) {
  if (state === SourcingState.CANCELLED) return CancelTime
  return state === SourcingState.SEARCHING || state === SourcingState.FOUND ? OrderingTimeTwo : OrderingTime
}
/** The time by which they are sorted at first. */
export function firstSortOf(state: number | null) {
  if (state === SourcingState.FOUND) return 2
  return state === SourcingState.CANCELLED ? 4 : 1
}

/** The item that a customer wants. */
export interface WantedGood {
  name: string
  brand: Named
  category: { id: string; name?: string }
  newOrold: { id: string; name?: string }
}
/** `type` 1 is a picture, 2 a video. */
export interface WantedMedium {
  type: number
  url: string
}
export const mediaOf = (wanted?: readonly WantedMedium[]): Media[] =>
  (wanted ?? []).map(({ type, url }) => ({ url, type: type === 2 ? 3 : 1 }))
export interface FoundProduct extends SourcedProduct {
  productInfo: SourcedProduct['productInfo'] & { productProvider?: { name: string } }
  costPrice: Price
}

/** A sourcing order: the shop looks for what it doesn't have, for a deposit. */
export interface DepositMatch extends SourcedGoods {
  id: string
  showCode: string
  /** `SourcingState` */
  orderStatus: number
  budgetAmount: Price
  /** The number of days that were agreed. */
  matchCycle: number
  createTime: string
  /** The server's present time. */
  nowTime: string
  findTime?: string
  dealTime?: string
  cancelTime?: string
  cancelReason?: string | number
  cancelMemo?: string
  /** The sale that billed what was found. */
  orderNo?: string
  refundAmount: Price
  /** 2 paid back, 1 not yet. */
  refundStatus: number
  payInfo?: GivenCollection
  requirements?: string
  imgUrlList?: WantedMedium[]
  productInfo: WantedGood
  details?: { id?: string; products: FoundProduct[] }[]
  editStatus: boolean
}

/** Whether cancelling the order returns a deposit. */
export const givesDepositBack = ({ orderStatus, receiptStatus }: Pick<DepositMatch, 'orderStatus' | 'receiptStatus'>) =>
  orderStatus === SourcingState.CANCELLED &&
  (receiptStatus === ReceiptType.Get || receiptStatus === ReceiptType.PortionGet)

/** A sourcing order in its list. */
export interface DepositMatchRow {
  id: string
  /** `SourcingState` */
  matchStatus: number
  receiptStatus: number
  customer: { name: string; shopCode: string }
  seller?: { name: string }
  createTime: string
  findTime?: string
  dealTime?: string
  cancelTime?: string
  products: {
    productInfo: { imageUrl?: string; name: string; /** The item's condition. */ newOrOld?: string }
    depositPrice: Price
    budgetAmount: Price
    matchCycle: number | string
    /** The remaining days, below 0 after the agreed time; `timeout` is then the number of days since. */
    surplusTime: number
    timeout: number
    count: number
  }[]
}
/** The query for sourcing orders. */
export interface MatchQuery {
  /** `SourcingState`, and the sorts by their ids. */
  shortcut: { orderStatus: number | null; timeSort?: number; budgetSort?: number }
  select: {
    category: CategoryChoice[]
    sellTimeRange: Days
    tagList: TagChoice
    saleChannel2Id: string[]
    customerId: string[]
    sellerId: string[]
    brand: string[]
    shopId: string[]
    newOrOld: string[]
    newOrold: string[]
    budgetAmount: Amounts
    /** Lists of one. */
    customerType: number[]
    cycleRange: number[]
    receiptStatus: number[]
    receiptVoucher: number[]
    /** 1: paid by a code. */
    recBillOnline?: number
  }
  keyWords?: string
}
/** The figures that come with the list: each a number, a slash and a unit. */
export type DepositMatchFigures = Record<'orderQuantity' | 'timeoutQuantity' | 'depositAmount', string>

/** A sourcing order as its form edits it. */
export interface EditedMatch {
  customer: Named & { showCode: string }
  budgetAmount: Price
  depositAmount: Price
  matchCycle: number
  seller?: Named
  requirements?: string
  productInfo: WantedGood
  imgUrlList?: WantedMedium[]
  receiptInfo?: GivenCollection
}

const DAY = 86_400_000
/** A time as a number; NaN for a missing one. */
const timeOf = (time = '') => readTime(time) ?? NaN
/** The whole days between a time and the end of the cycle; below 0 after the end, undefined on the day itself. */
export function daysLeft(
  { createTime, matchCycle }: { createTime: string; matchCycle: number | string },
  moment: string | number,
): { late: boolean; days: number } | undefined {
  const left = timeOf(createTime) + Number(matchCycle) * DAY - (typeof moment === 'number' ? moment : timeOf(moment))
  return left ? { late: left < 0, days: Math.floor(Math.abs(left) / DAY) } : undefined
}

/** The values of a sourcing order's form. */
export interface SourcingValues {
  /** The edited one. */
  id?: string
  customer?: Named
  seller?: Named
  shopId?: string
  budgetAmount: string
  depositAmount: string
  matchCycle: string
  requirements: string
  name: string
  brand?: Named
  categoryId?: string
  newOrold?: string
  media: Media[]
  collection: ReceivablesInfo
}
/** The message for mistakes beyond the rows' own rules. */
export function sourcingError({
  matchCycle,
  depositAmount,
  budgetAmount,
}: Pick<SourcingValues, 'matchCycle' | 'depositAmount' | 'budgetAmount'>) {
  if (matchCycle.length > 6) return '周期小于六位数'
  if (depositAmount.length > 10) return '定金小于十位数'
  if (budgetAmount.length > 10) return '客户预算小于十位数'
  return compare(budgetAmount, depositAmount) < 0 ? '客户预算大于定金' : undefined
}

export const toSourcingPayload = ({
  id = '',
  customer,
  seller,
  shopId,
  budgetAmount,
  depositAmount,
  matchCycle,
  requirements,
  name,
  brand,
  categoryId,
  newOrold,
  media,
  collection,
}: SourcingValues) => ({
  shopId,
  id,
  budgetAmount,
  depositAmount: Number(depositAmount),
  matchCycle,
  customerId: customer?.id,
  sellerId: seller?.id,
  requirements,
  productInfo: { name, brand, category: { id: categoryId }, newOrold: { id: newOrold } },
  receiptInfo: sentCollection(collection, depositAmount),
  imgUrlList: [
    ...picturesOf(media).map((url) => ({ type: 1, url })),
    ...(videoOf(media) ? [{ type: 2, url: videoOf(media)! }] : []),
  ],
})
export type DepositMatchPayload = ReturnType<typeof toSourcingPayload>

/** The changed values of an edited order, for its row in the list. */
export interface DepositMatchRowPatch {
  id: string
  seller: { name: string }
  products: [
    Pick<DepositMatchRow['products'][number], 'productInfo' | 'depositPrice' | 'budgetAmount' | 'matchCycle' | 'count'>,
  ]
}
export function editedSourcingRow(
  row: DepositMatchRow,
  { seller, products: [edited] }: DepositMatchRowPatch,
  now = serverNow(),
): Partial<DepositMatchRow> {
  const left = daysLeft({ createTime: row.createTime, matchCycle: edited.matchCycle }, now)
  const surplusTime = left ? (left.late ? -left.days : left.days) : 0
  return { seller, products: [{ ...row.products[0]!, ...edited, surplusTime, timeout: -surplusTime }] }
}
